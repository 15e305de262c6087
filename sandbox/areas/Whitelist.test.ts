/*
 * Runs the life of listed places and of the check-ins that refer to them, mostly through the same
 * actions that the app calls. The first group decides cases of check-ins and looks at the credit,
 * mails and notices that follow. The later tests cover which places are offered to a member, when
 * they are open, how a save clears the queue of reviews, and what a merge hands over. Stored data
 * is changed directly where a case needs it, and `resetAll` is called before each test.
 */
import dayjs from 'dayjs'
import { beforeEach, describe, expect, test } from 'vitest'
import type { WhitelistItem } from '#contract/Whitelist'
import { planCounting } from '../challenges/measures'
import { countsFor } from '../challenges/scores'
import { activityTypeByID } from '../data/activities'
import type { ChallengeRecord, Period } from '../data/challenges'
import { manualActivities } from '../data/manualActivities'
import { personByEmail, personByID } from '../data/people'
import { places, qrCodes, type StoredPlace } from '../data/places'
import { units } from '../data/units'
import { isOpenAt } from '../places/offers'
import { addRecord, dropRecord } from '../plans/reckoning'
import { ask } from '../server/ask'
import { resetAll } from '../server/state'
import { mails } from '../shares/mails'
import { noticesOf } from '../shares/notices'
import { day } from '../tools/dates'

beforeEach(resetAll)

const visit = { BaseUnitID: units.visit, Value: 1 }
const downtown = { lat: 45.5231, lng: -122.6702, activityTypeID: 1 }
const place = async (id: number) => (await ask('staff', 'Workstation\\GetActivityWhitelist', { id })).payload!
/**
 * The record is read first and the changes are laid over it, so a field that a test does not name
 * is sent back with its stored value.
 */
const save = async (id: number, changes: Partial<WhitelistItem>) =>
  ask('staff', 'Workstation\\SaveActivityWhitelist', { record: { ...(await place(id)), ...changes } })

