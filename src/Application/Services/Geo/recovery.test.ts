/*
 * Runs the repair of an open check-in against real check-in state in local storage and a fake
 * server. A test writes what the device remembers, sets `replies` for the endpoints and calls
 * `fixOpenCheckin`. It then looks at what was sent, what is stored, or whether the tracker stopped
 * or the screen changed. Services are provided anew before each test, but state at module level,
 * such as the record of activities ended at the cap, lasts through the whole file.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { EmpActivity } from '#contract/AddActivity'
import { settleLastEnd } from '#app/Controllers/AddActivity/checkinStart'
import { createMobileStorage } from '#app/Services/MobileServices/MobileStorage'
import { dayjs, serverDate } from '#framework/dates'
import { provideService } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { checkinState, type Checkin } from './checkinState'
import { createGeoTracker } from './GeoTracker'
import { fixOpenCheckin } from './recovery'

const minutesAgo = (minutes: number) => serverDate(dayjs().subtract(minutes, 'minute'))
const checkin = (more: Partial<EmpActivity> = {}) =>
  ({
    EmployeeActivityID: 7,
    ActivityTypeID: 1,
    IsQRCoded: true,
    IsCompleted: false,
    TotalDuration: 0,
    ActivityDate: minutesAgo(30),
    ...more,
  }) as EmpActivity
const over = checkin({ IsCompleted: true, TotalDuration: 1500 })
const byPlace = { IsQRCoded: false, IsGeoLocated: true }
/**
 * An end that the device has noted and the server has not confirmed. A case adds `CheckinCode`
 * where the code was kept.
 */
const unconfirmed: Partial<Checkin> = {
  CheckinActivityID: 7,
  CheckinAction: 'timerdone',
  CheckinDuration: 1500,
  CheckinActivityOutcome: 'fail',
}
const running: Partial<Checkin> = { CheckinActivityID: 7, CheckinActivity: checkin(), CheckinStarttime: Date.now() - 30 * 60_000 }
/**
 * One minute past the cap of 10,800 seconds, which is 180 minutes.
 */
const beyondCap = { CheckinStarttime: Date.now() - 181 * 60_000 }

const ok = (payload: unknown) => ({ success: true, payload })
const refused = { success: false, message: 'That is another place.' }
const go = vi.fn()
const ShowAlert = vi.fn()
let replies: Record<string, unknown>
/**
 * Looks the reply up at the time of the call, by the endpoint without its prefix. An endpoint that
 * is not in `replies` yields undefined, which stands for no reply.
 */
const Request = vi.fn<(endpoint: string, params: unknown) => Promise<unknown>>(
  async (endpoint) => replies[endpoint.replace('AddActivity\\', '')],
)
/**
 * Keeps only the calls that end or update an activity, so lookups such as `GetCheckin` don't
 * count. The prefix with its backslash is 12 characters long.
 */
const sent = () =>
  Request.mock.calls.filter(([endpoint]) => /Done|Update/.test(endpoint)).map(([endpoint, params]) => [endpoint.slice(12), params])

beforeEach(() => {
  localStorage.clear()
  vi.clearAllMocks()
  // Stands for the member who is signed in. The last test swaps this object to act out a change of
  // member.
  root.RootData = { Individual: { EmployeeID: 101 } as never }
  vi.spyOn(navigation, 'go').mockImplementation(async (...args) => go(...args))
  provideService('MobileStorage', createMobileStorage())
  provideService('GeoTracker', createGeoTracker())
  provideService('PageServ', { CheckinHeaderIcon() {} } as never)
  provideService('MiniCache', { Flush() {} } as never)
  provideService('UI', { ShowAlert } as never)
  provideService('UnifyAPI', { Request } as never)
})

/**
 * The duration goes in as the number 1500 and is read back as a string, which is why the repair
 * converts it before it compares or sends it.
 */
const repaired = { CheckinAction: null, CheckinActivityOutcome: null, CheckinDuration: '1500', CheckinActivity: over }
/**
 * After a refusal the end and its code are gone and the activity counts as running again, so the
 * member can end it once more.
 */
const reopened = { CheckinAction: null, CheckinActivityOutcome: null, CheckinCode: null, CheckinActivity: checkin() }
const byCode = (duration: number, code: string) => ['QRActivityDone', { duration, code, employeeActivityID: 7 }]
const byID = { employeeActivityID: 7, completed: '1', doneclicked: '1' }

