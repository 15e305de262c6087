/*
 * Defines the empty bank form and checks a filled one before it is sent; undefined means that no
 * fault was found.
 */
import { IsValidRoutingNumber } from '#contract/RewardSettings'

export const emptyBankAccount = () => ({ type: '', routing: '', account: '' })
export type BankAccount = ReturnType<typeof emptyBankAccount>

/** The first thing that is wrong with it. */
export function bankAccountFault({ type, routing, account }: BankAccount) {
  if (!type) return 'Please select the account type'
  if (!routing) return 'Please enter the routing number'
  if (!account) return 'Please enter the account number'
  // Counts characters, so the leading zeros of 0012 count and it passes.
  if (account.length < 4) return 'Account number must be at least 4 digits'
  if (routing.length !== 9) return 'Routing number must be 9 digits'
  // Comes last because it judges the content: 12345678- has nine characters and is refused only
  // here.
  if (!IsValidRoutingNumber(routing)) return 'Invalid routing number'
}
