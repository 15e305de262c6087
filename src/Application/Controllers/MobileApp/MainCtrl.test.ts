/*
 * Runs MainCtrl with fake timers and replaced services through one long story, in which each step
 * builds on the state left by the one before. First the device is unknown, then known, then
 * unknown for good, and at last the member's record changes to show which screen comes first.
 */
import { createApp, effectScope } from 'vue'
import { expect, test, vi } from 'vitest'
import { utility } from '#app/Utility'
import { broadcast } from '#framework/events'
import { provideService } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import * as device from '#platform/device'
import MainCtrl from './MainCtrl'

const member = { EmployeeID: 1, minversion_ios: '7.0', minversion_android: '7.0' }

test('the gate waits for the device, then asks for a newer app before it asks for the terms', async () => {
  vi.useFakeTimers()
  const FixOpenCheckin = vi.fn()
  provideService('GeoTrackerVexel', { FixOpenCheckin } as never)
  provideService('Branding', { Load: async () => ({ Name: 'Kestrova', LargeLogoUrl: 'logo.svg' }) } as never)
  provideService('PageServ', {} as never)
  const go = vi.spyOn(navigation, 'go').mockResolvedValue()
  const log = vi.spyOn(utility, 'Log').mockReturnValue()
  const report = vi.spyOn(utility, 'Error').mockReturnValue()
  const deviceInformation = vi.spyOn(device, 'deviceInformation').mockReturnValue(undefined)

  const scope = effectScope()
  // Without an Individual the controller only listens, so nothing may be logged yet.
  root.RootData = {}
  const screen = createApp({}).runWithContext(() => scope.run(MainCtrl)!)
  expect(log).not.toHaveBeenCalled()

  root.RootData = { Individual: member as never }
  broadcast('rootDataReady')
  await vi.advanceTimersByTimeAsync(1000)
  // Tries at 0, 500 and 1000 ms each find no device, which makes three entries.
  expect(log).toHaveBeenCalledTimes(3)
  expect(FixOpenCheckin).not.toHaveBeenCalled()
  deviceInformation.mockReturnValue({ platform: 'ios' } as never)
  await vi.advanceTimersByTimeAsync(500)
  // The first dashboard of the run passes true; the next one, below, passes false.
  expect(FixOpenCheckin.mock.calls).toEqual([[true]])
  expect(screen.brandingimage).toEqual({ src: 'logo.svg', width: 151, opacity: 1 })
  broadcast('rootDataReady')
  expect(FixOpenCheckin.mock.calls).toEqual([[true], [false]])

  deviceInformation.mockReturnValue(undefined)
  broadcast('rootDataReady')
  // Retries 0 to 20 wait 500 ms each, 21 × 500 = 10,500 ms. One millisecond earlier nothing is
  // reported; then the error comes once and the dashboard opens regardless.
  await vi.advanceTimersByTimeAsync(10_499)
  expect(report).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(report).toHaveBeenCalledTimes(1)
  expect(FixOpenCheckin).toHaveBeenCalledTimes(3)

  deviceInformation.mockReturnValue({ platform: 'ios' } as never)
  // With the device known, the broadcast runs the gate at once, so the last call can be read
  // without waiting.
  const leadsTo = (change: object) => {
    root.RootData = { Individual: { ...member, ...change } as never }
    broadcast('rootDataReady')
    return go.mock.lastCall?.[0]
  }
  // The Android minimum does not count on iOS, so go has not been called at all so far.
  expect(leadsTo({ minversion_android: '99' })).toBeUndefined()
  expect(leadsTo({ PromptForTOSAgreement: true })).toBe('app.tosprivacy')
  expect(leadsTo({ PromptForTOSAgreement: true, minversion_ios: '99' })).toBe('app.upgrade')
  scope.stop()
})
