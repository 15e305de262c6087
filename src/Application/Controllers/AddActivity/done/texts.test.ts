/*
 * Pins the wording and rounding of the done screen at the values where they change.
 */
import { expect, test } from 'vitest'
import type { EmpActivity } from '#contract/AddActivity'
import { earned, titleSize } from './earned'
import { readout, stayTime, turned } from './texts'

const minute = 60_000

test('the dial reads minutes, then hours, and turns once an hour', () => {
  const shown = [59 * minute + 59_999, 60 * minute + 5000, 180 * minute].map(readout)
  expect(shown).toEqual(['59:59', '01:00:05', '03:00:00'])
  // Zero still shows one degree, a full hour shows 360 instead of 0, and 75 minutes are 450
  // degrees, which leaves 90.
  expect([0, 45, 60, 75, 180].map((minutes) => turned(minutes * minute))).toEqual([1, 270, 360, 90, 360])
  // Rounded to the nearest minute: 89 seconds are 1.48 minutes, 90 are 1.5.
  expect([30, 89, 90, 1800].map(stayTime)).toEqual(['1 minute', '1 minute', '2 minutes', '30 minutes'])
})

test.each([
  [5, undefined, '$5', '$5'],
  [12.5, undefined, '$12.50', '$12.50'],
  [123.45, undefined, '$123', '$123'],
  [12.5, '25 pts', '25 pts', '25 pts'],
  [12.5, '125 points', '12.50', '125 points'],
])('an activity that earns %s, or %s, says so', (BenefitAmount, FormattedCurrentAmountWithUnits, amt, amtLong) => {
  expect(earned({ BenefitAmount, FormattedCurrentAmountWithUnits } as EmpActivity)).toEqual({ amt, amtLong })
})

test('long titles are smaller', () => {
  // At 30 characters, 23 - 9 / 3 gives 20; from 48 on the size stays at 14.
  expect([20, 21, 30, 48, 90].map((length) => titleSize('x'.repeat(length)))).toEqual([undefined, '23px', '20px', '14px', '14px'])
})
