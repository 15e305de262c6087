/*
 * These tests check that an activity is paid by the plan, user group and service that held on its
 * day, however late it is reported, approved or recalculated. Each starts from fresh sample data
 * on December 30, 2026, moves a mocked clock forward, and changes a plan, a group or a service
 * through the same requests that the screens send. Activities are added in between, and the
 * amounts on the member's records are compared with what the rules of their days give. The order
 * of clock moves, edits and walks within a test is therefore part of what it checks.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { FeatureSet } from '#contract/Menu'
import type { Plan } from '#contract/Plan'
import { takeReadings } from '../activities/healthReadings'
import { activityTypeByID } from '../data/activities'
import { recordsOf } from '../data/activityRecords'
import { approvals } from '../data/approvals'
import { personByEmail } from '../data/people'
import { planByID, planOf } from '../data/plans'
import { units } from '../data/units'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'
import { addUser, blankUser, change, rowOf } from '../users/values'
import { addRecord, dropRecord } from './reckoning'
import { earningRuleOf, type PlanRecord } from './rules'
import { planOn } from './terms'

const ben = () => personByEmail('ben.carver@example.com')!
/**
 * Noon in the time zone of the test process. Without fake timers, setSystemTime mocks just the
 * date, so asynchronous requests run as usual.
 */
const on = (day: string) => vi.setSystemTime(`${day}T12:00:00`)
/**
 * Reports one mile for a day, which may differ from the clock's, and gives what it earned at once.
 * Under the sample plan of "All employees" that is 1, under "Complete health" 2, and under the
 * tripled plan 3.
 */
const walk = (day: string, origin = {}) => {
  const mile = [{ BaseUnitID: units.mile, Value: 1, Title: null }]
  return addRecord(ben(), activityTypeByID(2)!, `${day} 00:00:00`, mile, origin).BenefitAmount
}
/**
 * The default group is looked up at the time of the call, so a test that has moved Ben must pass
 * the former group itself.
 */
const save = (changes: { PlanID: number | null; Plan: Plan }, FeatureSetID = ben().FeatureSetID) =>
  ask(callOf('staff', 'admin'), 'CompanySettings\\Products\\SaveOrganizationFeatureSets', {
    featuresets: [{ FeatureSetID, ...changes } as unknown as FeatureSet],
  })
/**
 * Works on a clone, so the stored plan stays as it is until the save. Maximums keep their values;
 * just the earning rules change.
 */
function tripled() {
  const plan = structuredClone(planOf(ben())!)
  for (const rule of plan.IPATs.flatMap((each) => earningRuleOf(each) ?? [])) rule.Value = Number(rule.Value) * 3
  return plan
}
const template = () => ({ ...structuredClone(planByID(5)!), PlanID: 'pNew' }) as unknown as PlanRecord
const edit = (changes: object) => ask('admin', 'CRUD\\Users', { action: 'edit', body: { ...rowOf(ben()), ...changes } })

beforeEach(() => {
  // The clock is set before the reset, so whatever the reset dates by the present falls on this
  // day.
  on('2026-12-30')
  resetAll()
})
afterEach(() => void vi.useRealTimers())

/**
 * At a factor of 0.1, ten points are worth a dollar. The rules keep their numbers, so a mile that
 * paid $1 now pays 1 point.
 */
const inPoints = () => ({ ...structuredClone(planOf(ben())!), BaseUnitID: units.point, DollarConversionFactor: 0.1 })

// `late` is the factor for what was done before the change, `next` the pay for a mile after it. In
// points, a December mile worth $1 shows as 10, while a new one earns 1.
test.each<[string, () => Plan, late: number, next: number]>([
  ['edited', tripled, 1, 3],
  ['replaced by a template that lacks its activities', template, 1, 0],
  ['changed to pay points of 10 cents', inPoints, 10, 1],
])('December is paid by its own plan, also after that was %s', async (_, changed, late, next) => {
  // The approval is still open when the plan changes on January 3, and is granted on January 5, so
  // that its receipts are paid after the change.
  const { ApprovalID: approvalID } = approvals.current.find(({ envelope }) => envelope.EmployeeID === ben().EmployeeID)!
  on('2027-01-03')
  const Plan = changed()
  expect(await save({ PlanID: Plan.PlanID === 1 ? 1 : null, Plan })).toMatchObject({ success: true })
  on('2027-01-05')
  expect(await ask('admin', 'Approvals\\ReviewApproval', { approvalID, isRejection: false })).toMatchObject({ success: true })
  const receipts = recordsOf(ben()).flatMap((each) => (each.IsDocUploaded ? each.BenefitAmount : []))
  // A quarter of $16 each.
  expect([...receipts, walk('2026-12-31'), walk('2027-01-02')]).toEqual([4, 4, 4, 1, 1].map((dollars) => dollars * late))
  // The day after the change, so the new rules pay. January 2 above still went by the old ones.
  expect(walk('2027-01-04')).toBe(next)
})

