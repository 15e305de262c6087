/*
 * Lists an organization's invoices for its administrators, lets staff add a special invoice or
 * renew an invoice's heading, and streams an invoice as a PDF. The PDF is built from the stored
 * invoice at each request, so a change to that record shows in the next download. Lists and new
 * invoices go by the organization the caller acts for, while the download goes by the invoice's
 * own organization.
 */
import { isWholeInvoice } from '#contract/Billing'
import { endedBefore, forAdmins, forStaff } from '../billing/checks'
import { dollars, pdfDocument } from '../billing/documents'
import { billingAccountOf, dueOf, invoiceHead, invoices, invoicesOf, newInvoice, totalOf } from '../data/billing'
import { isInService } from '../data/statuses'
import { streamedDocuments } from '../pages/file-streamer'
import { ok, refuse, type Answers } from '../server/answers'
import { actingEmployerID, mayManage } from '../server/who'
import { isDay } from '../tools/dates'

/**
 * toReversed works on a copy, so turning the list round leaves the order of its source as it was.
 */
export const answers: Answers = {
  ...forAdmins({
    'Billing\\GetInvoices': (_, call) =>
      ok(
        invoicesOf(actingEmployerID(call))
          .toReversed()
          .map((invoice) => ({
            InvoiceNumber: invoice.InvoiceNumber,
            InvoiceDate: invoice.InvoiceDate,
            DueDate: invoice.DueDate,
            Description: invoice.Lines.map((line) => line.Description).join('; '),
            Amount: totalOf(invoice),
            BalanceDue: dueOf(invoice),
          })),
      ),
  }),

  ...forStaff({
    'Billing\\RegeneratePDF'({ invoiceNumber }) {
      const invoice = invoices.find(invoiceNumber)
      if (!invoice) return refuse('There is no such invoice.')
      // The head is kept on the invoice, so later changes to the account do not reach it until
      // this line copies them.
      invoice.head = invoiceHead(billingAccountOf(invoice.EmployerID)!)
      return ok()
    },

    'Billing\\SaveSpecialInvoice'({ specialInvoice }, call) {
      const account = billingAccountOf(actingEmployerID(call))
      const { InvoiceDate, Lines } = specialInvoice
      if (!account) return refuse('This organization has no billing preferences yet.')
      // This check has to come before the lines are read and the service period is looked up,
      // since both need a valid date and whole lines.
      if (!isWholeInvoice(specialInvoice) || !isDay(InvoiceDate))
        return refuse('An invoice needs its date, and each line a description and an amount.')
      if (!isInService(account.EmployerID, InvoiceDate)) return refuse(endedBefore)
      // The non-null assertions rest on isWholeInvoice having passed.
      const lines = Lines.map((line) => ({ Description: line.Description!.trim(), Amount: line.Amount! }))
      invoices.add(newInvoice(account, InvoiceDate, lines))
      return ok()
    },
  }),
}

streamedDocuments.BillingInvoice = ({ id, call }) => {
  const invoice = invoices.find(id)
  // An unknown invoice and one the caller may not manage give the same result.
  if (!invoice || !mayManage(call, invoice.EmployerID)) return undefined
  return pdfDocument(`Invoice ${invoice.InvoiceNumber}`, [
    ...invoice.head,
    `Dated ${invoice.InvoiceDate}, due ${invoice.DueDate}`,
    '',
    ...invoice.Lines.map(({ Description, Amount }) => `${Description}: ${dollars(Amount)}`),
    '',
    `Total: ${dollars(totalOf(invoice))}`,
  ])
}
