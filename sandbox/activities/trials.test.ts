/*
 * Checks when the activities tried out before a go-live are cleared, and what is spared. The tests
 * schedule a go-live, move the clock and read the days of the records that are left. Clearing has
 * to be triggered by hand after the clock has moved, which the helper for the clock does.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { activityTypeByID } from '../data/activities'
import { recordsOf } from '../data/activityRecords'
import { personByEmail } from '../data/people'
import { addStatus, statusEntries } from '../data/statuses'
import { units } from '../data/units'
import { addRecord } from '../plans/reckoning'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'
import { isEligible } from './eligible'
import { clearTrials } from './trials'

const on = (moment: string) => {
  vi.setSystemTime(moment)
  clearTrials()
}

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.setSystemTime('2027-03-01T12:00:00Z')
  resetAll()
  gwen().TimeZone = 'America/Chicago'
})
afterEach(() => void vi.useRealTimers())

const gwen = () => personByEmail('golive@example.com')!
const staff = callOf('staff', 'golive')
/**
 * Goes straight to the records, past the checks of a request; origin can mark a record as paid.
 */
const report = (when: string, origin = {}) =>
  addRecord(gwen(), activityTypeByID(2)!, `${when} 09:00:00`, [{ BaseUnitID: units.mile, Value: 2, Title: null }], origin)
const days = () => recordsOf(gwen()).map((each) => each.ActivityDate.slice(0, 10))
const goLive = (goliveDate: string, clearHistory = true) => ask(staff, 'Implementation\\SetGoLive', { goliveDate, clearHistory })
const edit = (change: object) =>
  ask(staff, 'CRUD\\OrganizationStatuses', {
    action: 'edit',
    body: { ...statusEntries.current.find((each) => each.EmployerID === gwen().EmployerID)!, ...change },
  })

// Chicago is six hours behind UTC on this date: 05:00Z is still 23:00 on Mar 4, and 07:00Z is
// 01:00 on Mar 5.
test('what was tried out goes on the first morning of the program by the member’s clock, but for what was paid', async () => {
  report('2027-03-01')
  report('2027-02-27', { Unpaid: false })
  await goLive('2027-03-05')
  on('2027-03-05T05:00:00Z')
  expect(days()).toEqual(['2027-02-27', '2027-03-01'])
  on('2027-03-05T07:00:00Z')
  expect(days()).toEqual(['2027-02-27'])
  report('2027-03-05')
  on('2027-03-09T12:00:00Z')
  expect(days()).toEqual(['2027-02-27', '2027-03-05'])
})

// In Auckland it is already 09:00 on Mar 5 when the report is made. In Honolulu that same moment
// is Mar 4, so Mar 5 begins a second time for her, and the record of that day must outlast it.
test('the first day of whoever then flies back over the date line stays', async () => {
  gwen().TimeZone = 'Pacific/Auckland'
  await goLive('2027-03-05')
  on('2027-03-04T20:00:00Z')
  report('2027-03-05')
  gwen().TimeZone = 'Pacific/Honolulu'
  on('2027-03-05T20:00:00Z')
  expect(days()).toEqual(['2027-03-05'])
})

test.each<[string, () => Promise<unknown>]>([
  ['keeps the history', () => goLive('2027-03-05', false)],
  ['was moved to a later day', async () => [await goLive('2027-03-05'), await goLive('2027-03-20')]],
  ['was taken back', async () => [await goLive('2027-03-05'), statusEntries.remove(statusEntries.current.at(-1)!)]],
])('a go-live that %s clears nothing', async (_, schedule) => {
  report('2027-03-01')
  await schedule()
  on('2027-03-08T12:00:00Z')
  expect(days()).toEqual(['2027-03-01'])
})

test('the history of an organisation that is live stays, until it has ended and begins anew without it', async () => {
  await goLive('2027-03-02', false)
  on('2027-03-03T12:00:00Z')
  report('2027-03-03')
  // An entry in force can't be turned into one that clears.
  expect(await edit({ StatusStart: '2027-03-03', ClearHistory: true })).toMatchObject({ success: false, message: /is live/ })
  on('2027-03-04T12:00:00Z')
  expect(days()).toEqual(['2027-03-03'])
  addStatus(gwen().EmployerID, { Status: 'Inactive', StatusStart: '2027-03-04' })
  await goLive('2027-04-01')
  on('2027-04-02T12:00:00Z')
  // The new beginning also ends eligibility for the earlier days.
  expect([days(), isEligible(gwen(), '2027-03-03'), isEligible(gwen(), '2027-04-01')]).toEqual([[], false, true])
})