test('last year’s earnings stand beside the maximum that held then', async () => {
  on('2027-01-03')
  await save({ PlanID: null, Plan: template() })
  const maximumIn = async (forDate: number) => {
    const { payload } = await ask('ben.carver', 'MyBenefits\\EarningsDetails', { forDate })
    return payload!.EarningsDetails!.conditionBreakdown![0]!.formattedMaxBenefit
  }
  expect([await maximumIn(2026), await maximumIn(2027)]).toEqual(['$600.00', '$250.00'])
})

test('who has moved to another group is paid for December by the former one’s plan, as it was then', async () => {
  const group = ben().FeatureSetID
  // Taken before the move, since planOf(ben()) would give the plan of the new group afterwards.
  // The same goes for the id of the group.
  const Plan = tripled()
  await edit({ FeatureSetName: 'Complete health' })
  on('2027-01-10')
  await save({ PlanID: 1, Plan }, group)
  // The save changes the record of plan 1 in place, so this pays 1 rather than 3 only if the
  // former rules were kept as a copy.
  expect(walk('2026-12-29')).toBe(1)
})

test.each<[string, () => Promise<unknown>, number]>([
  ['a move to another group', () => edit({ FeatureSetName: 'Complete health' }), 1],
  ['a change to points of 10 cents', () => save({ PlanID: 1, Plan: inPoints() }), 10],
])('once a report is deleted, the next of its day earns by the rules of that day, also after %s', async (_, change, amount) => {
  // Just the first of the two earns, which makes the second the one to move up when the first is
  // dropped.
  walk('2026-12-29')
  walk('2026-12-29')
  const ofThatDay = () => recordsOf(ben()).filter((each) => each.ActivityDate === '2026-12-29 00:00:00')
  await change()
  expect(ofThatDay().map((each) => each.BenefitAmount)).toEqual([amount, 0])
  dropRecord(ofThatDay()[0]!)
  expect(ofThatDay().map((each) => each.BenefitAmount)).toEqual([amount])
})

// At the first instant it is already 1 a.m. on January 4 in Auckland, so January 3 keeps the old
// pay of 1. At the second it is still 6 p.m. on January 3 in Los Angeles, so that day is already
// paid by the new plan, at 3.
test.each([
  ['is over in Auckland', 'Pacific/Auckland', '2027-01-03T12:00:00Z', 1],
  ['lasts in Los Angeles', 'America/Los_Angeles', '2027-01-04T02:00:00Z', 3],
])('an edited plan holds from the member’s own day on: January 3 %s', async (_, TimeZone, now, dollars) => {
  vi.setSystemTime(now)
  ben().TimeZone = TimeZone
  await save({ PlanID: 1, Plan: tripled() })
  expect(walk('2027-01-03')).toBe(dollars)
})

test('whoever is added earns by the plan of their own group from the first day of their service on', () => {
  const values = { ...blankUser(1), Email: 'new@harbor.test', FirstName: 'Ann', LastName: 'Poe', FeatureSetName: 'Complete health' }
  const ann = addUser(1, values)
  change(ann, { ...values, EligibilityStart: '2026-12-01' }, () => undefined)
  expect([ann.FeatureSet?.Name, planOn(ann, '2026-12-05')]).toEqual(['Complete health', planByID(3)])
  on('2027-01-04')
  // January 4 is within seven days of December 30, when the group was entered, so this counts as a
  // correction and reaches back to December 5.
  change(ann, { FeatureSetName: 'All employees' }, () => undefined)
  expect(planOn(ann, '2026-12-05')).toBe(planByID(1))
})

const moveTo = async (FeatureSetName: string) =>
  expect(await edit({ FeatureSetName, UniqueID: 'B-77', Phone: '503-555-0101' })).toMatchObject({ success: true })
const walked = (since: string) =>
  recordsOf(ben()).flatMap((each) => (each.ActivityTypeID === 2 && each.ActivityDate >= since ? each.BenefitAmount : []))

