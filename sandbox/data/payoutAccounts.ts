import type { EmployeePayment } from '#contract/MyBenefits'
import { day } from '../tools/dates'
import { constants } from './constants'
import { foodBank, giftCard, healthSavings, kindOf, payroll, trails, typeByID } from './payoutTypes'
import type { Shares } from './payoutWays'

const { CatalogAPI, EFT } = constants.DisbursementType

export interface PaymentRecord extends Omit<EmployeePayment, 'FormattedPlanAmount'> {
  /** In the plan's unit. */
  Amount: number
  /** What that was worth on the day, where the plan pays no dollars. */
  Dollars?: number
  /** The amount of that day, in the unit of the plan that the member had. */
  Made?: { Amount: number; BaseUnitID: number }
  /** The run that made it. */
  DisbursementID?: number
  /** The shares of it that activities show. */
  EmployeeActivityPaymentIDs?: number[]
}

export interface PayoutAccount {
  /** How the earnings are shared out. */
  split: Shares
  /** The member has no split of their own yet, and `split` is the default of the moment. */
  followsDefault?: boolean
  /** What earlier splits have given to each way; the present one shares out the rest. */
  allotted?: Record<number, number>
  /** Oldest first; an order in the mall is one too. */
  payments: PaymentRecord[]
  bank?: { name: string; since?: string; issue?: string }
  /** The payment processor doesn't know the member yet. */
  needsSetup?: boolean
  /** Markup that stands in place of the balances. */
  objectives?: string[]
}

export const dollarsOf = ({ Amount, Dollars = Amount }: PaymentRecord) => Dollars
export const hasFailed = (payment: PaymentRecord) => payment.DateSettledAccurate && !payment.DateSettled

/** The kind of being paid, such as "Payroll" for each of its formats. */
export const methodOf = ({ DisbursementTypeID, DisplayName }: PaymentRecord) =>
  kindOf(typeByID(DisbursementTypeID) ?? {})?.Name ?? DisplayName

const paid = (EmployeePaymentID: number, daysAgo: number, Amount: number, more: Partial<PaymentRecord>): PaymentRecord => ({
  EmployeePaymentID,
  DisbursementTypeID: EFT,
  DisplayName: 'Direct Deposit',
  PaymentDate: day(-daysAgo),
  Amount,
  IsDeletable: true,
  ...more,
})
const settled = (daysAgo: number) => ({ DateSettled: day(-daysAgo), DateSettledAccurate: true })

/** By their members' addresses. */
export const sampleAccounts = (): Record<string, PayoutAccount> => ({
  'member@example.com': {
    split: { [EFT]: 70, [CatalogAPI]: 30 },
    payments: [
      paid(701, 12, 25, { ...settled(10), EscrowStatementID: 58, EmployeeActivityPaymentIDs: [801] }),
      paid(702, 12, 2.5, { DateSettled: day(-9), EmployeeActivityPaymentIDs: [802, 803, 804] }),
    ],
  },
  'staff@example.com': {
    split: { [payroll]: 100 },
    payments: [
      paid(711, 35, 4, { ...settled(35), DisbursementTypeID: payroll, DisplayName: 'Payroll', IsDeletable: false }),
      paid(712, 5, 12.5, { ...settled(5), DisbursementTypeID: payroll, DisplayName: 'Payroll', EscrowStatementID: 59 }),
    ],
  },
  'points@example.com': {
    split: { [EFT]: 50, [CatalogAPI]: 30, [foodBank]: 20 },
    bank: { name: 'Cascade Credit Union', issue: 'The account is closed' },
    payments: [
      paid(721, 320, 900, { ...settled(317), IsDeletable: false }),
      paid(722, 200, 450, { ...settled(200), DisbursementTypeID: CatalogAPI, DisplayName: 'Merchandise Mall', IsDeletable: false }),
      paid(723, 90, 600, { DateSettled: day(-87) }),
      paid(724, 30, 300, { DateSettledAccurate: true }),
      paid(725, 2, 250, { DisbursementTypeID: foodBank, DisplayName: 'Riverside Food Bank' }),
    ],
  },
  'bank@example.com': {
    split: { [EFT]: 60, [CatalogAPI]: 25, [trails]: 15 },
    bank: { name: 'Checking ending in 0417', since: day(-210) },
    payments: [paid(731, 23, 8, settled(20))],
  },
  'setup@example.com': { split: { [EFT]: 100 }, needsSetup: true, payments: [] },
  'noescrow@example.com': { split: { [EFT]: 50, [payroll]: 50 }, payments: [] },
  'several@example.com': { split: { [CatalogAPI]: 20, [payroll]: 40, [healthSavings]: 30, [giftCard]: 10 }, payments: [] },
  'shopper@example.com': { split: { [CatalogAPI]: 100 }, payments: [] },
  'fresh@example.com': {
    split: { [EFT]: 50, [CatalogAPI]: 50 },
    payments: [],
    objectives: [
      '<h2>Your first goal, {{ RootData.Individual.FirstName }}</h2><p>Earn <strong>$100</strong> this year, and we pay it out in one sum.</p>',
    ],
  },
})
