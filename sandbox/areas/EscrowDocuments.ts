/*
 * Lists an organization's escrow invoices and statements, lets staff create invoices and renew
 * their heads, and prints both kinds as PDF. Importing it also registers the two printers on
 * streamedDocuments. An invoice keeps the head it was created with, whereas a statement's head and
 * sums are worked out each time it is listed or printed.
 */
import { isWholeEscrowInvoice } from '#contract/Escrow'
import { endedBefore, forAdmins, forStaff } from '../billing/checks'
import { dollars, pdfDocument, printedHead } from '../billing/documents'
import { entriesOf, escrowInvoicesOf, workOut } from '../billing/ledger'
import { escrowAccounts, escrowInvoices, statements } from '../data/escrow'
import { isInService } from '../data/statuses'
import { streamedDocuments } from '../pages/file-streamer'
import { ok, refuse, type Answers } from '../server/answers'
import { actingEmployerID, mayManage } from '../server/who'
import { isDay } from '../tools/dates'
import { pick } from '../tools/pick'

/**
 * The name is undefined for an employer without an escrow account.
 */
const headOf = (EmployerID: number) => printedHead(EmployerID, escrowAccounts.current.get(EmployerID)?.EscrowName)

export const answers: Answers = {
  ...forAdmins({
    'Escrow\\GetDocuments'(_, call) {
      const EmployerID = actingEmployerID(call)
      // Read once and shared by all statements below.
      const entries = entriesOf(EmployerID)
      // Both lists are turned round after map has made a new array, so the stored order stays as
      // it is.
      return ok({
        invoices: escrowInvoicesOf(EmployerID)
          .map((each) => pick(each, ['InvoiceNumber', 'InvoiceDate', 'DueDate', 'EscrowPaymentAmount', 'Status']))
          .reverse(),
        statements: statements.current
          .filter((each) => each.EmployerID === EmployerID)
          .map((each) => workOut(each, entries).row)
          .reverse(),
      })
    },
  }),

  ...forStaff({
    'Escrow\\RegeneratePDF'({ invoiceNumber }) {
      const invoice = escrowInvoices.find(invoiceNumber)
      if (!invoice) return refuse('There is no such invoice.')
      // Replaces just the printed head with today's; number, dates and amount stay.
      invoice.head = headOf(invoice.EmployerID)
      return ok()
    },

    'Escrow\\SaveInvoice'({ escrowInvoice }, call) {
      const EmployerID = actingEmployerID(call)
      const { InvoiceDate, DueDate, EscrowPaymentAmount: amount } = escrowInvoice
      if (!escrowAccounts.current.has(EmployerID)) return refuse('This organization has no escrow preferences yet.')
      if (!isWholeEscrowInvoice(escrowInvoice) || !isDay(InvoiceDate) || !isDay(DueDate))
        return refuse('An escrow invoice needs both dates and an amount of at least $1.00.')
      // The days are compared as strings. Equal ones pass, so an invoice may be due on its own
      // date.
      if (DueDate! < InvoiceDate!) return refuse('An escrow invoice can not be due before its own date.')
      if (!isInService(EmployerID, InvoiceDate)) return refuse(endedBefore)
      // The head is fixed here: a later change of EscrowName shows on this invoice only after
      // RegeneratePDF.
      escrowInvoices.add({ EmployerID, InvoiceDate, DueDate, EscrowPaymentAmount: amount!, Status: 'Open', head: headOf(EmployerID) })
      return ok()
    },
  }),
}

streamedDocuments.EscrowInvoice = ({ id, call }) => {
  const invoice = escrowInvoices.find(id)
  // An unknown invoice and one of an employer this person may not manage give the same undefined.
  if (!invoice || !mayManage(call, invoice.EmployerID)) return undefined
  return pdfDocument(`Escrow Invoice ${invoice.InvoiceNumber}`, [
    ...invoice.head,
    `Dated ${invoice.InvoiceDate}, due ${invoice.DueDate}`,
    '',
    `Payment into the escrow account: ${dollars(invoice.EscrowPaymentAmount)}`,
  ])
}

streamedDocuments.EscrowStatement = ({ id, call }) => {
  const statement = statements.find(id)
  if (!statement || !mayManage(call, statement.EmployerID)) return undefined
  // The row holds the opening and closing balance, and listed the entries printed between them.
  const { row, listed } = workOut(statement, entriesOf(statement.EmployerID))
  return pdfDocument(`Escrow Statement ${row.EscrowStatementID}`, [
    ...headOf(statement.EmployerID),
    '',
    `${row.StartDate}  Opening balance: ${dollars(row.OpeningBalance)}`,
    ...listed.map(({ Date, text, Amount }) => `${Date}  ${text}: ${dollars(Amount)}`),
    `${row.EndDate}  Closing balance: ${dollars(row.ClosingBalance)}`,
  ])
}
