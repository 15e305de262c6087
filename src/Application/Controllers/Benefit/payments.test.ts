/*
 * Pins down the order, wording and dates that the payout helpers produce. Preferences and payments
 * are partial objects cast to the full type, so each case gives just the fields its helper reads.
 */
import { expect, test } from 'vitest'
import type { EmployeePayment, EmployeePaymentPref } from '#contract/MyBenefits'
import { dayjs, serverDay } from '#framework/dates'
import { bankAlertOf, dateLineOf, delayOf, inDisplayOrder, lastDayNoteOf, scheduleOf } from './payments'

const pref = (more: Partial<EmployeePaymentPref>) => ({ PaymentNoun: 'check', ...more }) as EmployeePaymentPref

test('the mall comes first, and what has no date last', () => {
  // The index becomes the ID. ID 3 has the latest date but is passed as the mall, so it ranks 0;
  // April (2) precedes May (1), and the null date of ID 0 ranks as the largest safe integer.
  const prefs = [null, '2024-05-01', '2024-04-01', '2024-09-01'].map((NextDisbursementDate, DisbursementTypeID) =>
    pref({ DisbursementTypeID, NextDisbursementDate }),
  )
  expect(inDisplayOrder(prefs, 3).map((each) => each.DisbursementTypeID)).toEqual([3, 2, 1, 0])
})

test('a delivery is announced only where it takes time', () => {
  const delivery = (NextSettlementDate: string, SettlementOffsetAccurate: boolean) =>
    scheduleOf(pref({ NextDisbursementDate: '2024-04-01', NextSettlementDate, SettlementOffsetAccurate }))?.delivery
  // The third settles on the day of issue. Both dates are formatted without their time before they
  // are compared, so 17:00 makes no difference and no delivery is announced.
  expect([delivery('2024-04-03', true), delivery('2024-04-03', false), delivery('2024-04-01 17:00:00', true)]).toEqual([
    'Expected delivery Apr 3, 2024.',
    'Approximate delivery Apr 3, 2024.',
    '',
  ])
  expect([0, 1, 3].map((SettlementOffsetDays) => delayOf(pref({ SettlementOffsetDays })))).toEqual([
    '',
    'delivery of your check may take 1 business day',
    'delivery of your check may take up to 3 business days',
  ])
})

test('whoever leaves reads until when they are paid', () => {
  // The last day itself still counts: PaidUntil is compared as text with the server's day, and
  // only an earlier one reads "was".
  const [today, before] = [serverDay(), serverDay(dayjs().subtract(1, 'day'))]
  const [open, closed] = [today, before].map((day) => dayjs(day).format('MMM D, YYYY'))
  expect([lastDayNoteOf({}), lastDayNoteOf({ PaidUntil: today, IsMerchType: true }), lastDayNoteOf({ PaidUntil: before })]).toEqual([
    '',
    `Open to active members only. Your last day is ${open}.`,
    `Paid to active members only. Your last day was ${closed}.`,
  ])
})

test('the warning about a bank account names a button only where there is one', () => {
  const texts = ['Reward Settings', undefined].map((button) => bankAlertOf(pref({ IsDirectDepositType: true }), true, button))
  expect(texts).toEqual([
    "Please add your bank account by clicking 'Reward Settings' below so we can send your rewards.",
    'Please add your bank account in your reward settings so we can send your rewards.',
  ])
})

/**
 * Inside the test the fourth column takes this name, so the first row can expect an empty text: it
 * settled on the day of issue.
 */
const issued = 'Issued Apr 1, 2024.'
// An accurate date is shown as it is, and an accurate blank means failure. An estimate for the day
// of issue gives no state, yet keeps the issue line.
test.each([
  ['2024-04-01 09:00:00', true, 'Apr 1, 2024', ''],
  ['2024-04-03', true, 'Apr 3, 2024', issued],
  [null, true, 'Failed to process.', issued],
  [null, false, 'Will arrive soon.', issued],
  ['2024-04-03', false, 'Expected delivery Apr 3, 2024.', issued],
  ['2024-04-01', false, '', issued],
])('settled %s, accurate: %s', (DateSettled, DateSettledAccurate, state, issued) => {
  expect(dateLineOf({ PaymentDate: '2024-04-01', DateSettled, DateSettledAccurate } as EmployeePayment)).toMatchObject({ state, issued })
})
