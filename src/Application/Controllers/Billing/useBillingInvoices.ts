/*
 * Keeps the state for the invoice list, the invoice that is open as a PDF, and the special invoice
 * being written. The report fills the grid, and loads again on the grid's own refresh or on
 * `billingChanged`. Saving a special invoice names that same event as its change, which ties the
 * form to the list.
 */
import { computed, ref } from 'vue'
import { useReport } from '#app/Controllers/Reports/useReport'
import { asDay, asDollars } from '#app/Services/Grid/columnKinds'
import { screenGrid } from '#app/Services/Grid/grids'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'
import { streamedFile } from '#app/Utility/streamedFile'
import { isWholeInvoice, type InvoiceRow, type SpecialInvoice } from '#contract/Billing'
import { on } from '#framework/events'

const emptyLine = () => ({ Description: null, Amount: null })
/**
 * A function, so that each new form gets its own `Lines` array; a shared one would keep the lines
 * added to the invoice before.
 */
const emptyInvoice = (): SpecialInvoice => ({ InvoiceDate: null, Lines: [emptyLine()] })

/** The organisation's invoices, the one that is shown, and the special one that staff write. */
export function useBillingInvoices() {
  const billingInvoicesGrid = screenGrid<InvoiceRow>(
    [
      { field: 'InvoiceNumber', headerName: 'Invoice', width: 110 },
      { field: 'InvoiceDate', headerName: 'Date', ...asDay },
      { field: 'DueDate', headerName: 'Due', ...asDay },
      { field: 'Description', minWidth: 200, flex: 1 },
      { field: 'Amount', ...asDollars },
      { field: 'BalanceDue', headerName: 'Balance Due', ...asDollars },
    ],
    { noRowsMessage: 'There are no invoices to show.' },
  )
  const invoices = useReport('Billing\\GetInvoices', { show: (rows) => billingInvoicesGrid.setRows(rows) })
  // Set afterwards because the two need each other: the report shows its rows in the grid, and the
  // grid refreshes through the report.
  billingInvoicesGrid.refresh = () => void invoices.load()
  on('billingChanged', invoices.refresh)

  const shownInvoiceNumber = ref<number>()
  // Empty while no invoice is open. Both addresses follow `shownInvoiceNumber`, so closing the
  // invoice clears them together.
  const address = (download: boolean) =>
    shownInvoiceNumber.value ? streamedFile('BillingInvoice', shownInvoiceNumber.value, { download }) : ''
  // Counts regenerated PDFs. The addresses don't change when a PDF is made again, so this number
  // is the sign that its content did.
  const refresh = ref(0)
  const specialInvoice = ref(emptyInvoice())
  const draft = createDraft()

  return {
    billingInvoicesGrid,
    invoices,
    shownInvoiceNumber,
    shownInvoicePdfUrl: computed(() => address(false)),
    downloadInvoicePdfUrl: computed(() => address(true)),
    refresh,
    CloseInvoice: () => void (shownInvoiceNumber.value = undefined),
    async RegenerateBillingPDFs(invoiceNumber: number) {
      if ((await maskedCall('Billing\\RegeneratePDF', { invoiceNumber }))?.success) refresh.value++
    },

    specialInvoice,
    addSpecialInvoiceLine: () => void specialInvoice.value.Lines.push(emptyLine()),
    async SpecialInvoiceSave() {
      // An incomplete invoice is not sent, and no message is given from here.
      if (!isWholeInvoice(specialInvoice.value)) return
      const reply = await maskedCall(
        'Billing\\SaveSpecialInvoice',
        { specialInvoice: specialInvoice.value },
        { draft, changes: ['billingChanged'], onFailure: unanswered('Please look under Billing Invoices before you save it again.') },
      )
      // The form is emptied only after a success; after a refusal or no reply, what was typed
      // stays.
      if (reply?.success) specialInvoice.value = emptyInvoice()
    },
  }
}
