import { expect, test } from 'vitest'
import { fill } from './changes'

test('a record that stands in two places can be filled with two different ones', () => {
  const shared = { Value: 1 }
  const target = { one: shared, other: shared }
  fill(target, { one: { Value: 2 }, other: { Value: 3 } })
  expect(target).toEqual({ one: { Value: 2 }, other: { Value: 3 } })
})
