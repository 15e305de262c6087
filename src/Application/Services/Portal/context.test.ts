import { expect, test, vi } from 'vitest'
import { broadcast } from '#framework/events'
import { provideService } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import type { Menu } from '#app/Services/Menu/Menu'
import type { MiniCache } from '#app/Services/MiniCache/MiniCache'
import type { UI } from '#app/Services/UIKit/UI'
import { enterContext, followOtherPages } from './context'

test('a call for somebody else than the page shows is not sent, and begins a change only when none is under way', async () => {
  const belongs = followOtherPages()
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

  // Somebody has signed in again, which forgets for whom they acted.
  const cookies = { s: 'handle' }
  expect([belongs('Menu', cookies), get.mock.calls.length, cookies]).toEqual([true, 3, { s: 'handle', ai: 'maya' }])
})
