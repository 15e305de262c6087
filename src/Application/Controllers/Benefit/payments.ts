import type { EmployeePayment, EmployeePaymentPref } from '#contract/MyBenefits'
import { sameID } from '#contract/Plan'
import { formatDate, readDate, serverDay } from '#framework/dates'
import { root } from '#framework/root'

const dayOf = (date?: string | null) => formatDate(date, 'MMM D, YYYY')

/** The mall first, then by the next payment; what has no date yet comes last. */
export function inDisplayOrder(prefs: EmployeePaymentPref[], mallID: number | undefined) {
  const rank = (pref: EmployeePaymentPref) =>
    sameID(pref.DisbursementTypeID, mallID) ? 0 : (readDate(pref.NextDisbursementDate)?.valueOf() ?? Number.MAX_SAFE_INTEGER)
  return [...prefs].sort((one, other) => rank(one) - rank(other))
}

export const titleOf = ({ Type, IsMerchType }: EmployeePaymentPref) =>
  (Type === 'Redeem in the Merchandise Mall' ? 'Merchandise Mall' : Type) + (IsMerchType ? ' Balance' : '')

/** When a pending reward arrives and, for staff, when it is issued. A balance in the mall has neither. */
export function scheduleOf({ IsMerchType, NextDisbursementDate, NextSettlementDate, SettlementOffsetAccurate }: EmployeePaymentPref) {
  if (IsMerchType) return undefined
  const [issued, settled] = [dayOf(NextDisbursementDate), dayOf(NextSettlementDate)]
  return {
    issued: issued && `Will be issued ${issued}.`,
    delivery:
      issued && settled && settled !== issued ? `${SettlementOffsetAccurate ? 'Expected' : 'Approximate'} delivery ${settled}.` : '',
  }
}

/** Until when a balance reaches somebody who leaves. */
export function lastDayNoteOf({ PaidUntil, IsMerchType }: Pick<EmployeePaymentPref, 'PaidUntil' | 'IsMerchType'>) {
  if (!PaidUntil) return ''
  return `${IsMerchType ? 'Open' : 'Paid'} to active members only. Your last day ${PaidUntil < serverDay() ? 'was' : 'is'} ${dayOf(PaidUntil)}.`
}

export function delayOf({ SettlementOffsetAccurate, SettlementOffsetDays = 0, PaymentNoun }: EmployeePaymentPref) {
  if (SettlementOffsetAccurate || SettlementOffsetDays < 1) return ''
  return `delivery of your ${PaymentNoun} may take ${SettlementOffsetDays > 1 ? `up to ${SettlementOffsetDays} business days` : '1 business day'}`
}

/** Whoever has left reads how they are paid, and changes nothing of it. */
export const mayChangePayouts = () => root.RootData?.Individual?.IsActive !== false || !!root.ShowKestrovaAdminTools

/** Where direct deposit also pays those who have left, they can still link a bank account. */
export const mayLinkBank = () => !root.RootData?.Individual?.IsDepositClosed

/** Names the button that stands below; an embedded page has none. */
export function bankAlertOf(pref: EmployeePaymentPref, needsAccount?: boolean, button?: string) {
  const { IsDirectDepositType, PaymentIssue, PaymentIssueMessage } = pref
  const where = button ? `by clicking '${button}' below` : 'in your reward settings'
  if (!IsDirectDepositType || !(needsAccount || PaymentIssue) || !mayLinkBank()) return ''
  if (needsAccount) return `Please add your bank account ${where} so we can send your rewards.`
  return (
    `There was an issue sending payments to your bank account, so we need you to re-enter your details ${where}. ` +
    `The message returned was ${PaymentIssueMessage ?? ''}.`
  )
}

/** What became of a payment, and when it was issued. */
export function dateLineOf({ PaymentDate, DateSettled, DateSettledAccurate }: EmployeePayment) {
  const settled = dayOf(DateSettled)
  const isSameDay = settled === dayOf(PaymentDate)
  const issued = `Issued ${dayOf(PaymentDate)}.`
  if (!settled) return { state: DateSettledAccurate ? 'Failed to process.' : 'Will arrive soon.', issued, hasFailed: !!DateSettledAccurate }
  if (DateSettledAccurate) return { state: settled, issued: isSameDay ? '' : issued }
  return { state: isSameDay ? '' : `Expected delivery ${settled}.`, issued }
}
