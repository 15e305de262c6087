/*
 * Pools four names, one of them twice, and lets a plain object record what the builder hands on;
 * unpooled names are skipped.
 */
import { expect, test } from 'vitest'
import { poolState, RoutingStateBuilder } from './states'

test('the states named first lead the pooled ones, and each is handed over once', () => {
  for (const name of ['a', 'b', 'c', 'd', 'a']) poolState(name, { url: `/${name}` })
  const order: string[] = []
  new RoutingStateBuilder().registerStates({ state: (name) => order.push(name) }, ['d', 'missing', 'b'])
  expect(order).toEqual(['d', 'b', 'a', 'c'])
})
