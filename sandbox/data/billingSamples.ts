/*
 * Fills the billing and escrow tables with sample customers. Accounts for the administrators are
 * added first, because the IDs of their organisations are what the billing and escrow rows refer
 * to. One organisation gets a long invoice history and several escrow statements, while the other
 * three each show a different way to pay. Both halves are skipped when their tables already hold
 * data.
 */
import { printedHead } from '../billing/documents'
import { day } from '../tools/dates'
import {
  billingAccountOf,
  billingAccounts,
  billingChanges,
  billingDiscounts,
  commissions,
  contracts,
  invoices,
  newBillingAccount,
  newInvoice,
  totalOf,
  type BillingAccount,
} from './billing'
import { escrowInvoices, openEscrow, statements, transfers, type StoredEscrowInvoice } from './escrow'
import { organizationWithoutEscrow } from './organizations'
import { orgAdmin, staff } from './permissions'
import { addSamples } from './samples'
import { sampleSource } from './stripe'

const [brightwater, kestrova] = [1, 4]
/**
 * Permissions withheld from the junior staff account below, which otherwise has the whole staff
 * list.
 */
const overMoney = ['change-billing-plan', 'change-commissions', 'view-commissions', 'change-discounts', 'refund-escrow']

/**
 * `more` is spread last, so it can replace the defaults of a new account as well as the sample
 * address.
 */
const open = (EmployerID: number, more: Partial<BillingAccount>) =>
  billingAccounts.add({
    ...newBillingAccount(EmployerID),
    InvoiceRecipientTo: 'accounts@example.com',
    Address: '410 Alder Street',
    City: 'Portland',
    State: 'OR',
    ZipCode: '97204',
    Phone: '+15035550142',
    ...more,
  })

function addBilling(bakery: number, dentists: number, nursery: number) {
  const deposits = ['0.32', '0.45']
  const issue = { message: 'Your card was declined at its last charge.', isDismissable: true }
  open(bakery, { PaymentMethod: 'bank account', bank: sampleSource('bank', 'Marigold Bakery', '6789', { deposits }) })
  open(dentists, { PaymentMethod: 'credit card', card: sampleSource('card', 'Carl Ibsen', '4444', { issue }) })
  open(nursery, { PaymentMethod: 'escrow', BillingPlanID: 12 })

  const account = open(brightwater, {
    PaymentMethod: 'invoice',
    InvoiceRecipientCC: 'admin@example.com',
    ReferenceNumber: 'PO 20417',
    BillingPlanID: 5,
    ReferenceDate: '2021-03-22',
    VolumeGroup: 'Northwest',
    HoldInvoicesForReview: true,
    HoldInvoiceReason: 'The head count is being checked.',
  })
  // Changes, discounts, commissions and contracts hang on the account's ID, not on the EmployerID.
  const own = { CustomerBillingPreferenceID: account.CustomerBillingPreferenceID }
  billingChanges.add({ ...own, EffectiveDate: day(45), Description: 'Seasonal staff join the plan' })
  // A discount has either a percentage or an amount, with null for the other. Null dates leave
  // this one without a period.
  billingDiscounts.add({ ...own, Name: 'Partner', PercentOff: 7, Amount: null, StartDate: null, EndDate: null })
  billingDiscounts.add({ ...own, Name: 'Referral', PercentOff: null, Amount: 50, StartDate: day(-60), EndDate: day(120) })
  commissions.add({ ...own, Name: 'Harbor Life', Percent: 10 })
  contracts.add({ ...own, Name: 'Service agreement', StartDate: day(-900), EndDate: day(195), AutoRenews: true, Notes: '' })

  // Thirty invoices, numbered 10001 to 10030 and spaced 30 days apart: the first is dated 874 days
  // ago, the last 4 days ago.
  for (let month = 0; month < 30; month++) {
    const members = 440 + 2 * month
    const lines = [{ Description: `Wellness program, ${members} members`, Amount: members * 1.5 }]
    // Months 5, 11, 17, 23 and 29 carry a challenge too, so the newest invoice has two lines.
    if (month % 6 === 5) lines.push({ Description: 'Challenge', Amount: 1200 })
    const invoice = invoices.put({ InvoiceNumber: 10_001 + month, ...newInvoice(account, day(30 * (month - 29) - 4), lines) })
    // Set on the record that `put` returned, once its lines can be totalled. Only the last invoice
    // stays open: 498 members at 1.5 make 747, and with the challenge 1947 is due.
    if (month < 29) invoice.AmountPaid = totalOf(invoice)
  }
}

