/*
 * Supplies the blank bank account and card entries, and judges what was typed into them. The
 * validators return a message for each wrong field and `false` for a good one, so a form is valid
 * when no value is truthy. The blanks also tell `useEntry` which fields to watch, to clear and to
 * count as typed.
 */
import { validateEmail } from '#app/Utility/validation'
import { isAmount, isCardNumber } from '#contract/Payments'
import { IsValidRoutingNumber } from '#contract/RewardSettings'
import { dayjs } from '#framework/dates'

/** What is wrong, by the name of the form's field. */
export type Complaints = Partial<Record<string, string | false>>

/**
 * The amounts start as null, not 0, since `useEntry` takes a 0 for something typed.
 */
export const emptyBankAccount = () => ({
  account_holder_type: null as 'individual' | 'company' | null,
  account_holder_name: '',
  routing_number: '',
  account_number: '',
  deposit_amount_1: null as number | null,
  deposit_amount_2: null as number | null,
})

export const emptyCreditCard = () => ({
  name: '',
  number: '',
  'exp-month': null as string | null,
  'exp-year': null as string | null,
  cvc: '',
})

/**
 * Both extra members stay out of the blank: clearing would otherwise assign to the getter behind
 * `needs_validation` and throw, and a new `ErrorMessage` would drop the token that is kept.
 */
export type BankAccountEntry = ReturnType<typeof emptyBankAccount> & { readonly needs_validation: boolean; ErrorMessage: string }
export type CreditCardEntry = ReturnType<typeof emptyCreditCard> & { ErrorMessage: string }

/** People group long numbers with blanks and dashes. */
export const ungrouped = (number: string) => number.replace(/[\s-]/g, '')

/**
 * While deposits are awaited, only the two amounts count and the account fields are not judged. As
 * soon as one amount is typed, both are checked.
 */
export function ValidateBankAccount(entry: BankAccountEntry): Complaints {
  if (entry.needs_validation) {
    const { deposit_amount_1: first, deposit_amount_2: second } = entry
    // Deposits take days, and the rest of the form must be saved meanwhile.
    if (first === null && second === null) return {}
    const complaint = (amount: number | null) => !isAmount(amount, 0, 1) && 'Invalid Deposit Amount'
    return { deposit_amount_1: complaint(first), deposit_amount_2: complaint(second) }
  }
  // Checked in the same ungrouped form that is sent to Stripe: "1234-5678 90" counts as the ten
  // digits 1234567890.
  const routing = ungrouped(entry.routing_number)
  return {
    bankaccount_account_holder_type: !entry.account_holder_type && 'Bank Account type is required',
    bankaccount_account_holder_name: !entry.account_holder_name.trim() && 'Bank Account name is required',
    bankaccount_routing_number: !(/^\d+$/.test(routing) && IsValidRoutingNumber(routing)) && 'Invalid Routing Number',
    bankaccount_account_number: !/^\d{4,17}$/.test(ungrouped(entry.account_number)) && 'Invalid Account Number',
  }
}

export function ValidateCreditCard(entry: CreditCardEntry): Complaints {
  const { 'exp-month': month, 'exp-year': year } = entry
  // Text comparison works only for a four-digit year and a two-digit month: "2031-02" comes after
  // "2030-11", but "2030-2" would too. A card is still good in its last month, and one complaint
  // marks both fields.
  const expiry = !(month && year && `${year}-${month}` >= dayjs().format('YYYY-MM')) && 'Invalid date'
  return {
    creditcard_name: !entry.name.trim() && 'Credit card name is required',
    creditcard_number: !isCardNumber(ungrouped(entry.number)) && 'Invalid credit card number',
    'creditcard_exp-month': expiry,
    'creditcard_exp-year': expiry,
    creditcard_cvc: !/^\d{3,4}$/.test(entry.cvc.trim()) && 'Invalid credit card cvc number',
  }
}

export const emailComplaint = (address?: string | null) => !validateEmail(address ?? '') && 'Email is invalid'
