/*
 * Checks which column placeCards gives each card, from the cards' heights and the number of
 * columns.
 */
import { expect, test } from 'vitest'
import { placeCards } from './placement'

// In the second row the columns stand at 300, 120 and 120: 50 goes to column 1, then 60 to column
// 2.
test.each([
  ['the first cards take the columns in their order', [120, 80, 90], 3, [0, 1, 2]],
  ['a card goes to the lowest column, among equals to the first', [300, 120, 120, 50, 60], 3, [0, 1, 2, 1, 2]],
  ['an empty card adds no height', [0, 100, 0, 50], 3, [0, 0, 1, 1]],
  ['in one column the order stays', [10, 20, 30], 1, [0, 0, 0]],
])('%s', (_, heights, columns, places) => {
  expect(placeCards(heights, columns)).toEqual(places)
})
