/*
 * Describes what a reward can be paid to, on two levels: a disbursement type is the concrete
 * target or file format, and its FulfillmentTypeID names the broader kind it belongs to. Code that
 * has only a payment's type ID goes through `typeByID` and then `kindOf` to reach the kind.
 */
import type { FulfillmentType } from '#contract/Fulfillment'
import { constants } from './constants'

const { ACH, CharitableDonation, RewardMall } = constants.FulfillmentType
const { CatalogAPI, EFT } = constants.DisbursementType
/**
 * The ID of a kind, not of a format. It equals `healthSavings` in number, and the compiler can't
 * tell the two apart, so take care which ID a field expects.
 */
export const payrollType = 4
/**
 * Matched by position: `payroll` is 3 and `reading` is 13. The shares of splits use these numbers
 * as keys.
 */
export const [payroll, healthSavings, giftCard, reimbursement, foodBank, trails, reading] = [3, 4, 5, 6, 11, 12, 13]

/** The kinds of being paid, in the order in which members choose among them. */
export const fulfillmentTypes: FulfillmentType[] = [
  { FulfillmentTypeID: ACH, Name: 'Direct Deposit', FriendlyName: 'Direct Deposit', IsDirectDepositType: true },
  { FulfillmentTypeID: payrollType, Name: 'Payroll', FriendlyName: 'Payroll', IsPayrollType: true },
  { FulfillmentTypeID: RewardMall, Name: 'Merchandise Mall', FriendlyName: 'Merchandise Mall', IsMerchType: true },
  { FulfillmentTypeID: CharitableDonation, Name: 'Charitable Donation', FriendlyName: 'Donate to Charity', IsCharityType: true },
]

/**
 * Takes an object so that a PayoutType fits as it is. An empty object gives undefined, which
 * `methodOf` relies on for unknown types.
 */
export const kindOf = ({ FulfillmentTypeID }: { FulfillmentTypeID?: number }) =>
  fulfillmentTypes.find((each) => each.FulfillmentTypeID === FulfillmentTypeID)

export interface PayoutType {
  DisbursementTypeID: number
  FulfillmentTypeID: number
  Type: string
  /** The word for one payment. */
  PaymentNoun?: string
  NameTwigTemplate?: string
  /** The line of one payment. */
  FileTwigTemplate?: string
}

/**
 * Makes a payroll type that is delivered as a file. 'Health Savings Account' gives the name
 * 'health-savings-account-{{ EmployerCodeSimple }}-{{ Date }}.csv'; the double braces have no
 * dollar sign, so they stay in the text as placeholders.
 */
const format = (DisbursementTypeID: number, Type: string, PaymentNoun: string, FileTwigTemplate: string): PayoutType => ({
  DisbursementTypeID,
  FulfillmentTypeID: payrollType,
  Type,
  PaymentNoun,
  NameTwigTemplate: `${Type.toLowerCase().replaceAll(' ', '-')}-{{ EmployerCodeSimple }}-{{ Date }}.csv`,
  FileTwigTemplate,
})

/**
 * Each charity is a type of its own under one kind, so a split can give them separate shares. It
 * has no templates.
 */
const charity = (DisbursementTypeID: number, Type: string): PayoutType => ({
  DisbursementTypeID,
  FulfillmentTypeID: CharitableDonation,
  Type,
  PaymentNoun: 'donation',
})

/** Everything that a reward can go to, or once could. */
export const disbursementTypes: PayoutType[] = [
  { DisbursementTypeID: EFT, FulfillmentTypeID: ACH, Type: 'Direct Deposit', PaymentNoun: 'deposit' },
  { DisbursementTypeID: CatalogAPI, FulfillmentTypeID: RewardMall, Type: 'Redeem in the Merchandise Mall' },
  format(payroll, 'Payroll', 'paycheck', '{{ CompanyName }},{{ UniqueID }},{{ FullName }},{{ DeductionCode }},{{ Amount }}'),
  format(healthSavings, 'Health Savings Account', 'contribution', '{{ UniqueID }},{{ FullName }},{{ Date }},{{ Amount }}'),
  { DisbursementTypeID: giftCard, FulfillmentTypeID: 5, Type: 'Gift Card', PaymentNoun: 'card' },
  format(reimbursement, 'Expense Reimbursement', 'reimbursement', '{{ UniqueID }},{{ DeductionCode }},{{ Amount }}'),
  charity(foodBank, 'Riverside Food Bank'),
  charity(trails, 'Friends of the Forest Trails'),
  charity(reading, 'Books for Every Child'),
]

/**
 * Null, undefined and unknown IDs all give undefined, so callers need a fallback.
 */
export const typeByID = (id: number | null | undefined) => disbursementTypes.find((each) => each.DisbursementTypeID === id)

/** In the order in which staff choose among them. */
export const deliveryMethods: Record<string, string> = {
  EmailFile: 'Email the file',
  EmailNotice: 'Email a notice',
  PlaceKestrovaS3SFTPFile: 'Place the file in Kestrova SFTP storage',
  PlaceKestrovaS3SFTPFileAndNotify: 'Place the file in Kestrova SFTP storage and Email a notice',
  PlaceSFTPFile: 'Place the file on an SFTP server',
  PlaceImplicitFTPFile: 'Place the file on an FTP server (implicit TLS)',
}
