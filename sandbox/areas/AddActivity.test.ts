/*
 * Tests reporting activities: by hand, for colleagues, by scanning a code and by being at a place,
 * and what each report earns under the plan and in challenges. Most tests start from one valid
 * walk and change a single thing, or replace the plan's entries with a few rules whose sums are
 * easy to follow. Check-ins depend on time, which the tests move forward themselves. Every test
 * begins with fresh state, and the check-ins also put the clock back.
 */
import dayjs from 'dayjs'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { ReportActivityParams } from '#contract/AddActivity'
import type { RecordedPosition } from '#contract/Location'
import type { SurveyAnswers } from '#contract/Surveys'
import { addRecord, dropRecord, keepRewards } from '../plans/reckoning'
import type { EmpActivityDetails } from '#contract/Timeline'
import type { Call } from '../server/answers'
import { titleOf } from '../activities/measures'
import { activitiesOf, pointsOf } from '../challenges/scores'
import { activityTypeByID } from '../data/activities'
import { recordsOf } from '../data/activityRecords'
import { challenges } from '../data/challenges'
import { personByEmail } from '../data/people'
import { planOf } from '../data/plans'
import { units } from '../data/units'
import { entry, rule } from '../plans/rules'
import { day, followClock, inZone, moment } from '../tools/dates'
import { resetAll } from '../server/state'
import { noticesOf } from '../shares/notices'
import { todosOf } from '../shares/todos'
import { answers } from './index'

const callOf = (email: string) => ({ session: { employeeID: personByEmail(email)!.EmployeeID }, cookies: {}, files: {} }) as unknown as Call
const member = callOf('member@example.com')
/**
 * Unit 5 is kilometres and unit 6 minutes, so this is a walk of 10 kilometres in 90 minutes, a day
 * ago.
 */
const walk: ReportActivityParams = {
  activityTypeID: '2',
  whenOccur: moment(-1),
  reportingType: 'SelfReported',
  properties: [
    { BaseUnitID: 5, Value: 10, Title: null },
    { BaseUnitID: 6, Value: 90, Title: null },
  ],
}
/**
 * Whatever is passed replaces a whole field: new properties drop both amounts of the walk, not
 * just one.
 */
const report = (more: Partial<ReportActivityParams> = {}, call = member) =>
  answers['AddActivity\\AddReportActivity']!({ ...walk, ...more }, call)

beforeEach(resetAll)

test('a report is on record, counted, and earns once a day', async () => {
  const before = await answers.MenuBadges!({}, member)
  const whenOccur = moment(0)
  const first = await report({ whenOccur })
  const second = await report({ whenOccur })
  // 10 kilometres are 6.21371 miles and 90 minutes are 5400 seconds, the units in which the totals
  // are kept.
  expect(first.payload).toMatchObject({
    Title: 'Walking, 10 kilometers, 90 minutes',
    TotalMiles: expect.closeTo(6.21371),
    TotalDuration: 5400,
    BenefitAmount: 1,
  })
  expect(second.payload?.BenefitAmount).toBe(0)
  // The badge rises from 0 to 2: the second walk counts as news although it earned nothing.
  expect([before, await answers.MenuBadges!({}, member)].map((reply) => reply.payload!['app.timeline'])).toEqual([0, 2])
  const history = await answers['Timeline\\GetEmpActivityHistoryAll']!({ limitActivityList: 2 }, member)
  expect(history.payload!.map((each) => each.EmployeeActivityID)).toEqual([first, second].map((reply) => reply.payload!.EmployeeActivityID))
})

// Whole dollars lose their cents, other amounts keep two places, and thousands get a comma.
test.each([
  [86.4, 'Running Shoes, $86.40'],
  [1089, 'Running Shoes, $1,089'],
])('%d dollars are written as a price', (Value, title) => {
  expect(titleOf(activityTypeByID(9)!, [{ BaseUnitID: units.dollar, Value, Title: null }])).toBe(title)
})

