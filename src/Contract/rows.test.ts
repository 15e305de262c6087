import { expect, test } from 'vitest'
import type { FilterCondition } from './Crud'
import { compareValues, meets } from './rows'

const noon = '2026-03-01 12:00:00'

test.each<[unknown, FilterCondition, boolean]>([
  ['Ada Winter', { type: 'contains', value: 'WIN' }, true],
  [null, { type: 'notContains', value: 'a' }, true],
  [true, { type: 'equals', value: 'true' }, true],
  [0, { type: 'equals', value: 0 }, true],
  [null, { type: 'lessThan', value: 5 }, false],
  [null, { type: 'lessThanOrEqual', value: 5 }, false],
  ['10', { type: 'greaterThan', value: 9 }, true],
  [5, { type: 'inRange', value: 5, valueTo: 7 }, true],
  [null, { type: 'inRange', value: null, valueTo: 7 }, false],
  ['b', { type: 'set', value: ['a', 'B'] }, true],
  [noon, { type: 'startsWith', dateFrom: '2026-03-01' }, true],
  [noon, { type: 'notEqual', dateFrom: '2026-03-01 00:00:00' }, false],
  ['2026-03-01', { type: 'lessThan', dateFrom: '2026-03-01 00:00:00' }, false],
  [noon, { type: 'inRange', dateFrom: '2026-02-01 00:00:00', dateTo: '2026-03-01 00:00:00' }, true],
  [noon, { type: 'lessThan', dateFrom: '2026-03-01 13:00:00' }, true],
  ['a', { type: 'constructor', value: 'a' }, false],
])('%o under %o: %s', (value, condition, expected) => {
  expect(meets(value, { values: [condition] })).toBe(expected)
})

test('blanks come first, numbers by size, texts by the alphabet', () => {
  expect([10, null, 9, ''].toSorted(compareValues)).toEqual([null, '', 9, 10])
  expect(['b', 'a', 'B', undefined].toSorted(compareValues).slice(0, 3)).toEqual(['a', 'b', 'B'])
})