// The wrong group is entered on January 4, so January 11 is the last day on which replacing it
// counts as a correction; on January 12 it has held for its days. The amounts are those of January
// 3, 4 and 6. The first was walked before the move and stays 1 in each case.
test.each([
  ['taken back within a week was a mistake', 'Seasonal staff', '2027-01-11', 'All employees', [1, 1, 1]],
  ['replaced within a week was a mistake', 'Seasonal staff', '2027-01-11', 'Complete health', [1, 2, 2]],
  ['replaced within a week by one without rewards was a mistake', 'Complete health', '2027-01-11', 'Seasonal staff', [1, 0, 0]],
  ['taken back on its first day was a mistake', 'Complete health', '2027-01-04', 'All employees', [1, 1]],
  ['taken back later holds for its days', 'Seasonal staff', '2027-01-12', 'All employees', [1, 0, 0]],
])('a user group that is %s', async (_, wrong, corrected, right, expected) => {
  on('2027-01-04')
  walk('2027-01-03')
  await moveTo(wrong)
  walk('2027-01-04')
  // The case that is corrected on January 4 itself skips this walk, as the clock would otherwise
  // go past the correction and back.
  if (corrected > '2027-01-06') {
    on('2027-01-06')
    walk('2027-01-06')
  }
  on(corrected)
  await moveTo(right)
  expect(walked('2027-01-03')).toEqual(expected)
})

test('who is moved to a group without rewards as they leave keeps what they have earned, also soon after another move', async () => {
  on('2027-01-04')
  await moveTo('Complete health')
  walk('2027-01-05')
  on('2027-01-08')
  // Four days after the last move this would pass for a correction and take the 2 away. The end of
  // service that comes with it, no later than today, prevents that.
  await edit({ FeatureSetName: 'Seasonal staff', EligibilityEnd: '2027-01-08' })
  expect(walked('2027-01-05')).toEqual([2])
})

test('a credit by our staff is paid by the plan of the day on which they give it, unless that lacks the activity', async () => {
  await moveTo('Seasonal staff')
  on('2027-01-12')
  await moveTo('All employees')
  const give = (whenOccur: string) =>
    ask(callOf('staff', 'admin'), 'AddActivity\\AddReportActivity', {
      activityTypeID: 2,
      whenOccur: `${whenOccur} 00:00:00`,
      properties: [units.mile, units.minute].map((BaseUnitID) => ({ BaseUnitID, Value: 1, Title: null })),
      reportingType: 'KestrovaAdminReported',
      empIDs: [ben().EmployeeID],
    })
  // Ben was in a group without rewards from December 30 to January 11, so a walk on January 7
  // earns 0. The credit for the same day is given on January 12 and earns 1 by the plan of that
  // day.
  const first = walk('2027-01-07', { IsDeviceReported: true })
  expect(await give('2027-01-07')).toMatchObject({ success: true, payload: { BenefitAmount: 1 } })
  on('2027-01-20')
  await give('2027-01-08')
  await save({ PlanID: 1, Plan: tripled() })
  // Drops the walk that earned 0, which comes first among that day's records. The credit left
  // behind still goes by January 12, not by the tripled plan.
  dropRecord(recordsOf(ben()).find((each) => each.ActivityDate.startsWith('2027-01-07'))!)
  expect([first, walked('2027-01-07')]).toEqual([0, [1, 1]])
  on('2027-01-30')
  await save({ PlanID: null, Plan: template() })
  // The template of January 30 has no rule for walking, so the credit falls back to its own day,
  // January 25, when the tripled plan held.
  expect(await give('2027-01-25')).toMatchObject({ success: true, payload: { BenefitAmount: 3 } })
})

// The end is entered on January 20, so January 27 is the last day to take it back as a mistake.
// January 8 keeps its amount throughout because it is marked as paid; January 9 is the one that is
// lost and may return.
test.each([
  ['within a week gives it back', '2027-01-27', [1, 1, 1]],
  ['later leaves it', '2027-01-28', [1, 1, 0]],
])('an end that is entered late takes what was earned since and isn’t paid yet; to take it back %s', async (_, back, expected) => {
  on('2027-01-20')
  for (const day of ['2027-01-07', '2027-01-08', '2027-01-09']) walk(day)
  recordsOf(ben()).find((each) => each.ActivityDate.startsWith('2027-01-08'))!.Unpaid = false
  await edit({ EligibilityEnd: '2027-01-07' })
  expect(walked('2027-01-07')).toEqual([1, 1, 0])
  on(back)
  await edit({ EligibilityEnd: null })
  expect(walked('2027-01-07')).toEqual(expected)
})

