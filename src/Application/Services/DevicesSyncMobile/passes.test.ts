/*
 * Runs the `HealthKit` and `SHealth` services against simulated stores on a fake clock, and judges
 * them mainly by what reaches `Request`, `callback` and `ShowAlert`. A test usually adjusts
 * `phone` or `member`, starts a pass without awaiting it, and moves time on with `seconds`. The
 * services are built anew before each test, because the sync code keeps state between passes, such
 * as the last turn taken and whether permissions were already requested.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { Individual } from '#contract/Menu'
import type { SimulatedAnswers } from '#contract/simulator'
import { utility } from '#app/Utility'
import { provideService, service } from '#framework/modules'
import { root } from '#framework/root'
import { appleHealth, samsungHealth } from '../../../../sandbox/panel/health-stores'
import { createMiniCache } from '../MiniCache/MiniCache'
import { beginContext } from '../MobileUnifyAPI/context'
import { createHealthKit, createSHealth } from './HealthStores'
import './appleSync'
import './samsungSync'

let phone: SimulatedAnswers
let member: Partial<Individual>
let masks: number
const ShowAlert = vi.fn()
const callback = vi.fn()
const Request = vi.fn()
/**
 * Cuts an endpoint down to its verb, so `AddActivity\SaveSamsungHealthData` reads `Save`. One that
 * doesn't match keeps its full text and so still shows up in an exact comparison.
 */
const sent = () => Request.mock.calls.map(([endpoint]) => (endpoint as string).replace(/.*\\(Connect|Save).*/, '$1'))

/**
 * Module loading doesn't run on the fake clock, so pending imports settle first; a timer started
 * by a module that loads later would miss the advance.
 */
async function seconds(count: number) {
  await vi.dynamicImportSettled()
  await vi.advanceTimersByTimeAsync(count * 1000)
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.resetAllMocks()
  vi.spyOn(utility, 'Error').mockImplementation(() => {})
  localStorage.clear()
  masks = 0
  phone = { installedApps: ['com.sec.android.app.shealth'] }
  // Both stores receive the very object that the tests change later. Set its fields; a new object
  // in `phone` would not reach them.
  window.simulator = { answers: phone, plugins: { HealthKit: appleHealth(phone), HealthPlugin: samsungHealth(phone) } } as never
  const person = {
    EmployeeID: 1,
    FirstName: 'Ada',
    LastName: 'Winter',
    CanSyncDeviceData: true,
    IsAppleHealthConnected: true,
    IsSamsungHealthConnected: true,
  }
  // A copy, so that a test can turn `member` into somebody else while `RealIndividual` stays the
  // person who signed in.
  member = { ...person }
  root.RootData = { Individual: member, RealIndividual: person } as never
  root.employeeMobileDeviceID = 5
  Request.mockResolvedValue({ success: true, payload: { updated: true } })
  provideService('UnifyAPI', { Request, ClearCachedData() {} } as never)
  // `masks` counts the masks that are up now, not those ever shown: it falls again when the masked
  // work settles, also by failing.
  provideService('UI', { ShowAlert, masked: (work: () => Promise<unknown>) => (masks++, work().finally(() => masks--)) } as never)
  provideService('MiniCache', createMiniCache())
  provideService('HealthKit', createHealthKit())
  provideService('SHealth', createSHealth())
})
afterEach(() => void vi.useRealTimers())

describe.each([
  ['HealthKit', false, 60],
  ['SHealth', true, 300],
] as const)('%s', (name, isAndroid, wait) => {
  const pull = (skipTimeChecks = false) => service(name).Pull(callback, true, skipTimeChecks)
  const uploads = () => sent().filter((call) => call === 'Save').length
  beforeEach(() => void vi.spyOn(utility, 'IsAndroid').mockReturnValue(isAndroid))

  // The second pass finds the time that the first has just stored, so its `[true, false]` arrives
  // before the upload's `[true, true]`. For Samsung, the third starts at 295 of 300 seconds and is
  // turned away too.
  test('two passes at once upload once, and the next one waits its time', async () => {
    phone.healthAllowed = true
    void pull()
    void pull(true)
    await seconds(wait - 5)
    void pull(true)
    await seconds(6)
    expect([uploads(), callback.mock.calls]).toEqual([
      1,
      [
        [true, false],
        [true, true],
        [true, false],
      ],
    ])
    // The clock now stands one second past the wait, at 61 or 301. The pass turned away before did
    // not store a new time, or this one would be refused.
    void pull()
    await seconds(1)
    expect(uploads()).toBe(2)
  })

  // The first and last rows differ only in `FirstName`, the second and last only in `EmployerID`,
  // so each of the two is shown to block the upload by itself.
  test.each([
    [{ EmployeeID: 2, FirstName: 'Ben', EmployerID: 4 }, false],
    [{ EmployeeID: 2, EmployerID: 1 }, false],
    [{ EmployeeID: 2, EmployerID: 4 }, true],
  ])('acting as %j uploads: %s', async (other, may) => {
    Object.assign(member, other)
    // Checked before any time passes: a refusal is a falsy return value, not a promise that ends
    // without effect.
    expect([!!pull(), !!service(name).Connect(() => {})]).toEqual([may, may])
    await seconds(1)
    // While acting for another member, the time of the pass is stored under a key ending in
    // `Spoof`, which leaves the signed-in person's own wait untouched.
    expect([Request.mock.calls.length > 0, Object.keys(localStorage).some((key) => key.endsWith('Spoof'))]).toEqual([may, may])
  })

  test.each([
    ['stops syncing', () => service(name).Stop()],
    ['signs out', beginContext],
  ])('nothing is sent for a member who %s while the store answers', async (_, leave) => {
    phone.health = 'late'
    void pull()
    // Leaves while the read is still open, so the answer comes back to a pass that no longer
    // lasts.
    await seconds(0.9)
    await leave()
    await seconds(10)
    expect([uploads(), callback.mock.calls]).toEqual([0, []])
  })

  test.each(['failing', 'silent'] as const)('a %s store is told once and keeps no mask', async (health) => {
    phone.health = health
    void pull(true)
    // 20 seconds is beyond the 15 that a mask may stay, yet short of the 60 that a store may take:
    // the mask must go while a silent store is still being waited for.
    await seconds(20)
    expect(masks).toBe(0)
    await seconds(60)
    // The sum accepts either a callback or an alert, but not both and not neither.
    expect([uploads(), callback.mock.calls.length + ShowAlert.mock.calls.length]).toEqual([0, 1])
  })

  test('a pass waits half a minute for the device to be registered', async () => {
    root.employeeMobileDeviceID = undefined
    void pull()
    // The wait is ten steps of 3 seconds. At 29 nothing has been sent; by 31 the pass has gone on,
    // although the ID is still undefined.
    await seconds(29)
    expect(sent()).toEqual([])
    await seconds(2)
    expect(uploads()).toBe(1)
  })
})

