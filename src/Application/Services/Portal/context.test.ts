import { expect, test, vi } from 'vitest'
import type { EndpointName } from '#contract/endpoints'
import type { CookieBundle } from '#contract/envelope'
import type { Individual } from '#contract/Menu'
import { broadcast } from '#framework/events'
import { provideService } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import type { KvCookies } from '#app/Services/KvCookies/KvCookies'
import type { Menu } from '#app/Services/Menu/Menu'
import type { MiniCache } from '#app/Services/MiniCache/MiniCache'
import { readToSave } from '#app/Services/MobileUnifyAPI/saving'
import type { UI } from '#app/Services/UIKit/UI'
import { enterContext, followOtherPages } from './context'

function belonging() {
  const includes = followOtherPages()
  return (endpoint: EndpointName, cookies: CookieBundle, given = {}) => includes(endpoint, cookies, given)
}

test('a call for somebody else than the page shows is not sent, and begins a change only when none is under way', async () => {
  const belongs = belonging()
  let sentMeanwhile: boolean | undefined
  const get = vi.fn(async () => {
    await Promise.resolve()
    belongs('Menu', { ai: 'maya' })
    // A timer of the screen in view strikes before the new context is there.
    sentMeanwhile ??= belongs('MenuBadges', { ai: 'maya' })
    root.RootData = {}
    broadcast('rootDataReady')
  })
  provideService('Menu', { get } as unknown as Menu)
  provideService('MiniCache', { Flush() {} } as unknown as MiniCache)
  provideService('UI', { masked: (work: () => Promise<unknown>) => work(), ShowAlert() {} } as unknown as UI)
  vi.spyOn(navigation, 'reload').mockResolvedValue()
  root.RootData = {}

  expect(await enterContext()).toBe(true)
  expect([sentMeanwhile, get.mock.calls.length]).toEqual([false, 1])
  expect([belongs('MenuBadges', { ai: 'maya' }), get.mock.calls.length]).toEqual([true, 1])
  expect([belongs('MenuBadges', { ai: 'ben' }), get.mock.calls.length]).toEqual([false, 2])
  await enterContext()

  // A menu of its own would bring the other context by halves.
  expect([belongs('Menu', { ai: 'ben' }), get.mock.calls.length]).toEqual([false, 3])
  await enterContext()

  // What is being saved goes to whom this page shows, and so does what follows.
  const ofBen = { ai: 'ben', ao: 'his' }
  expect([await readToSave(async () => belongs('Menu', ofBen)), ofBen]).toEqual([true, { ai: 'maya' }])
  expect([belongs('MenuBadges', { ai: 'ben' }), get.mock.calls.length]).toEqual([true, 3])

  // Somebody has signed in again, which forgets for whom they acted: this page stays for what is being saved, until it is left.
  const cookies = { s: 'handle' }
  expect([await readToSave(async () => belongs('Menu', cookies)), get.mock.calls.length, cookies]).toEqual([
    true,
    3,
    { s: 'handle', ai: 'maya' },
  ])
  expect([belongs('MenuBadges', {}), get.mock.calls.length]).toEqual([true, 3])
  provideService('KvCookies', { getAll: () => ({}) } as KvCookies)
  broadcast('viewEnter', 'app.help')
  expect(get.mock.calls.length).toBe(4)
  await enterContext()

  // Not every screen knows that something was typed in it. What the app sends by itself keeps nothing.
  expect([belongs('Learn\\SaveLearnItemViewTime', {}), get.mock.calls.length]).toEqual([false, 5])
  await enterContext()
  const cookiesOfWrite = {}
  expect([belongs('CRUD\\OrganizationContacts', cookiesOfWrite, { body: {} }), cookiesOfWrite]).toEqual([true, { ai: 'maya' }])
})

test('who returns to themselves in another window acts for nobody, as this page does', () => {
  const belongs = belonging()
  root.RootData = { RealIndividual: { EncryptedEmployeeID: 'sofia' } as Individual }
  expect(belongs('MenuBadges', { ai: 'sofia', ao: 'own' })).toBe(true)
})