describe('the review of a check-in', () => {
  const TimeTaken = 0
  let id: number
  beforeEach(() => void (id = 3))
  // The case is looked up again on each call and by the present `id`, so a test that sets `id`
  // turns this and the helpers below to another case.
  const review = () => manualActivities.find(id)!
  const accept = (ActivityWhitelistID = 21) => ask('staff', 'Workstation\\AcceptManualActivity', { id, TimeTaken, ActivityWhitelistID })
  const reject = (code: string, EmployeeActivityID?: number) =>
    ask('staff', 'Workstation\\RejectManualActivity', { id, TimeTaken, code, EmployeeActivityID })
  const unwork = () => ask('staff', 'Workstation\\UnworkManualActivity', { id })

  test('a listed place makes no case; a typed name does, even that of a listed place', async () => {
    const checkIn = async (activityWhitelistID: number, title: string) =>
      (
        await ask('member', 'AddActivity\\AddGeoActivity', {
          ...downtown,
          accuracy: 9,
          activityWhitelistID,
          isManualActivity: !!title,
          title,
        })
      ).payload
    expect(await checkIn(11, '')).toMatchObject({ Title: 'Old Town Yoga', IsManualActivity: false })
    // The typed name is that of a listed place, yet it earns nothing until somebody decides the
    // case.
    expect(await checkIn(0, 'Harbor Pool')).toMatchObject({ IsManualActivity: true, BenefitAmount: 0 })
  })

  test('a withdrawn case stays, and can not be decided', async () => {
    // Dropping the activity leaves the case readable: it is marked as deleted, and Approved stays
    // null.
    dropRecord(review().activity)
    expect((await ask('staff', 'Workstation\\GetManualActivity', { id })).payload).toMatchObject({ IsDeleted: true, Approved: null })
    expect((await accept()).success).toBe(false)
  })

  test('a decision after "Unwork" replaces the credit, and only an active place gives one', async () => {
    expect((await accept(24)).success).toBe(false)
    await accept()
    // The title now comes from the accepted place and no longer from what the member typed.
    expect(review().activity).toMatchObject({ Title: 'Capitol Strength', ActivityWhitelistID: 21, BenefitAmount: 2.5 })
    await unwork()
    await reject('ManualActivityRejected')
    // The rejection takes back all that the credit had set: the typed title returns, and the place
    // and the amount are gone.
    expect(review().activity).toMatchObject({ Title: 'High Desert Boxing', ActivityWhitelistID: undefined, BenefitAmount: 0 })
  })

  test('it counts for a challenge from its credit until a rejection', async () => {
    // The period began 60 days ago and has no end, so its dates do not stand in the way and the
    // answer turns on the credit alone.
    const period = { plan: planCounting(1, 'visits', [1]), StartDate: day(-60), EndDate: null } as Period
    const counts = () => countsFor({ periods: [period] } as ChallengeRecord)(review().activity)
    expect(counts()).toBe(false)
    await accept()
    await unwork()
    // "Unwork" alone does not take the credit back. The check-in goes on counting until the next
    // decision.
    expect(counts()).toBe(true)
    await reject('ManualActivityRejected')
    expect(counts()).toBe(false)
  })

  test('two check-ins can not close each other', async () => {
    const { activity, DateAdded } = review()
    // The twin is made at the same moment as the first check-in, so the gap in time can not be
    // what refuses the second closing.
    const twin = addRecord(personByID(activity.EmployeeID)!, activityTypeByID(1)!, DateAdded, [{ ...visit, Title: 'Desert boxing' }], {})
    expect((await reject('AlreadyCredited', twin.EmployeeActivityID)).success).toBe(true)
    // From here the helpers act on the twin's case, which now names the check-in that was closed
    // by it.
    id = twin.ManualActivityID!
    expect((await reject('AlreadyCredited', activity.EmployeeActivityID)).success).toBe(false)
  })

  test('a stay that was too short earns nothing', async () => {
    // The short stay is set before the acceptance. The place is still recorded with it, only the
    // amount is 0.
    review().activity.TotalDuration = 60
    await accept()
    expect(review().activity).toMatchObject({ ActivityWhitelistID: 21, BenefitAmount: 0 })
  })

  test.each([
    ['ManualActivityRejected-Cardio', ['runa@marionseed.test']],
    ['ManualActivityRejected', []],
    ['ManualActivityRejected-LocationDeactivated', []],
  ])('%s is mailed to %j', async (code, recipients) => {
    expect((await reject(code)).payload).toMatchObject({ Approved: false })
    // Of the three codes the first alone sends a mail, but each of them leaves the member a
    // notice, as the lines below check.
    expect(mails.current.map(({ to }) => to)).toEqual(recipients)
    const titles = noticesOf(personByID(review().activity.EmployeeID)!, false).map(({ Title }) => Title)
    expect(titles).toContain('Your check-in was not credited')
    expect(titles).not.toContain('Activity recorded')
  })

  test('only another activity less than two hours away closes it', async () => {
    id = 1
    const { EmployeeActivities } = (await ask('staff', 'Workstation\\GetManualActivity', { id })).payload!
    const own = review().activity.EmployeeActivityID
    const other = EmployeeActivities.find((each) => each.absSecsFromManualActivity < 7200)!
    // Moves the reviewed check-in to the given number of seconds after the other activity. 7200
    // seconds are two hours exactly and already too far, 7199 are still near enough.
    const lies = (seconds: number) =>
      (review().activity.ActivityDate = dayjs(other.ActivityDate).add(seconds, 'second').format('YYYY-MM-DD HH:mm:ss'))
    expect(EmployeeActivities.map((each) => each.EmployeeActivityID)).not.toContain(own)
    // The check-in under review is at distance 0 from itself, so it needs its own refusal besides
    // the limit of two hours.
    expect((await reject('AlreadyCredited', own)).success).toBe(false)
    lies(7200)
    expect((await reject('AlreadyCredited', other.EmployeeActivityID)).success).toBe(false)
    lies(7199)
    // The closed case shows the activity that was credited in its place, here with place 21.
    expect((await reject('AlreadyCredited', other.EmployeeActivityID)).payload!.CreditedEmployeeActivity).toMatchObject({
      ActivityWhitelistID: 21,
    })
  })
})