// Each case gives the stored check-in, the replies, the calls expected to end it and the state
// afterwards. In the case without a code, 12,000 seconds are cut to 10,800 before they are sent.
// In the case past the cap the device knows of no end, so the repair itself sends one, with a
// duration of 0.
test.each<[what: string, stored: Partial<Checkin>, replies: Record<string, unknown>, sent: unknown[], then: object]>([
  ['the server has finished it', unconfirmed, { GetCheckin: ok(over) }, [], repaired],
  [
    'the code goes out again',
    { ...unconfirmed, CheckinCode: 'KV' },
    { GetCheckin: ok(checkin()), QRActivityDone: ok(over) },
    [byCode(1500, 'KV')],
    repaired,
  ],
  [
    'the code is refused',
    { ...unconfirmed, CheckinCode: 'KV' },
    { GetCheckin: ok(checkin()), QRActivityDone: refused },
    [byCode(1500, 'KV')],
    reopened,
  ],
  [
    'no reply again',
    { ...unconfirmed, CheckinCode: 'KV' },
    { GetCheckin: ok(checkin()), QRActivityDone: null },
    [byCode(1500, 'KV')],
    { CheckinCode: 'KV', CheckinActivityOutcome: 'fail' },
  ],
  [
    'an end from before codes were kept',
    { ...unconfirmed, CheckinDuration: 12_000 },
    { GetCheckin: ok(checkin()) },
    [byCode(10_800, 'AppFixingNoCode')],
    {},
  ],
  [
    'an end by place',
    { ...unconfirmed, CheckinAction: 'outofarea' },
    { GetCheckin: ok(checkin(byPlace)), UpdateGeoActivity: ok(over) },
    [['UpdateGeoActivity', { ...byID, duration: 1500 }]],
    repaired,
  ],
  [
    'the server does not know it',
    { ...unconfirmed, CheckinCode: 'KV' },
    { GetCheckin: ok(null) },
    [],
    { CheckinAction: null, CheckinActivityOutcome: null },
  ],
  ['it still runs', running, { GetCheckin: ok(checkin()) }, [], { CheckinActivity: checkin(), CheckinAction: null }],
  [
    'the time has run out',
    { ...running, ...beyondCap },
    { GetCheckin: ok(checkin()), QRActivityDone: ok(over) },
    [byCode(0, 'timedOutNoCredit')],
    repaired,
  ],
  ['there is none', {}, {}, [], { CheckinActivity: null }],
])('%s', async (_, stored, given, ends, then) => {
  // The end at the cap is given up unless a minimum stay is found for the activity's type, so type
  // 1 needs an entry here. A case may override it, as its own replies are spread last.
  replies = { AvailableActivityTypes: ok({ ipats: [{ ActivityTypeID: 1, MinimumSeconds: 1200 }] }), ...given }
  await checkinState().write(stored)
  await fixOpenCheckin(false)
  expect(sent()).toEqual(ends)
  expect(await checkinState().read()).toMatchObject(then)
  // Compares by identity: only a case that uses the shared `refused` object expects an alert. A
  // missing reply stays silent, since there is no message to show.
  expect(ShowAlert).toHaveBeenCalledTimes(Object.values(given).includes(refused) ? 1 : 0)
  expect(go).not.toHaveBeenCalled()
})

test.each<[what: string, stored: Partial<Checkin>, onServer: EmpActivity | null, stops: boolean]>([
  ['runs', {}, checkin(byPlace), false],
  ['has reached the cap', beyondCap, checkin(byPlace), true],
  ['has ended on the device', unconfirmed, checkin(byPlace), true],
  ['has ended on the server', {}, { ...over, ...byPlace }, true],
  ['is unknown to the server', {}, null, true],
])('a stay that %s is followed only while it runs', async (_, stored, onServer, stops) => {
  const Stop = vi.fn()
  provideService('GeoTracker', { ...createGeoTracker(), Stop })
  // An activity is ended at the cap once in a run.
  replies = { GetCheckin: ok(onServer && { ...onServer, EmployeeActivityID: 8 }) }
  await checkinState().write({ ...running, CheckinActivity: checkin(byPlace), ...stored })
  await fixOpenCheckin(false)
  // Counts exactly one stop, as two places in the repair can call it: one for a stay that is over,
  // one for a stay that reaches the cap.
  expect(Stop).toHaveBeenCalledTimes(stops ? 1 : 0)
})

test('the first dashboard leads to an open check-in, by the device alone for three hours', async () => {
  const led = async (GetCheckin: unknown, minutesOld = 30, redirect = true) => {
    // The calls have to be counted afresh for each round, because `beforeEach` clears them only
    // once for the whole test.
    go.mockClear()
    replies = { GetCheckin }
    await checkinState().write({ ...running, CheckinStarttime: Date.now() - minutesOld * 60_000 })
    // Each screen's set-up asks beside the dashboard.
    await Promise.all([fixOpenCheckin(false), redirect && fixOpenCheckin(true)])
    return go.mock.calls.length
  }
  expect(await led(ok(checkin()))).toBe(1)
  expect(await led(ok(checkin()), 30, false)).toBe(0)
  // When the server refuses the lookup, the stored start decides alone: 179 minutes still lead to
  // the done screen, 181 no longer do.
  expect(await led(refused, 179)).toBe(1)
  expect(await led(refused, 181)).toBe(0)
  // Four rounds make four requests, although three of them call `fixOpenCheckin` twice: the second
  // call joins the run that the first has begun.
  expect(Request).toHaveBeenCalledTimes(4)
})

test('an end that the server refuses to look up holds the next check-in back for a day at most', async () => {
  replies = { GetCheckin: refused }
  provideService('GeoTrackerVexel', { FixOpenCheckin: fixOpenCheckin } as never)
  const settledAfter = async (hours: number) => {
    await checkinState().write({ ...unconfirmed, CheckinStarttime: Date.now() - hours * 3600_000 })
    return settleLastEnd(checkinState())
  }
  // The elements are awaited one after the other, so the second write can't disturb the first
  // result.
  expect([await settledAfter(23), await settledAfter(25)]).toEqual([false, true])
})

test('a reply for somebody who has gone writes nothing', async () => {
  await checkinState().write({ ...unconfirmed, CheckinCode: 'KV' })
  replies = { GetCheckin: ok(over) }
  const before = { ...localStorage }
  // Not awaited yet: the repair pauses at its first `await`, and the member changes before any
  // reply is handled. The copy of the storage is taken after the set-up write, so that a
  // difference could only come from the repair.
  const repair = fixOpenCheckin(false)
  root.RootData = { Individual: { EmployeeID: 202 } as never }
  await repair
  expect({ ...localStorage }).toEqual(before)
})
