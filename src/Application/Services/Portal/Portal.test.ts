/*
 * Runs the console portal against real cookies and checks who may switch the staff tools, and that
 * clearing the cookies hides them.
 */
import { expect, test, vi } from 'vitest'
import { on } from '#framework/events'
import { provideService } from '#framework/modules'
import { root } from '#framework/root'
import { browserCookies } from '#app/Services/KvCookies/KvCookies'
import { createConsolePortal } from './Portal'

test('staff tools come and go for those who may use them, and end with the session', () => {
  const portal = createConsolePortal()
  const updated = vi.fn()
  on('showAdminToolsUpdated', updated)
  provideService('KvCookies', browserCookies())
  const signIn = (...EmployeePermissionList: string[]) =>
    (root.RootData = { RealIndividual: { EmployeeID: 1, Email: '', EmployeePermissionList } })

  signIn('org-admin')
  portal.toggleShowAdminTools!()
  // Without the permission the toggle returns before it touches a cookie, so nothing is broadcast
  // either.
  expect([portal.showAdminTools!(), updated.mock.calls.length]).toEqual([false, 0])

  signIn('kestrova-admin-tools')
  portal.toggleShowAdminTools!()
  expect([portal.showAdminTools!(), root.ShowKestrovaAdminTools]).toEqual([true, true])
  portal.clearElevatedPermissionCookies()
  expect(portal.showAdminTools!()).toBe(false)
  portal.toggleShowAdminTools!()
  portal.toggleShowAdminTools!()
  // Clearing hid the tools, so the next toggle shows them and the last hides them. The three
  // broadcasts come from the three permitted toggles; clearing sends none.
  expect([root.ShowKestrovaAdminTools, updated.mock.calls.length]).toEqual([false, 3])
})
