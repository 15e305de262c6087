/*
 * Loads the escrow's invoices and statements, tracks which document is open, and saves the invoice
 * that staff write. One report fills both grids and runs again on `escrowChanged`, which a refund
 * broadcasts and an invoice save names as its change. Addresses, title and invoice number are all
 * computed from the single `shown` ref, so they can't disagree about the open document.
 */
import { computed, ref, shallowRef } from 'vue'
import { useReport } from '#app/Controllers/Reports/useReport'
import { asDay, asDollars } from '#app/Services/Grid/columnKinds'
import { screenGrid } from '#app/Services/Grid/grids'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'
import { streamedFile } from '#app/Utility/streamedFile'
import { isWholeEscrowInvoice, type EscrowInvoice, type EscrowInvoiceRow, type EscrowStatementRow } from '#contract/Escrow'
import { on } from '#framework/events'

/**
 * Adds the event to the framework's typed list by declaration merging, so that `on` and
 * `broadcast` know its name and that it carries no values.
 */
declare module '#framework/events' {
  interface Events {
    /** An escrow account's funds or invoices have changed. */
    escrowChanged: []
  }
}

/**
 * These words are also parts of file kinds and titles: "Invoice" with number 42 streams
 * `EscrowInvoice` and is titled "Escrow Invoice 42". Renaming one changes which file is requested.
 */
type DocumentKind = 'Invoice' | 'Statement'

const emptyInvoice = (): EscrowInvoice => ({ InvoiceDate: null, DueDate: null, EscrowPaymentAmount: null })

/** The escrow's invoices and statements, the one that is shown, and the invoice that staff write. */
export function useEscrowDocuments() {
  const escrowInvoiceGrid = screenGrid<EscrowInvoiceRow>(
    [
      { field: 'InvoiceNumber', headerName: 'Invoice', width: 110 },
      { field: 'InvoiceDate', headerName: 'Date', ...asDay },
      { field: 'DueDate', headerName: 'Due', ...asDay },
      { field: 'EscrowPaymentAmount', headerName: 'Amount', ...asDollars },
      { field: 'Status' },
    ],
    { noRowsMessage: 'There are no escrow invoices to show.' },
  )
  const escrowStatementGrid = screenGrid<EscrowStatementRow>(
    [
      { field: 'EscrowStatementID', headerName: 'Statement', width: 110 },
      { field: 'StartDate', headerName: 'From', ...asDay },
      { field: 'EndDate', headerName: 'To', ...asDay },
      { field: 'OpeningBalance', headerName: 'Opening', ...asDollars },
      { field: 'Deposits', ...asDollars },
      { field: 'Payments', ...asDollars },
      { field: 'ClosingBalance', headerName: 'Closing', ...asDollars },
    ],
    { noRowsMessage: 'There are no statements to show.' },
  )
  // Both lists come from one reply, so the grids are replaced together and show the same state of
  // the account.
  const documents = useReport('Escrow\\GetDocuments', {
    show({ invoices, statements }) {
      escrowInvoiceGrid.setRows(invoices)
      escrowStatementGrid.setRows(statements)
    },
  })
  on('escrowChanged', documents.refresh)

  // Kind and number are set together, since a number alone doesn't tell an invoice from a
  // statement. For an open statement `shownInvoiceNumber` is 0. The ref is shallow, so replace the
  // object and don't edit it.
  const shown = shallowRef<{ kind: DocumentKind; number: number }>()
  const address = (download: boolean) => (shown.value ? streamedFile(`Escrow${shown.value.kind}`, shown.value.number, { download }) : '')
  // Goes up after each successful regeneration, as the address of the open document stays the
  // same.
  const refresh = ref(0)
  const escrowInvoice = ref(emptyInvoice())
  const draft = createDraft()

  return {
    escrowInvoiceGrid,
    escrowStatementGrid,
    documents,
    escrowGridsRefresh: () => documents.load(),

    shownDocumentUrl: computed(() => address(false)),
    downloadDocumentPdfUrl: computed(() => address(true)),
    shownDocumentTitle: computed(() => (shown.value ? `Escrow ${shown.value.kind} ${shown.value.number}` : '')),
    shownInvoiceNumber: computed(() => (shown.value?.kind === 'Invoice' ? shown.value.number : 0)),
    refresh,
    OpenDocument: (kind: DocumentKind, number: number) => void (shown.value = { kind, number }),
    CloseDocument: () => void (shown.value = undefined),
    async RegenerateEscrowPDFs(invoiceNumber: number) {
      // A missing reply counts like a refusal here, and the counter stays as it is.
      if ((await maskedCall('Escrow\\RegeneratePDF', { invoiceNumber }))?.success) refresh.value++
    },

    escrowInvoice,
    async EscrowInvoiceSave() {
      // Nothing is sent until the invoice is whole.
      if (!isWholeEscrowInvoice(escrowInvoice.value)) return
      const reply = await maskedCall(
        'Escrow\\SaveInvoice',
        { escrowInvoice: escrowInvoice.value },
        { draft, changes: ['escrowChanged'], onFailure: unanswered('Please look under Invoices before you save it again.') },
      )
      // Replaced by a new blank only on success, so a failed save loses no typing.
      if (reply?.success) escrowInvoice.value = emptyInvoice()
    },
  }
}
