/** A way of being paid that the member may choose. */
export interface FulfillmentPref {
  FulfillmentTypeID: number
  /** Where its share goes while the member has saved nothing of this type. */
  DisbursementTypeID: number
  FriendlyName: string
  IsCharityType?: boolean
  IsDirectDepositType?: boolean
  IsMerchType?: boolean
  IsPayrollType?: boolean
}

export interface Charity {
  FulfillmentTypeID: number
  DisbursementTypeID: number
  /** Its name. */
  Type: string
}

export interface PayoutShare {
  DisbursementTypeID: number
  DistributionPercentage: number
}

export interface SavedPaymentPref extends Charity, PayoutShare {
  DateStarted?: string | null
  /** Empty until the member has been set up with the payment processor. */
  APICustomerID?: string | null
}

export interface RewardSettings {
  fulfillPrefs: FulfillmentPref[]
  /** May hold choices whose type is no longer offered. */
  empPayPrefs: SavedPaymentPref[]
  charities?: Charity[]
  /** Activity types whose rewards are paid in a way of their own: those that a fulfilment names. */
  ActivityTypeIDsNotSet: number[]
}

/** The state of a member's link to a bank. */
export interface PaymentInfo {
  /** "true" where the employer has an escrow account; without one the rest says nothing. */
  hasescrow?: string
  /** The set-up with the payment processor should start. */
  startsetup?: boolean
  /** The name of the linked account. */
  fundingsourcename?: string | null
  note?: string | null
}

/** The notes that ask for a bank account and for the processor's set-up; any other is meant for the member. */
export const paymentNotes = {
  linkAccount: 'Please complete the following details so that we can send you rewards.',
  setUp: 'Please complete all the following details so that we can send you rewards',
}

/** The checksum of an ABA routing transit number. */
export function IsValidRoutingNumber(text: string) {
  const digits = text.match(/[0-9]/g) ?? []
  const sum = digits.reduce((total, digit, index) => total + Number(digit) * [3, 7, 1][index % 3]!, 0)
  return digits.length === 9 && sum > 0 && sum % 10 === 0
}

declare module './endpoints' {
  interface Endpoints {
    'RewardSettings\\GetSettings': { params: object; payload: RewardSettings }
    'RewardSettings\\SaveRewardSettings': { params: { empPayPrefsArray: PayoutShare[] }; payload: undefined }
    'RewardSettings\\GetPaymentInfo': { params: object; payload: PaymentInfo }
    'RewardSettings\\StartPaymentInfo': { params: object; payload: undefined }
    /** Both numbers are texts: they may begin with zeros. */
    'RewardSettings\\SavePaymentInfo': { params: { type: string; routing: string; acct: string }; payload: undefined }
    'RewardSettings\\RemovePaymentInfo': { params: object; payload: undefined }
  }
}
