/*
 * Checks the locks and the change map of a single list of four categories, each with a type on
 * email and one on mobile. `prefsWith` sets every type to "on" unless told otherwise, with type 13
 * as the exception, and `locked` gives the ids of the locked types.
 */
import { expect, test } from 'vitest'
import type { CommMode, CommPrefs } from '#contract/Communication'
import { afterChange, disableSubCategories, personalChangeMap } from './rules'

const parents = [null, null, 1, null]

/** Category 2 lies below 1. A type's id is its category's on email, and 10 more on mobile; `values` go by that id. */
function prefsWith(values: Record<number, unknown> = {}): CommPrefs {
  // Type 13, category 3 on mobile, has no setting by default, which lets a case show that a first
  // choice counts as a change.
  const type = (id: number) => ({
    CommPrefTypeID: id,
    options: [],
    curSetting: id === 13 && !values[id] ? undefined : { value: values[id] ?? 'on' },
  })
  return {
    ...parents.map((parent, id) => ({
      CommPrefGroupID: id,
      ParentCommPrefGroupID: parent,
      types: { email: type(id), mobile: type(10 + id) },
    })),
  } as never
}

const locked = (prefs: CommPrefs) =>
  Object.values(prefs).flatMap((group) => Object.values(group.types).flatMap((type) => (type.disabled ? type.CommPrefTypeID : [])))

function change(prefs: CommPrefs, groupID: number, value: string, mode: CommMode = 'email') {
  prefs[groupID]!.types[mode]!.curSetting = { title: '', value }
  return afterChange(prefs, groupID, mode)
}

test('a category that is off locks its mode below it; the master frees all again', () => {
  const one = change(prefsWith(), 1, 'off')
  expect(locked(one)).toEqual([2])
  expect(locked(change(one, 2, 'daily'))).toEqual([2])
  const all = change(one, 0, 'off')
  // Freeing by the master goes by its own setting alone: category 1 is still "off" at the end, and
  // yet type 2 is free.
  expect(locked(all)).toEqual([1, 2, 3])
  expect(locked(change(all, 0, 'on'))).toEqual([])
})

test('a value that merely holds "off" locks at a load, and not at a change', () => {
  // Type 11 is category 1 on mobile and so locks 12. Type 2 is "off" as well, but its category has
  // a parent and locks nothing.
  expect(locked(disableSubCategories(prefsWith({ 11: 'weekends-off', 2: 'off' })))).toEqual([12])
  expect(locked(change(prefsWith(), 1, 'weekends-off'))).toEqual([])
})

// In the third case type 2 is locked by the master and is sent all the same. An empty record
// travels as null, but for type 0 it makes the whole map null.
test.each([
  [{}, null],
  [{ 0: 'off' }, ['off']],
  [
    { 0: 'off', 2: 'daily' },
    { 0: 'off', 2: 'daily' },
  ],
  [{ 13: 'on' }, { 13: 'on' }],
  [{ 2: {} }, { 2: null }],
  [{ 0: {} }, null],
])('the changes %j travel as %j', (values, sent) => {
  expect(personalChangeMap(disableSubCategories(prefsWith(values)), prefsWith())).toEqual(sent)
})