// One account is asked for both tasks; the other must not get 13.
test('no to-do leads to a form that the plan refuses', () => {
  const asked = (name: string) => todosOf(personByEmail(`${name}@example.com`)!, 0).flatMap(({ TaskID }) => TaskID ?? [])
  expect(asked('fresh')).toEqual(expect.arrayContaining([12, 13]))
  expect(asked('points')).not.toContain(13)
})

/**
 * Swaps the distance and keeps the 90 minutes, so a refusal can only come from the amount under
 * test.
 */
const properties = (BaseUnitID: number, Value: number) => [{ BaseUnitID, Value, Title: null }, walk.properties[1]!]
/**
 * Signed, and complete if the answers are; the cases below spoil one part at a time.
 */
const pledge = (model: SurveyAnswers): Partial<ReportActivityParams> => ({
  activityTypeID: 11,
  properties: [{ BaseUnitID: 2, Value: 1, Title: null }],
  signatureObj: { data: '<svg/>' },
  attestationForm: { questions: [], model },
})

// Each row breaks one rule. For the amount in another unit, 48.5 kilometres are about 30.1 miles,
// so a limit in miles has to be applied after conversion. Without an address in the third place
// the member is the one who reports.
test.each<[string, Partial<ReportActivityParams>, string?]>([
  ['an activity outside the plan', { activityTypeID: 99 }],
  ['an activity that is only uploaded', { activityTypeID: 8, properties: [{ BaseUnitID: 2, Value: 1, Title: null }] }],
  ['a date that is none', { whenOccur: 'yesterday' }],
  ['the future', { whenOccur: moment(2) }],
  ['long ago', { whenOccur: moment(-380) }],
  ['too much, in another unit', { properties: properties(5, 48.5) }],
  ['nothing', { properties: properties(4, 0) }],
  ['a unit of another measure', { properties: properties(9, 1) }],
  ['a missing amount', { properties: [] }],
  ['an unsigned attestation', { ...pledge({ 1: '1', 2: 'For this year at least' }), signatureObj: {} }],
  ['half an attestation', pledge({ 1: '1' })],
  ['an attestation that is denied', pledge({ 1: '0', 2: 'For this year at least' })],
  ['an attestation with a wrong option', pledge({ 1: '1', 2: 'I have not decided yet' })],
  ['an attestation with every option', pledge({ 1: '1', 2: ['For this year at least', 'I have not decided yet'] })],
  ['others without the right to', { reportingType: 'AdminReported', empIDs: [201] }],
  ['people of another organization', { reportingType: 'AdminReported', empIDs: [109] }, 'admin@example.com'],
])('%s is refused', async (_, more, email = 'member@example.com') => {
  // The message is asked for as well, so that a refusal gives its reason.
  expect(await report(more, callOf(email))).toMatchObject({ success: false, message: expect.any(String) })
})

test('what only a challenge counts can be reported while it runs, and earns nothing but its points', async () => {
  const { EmployeeID } = personByEmail('health@example.com')!
  const challenge = challenges.current.find((each) => each.Name === 'Quiet Minutes')!
  challenge.members.push({ ChallengeTeamMemberID: 0, EmployeeID })
  // Earns one point for each unit, which lets the challenge's points be read straight off the
  // amounts.
  const counted = (id: number, typeID: number, unit: number) =>
    entry(id, typeID, unit, [rule('LinearEarning', 1)], { AllowSelfReportedActivity: true })
  challenge.periods[0]!.plan.IPATs = [counted(1, 4, units.mile), counted(2, 3, units.minute)]
  // Returns what the report earned. A refused one has no payload and gives undefined, which is not
  // the same as an accepted one that earned 0.
  const send = async (activityTypeID: number, ...amounts: [unit: number, value: number][]) => {
    const given = amounts.map(([BaseUnitID, Value]) => ({ BaseUnitID, Value, Title: null }))
    return (await report({ activityTypeID, whenOccur: moment(0), properties: given }, callOf('health@example.com'))).payload?.BenefitAmount
  }
  expect(await send(4, [units.mile, 10])).toBe(0)
  // A requirement asks for this pledge, of which the plan has nothing.
  expect(await send(11, [units.time, 1])).toBe(0)
  // The plan pays 2 for this one, and the challenge counts its 30 minutes.
  expect(await send(3, [units.mile, 3], [units.minute, 30])).toBe(2)
  // A form that was opened before the challenge began asks for less.
  expect(await send(3, [units.mile, 3])).toBe(0)
  // The same unit given twice is refused, not added up.
  expect(await send(3, [units.mile, 3], [units.mile, 3])).toBeUndefined()
  // 10 miles and 30 minutes make 40 points; the pledge and the report without minutes added none.
  expect(pointsOf(challenge, activitiesOf(challenge, EmployeeID))).toBe(40)
  const group = personByEmail('health@example.com')!.FeatureSet!
  // With challenges switched off for the group, the very report that was accepted above is
  // refused.
  group.AllowChallenges = false
  expect(await send(4, [units.mile, 10])).toBeUndefined()
  group.AllowChallenges = true
  // The challenge ended a day ago, far beyond the 60 minutes allowed after its end.
  Object.assign(challenge, { EndDate: moment(-1), AfterChallengeSyncMinutes: 60 })
  expect(await send(4, [units.mile, 10])).toBeUndefined()
})