function addEscrow(bakery: number, dentists: number, nursery: number) {
  openEscrow(brightwater, {
    PaymentMethod: 'bank account',
    bank: sampleSource('bank', 'Brightwater Foods', '2210', { status: 'verified' }),
    AutoGenerateInvoices: true,
    EscrowUtilizationMultiplier: 0.57,
    DesiredBalance: 3000,
    MinRequiredBalance: 500,
    MinRequiredBalanceFrequency: 'monthly',
  })
  const issue = { message: 'The last escrow payment was returned by your bank.', isDismissable: true }
  const bank = sampleSource('bank', 'Marigold Bakery Rewards', '3355', { deposits: ['0.11', '0.78'], issue })
  openEscrow(bakery, { PaymentMethod: 'bank account', bank })
  openEscrow(dentists, { PaymentChannel: 'dwolla', PaymentMethod: 'bank account', BankAccountName: 'Copperleaf Operating' })
  openEscrow(nursery)

  // The status may be left out and then counts as 'Paid'. The rows run from oldest to newest, and
  // their position gives the invoice number, from 50001 to 50007.
  const invoiced: [EmployerID: number, daysAgo: number, amount: number, status?: StoredEscrowInvoice['Status']][] = [
    [kestrova, 400, 2000],
    [brightwater, 95, 1500],
    [brightwater, 60, 750],
    [dentists, 40, 1200],
    [brightwater, 30, 750],
    [nursery, 20, 500],
    [brightwater, 1, 250, 'Pending'],
  ]
  for (const [index, [EmployerID, daysAgo, Amount, Status = 'Paid']] of invoiced.entries()) {
    // Payment is due ten days after the invoice: one from 95 days ago was due 85 days ago.
    const days = { InvoiceDate: day(-daysAgo), DueDate: day(10 - daysAgo) }
    escrowInvoices.put({
      InvoiceNumber: 50_001 + index,
      EmployerID,
      ...days,
      EscrowPaymentAmount: Amount,
      Status,
      head: printedHead(EmployerID),
    })
    // Only a paid invoice has moved money, three days after its date. The pending one from
    // yesterday therefore has no transfer.
    if (Status === 'Paid') transfers.current.push({ EmployerID, Date: day(3 - daysAgo), Amount })
  }

  // The members' sample payments name the last two.
  const periods = [
    [56, brightwater, 70],
    [57, brightwater, 40],
    [58, brightwater, 10],
    [59, kestrova, 5],
  ] as const
  // Both ends count, so each period covers 30 days. The first three join without gap or overlap:
  // 99 to 70, 69 to 40 and 39 to 10 days ago.
  for (const [EscrowStatementID, EmployerID, daysAgo] of periods)
    statements.put({ EscrowStatementID, EmployerID, StartDate: day(-daysAgo - 29), EndDate: day(-daysAgo) })
}

addSamples('Billing', (add) => {
  // Creates an organisation together with its administrator and returns the organisation's ID,
  // read from the new account.
  const administered = (name: string, email: string, first: string, last: string) =>
    add.account(email, first, last, add.organization(name).EmployerID, { EmployeePermissionList: orgAdmin }).EmployerID
  const bakery = administered('Marigold Bakery', 'deposits@example.com', 'Dora', 'Quill')
  const dentists = administered('Copperleaf Dental', 'card@example.com', 'Carl', 'Ibsen')
  const nursery = administered('Fernhill Nursery', 'refund@example.com', 'Rita', 'Fenn')
  add.account('unbilled@example.com', 'Una', 'Bell', organizationWithoutEscrow, { EmployeePermissionList: orgAdmin })
  add.account('juniorstaff@example.com', 'Jules', 'Tan', kestrova, {
    IsKestrovaAdmin: true,
    EmployeePermissionList: staff.filter((each) => !overMoney.includes(each)),
  })

  // Two separate checks, so that either half can be filled in when the other is already there,
  // without duplicate accounts, invoices or statements.
  if (!billingAccountOf(brightwater)) addBilling(bakery, dentists, nursery)
  if (!statements.current.length) addEscrow(bakery, dentists, nursery)
})
