/*
 * Checks indexForDay on a list that runs from newest to oldest, with gaps and a repeated day.
 */
import { expect, test } from 'vitest'
import { indexForDay } from './dateJump'

const days = ['2026-01-10', '2026-01-08', '2026-01-05', '2026-01-05', '2026-01-03']

// 2026-01-06 gives 1, because 2026-01-08 at index 1 is the last day later than it.
test.each([
  ['2026-01-11', 0],
  ['2026-01-10', undefined],
  ['2026-01-09', 0],
  ['2026-01-06', 1],
  ['2026-01-05', 1],
  ['2026-01-04', 3],
  ['2026-01-03', 5],
  ['2025-12-24', 5],
])('%s leads to place %s', (picked, index) => {
  expect(indexForDay(days, picked)).toBe(index)
})

test('an empty list has no place for any day', () => {
  expect(indexForDay([], '2026-01-05')).toBeUndefined()
})
