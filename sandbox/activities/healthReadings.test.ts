/*
 * Sends made-up uploads through takeReadings and compares what is then on the record of one
 * member. The member, the statuses and the records are shared by all tests, so the clock and that
 * state are set back before each one. Most tests upload through `sync`, often several times in a
 * row, because the outcome depends on what earlier uploads left behind. onRecord gives the day of
 * the month and the title, which shows rounded amounts.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { recordsOf } from '../data/activityRecords'
import { personByEmail } from '../data/people'
import { addStatus, statusEntries } from '../data/statuses'
import { dropRecord } from '../plans/reckoning'
import { units } from '../data/units'
import { totalOf } from '../plans/amounts'
import { entry } from '../plans/rules'
import { ask, callOf } from '../server/ask'
import { moment } from '../tools/dates'
import { takeReadings, type Reading } from './healthReadings'

const [west, east] = ['America/Los_Angeles', 'America/New_York']
const fresh = () => personByEmail('fresh@example.com')!
const hour = 3600_000

beforeEach(() => {
  // By UTC it is already 01:00 on the 21st, but still the 20th in both zones: 18:00 in the west
  // and 21:00 in the east.
  vi.setSystemTime('2026-06-20T18:00:00-07:00')
  statusEntries.current.splice(0)
  recordsOf(fresh()).forEach(dropRecord)
  Object.assign(fresh(), { EligibilityStart: '2026-06-12', FirstSignIn: '2026-06-01 08:00:00' })
})
afterEach(() => void vi.useRealTimers())

/** Midnight of a day in June, where the phone is. */
const midnight = (date: number, zone: string) => Date.parse(`2026-06-${date}T00:00:00${zone === west ? '-07:00' : '-04:00'}`)
const steps = (date: number, count: number, zone = west): Reading => ({ kind: 'Steps', start: midnight(date, zone), steps: count })
/**
 * At 160 meters a minute, 40 minutes make 6,400 meters, shown as 4 miles.
 */
const run = (at: number, minutes: number, meters = minutes * 160): Reading => ({
  kind: 'Running',
  start: at,
  end: at + (minutes / 60) * hour,
  meters,
})
const sync = (readings: Reading[], zone = west, store = 'Apple Health', phone?: string) =>
  takeReadings(fresh(), store, readings, zone, phone)
const onRecord = () => recordsOf(fresh()).map(({ ActivityDate, Title }) => `${Number(ActivityDate.slice(8, 10))} ${Title}`)

test('days before the member joined are passed over, and from the go-live on those before it', () => {
  sync([steps(11, 9000), run(midnight(11, west) + 20 * hour, 30), steps(12, 7000)])
  expect(onRecord()).toEqual(['12 Steps, 7,000 steps'])
  const goLive = (StatusStart: string) => addStatus(fresh().EmployerID, { Status: 'Active', StatusStart })
  // A go-live still ahead leaves the trial going, so the 13th counts. With the go-live on the 15th
  // the 14th is passed over, while the days recorded on trial stay.
  goLive('2026-06-30')
  sync([steps(13, 7100)])
  goLive('2026-06-15')
  sync([steps(14, 7200), steps(15, 7300)])
  expect(onRecord()).toEqual(['12 Steps, 7,000 steps', '13 Steps, 7,100 steps', '15 Steps, 7,300 steps'])
})

test("on trial the days before the first sign-in are passed over, until the go-live has come by the member's clock", () => {
  Object.assign(fresh(), { FirstSignIn: moment(-2), TimeZone: west })
  // The sign-in was on the 18th at 18:00, yet that whole day counts, as only its date is compared.
  // The go-live on the 21st hasn't come in the member's zone, although the date by UTC has reached
  // it.
  addStatus(fresh().EmployerID, { Status: 'Active', StatusStart: '2026-06-21' })
  sync([steps(17, 7000), steps(18, 7100), steps(20, 7200)])
  expect(onRecord()).toEqual(['18 Steps, 7,100 steps', '20 Steps, 7,200 steps'])
  // beforeEach doesn't set the zone, so it would stay for the tests that follow.
  fresh().TimeZone = undefined
})

