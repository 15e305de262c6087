/*
 * Table tests pin down how a template's reward range reads, which level is preselected and which
 * message an entry gets. The start dates are computed from today, so the rows hold on whichever
 * day the tests run.
 */
import { expect, test } from 'vitest'
import type { GoalTemplate } from '#contract/Goals'
import { startOfDay } from '#framework/dates'
import { defaultLevel, entryFault, rewardRange } from './offers'

test.each([
  [5, 5, '$%s', '$5'],
  [0, 0, '$%s', undefined],
  [5.5, 20, '$%s', '$5.50 - $20'],
  [0, 10, '$%s', '$0 - $10'],
  [5, 20, undefined, undefined],
])('rewards from %d to %d under %s read %s', (AccomplishValueMin, AccomplishValueMax, format, text) => {
  expect(rewardRange({ AccomplishValueMin, AccomplishValueMax } as GoalTemplate, format)).toBe(text)
})

test('the lower middle level is chosen at first', () => {
  // Each count takes that many levels from the front of 1 to 5. Four levels give index floor(3 /
  // 2) = 1, so level 2; no levels give index -1, so undefined.
  expect([0, 1, 2, 3, 4, 5].map((count) => defaultLevel([1, 2, 3, 4, 5].slice(0, count)))).toEqual([undefined, 1, 1, 2, 2, 3])
})

test.each([
  [undefined, null, 'Please select a goal level.'],
  ['level', null, 'Please set a start date.'],
  ['level', new Date(NaN), 'Please set a start date.'],
  ['level', startOfDay().subtract(1, 'day').toDate(), 'Start date cannot be before current date.'],
  ['level', startOfDay().toDate(), undefined],
])('%s from %s: %s', (level, start, fault) => expect(entryFault(level, start)).toBe(fault))
