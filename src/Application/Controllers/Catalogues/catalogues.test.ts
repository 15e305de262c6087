/*
 * Checks the catalogue rules that are easy to break unnoticed: how edited texts become list items,
 * which units a role is offered, and when an authorization address is accepted.
 */
import { expect, test } from 'vitest'
import type { BaseUnit } from '#contract/AddActivity'
import { isAuthorizationAccepted } from '#contract/Catalogues'
import { itemsOf } from './serviceTexts'
import { unitChoices, unitRoles } from './unitRoles'

// Loose text and inline tags join into one item, and blank remains are dropped. An ordinary
// ampersand stays escaped, while those of the marker are restored.
test.each([
  ['<ol><li><p>One</p></li><li><p><b>Two</b></p></li></ol><p></p>', '<li>One</li><li><b>Two</b></li>'],
  ['<p>Before</p><ul><li>In<ul><li>deeper</li></ul></li></ul>', '<li>Before</li><li>In<ul><li>deeper</li></ul></li>'],
  ['Loose <b>words</b><li>Item</li>\n', '<li>Loose <b>words</b></li><li>Item</li>'],
  ['<p>Apps &amp; the &amp;&amp;&amp;AppDL&amp;&amp;&amp;</p>', '<li>Apps &amp; the &&&AppDL&&&</li>'],
  ['<ol><li><p></p></li></ol>', ''],
])("a service's text %j is stored as %j", (edited, stored) => expect(itemsOf(edited)).toBe(stored))

test('a unit that plays one role is offered to no other', () => {
  const unit = (BaseUnitID: number, UnitPlural: string, more = {}) => ({ BaseUnitID, UnitPlural, Dimension: null, ...more }) as BaseUnit
  const units = [unit(1, 'visits'), unit(2, 'times'), unit(3, 'steps', { Dimension: 'Count', ActivityField: 'TotalSteps' })]
  // Visits is already the attendance unit, so Count and Action offer only times. Attendance still
  // offers visits, because a role doesn't bar its own choice. Steps has a dimension and adds to
  // `TotalSteps`, which leaves it to Distance.
  const offered = unitRoles.map((role) => unitChoices(role, { AttendanceUnitID: 1 }, units).map(({ label }) => label))
  expect(offered).toEqual([['times'], ['times'], [], ['steps'], [], ['visits', 'times']])
})

test('an authorisation address is checked only where it has changed', () => {
  // The last address is accepted only because it equals the stored one; a local host is otherwise
  // refused, as the second list shows.
  const accepted = ['', 'example.com', 'https://www.a-b.example.com:8443/OAuth?x=Y', 'http://localhost/old']
  const refused = ['HTTPS://example.com', 'https://Example.com', 'https://example.online', 'https://localhost', 'javascript:a.bc']
  expect([...accepted, ...refused].filter((address) => isAuthorizationAccepted(address, 'http://localhost/old'))).toEqual(accepted)
})
