/*
 * Tests how a page reacts when the shared cookies name somebody else than its loaded context. The
 * services are stubs, and the `Menu` stub plays the server: it replaces `RootData` and broadcasts
 * that it is ready.
 */
import { expect, test, vi } from 'vitest'
import { broadcast } from '#framework/events'
import { provideService } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import type { Menu } from '#app/Services/Menu/Menu'
import type { UI } from '#app/Services/MobileServices/UI'
import { enterContext, followOtherPages } from './context'

test('a call for somebody else than the page shows is not sent, and begins a change only if none is under way', async () => {
  provideService('MiniCache', { Flush() {} } as never)
  provideService('UI', { masked: (work: () => Promise<unknown>) => work(), ShowAlert() {} } as unknown as UI)
  vi.spyOn(navigation, 'reload').mockResolvedValue()
  // Has to come before the first broadcast, since this call subscribes to `rootDataReady`.
  const belongs = followOtherPages()
  const get = vi.fn(async () => {
    await Promise.resolve()
    // A call to `Menu` is always let through, and notes "maya,," as the context asked for.
    belongs('Menu', { ai: 'maya' })
    // A timer of the screen before, while the new context is on its way.
    expect(belongs('MenuBadges', { ai: 'maya' })).toBe(false)
    // A new object is needed: `loadContext` compares by identity and would take the old one for a
    // failed load.
    root.RootData = { Individual: { EmployeeID: 2, Email: '' } }
    // Only now does the context asked for count as the loaded one.
    broadcast('rootDataReady')
  })
  provideService('Menu', { get } as unknown as Menu)
  root.RootData = { Individual: { EmployeeID: 1, Email: '' } }

  expect(await enterContext()).toBe(true)
  expect(get).toHaveBeenCalledTimes(1)
  expect(belongs('MenuBadges', { ai: 'maya' })).toBe(true)
  // No cookies give ",,", which differs from "maya,,", so the call is held back and a change
  // begins.
  expect(belongs('MenuBadges', {})).toBe(false)
  // Needs no waiting: the `masked` stub runs its work at once, and that reaches `get` before its
  // first pause.
  expect(get).toHaveBeenCalledTimes(2)
})
