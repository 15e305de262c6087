import { expect, test } from 'vitest'
import { fill, withChanges } from './changes'

test('a record that stands in two places can be filled with two different ones', () => {
  const shared = { Value: 1 }
  const target = { one: shared, other: shared }
  fill(target, { one: { Value: 2 }, other: { Value: 3 } })
  expect(target).toEqual({ one: { Value: 2 }, other: { Value: 3 } })
})

test('what two people add to, change in and remove from a list is all there, unless its key leaves them in doubt', () => {
  const list = (...entries: [id: number | undefined, name: string][]) => ({ Deals: entries.map(([ID, Name]) => ({ ID, Name })) })
  const loaded = list([1, 'one'], [2, 'two'], [3, 'three'], [4, 'four'])
  const theirs = list([1, 'one'], [2, 'theirs'], [3, 'three'], [5, 'theirs'])
  const mine = list([undefined, 'new'], [3, 'mine'], [2, 'two'], [4, 'mine'], [undefined, 'new'])
  for (const key of ['ID', { Deals: 'ID' }])
    expect(withChanges(theirs, loaded, mine, key)).toEqual(
      list([undefined, 'new'], [3, 'mine'], [2, 'theirs'], [undefined, 'new'], [5, 'theirs']),
    )

  for (const key of [undefined, 'Name', { Others: 'ID' }]) expect(withChanges(theirs, list([1, 'a'], [2, 'a']), mine, key)).toEqual(mine)
})
