/*
 * Evaluates criteria against fixed answers, then checks that malformed ones throw `Unreadable`.
 * `v.missing` has no value on purpose: each comparison with it must fail, even `!=`.
 */
import { expect, test } from 'vitest'
import { parseCriteria, Unreadable, type Value } from './parse'

const values: Record<string, Value> = { yes: '1', no: '0', ten: '10', ticks: ['Walking', 'Running'], day: '2026-03-01', held: true }

test.each([
  ['', false],
  ['v.yes', true],
  ['v.no', false],
  ['v.ten > 9', true],
  ['v.ten + v.held + -1.5 = 9.5', true],
  ['v.yes or v.no and v.no', true],
  ['(v.yes OR v.no) and v.no', false],
  [`v.ticks = "Running" and v.ticks = 'walking'`, true],
  ['v.ticks != "Running"', false],
  ['v.ticks != "Cycling"', true],
  ['v.day < "2026-11-01"', true],
  ['v.missing = 0 or v.missing != 0 or v.missing < 1 or v.missing + 1 >= 0', false],
])('%s: %s', (criteria, holds) => {
  expect(parseCriteria(criteria).holds(({ name }) => values[name])).toBe(holds)
})

// `constructor` must not pass for an operator inherited from `Object`, and 9999 brackets must hit
// the limit on tokens before any recursion.
test.each(['v.yes and', '(v.yes', 'v.yes v.no', 'v.yes = "open', 'process.exit(1)', '1 constructor 1', '('.repeat(9999)])(
  'unreadable criteria %# are refused',
  (criteria) => expect(() => parseCriteria(criteria)).toThrow(Unreadable),
)