test('a recalculation brings the year under the present plan, and leaves the one before alone', async () => {
  on('2027-01-04')
  const [december, january] = [walk('2026-12-31'), walk('2027-01-02')]
  on('2027-01-10')
  await save({ PlanID: 1, Plan: tripled() })
  await ask(callOf('staff', 'admin'), 'CompanySettings\\Products\\RecalculateOrganization', {})
  const amounts = recordsOf(ben()).flatMap((each) =>
    each.ActivityTypeID === 2 && each.ActivityDate >= '2026-12-31' ? each.BenefitAmount : [],
  )
  // January 2 goes from 1 to 3 and December 31 stays at 1. The two new walks show the same border:
  // January 3 pays 3 although the plan was edited on January 10.
  expect([december, january, ...amounts, walk('2026-12-30'), walk('2027-01-03')]).toEqual([1, 1, 1, 3, 1, 3])
})

test('in the new year of staff, a recalculation leaves the old one alone, also where it still lasts', async () => {
  // It is 2 a.m. on January 1 in London but still 6 p.m. on December 31 in Los Angeles. Going by
  // the member's year would raise the walk of December 30 to 3.
  vi.setSystemTime('2027-01-01T02:00:00Z')
  ben().TimeZone = 'America/Los_Angeles'
  walk('2026-12-30')
  await save({ PlanID: 1, Plan: tripled() })
  await ask({ ...callOf('staff', 'admin'), tz: 'Europe/London' }, 'CompanySettings\\Products\\RecalculateOrganization', {})
  expect(recordsOf(ben()).findLast((each) => each.ActivityTypeID === 2)).toMatchObject({
    ActivityDate: '2026-12-30 00:00:00',
    BenefitAmount: 1,
  })
})

test('a recalculation leaves the days in another group to the plan of that group', async () => {
  const days = ['2027-01-02', '2027-01-06', '2027-01-20']
  const earned = [walk(days[0]!)]
  // The moves are entered on January 6 and 20, more than a week apart, so the second doesn't count
  // as a correction of the first.
  for (const [index, FeatureSetName] of ['Complete health', 'All employees'].entries()) {
    on(days[index + 1]!)
    await edit({ FeatureSetName })
    earned.push(walk(days[index + 1]!))
  }
  await ask(callOf('staff', 'admin'), 'CompanySettings\\Products\\RecalculateOrganization', {})
  expect([earned, walked(days[0]!)]).toEqual([
    [1, 2, 1],
    [1, 2, 1],
  ])
})

// The service ends on December 31, so January 7 is the last day to take that back without a gap. A
// start after the end makes a new time of service even within that week, hence no pay for January
// 3 in the third case.
test.each([
  ['who returns earns nothing for the time away', '2027-03-01', {}, ['2026-12-30 $1', '2027-03-01 $1']],
  [
    'who returns with a new start earns from that on, and for the days before they left',
    '2027-03-01',
    { EligibilityStart: '2027-02-20' },
    ['2026-12-30 $1', '2027-02-22 $1', '2027-03-01 $1'],
  ],
  ['a new start soon after the end leaves a gap', '2027-01-06', { EligibilityStart: '2027-01-05' }, ['2026-12-30 $1']],
  ['an end that is taken back within a week leaves no gap', '2027-01-06', {}, ['2026-12-30 $1', '2027-01-03 $1']],
])('%s', async (_, back, start, expected) => {
  await edit({ EligibilityEnd: '2026-12-31' })
  on(back)
  await edit({ EligibilityEnd: null, ...start })
  // Leaves out days that are still to come at the time of the return.
  const days = ['2026-12-30', '2027-01-03', '2027-02-22', '2027-03-01'].filter((day) => day <= back)
  takeReadings(
    ben(),
    'Watch',
    days.map((day) => ({ kind: 'Walking', start: Date.parse(`${day}T09:00:00`), meters: 3000 })),
  )
  const synced = recordsOf(ben()).filter((each) => each.Sources?.includes('Watch'))
  // Days away are expected to be missing from the list altogether, not to appear with $0.
  expect(synced.map((each) => `${each.ActivityDate.slice(0, 10)} $${each.BenefitAmount}`)).toEqual(expected)
})
