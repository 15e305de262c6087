/*
 * Sets up four editable tables that hang on an organization's billing account: changes, discounts,
 * commission recipients and contracts. They share one parent rule, which ties rows to the account
 * of the organization the caller acts for. Permissions differ by table, and the complaint
 * functions check a row's percentages and periods.
 */
import { staffMay } from '../billing/checks'
import { billingAccountOf, billingChanges, billingDiscounts, commissions, contracts } from '../data/billing'
import type { Answers, Call } from '../server/answers'
import { actingEmployerID, isStaff } from '../server/who'
import { table } from '../tables/table'

const parent = {
  key: 'CustomerBillingPreferenceID',
  // Number lets an ID sent as text match, so "12" equals 12. Without an account the left side is
  // undefined, which equals no number, so nothing is allowed.
  allows: (id: unknown, call: Call) => billingAccountOf(actingEmployerID(call))?.CustomerBillingPreferenceID === Number(id),
} as const

/**
 * The dates are compared as text, which gives the right order for year-first dates. An open start
 * or end passes, and so does a period of a single day.
 */
const periodComplaint = ({ StartDate, EndDate }: { StartDate: string | null; EndDate: string | null }) =>
  StartDate && EndDate && EndDate < StartDate ? 'The end must not be before the start.' : undefined

/**
 * Null and 0 both pass at the first test; 100 passes and 100.5 does not.
 */
const percentComplaint = (percent: number | null) => (percent && (percent < 0 || percent > 100) ? 'A percentage is 0 to 100.' : undefined)

export const answers: Answers = {
  ...table('CRUD\\BillingChanges', {
    stored: billingChanges,
    columns: { BillingChangeID: 'key', EffectiveDate: 'date', Description: 'text' },
    parent,
    mayRead: isStaff,
    mayWrite: isStaff,
    required: ['EffectiveDate', 'Description'],
  }),

  ...table('CRUD\\CustomerBillingDiscounts', {
    stored: billingDiscounts,
    columns: { CustomerBillingDiscountID: 'key', Name: 'text', PercentOff: 'number', Amount: 'number', StartDate: 'date', EndDate: 'date' },
    parent,
    mayRead: isStaff,
    mayWrite: (call) => staffMay(call, 'change-discounts'),
    required: ['Name'],
    complaint(row) {
      // The two negations are equal when both values are set or both are missing. With 10 and null
      // they differ and the row goes on; 0 counts as missing, so 0 and null are refused.
      if (!row.PercentOff === !row.Amount) return 'A discount has either a percentage or an amount.'
      // A null amount is not below 0, so a discount by percentage goes on to the checks of its
      // percentage and period.
      return row.Amount! < 0 ? 'The amount must not be negative.' : (percentComplaint(row.PercentOff) ?? periodComplaint(row))
    },
  }),

  ...table('CRUD\\BillingCommissionRecipients', {
    stored: commissions,
    columns: { BillingCommissionRecipientID: 'key', Name: 'text', Percent: 'number' },
    parent,
    // Whoever may change commissions may also read them, even without the permission to view.
    mayRead: (call) => staffMay(call, 'view-commissions') || staffMay(call, 'change-commissions'),
    mayWrite: (call) => staffMay(call, 'change-commissions'),
    required: ['Name'],
    complaint: (row) => percentComplaint(row.Percent),
  }),

  ...table('CRUD\\CustomerContracts', {
    stored: contracts,
    columns: { CustomerContractID: 'key', Name: 'text', StartDate: 'date', EndDate: 'date', AutoRenews: 'flag', Notes: 'text' },
    parent,
    mayRead: isStaff,
    mayWrite: isStaff,
    required: ['Name', 'StartDate'],
    complaint: periodComplaint,
  }),
}
