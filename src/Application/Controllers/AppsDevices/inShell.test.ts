/*
 * Plays the phone's plugins through `native` and checks two things: what a pass over Apple Health
 * sends to the server, and when a hidden disconnection counts as done. `beforeEach` gives both a
 * mobile purpose, a member and stubbed services. Each test then sets the plugin answers it needs
 * before it starts the code.
 */
import { native } from '../../../../tests/played-shell'
import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import type { TandrelService } from '#contract/Devices'
import { appleTypes, type AppleHealthData } from '#contract/HealthData'
import { createHealthKit } from '#app/Services/DevicesSyncMobile/HealthStores'
import { startOfDay } from '#framework/dates'
import { provideService } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { settings } from '#settings'

const Request = vi.fn()
const ShowAlert = vi.fn()

beforeEach(() => {
  // This also drops the mocks' answers, which is why `Request` gets its answer again below.
  vi.resetAllMocks()
  Environment.purpose = 'mobile'
  const member = { EmployeeID: 1, CanSyncDeviceData: true, IsAppleHealthConnected: true }
  Object.assign(root, { RootData: { Individual: member, RealIndividual: member }, employeeMobileDeviceID: 5 })
  Request.mockResolvedValue({ success: true, payload: { updated: true } })
  provideService('UnifyAPI', { Request, ClearCachedData() {} } as never)
  provideService('UI', { ShowAlert, Confirm: async () => true, masked: (work: () => unknown) => work() } as never)
})

test('Apple Health’s pass uploads a day’s steps, a workout’s meters and more nights than the plugin gives unasked', async () => {
  type Query = { sampleType: string; startDate: number; endDate: number; limit?: number; includeDistance?: boolean }
  const today = startOfDay()
  const day = startOfDay(today.subtract(1, 'day'))
  const startDate = day.toISOString()
  const play = (action: string, answer: (query: Query) => unknown) =>
    (native[`HealthKit.${action}`] = ([query]: [Query], success) => success(answer(query)))
  play('available', () => true)
  // Steps come only for exactly the start of yesterday to the start of today, so a shifted or
  // wider query would read 0 and fail the test.
  play('sumQuantityType', (query) =>
    query.sampleType === appleTypes.steps && query.startDate === day.unix() && query.endDate === today.unix() ? 8421 : 0,
  )
  const nights = Array.from({ length: 1500 }, (_, night) => ({ startDate: day.subtract(night, 'hour').toISOString() }))
  // Without a limit the played plugin gives at most 1000 entries, and a limit of 0 gives all,
  // because `0 || undefined` lets `slice` run to the end.
  play('querySampleType', ({ sampleType, limit = 1000 }) => (sampleType === appleTypes.sleep ? nights.slice(0, limit || undefined) : []))
  // The distance is there only when asked for, and as text, though the upload must hold the number
  // 5200.
  play('findWorkouts', ({ includeDistance }) => [{ startDate, activityType: 'running', distance: includeDistance ? '5200' : undefined }])

  const callback = vi.fn()
  await createHealthKit().Pull(callback, true)
  expect(callback).toHaveBeenCalledWith(true, true)
  const { steps, workouts, sleep } = Request.mock.lastCall![1] as AppleHealthData
  expect(JSON.parse(steps)).toEqual([{ startDate, steps: 8421, distance: 0, duration: 0 }])
  expect(JSON.parse(workouts)).toEqual([{ startDate, activityType: 'running', distance: 5200 }])
  expect(JSON.parse(sleep)).toHaveLength(1500)
})

test.each([
  ['is done when it turns to the shell’s own address, which can’t be loaded', true],
  ['has failed when its own address can’t be loaded', false],
])('a disconnection %s', async (_, returns) => {
  // Loaded only now, when `beforeEach` has set the purpose that the module reads on loading.
  const { useConnectionFlows } = await import('./connectionFlows')
  vi.spyOn(navigation, 'href').mockReturnValue('capacitor://localhost/deviceconnect/3')
  const back = vi.spyOn(navigation, 'back').mockReturnValue(true)
  // The events come after `open` has returned. A load error ends both cases; in the one that
  // succeeds, the address from `redirect_uri` has started before it.
  native['InAppBrowser.open'] = ([url]: [string], tell) =>
    setTimeout(() => {
      tell({ type: 'loadstart', url })
      if (returns) tell({ type: 'loadstart', url: new URL(url).searchParams.get('redirect_uri') })
      tell({ type: 'loaderror', code: -1002 })
    })
  const device = { name: 'Stridewell', unsync_url: `https://${settings.aggregator.domain}/unsync?user=1` } as TandrelService
  await effectScope()
    .run(() => useConnectionFlows('3', () => {}))!
    .RemoveConnection(device)
  // Success goes back once without an alert, failure alerts once and stays.
  expect([back.mock.calls.length, ShowAlert.mock.calls.length]).toEqual(returns ? [1, 0] : [0, 1])
})