test('connecting Samsung Health does not wait for the device to be registered', async () => {
  vi.spyOn(utility, 'IsAndroid').mockReturnValue(true)
  phone.healthAllowed = true
  root.employeeMobileDeviceID = undefined
  void service('SHealth').Pull(callback, true, true, true, false)
  await seconds(2)
  // The single argument tells the answer about permissions from the outcome of an upload, which
  // has two.
  expect(callback.mock.calls).toEqual([[true]])
})

describe('Apple Health', () => {
  beforeEach(() => void vi.spyOn(utility, 'IsAndroid').mockReturnValue(false))

  test.each([{ success: false }, undefined])('a connection answered with %j sets no flag', async (reply) => {
    member.IsAppleHealthConnected = false
    Request.mockResolvedValue(reply)
    await service('HealthKit').Connect(callback)
    expect([member.IsAppleHealthConnected, callback.mock.calls]).toEqual([false, [[false]]])
  })

  test('stopping waits for a connection under way, which then neither sets the flag nor uploads', async () => {
    // The connection is answered at 3 seconds, `Stop` is called at 1, and the check at 2 falls
    // between them.
    Request.mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 3000, { success: true })))
    void service('HealthKit').Pull(callback, true)
    await seconds(1)
    const stopped = vi.fn()
    void service('HealthKit').Stop().then(stopped)
    await seconds(1)
    expect(stopped).not.toHaveBeenCalled()
    await seconds(5)
    expect([stopped.mock.calls.length, member.IsAppleHealthConnected, sent()]).toEqual([1, false, ['Connect']])
  })

  test('an empty store is explained once in a run', async () => {
    phone.health = 'empty'
    for (let pass = 0; pass < 2; pass++) {
      void service('HealthKit').Pull(callback)
      // One second more than the wait of 60, so that the second pass reads the store again instead
      // of being turned away by the time check.
      await seconds(61)
    }
    expect(ShowAlert).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('permissions are incorrect'))
    expect([sent(), callback.mock.calls]).toEqual([
      [],
      [
        [true, false],
        [true, false],
      ],
    ])
  })
})

test('Samsung Health asks once in a run for what is missing, and again only when the member connects', async () => {
  vi.spyOn(utility, 'IsAndroid').mockReturnValue(true)
  const asked = vi.spyOn(window.simulator!.plugins!.HealthPlugin!, 'requestPermissions')
  phone.health = 'refused'
  // The first pass asks, the second finds that the screen was already shown, and the third asks
  // again because `firstTime` is set. Only that last one reports to the callback.
  for (const firstTime of [false, false, true]) {
    void service('SHealth').Pull(callback, true, false, firstTime)
    await seconds(1)
  }
  expect(asked.mock.calls).toEqual(Array(2).fill([false, false, false, true, true]))
  expect([sent(), callback.mock.calls]).toEqual([[], [[false]]])
})

test('a read that Samsung Health refuses is explained once, and a fresh pass follows the alert', async () => {
  vi.spyOn(utility, 'IsAndroid').mockReturnValue(true)
  const store = window.simulator!.plugins!.HealthPlugin!
  for (const action of ['getCurrentSleepEntry', 'getCurrentExerciseEntry'])
    vi.spyOn(store, action).mockRejectedValueOnce({ message: 'No [READ]' })
  void service('SHealth').Pull(callback, true)
  // The failed pass has already stored its time, so the fresh one gets its turn only after 300
  // seconds.
  await seconds(301)
  expect(ShowAlert).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('enable ALL the sliders'), undefined, expect.any(Function))
  expect(service('SHealth').IsErroredOut()).toBe(true)
  // The alert's third argument is what runs once it is closed; calling it stands in for the
  // member's tap.
  ShowAlert.mock.calls[0]![2]()
  await seconds(1)
  expect([service('SHealth').IsErroredOut(), sent()]).toEqual([false, ['Save']])
})