test('an administrator reports for colleagues', async () => {
  const admin = callOf('admin@example.com')
  expect(await report({ reportingType: 'AdminReported', empIDs: [201, 202] }, admin)).toMatchObject({ success: true })
  // Both colleagues appear although they were reported in one go, as each gets a record of their
  // own.
  const past = await answers['AddActivity\\GetPastAdminReported']!({ activityTypeID: 2, realInd: false }, admin)
  expect(past.payload!.map((each) => each.FullName)).toEqual(['Ada Winter', 'Ben Carver'])
})

test('a report for several counts for all or for none, and the history holds what one reported oneself', async () => {
  const forOthers = (empIDs: number[], who = 'admin') => report({ reportingType: 'AdminReported', empIDs }, callOf(`${who}@example.com`))
  // One unknown id stops the whole report, and the message names it; the next line does the same
  // with somebody who was not eligible at the time.
  expect((await forOthers([201, 999_999])).message).toContain('999999')
  expect((await forOthers([201, 116])).message).toBe('The activity lies outside the time of eligibility of Ines Duarte.')
  await forOthers([202], 'partner')
  await forOthers([203, 203])
  const past = await answers['AddActivity\\GetPastAdminReported']!({ activityTypeID: 2, realInd: false }, callOf('admin@example.com'))
  // Carla Mendes alone, and once: Ada Winter was in the two refused reports, Ben Carver was
  // reported by the partner, and the id that was given twice made one record.
  expect(past.payload!.map((each) => each.FullName)).toEqual(['Carla Mendes'])
})

