/*
 * Holds what organisations are billed by: their accounts, invoices, discounts, commissions,
 * contracts and planned changes, in tables that start empty. An account extends the payer with
 * contact, hold and plan fields, and an invoice is made from an account plus its lines. Totals and
 * amounts due are not stored but worked out from the lines and the amount paid.
 */
import dayjs from 'dayjs'
import type {
  BillingChangeRow,
  BillingCommissionRow,
  BillingDiscountRow,
  CustomerBillingPreference,
  CustomerContractRow,
} from '#contract/Billing'
import { printedHead } from '../billing/documents'
import { usualTerms, type Payer } from '../billing/payer'
import { roundToCents, sum } from '../plans/amounts'
import { records } from '../tables/records'
import { day } from '../tools/dates'
import { defaultBillingPlanID } from './billingPlans'

/**
 * The three lists are `as const` because the `Field` type is derived from them: a name added here
 * also becomes part of `BillingAccount`.
 */
export const contactFields = [
  'InvoiceRecipientTo',
  'InvoiceRecipientCC',
  'BillingName',
  'Address',
  'City',
  'State',
  'ZipCode',
  'Phone',
  'ReferenceNumber',
] as const
export const holdFields = ['HoldInvoicesForReview', 'HoldInvoiceReason'] as const
export const planFields = ['BillingPlanID', 'ReferenceDate', 'VolumeGroup', 'PaymentTerms'] as const

type Field = (typeof contactFields | typeof holdFields | typeof planFields)[number]

/**
 * Fields that Payer already declares are excluded from the Pick, so that Payer's own types hold
 * for them.
 */
export interface BillingAccount
  extends Payer, Pick<CustomerBillingPreference, 'CustomerBillingPreferenceID' | Exclude<Field, keyof Payer>> {
  EmployerID: number
}

export interface Invoice {
  InvoiceNumber: number
  EmployerID: number
  InvoiceDate: string
  DueDate: string
  Lines: { Description: string; Amount: number }[]
  AmountPaid: number
  /**
   * The printed heading as it was when the invoice was made. It is stored, so a later change of
   * address or reference leaves issued invoices as they were.
   */
  head: string[]
}

export const billingAccounts = records('CustomerBillingPreferenceID', (): BillingAccount[] => [])
export const invoices = records('InvoiceNumber', (): Invoice[] => [])
export const billingChanges = records('BillingChangeID', (): BillingChangeRow[] => [])
export const billingDiscounts = records('CustomerBillingDiscountID', (): BillingDiscountRow[] => [])
export const commissions = records('BillingCommissionRecipientID', (): BillingCommissionRow[] => [])
export const contracts = records('CustomerContractID', (): CustomerContractRow[] => [])

/**
 * Gives undefined for an organisation that has no account yet; `newBillingAccount` has the values
 * to begin with.
 */
export const billingAccountOf = (EmployerID: number) => billingAccounts.current.find((each) => each.EmployerID === EmployerID)

/** What a first save starts from. */
export const newBillingAccount = (EmployerID: number): BillingAccount => ({
  CustomerBillingPreferenceID: 0,
  EmployerID,
  BillingPlanID: defaultBillingPlanID,
  PaymentTerms: usualTerms,
  ReferenceDate: day(0),
  HoldInvoicesForReview: false,
})

export const invoicesOf = (EmployerID: number) => invoices.current.filter((each) => each.EmployerID === EmployerID)
export const totalOf = (invoice: Invoice) => sum(invoice.Lines, (line) => line.Amount)
/**
 * Rounded because sums of fractions can be a hair off in floating point. With lines of 747 and
 * 1200 and nothing paid, 1947 is due.
 */
export const dueOf = (invoice: Invoice) => roundToCents(totalOf(invoice) - invoice.AmountPaid)

export const invoiceHead = ({ EmployerID, BillingName, Address, City, State, ZipCode, ReferenceNumber }: BillingAccount) =>
  printedHead(EmployerID, BillingName, [
    `${Address}, ${City}, ${State} ${ZipCode}`,
    ...(ReferenceNumber ? [`Reference: ${ReferenceNumber}`] : []),
  ])

/**
 * The InvoiceNumber is left to the caller. The due date counts days from the invoice date; terms
 * of 0 are kept and make it due the same day, while missing terms fall back to the usual ones.
 */
export const newInvoice = (account: BillingAccount, InvoiceDate: string, Lines: Invoice['Lines']) => ({
  EmployerID: account.EmployerID,
  InvoiceDate,
  DueDate: dayjs(InvoiceDate)
    .add(account.PaymentTerms ?? usualTerms, 'day')
    .format('YYYY-MM-DD'),
  Lines,
  AmountPaid: 0,
  head: invoiceHead(account),
})