test.each<[Partial<WhitelistItem>, boolean]>([
  [{ EmployerID: 1, ActivityTypeID: 1, DateFrom: day(-1), DaysOfWeek: '0000000' }, true],
  [{ Active: false }, false],
  [{ EmployerID: 4 }, false],
  [{ EmployeeID: personByEmail('admin@example.com')!.EmployeeID }, false],
  [{ ActivityTypeID: 12 }, false],
  [{ DateTo: day(-2) }, false],
])('a place with %j is offered: %s', async (changes, isOffered) => {
  // The save has to succeed in every row, otherwise a refused change would leave the old place in
  // the list and blur the result.
  expect((await save(1, changes)).success).toBe(true)
  const { payload } = await ask('member', 'AddActivity\\GeoLocations', { ...downtown, acc: 9, prov: 'gps' })
  // A place reserved for employer 1 is offered to this member and one for employer 4 is not. The
  // first row also shows that seven zeros as days do not take a place off the list.
  expect(payload!.some(({ id }) => id === 1)).toBe(isOffered)
})

// 1 March 2026 is a Sunday.
test.each<[Partial<StoredPlace>, string, boolean]>([
  [{ StartTime: '06:00', EndTime: '22:00' }, '01 05:59', false],
  [{ StartTime: '06:00', EndTime: '22:00', DaysOfWeek: '0000001' }, '01 06:00', true],
  [{ DaysOfWeek: '1111110' }, '01 12:00', false],
  [{ StartTime: '20:00', EndTime: '02:00', DaysOfWeek: '0000001' }, '02 01:00', true],
  [{ StartTime: '20:00', EndTime: '02:00', DaysOfWeek: '0000001' }, '01 01:00', false],
  [{ StartTime: '20:00', EndTime: '02:00' }, '01 12:00', false],
])('%j is open on March %s: %s', (hours, when, isOpen) => {
  // The last of the seven digits is Sunday. Hours that run over midnight belong to the day they
  // began: with 20:00 to 02:00 on Sundays alone, Monday 01:00 is open, while Sunday 01:00 would be
  // part of Saturday's night and is closed.
  expect(isOpenAt({ ...places.find(1)!, ...hours }, `2026-03-${when}:00`)).toBe(isOpen)
})

test('a save is the review, and takes "Always Approve" from a place that is no longer reserved', async () => {
  const next = async () => (await ask('staff', 'Workstation\\GetNextCase', { list: 'whitelist' })).payload!.id
  expect(await next()).toBe(22)
  // A save without a change is enough to take place 22 off the queue, and 23 moves up.
  await save(22, {})
  expect(await next()).toBe(23)
  // Clearing EmployerID ends the reservation, so the flag is dropped although the same save asks
  // for it.
  expect((await save(23, { EmployerID: null, IgnoreGreylist: true })).payload).toMatchObject({ IgnoreGreylist: false })
  expect(await next()).toBeNull()
})

test("after a merge the duplicate's check-ins, code and discounts belong to the place that stayed", async () => {
  const merge = (who: string, dupWhitelistID: number) => ask(who, 'Workstation\\MergeActivityWhitelist', { id: 22, dupWhitelistID })
  // The code points at the place that is about to disappear, so the scan below finds place 22 only
  // if the merge moves it.
  qrCodes.find(1)!.ActivityWhitelistID = 21
  // Both refusals run first, while place 21 still exists: one for the rank of the caller, one for
  // a place merged into itself.
  expect([(await merge('admin', 21)).success, (await merge('staff', 22)).success]).toEqual([false, false])
  await merge('staff', 21)
  await merge('staff', 110)
  expect(places.find(21)).toBeUndefined()
  expect((await place(22)).History).toHaveLength(3)
  const scan = await ask('member', 'AddActivity\\AddQRActivity', { code: 'KV-RIVERSIDE', activityTypeID: 1 })
  expect(scan.payload!.ActivityWhitelist!.ActivityWhitelistID).toBe(22)
  const { DiscountAffiliate } = (await ask('member', 'Discounts\\GetDiscountsForAffiliate', { discountAffiliateID: 2 })).payload!
  expect(DiscountAffiliate.ActivityWhitelists!.map((each) => each.ActivityWhitelistID)).toContain(22)
})