test('after a flight nothing counts again and nothing is lost, while today goes on counting', () => {
  // 22:00 in the west is 01:00 on the 19th in the east: recorded anew, this run would land on
  // another day.
  const evening = midnight(18, west) + 22 * hour
  const night: Reading = { kind: 'Sleep', start: midnight(19, west) - hour, end: midnight(19, west) + 6 * hour }
  sync([steps(18, 8000), steps(19, 6000), steps(20, 4000), run(evening, 30), night])
  const before = onRecord()
  expect(before).toHaveLength(5)
  // Three hours of each evening now belong to the next day.
  expect(sync([steps(18, 6500, east), steps(19, 7500, east), steps(20, 3000, east), run(evening, 30), night], east)).toBe(false)
  // The 19th keeps 6,000 steps against 7,500, because a day recorded over its full 24 hours takes
  // nothing from a day that begins at another hour.
  expect(onRecord()).toEqual(before)
  // The 20th was recorded when only 18 of its hours had passed, so it is still open, and 9,000
  // beats 4,000.
  sync([steps(20, 9000, east)], east)
  expect(onRecord().at(-1)).toBe('20 Steps, 9,000 steps')
})

test('another source replaces a day or a run only with more, and one store that holds a run twice gives it once', () => {
  const at = midnight(19, west) + 7 * hour
  sync([steps(19, 12_000), run(at, 40), run(at + 7000, 38)], west, 'Watch')
  const before = onRecord()
  expect(before).toEqual(['19 Steps, 12,000 steps', '19 Running, 4 miles, 40 minutes'])
  // The two runs start seven seconds apart and overlap, so the longer one stands for both, in
  // whichever order they come. It equals what is on record, and nothing is new.
  for (const store of ['Apple Health', 'Watch']) expect(sync([run(at + 7000, 38), run(at, 40)], west, store)).toBe(false)
  expect(sync([steps(19, 300)])).toBe(false)
  expect(onRecord()).toEqual(before)
  sync([steps(19, 12_500)])
  expect(onRecord()).toEqual(['19 Steps, 12,500 steps', before[1]])
})

test('a second phone with the same store changes a day only with more, and the phone that told of it also with less', () => {
  const days = [
    ['own', 8000],
    ['second', 300],
    ['own', 7900],
    ['second', 9000],
    ['own', 8500],
  ] as const
  // The 9,000 makes the second phone the source of the day. That is why the first phone could
  // lower 8,000 to 7,900 before, but can't bring 9,000 down to 8,500 after.
  const counted = days.map(([phone, count]) => (sync([steps(19, count)], west, 'Apple Health', phone), recordsOf(fresh())[0]!.TotalSteps))
  expect(counted).toEqual([8000, 8000, 7900, 9000, 9000])
})

test('runs count with their exact length, and show a rounded one', () => {
  const miles = 3.34 * 1609.344
  sync([17, 18, 19].map((date) => run(midnight(date, west) + 7 * hour, 30, miles)))
  expect(onRecord()[0]).toBe('17 Running, 3.3 miles, 30 minutes')
  // Three times 3.34 is 10.02; the rounded 3.3 would give 9.9.
  expect(totalOf(recordsOf(fresh()), [entry(1, 3, units.mile, [])])).toBeCloseTo(10.02, 6)
})

test('a run that came in pieces is one as soon as a device tells so, and goes on from what was paid', () => {
  const at = midnight(19, west) + 7 * hour
  const pieces = [run(at, 20), run(at + hour, 20)]
  // Neither piece is paid, then the first, then the second.
  for (const paid of [undefined, 0, 1]) {
    sync(pieces)
    if (paid !== undefined) recordsOf(fresh())[paid]!.Unpaid = false
    // The whole run ends with the second piece, 60 + 20 minutes after the start, and so overlaps
    // both. The paid piece is the one changed, and the unpaid one is dropped.
    sync([...pieces, run(at, 80)])
    expect(onRecord()).toEqual(['19 Running, 8 miles, 80 minutes'])
    recordsOf(fresh()).forEach(dropRecord)
  }
})

test('what staff delete stays away, and what they purge may come back', async () => {
  const staff = callOf('staff', 'fresh')
  const readings = [steps(18, 99_000), steps(19, 98_000)]
  sync(readings)
  const [deleted, purged] = recordsOf(fresh()).map(({ EmployeeActivityID: empActivityID }) => ({ empActivityID }))
  await ask(staff, 'Timeline\\DeleteEmpActivityAdmin', deleted!)
  await ask(staff, 'Timeline\\PurgeEmpActivity', purged!)
  expect(onRecord()).toEqual([])
  // The same upload again: the deleted day is still known as refused for this store, the purged
  // one has left no such trace.
  sync(readings)
  expect(onRecord()).toEqual(['19 Steps, 98,000 steps'])
})
