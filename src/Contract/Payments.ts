export type PaymentMethod = 'invoice' | 'escrow' | 'bank account' | 'credit card'

export type LiveStatus = 'new' | 'verified' | 'verification_failed' | 'errored' | 'error' | 'testmode'

/** How an organisation pays, for its invoices or into its escrow. Of these, a save sets the method and the tokens. */
export interface PaymentPreference {
  /** Empty until one was saved. */
  PaymentMethod?: PaymentMethod | null
  /** Days. */
  PaymentTerms?: number | null
  StripeBankAccountToken?: string | null
  StripeCreditCardToken?: string | null
  StripeBankAccountLiveStatus?: LiveStatus | null
  BankAccountLastFour?: string | null
  CreditCardLastFour?: string | null
  IsUserDismissableIssue?: boolean
  StatusMessage?: string | null
}

/** The calls that the areas `Billing` and `Escrow` both have. */
export type PaymentEndpoints<Area extends string, Preference> = Record<
  `${Area}\\SavePreference`,
  { params: { paymentpref: Preference }; payload: Preference }
> &
  /** Dollars with two decimals. A wrong pair is refused; an account that is verified already takes any. */
  Record<`${Area}\\VerifyBankAccount`, { params: { amounts: string[] }; payload: undefined }> &
  Record<`${Area}\\DismissIssue`, { params: object; payload: undefined }>

export const waitsForDeposits = (status?: LiveStatus | null) => status === 'new' || status === 'verification_failed'

/** A number without more decimals than these. */
export const hasDecimals = (most: number, value: unknown): value is number =>
  typeof value === 'number' && Number.isFinite(value) && Number(value.toFixed(most)) === value

export const isAmount = (value: unknown, least = -Infinity, most = Infinity) => hasDecimals(2, value) && value >= least && value <= most

/** The check digit of a card's number. */
export function isCardNumber(digits: string) {
  const doubled = [0, 2, 4, 6, 8, 1, 3, 5, 7, 9]
  const sum = [...digits].reverse().reduce((total, digit, place) => total + (place % 2 ? doubled[Number(digit)]! : Number(digit)), 0)
  return /^\d{12,19}$/.test(digits) && sum > 0 && sum % 10 === 0
}