describe('a check-in by code', () => {
  const scan = { code: 'KV-RIVERSIDE', activityTypeID: 1 }
  const start = () => answers['AddActivity\\AddQRActivity']!(scan, member)
  const get = (employeeActivityID: number) => answers['AddActivity\\GetCheckin']!({ employeeActivityID }, member)
  // Unless told otherwise the phone claims 1500 seconds, which is 25 minutes.
  const end = (employeeActivityID: number, code: string, duration = 1500) =>
    answers['AddActivity\\QRActivityDone']!({ employeeActivityID, code, duration }, member)
  // Counts from the real time and not from the last call: 200 and then 241 means 241 minutes after
  // the start, not 441.
  const letPass = (minutes: number) => followClock(Date.now() / 1000 + minutes * 60)
  // A shifted or faked clock would otherwise leak into the tests that follow.
  afterEach(() => {
    vi.useRealTimers()
    followClock(0)
  })

  test('starts once, takes its own code alone, and earns once', async () => {
    const { EmployeeActivityID: id, IsCompleted } = (await start()).payload!
    expect(IsCompleted).toBe(false)
    // Scanning the same code again gives back the running check-in and begins no second one.
    expect((await start()).payload).toMatchObject({ EmployeeActivityID: id })
    letPass(30)
    expect(await end(id, 'KV-HARBOR')).toMatchObject({ success: false, message: expect.stringContaining('Riverside Gym') })
    expect((await end(id, scan.code)).payload).toMatchObject({ IsCompleted: true, TotalDuration: 1500, BenefitAmount: 2.5 })
    // Ending a finished check-in again, even as timed out with no duration, changes neither its
    // time nor its reward.
    expect((await end(id, 'timedOutNoCredit', 0)).payload).toMatchObject({ TotalDuration: 1500, BenefitAmount: 2.5 })
  })

  test('is news at its end, not before', async () => {
    const id = (await start()).payload!.EmployeeActivityID
    const isTold = () => noticesOf(personByEmail('member@example.com')!, true).some(({ LinkedID }) => LinkedID === id)
    expect(isTold()).toBe(false)
    letPass(30)
    await end(id, scan.code)
    expect(isTold()).toBe(true)
  })

  // The two zones lie almost a day apart, so for much of the day the date differs between them,
  // and a date taken from the server's zone would fail in one.
  test.each(['Pacific/Honolulu', 'Pacific/Auckland'])('stands under the day that it is in %s', async (tz) => {
    const { ActivityDate, DateAdded } = (await answers['AddActivity\\AddQRActivity']!(scan, { ...member, tz })).payload!
    // The two are written one after the other, maybe in two seconds.
    expect(ActivityDate.slice(0, 10)).toBe(inZone(DateAdded!, tz).slice(0, 10))
  })

  test('earns nothing when it was short, when its time ran out, or when nobody ended it', async () => {
    const brief = (await start()).payload!.EmployeeActivityID
    // The clock has not moved since the start, so the 1500 seconds that the phone claims earn
    // nothing.
    expect((await end(brief, scan.code)).payload).toMatchObject({ IsCompleted: true, BenefitAmount: 0 })
    const forgotten = (await start()).payload!.EmployeeActivityID
    letPass(200)
    // After 200 minutes it still runs and already shows the 2.5 that it would bring.
    expect((await get(forgotten)).payload).toMatchObject({ IsCompleted: false, BenefitAmount: 2.5 })
    letPass(241)
    // After 241 minutes a new scan no longer picks up the old check-in, which is then closed with
    // no time and no reward.
    expect((await start()).payload!.EmployeeActivityID).not.toBe(forgotten)
    expect((await get(forgotten)).payload).toMatchObject({ IsCompleted: true, TotalDuration: 0, BenefitAmount: 0 })
    expect((await get(1)).payload).toBeNull()
  })

  test('is no visit when it was short, neither for "2 visits a month" nor in a challenge', async () => {
    const person = personByEmail('member@example.com')!
    // Twenty is paid once two visits fall in a month, and 1200 seconds make the 20 minutes from
    // which a visit counts.
    const [monthly, onTheSpot] = [rule('Threshold', 2, 'month'), { AllowQRCodeActivity: true, MinimumSeconds: 1200 }]
    planOf(person)!.IPATs = [entry(1, 1, units.visit, [rule('FixedEarning', 20), monthly], onTheSpot)]
    const challenge = challenges.current.find((each) => each.members.some(({ EmployeeID }) => EmployeeID === person.EmployeeID))!
    // Open from yesterday and without an end, so that today's visits fall into the period whatever
    // the seeded dates are.
    const period = { ...challenge.periods[0]!, StartDate: `${day(-1)} 00:00:00`, EndDate: null }
    Object.assign(challenge, { EndDate: null, periods: [period], spentActivityIDs: undefined })
    period.plan = { ...period.plan, IPATs: [entry(1, 1, units.visit, [rule('LinearEarning', 1)])] }
    // Earlier records could already fill part of the two visits a month.
    recordsOf(person).forEach(dropRecord)
    const seen = []
    for (const [index, seconds] of [200, 200, 1500, 1500].entries()) {
      const id = (await start()).payload!.EmployeeActivityID
      // Each round ends 30 minutes after the one before, so a stay of 1500 seconds fits in
      // between.
      letPass((index + 1) * 30)
      const { BenefitAmount, MinimumSecondsNote } = (await end(id, scan.code, seconds)).payload as EmpActivityDetails
      seen.push([BenefitAmount, MinimumSecondsNote, pointsOf(challenge, activitiesOf(challenge, person.EmployeeID))])
    }
    const note = 'A visit counts from 20 minutes on.'
    // The short visits carry the note and count nowhere. The third brings the challenge its first
    // point but is only one visit this month; the fourth is the second that counts and is paid 20.
    expect(seen).toEqual([
      [0, note, 0],
      [0, note, 0],
      [0, undefined, 1],
      [20, undefined, 2],
    ])
  })

  test('waits a day for the end that a phone without a connection keeps', async () => {
    const [kept, lost] = [await start(), await answers['AddActivity\\AddQRActivity']!({ ...scan, code: 'KV-HARBOR' }, member)].map(
      ({ payload }) => payload!.EmployeeActivityID,
    )
    // After 23 hours the check-in is still open when looked at, and an end that arrives now is
    // paid in full for the 25 minutes the phone reports.
    letPass(23 * 60)
    expect((await get(kept!)).payload).toMatchObject({ IsCompleted: false })
    expect((await end(kept!, scan.code)).payload).toMatchObject({ TotalDuration: 1500, BenefitAmount: 2.5 })
    // After 25 hours the wait is over, and the check-in that was never ended closes without a
    // reward.
    letPass(25 * 60)
    expect((await get(lost!)).payload).toMatchObject({ IsCompleted: true, BenefitAmount: 0 })
  })

  test('is paid once where it was also typed or begun at a second code, and still is when the typed visit goes', async () => {
    const harbor = { code: 'KV-HARBOR', activityTypeID: 1 }
    const [first, second] = [await start(), await answers['AddActivity\\AddQRActivity']!(harbor, member)]
    const visit = { BaseUnitID: units.visit, Value: 1, Title: 'Riverside Gym' }
    const typed = await report({ activityTypeID: '1', whenOccur: moment(0), properties: [visit] })
    letPass(30)
    const ended = [await end(first.payload!.EmployeeActivityID, scan.code), await end(second.payload!.EmployeeActivityID, harbor.code)]
    const visits = [typed, ...ended].map(({ payload }) => payload!)
    // Three records stand for one visit: the check-in that ended first is paid, the typed one and
    // the one at the second code are not.
    expect(visits.map((each) => each.BenefitAmount)).toEqual([0, 2.5, 0])
    // With the typed visit gone, the reward must neither be paid again nor move to the second
    // check-in.
    await answers['Timeline\\DeleteEmpActivity']!({ empActivityID: visits[0]!.EmployeeActivityID }, member)
    expect(visits.slice(1).map((each) => each.BenefitAmount)).toEqual([2.5, 0])
  })

  test('earns at its end also where a requirement was met only meanwhile', async () => {
    const person = personByEmail('member@example.com')!
    const checkup = rule('Requirement', 1, 'year')
    const onTheSpot = { AllowQRCodeActivity: true, MinimumSeconds: 1200 }
    // The visit pays 5 only if a checkup is on record for the year, and the second entry is what
    // meets that requirement.
    planOf(person)!.IPATs = [entry(1, 1, units.visit, [rule('FixedEarning', 5), checkup], onTheSpot), entry(2, 8, units.time, [checkup])]
    const id = (await start()).payload!.EmployeeActivityID
    const earned = () => recordsOf(person).find((each) => each.EmployeeActivityID === id)!.BenefitAmount
    addRecord(person, activityTypeByID(8)!, moment(0), [{ BaseUnitID: units.time, Value: 1, Title: null }], {})
    // The checkup was added while the check-in ran, so the requirement is met, yet an unfinished
    // visit still earns nothing.
    expect(earned()).toBe(0)
    letPass(30)
    await end(id, scan.code)
    expect(earned()).toBe(5)
  })

  test('meets a requirement at its end, not before', async () => {
    const person = personByEmail('member@example.com')!
    const [visit, onTheSpot] = [rule('Requirement', 1, 'year'), { AllowQRCodeActivity: true, MinimumSeconds: 1200 }]
    // The other way round: here the walk is paid and the visit is the requirement.
    planOf(person)!.IPATs = [entry(1, 2, units.mile, [rule('FixedEarning', 5), visit]), entry(2, 1, units.visit, [visit], onTheSpot)]
    recordsOf(person).forEach(dropRecord)
    const walk = addRecord(person, activityTypeByID(2)!, moment(0), [{ BaseUnitID: units.mile, Value: 1, Title: null }], {})
    const id = (await start()).payload!.EmployeeActivityID
    expect(walk.BenefitAmount).toBe(0)
    letPass(30)
    await end(id, scan.code)
    // The end of the visit changes the reward of a record that was made before it, so earlier
    // activities have to be reckoned anew.
    expect(walk.BenefitAmount).toBe(5)
  })

  describe('by place', () => {
    const gym = {
      lat: 45.5231,
      lng: -122.6702,
      accuracy: 9,
      activityTypeID: 1,
      activityWhitelistID: 11,
      isManualActivity: false,
      title: '',
    }
    const enter = async () => (await answers['AddActivity\\AddGeoActivity']!(gym, member)).payload!.EmployeeActivityID
    // The time of a position is set by its minutes alone, whatever letPass has done, so a test can
    // send positions late or out of step with the clock.
    const post = (activityid: number, latitude: number, minutes: number) => {
      const position = { activityid, latitude, longitude: gym.lng, accuracy: 9, time: Date.now() + minutes * 60_000 }
      return answers['AddActivity\\UpdateGeoActivityWithLocation']!({ positions: [position as RecordedPosition] }, member)
    }

    test('whoever has left and comes back begins anew', async () => {
      const first = await enter()
      // Latitude 45.6 lies roughly 8.5 kilometres north of the gym, well outside it whatever the
      // accuracy of 9.
      await post(first, 45.6, 30)
      letPass(90)
      expect(await enter()).not.toBe(first)
      // The stay lasts until the position that was seen elsewhere: 30 minutes, or 1800 seconds.
      expect((await get(first)).payload).toMatchObject({ IsCompleted: true, TotalDuration: 1800 })
    })

    test('a phone that falls silent has stayed for as long as it was seen there, also when its posts come later', async () => {
      // A plan that is edited on the next day pays nothing for this one.
      vi.setSystemTime(dayjs().hour(8).toDate())
      const id = await enter()
      // Looks five hours after the start, when the phone has long been silent, and gives the
      // minutes and the reward.
      const stay = async () => {
        letPass(5 * 60)
        const { TotalDuration, BenefitAmount } = (await get(id)).payload!
        return [Math.round(TotalDuration! / 60), BenefitAmount]
      }
      await post(id, gym.lat, 5)
      // Five minutes are too short to earn anything; the post at 45 minutes lengthens the same
      // stay and brings the 2.5.
      expect(await stay()).toEqual([5, 0])
      const plan = planOf(personByEmail('member@example.com'))!
      keepRewards(plan)
      await post(id, gym.lat, 45)
      expect(await stay()).toEqual([45, 2.5])
      // Has to come before the plan is emptied: the reward is kept as it stands, and the post at
      // 50 minutes adds time without taking it away.
      keepRewards(plan)
      plan.IPATs = []
      await post(id, gym.lat, 50)
      expect(await stay()).toEqual([50, 2.5])
      plan.IPATs = [entry(1, 1, units.minute, [rule('LinearEarning', 0.1)])]
      await post(id, gym.lat, 60)
      // With an entry of 0.1 a minute in the plan, the longer stay raises the reward from 2.5 to
      // 3.5.
      expect(await stay()).toEqual([60, 3.5])
    })

    test('posts that come later end a stay where its member left', async () => {
      const id = await enter()
      letPass(5 * 60)
      // This look comes after five hours of silence and before any position, so the posts below
      // have to correct a stay that has already been looked at.
      await get(id)
      for (const [latitude, minutes] of [
        [gym.lat, 5],
        [45.6, 12],
        [45.6, 15],
        [gym.lat, 150],
      ] as const)
        await post(id, latitude, minutes)
      // The first position away from the gym is at 12 minutes, which makes 720 seconds; the one
      // back at the gym after 150 minutes does not lengthen the stay again.
      expect((await get(id)).payload).toMatchObject({ TotalDuration: 720, BenefitAmount: 0 })
    })
  })
})
