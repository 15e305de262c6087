import type { EmployeePaymentPref } from '#contract/MyBenefits'
import type { FulfillmentPref } from '#contract/RewardSettings'
import { remembered } from '../server/state'
import { constants } from './constants'
import { largeOrganization, organizationWithoutEscrow } from './organizations'

const { ACH, CharitableDonation, RewardMall } = constants.FulfillmentType
const { CatalogAPI, EFT } = constants.DisbursementType
const payrollType = 4
export const [payroll, healthSavings, giftCard, foodBank, trails, reading] = [3, 4, 5, 11, 12, 13]

/** The kinds of being paid, in the order in which members choose among them. */
export const fulfillmentTypes: Omit<FulfillmentPref, 'DisbursementTypeID'>[] = [
  { FulfillmentTypeID: ACH, FriendlyName: 'Direct Deposit', IsDirectDepositType: true },
  { FulfillmentTypeID: payrollType, FriendlyName: 'Payroll', IsPayrollType: true },
  { FulfillmentTypeID: RewardMall, FriendlyName: 'Merchandise Mall', IsMerchType: true },
  { FulfillmentTypeID: CharitableDonation, FriendlyName: 'Donate to Charity', IsCharityType: true },
]

/** A way of being paid that an organisation offers. */
export type PayoutWay = Pick<EmployeePaymentPref, 'DisbursementTypeID' | 'SettlementOffsetDays' | 'SettlementOffsetAccurate'>

export type DisbursementType = Pick<
  EmployeePaymentPref,
  'DisbursementTypeID' | 'FulfillmentTypeID' | 'Type' | 'PaymentNoun' | 'IsDirectDepositType' | 'IsMerchType'
>

const charity = (DisbursementTypeID: number, Type: string): DisbursementType => ({
  DisbursementTypeID,
  FulfillmentTypeID: CharitableDonation,
  Type,
  PaymentNoun: 'donation',
})

/** Everything that a reward can go to, or once could. */
export const disbursementTypes: DisbursementType[] = [
  { DisbursementTypeID: EFT, FulfillmentTypeID: ACH, Type: 'Direct Deposit', IsDirectDepositType: true, PaymentNoun: 'deposit' },
  { DisbursementTypeID: CatalogAPI, FulfillmentTypeID: RewardMall, Type: 'Redeem in the Merchandise Mall', IsMerchType: true },
  { DisbursementTypeID: payroll, FulfillmentTypeID: payrollType, Type: 'Payroll', PaymentNoun: 'paycheck' },
  { DisbursementTypeID: healthSavings, FulfillmentTypeID: payrollType, Type: 'Health Savings Account', PaymentNoun: 'contribution' },
  { DisbursementTypeID: giftCard, FulfillmentTypeID: 5, Type: 'Gift Card', PaymentNoun: 'card' },
  charity(foodBank, 'Riverside Food Bank'),
  charity(trails, 'Friends of the Forest Trails'),
  charity(reading, 'Books for Every Child'),
]

export const usualWays = (): PayoutWay[] => [
  { DisbursementTypeID: EFT, SettlementOffsetDays: 3, SettlementOffsetAccurate: false },
  { DisbursementTypeID: payroll, SettlementOffsetDays: 10, SettlementOffsetAccurate: true },
  ...[CatalogAPI, foodBank, trails, reading].map((DisbursementTypeID) => ({ DisbursementTypeID, SettlementOffsetAccurate: true })),
]

/** By EmployerID. */
export const payoutWays = remembered(
  () => new Map([1, 2, 3, 4, 5, organizationWithoutEscrow, largeOrganization].map((EmployerID) => [EmployerID, usualWays()])),
)

export const wayOf = (EmployerID: number | undefined, DisbursementTypeID: number) =>
  payoutWays.current.get(EmployerID!)?.find((each) => each.DisbursementTypeID === DisbursementTypeID)

export const typesOfferedBy = (EmployerID: number | undefined) =>
  disbursementTypes.filter((each) => wayOf(EmployerID, each.DisbursementTypeID))
