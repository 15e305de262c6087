/*
 * Checks how locks spread between the organisation's level, key 0, and the user groups 7 and 8,
 * and what is sent after a change. `level` builds up to three categories from their e-mail values,
 * and `locks` lists the locked ones as "key.id".
 */
import { expect, test } from 'vitest'
import type { CommPrefs } from '#contract/Communication'
import { afterChange, disableSubCategories, organizationChangeMap, type OrgPrefs } from './organizationRules'

/** The master, a category and its sub-category, by e-mail; null leaves one out. */
const level = (...values: (string | null)[]): CommPrefs =>
  Object.fromEntries(
    values.flatMap((value, id) => {
      // The ids go by position, so level('on', null, 'on') has the categories 0 and 2.
      if (value === null) return []
      const email = { CommPrefTypeID: id * 4, CommPrefGroupID: id, options: [], curSetting: { title: value, value } }
      return [[id, { CommPrefGroupID: id, ParentCommPrefGroupID: id === 2 ? 1 : null, Name: '', types: { email } }]]
    }),
  )
const on = () => level('on', 'on', 'on')
const locks = (all: OrgPrefs) =>
  Object.entries(all).flatMap(([key, prefs]) =>
    Object.keys(prefs).flatMap((id) => (prefs[id]!.types.email!.disabled ? [`${key}.${id}`] : [])),
  )

// In the first case group 8 has no copy of category 1, so its sub-category stays free. In the
// last, "off" on group 8's sub-category locks nothing, as only top-level categories do so within a
// user group.
test.each<[string, OrgPrefs, string[]]>([
  ["the organisation's category", { 0: level('on', 'off', 'on'), 7: on(), 8: level('on', null, 'on') }, ['0.2', '7.1', '7.2']],
  ["the organisation's master", { 0: level('off', 'on', 'on'), 7: on() }, ['0.1', '0.2', '7.0', '7.1', '7.2']],
  ["the organisation's sub-category, off at times", { 0: level('on', 'on', 'weekends-off'), 7: on() }, ['7.2']],
  ["a user group's category", { 0: on(), 7: level('on', 'off', 'on'), 8: level('on', 'on', 'off') }, ['7.2']],
])('what is locked by %s', (_, all, locked) => expect(locks(disableSubCategories(all))).toEqual(locked))

test('a change back frees what it locked', () => {
  const all = disableSubCategories({ 0: level('on', 'off', 'on'), 7: on() })
  all[0]![1]!.types.email!.curSetting!.value = 'on'
  expect(locks(afterChange(all, '0', 1, 'email'))).toEqual([])
})

// Type ids are four times the category's, so category 1 shows up as 4. A level without changes is
// sent as null beside a changed one; if the organisation's level is the sole one, the map becomes
// an array.
test.each<[OrgPrefs, unknown]>([
  [{ 0: on(), 7: on() }, null],
  [
    { 0: on(), 7: level('on', 'off', 'on') },
    { 0: null, 7: { 4: 'off' } },
  ],
  [{ 0: level('on', 'off', 'on') }, [{ 4: 'off' }]],
])('the change map, case %#', (all, sent) => expect(organizationChangeMap(all, { 0: on(), 7: on() })).toEqual(sent))
