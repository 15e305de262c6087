/*
 * Tests when reports, services, plan years and grace periods end, with the system clock set close
 * to each limit. Before each test the clock goes to the evening of 16 December 2026 and the state
 * is reset; the tests then move the clock or pass a day themselves. Several use an instant that
 * falls on different dates in different time zones, so a deadline reckoned in the wrong zone makes
 * them fail.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { takeReadings } from '../activities/healthReadings'
import { countsFor } from '../challenges/scores'
import { activityTypeByID } from '../data/activities'
import { recordsOf } from '../data/activityRecords'
import { approvals } from '../data/approvals'
import { challenges } from '../data/challenges'
import { personByEmail } from '../data/people'
import { units } from '../data/units'
import { planOf } from '../data/plans'
import { ask, callOf } from '../server/ask'
import { signIn } from '../server/sessions'
import { resetAll } from '../server/state'
import { todosOf } from '../shares/todos'
import { explain } from './explain'
import { addRecord } from './reckoning'
import { entry, rule } from './rules'

/**
 * A function, so that each use looks the person up in the state as it is after the reset.
 */
const member = () => personByEmail('points@example.com')!
/**
 * Eight in the evening at UTC-8 is 04:00 UTC on the next day, so the date in UTC is already one
 * ahead of the member's.
 */
const atEight = (date: string) => vi.setSystemTime(`${date}T20:00:00-08:00`)

beforeEach(() => {
  // The clock is set before the reset, so anything that the reset dates by the current time starts
  // from this evening.
  atEight('2026-12-16')
  resetAll()
})
afterEach(() => void vi.useRealTimers())

test('what must be reported on the same day has until midnight by the clock of its member, unless our staff credit it', async () => {
  const call = { ...callOf('points'), tz: 'America/Los_Angeles' }
  // Reports four glasses for 16 December, whatever the clock says, and gives back what they
  // earned.
  const drink = async (who = call, more = {}) => {
    const properties = [{ BaseUnitID: units.glass, Value: 4, Title: null }]
    const report = { activityTypeID: 7, whenOccur: '2026-12-16 00:00:00', properties, reportingType: 'SelfReported' } as const
    return (await ask(who, 'AddActivity\\AddReportActivity', { ...report, ...more })).payload!.BenefitAmount
  }
  // It is 17 December in UTC by now, so the 2 shows that the member's own day decides.
  expect(await drink()).toBe(2)
  const notices = (await ask(call, 'Dashboard\\GetEmpNotifications', {})).payload!
  expect(notices.find((each) => each.Category === 'ActivityReported')!.DateAdded).toBe('2026-12-16 20:00:00')
  atEight('2026-12-17')
  // The same report for the same day, one evening later, is past midnight and earns nothing.
  expect(await drink()).toBe(0)
  const credit = { reportingType: 'KestrovaAdminReported', empIDs: [member().EmployeeID] }
  // Only the caller and the reporting details differ from the report that has just earned 0.
  expect(await drink({ ...callOf('staff', 'points'), tz: call.tz }, credit)).toBe(2)
})

test('a day that a device sends again, and a document that is approved late, count as handed in the first time', async () => {
  const start = Date.now()
  // Each call sends the same start, so the second one is the same run grown from 8000 to 9000
  // meters.
  const sync = (meters: number) => {
    takeReadings(member(), 'Watch', [{ kind: 'Running', start, meters }], 'America/Los_Angeles')
    return recordsOf(member()).at(-1)!
  }
  const { envelope, ApprovalID: approvalID } = approvals.current[0]!
  // Submitted on the 16th but approved on the 30th: the first of these dates has to become
  // HandedIn.
  envelope.DateSubmitted = '2026-12-16 20:00:00'
  const run = sync(8000)
  atEight('2026-12-30')
  await ask('admin', 'Approvals\\ReviewApproval', { approvalID, isRejection: false })
  const document = recordsOf(envelope).findLast((each) => each.IsDocUploaded)!
  const grown = sync(9000)
  expect([run, grown, document].map((each) => each.HandedIn)).toEqual(Array(3).fill('2026-12-16 20:00:00'))
  expect(grown.GracePeriodNote).toBeUndefined()

  // With no minutes left for syncing after the end, a run handed in on the 30th would be too late.
  // It counts because HandedIn is still the 16th.
  const over = { ...challenges.current[0]!, EndDate: '2026-12-17 00:00:00', AfterChallengeSyncMinutes: 0 }
  const [period] = over.periods
  expect([grown].filter(countsFor(over, [{ ...period!, StartDate: '2026-12-01 00:00:00', EndDate: '2026-12-17 00:00:00' }]))).toHaveLength(
    1,
  )
})

// Each pair is one minute apart around local midnight: 08:00 UTC in Los Angeles at UTC-8, and
// 11:00 UTC on the day before in Auckland at UTC+13.
test.each([
  ['America/Los_Angeles', '2027-01-01T07:59Z', '2027-01-01T08:00Z'],
  ['Pacific/Auckland', '2026-12-31T10:59Z', '2026-12-31T11:00Z'],
])('in %s the last day of a service and of a plan year end at midnight there', async (tz, last, next) => {
  member().EligibilityEnd = '2026-12-31'
  const call = { ...callOf('points'), tz }
  signIn({ ...call.session, tz }, member())
  const properties = [{ BaseUnitID: units.minute, Value: 20, Title: null }]
  const report = { activityTypeID: 6, whenOccur: '2026-12-31 18:00:00', properties, reportingType: 'SelfReported' } as const
  const seen = async (now: string) => {
    vi.setSystemTime(now)
    const { payload } = await ask(call, 'MyBenefits\\EarningsDetails', {})
    const { success } = await ask(call, 'AddActivity\\AddReportActivity', report)
    return [member().IsActive, success, payload!.EarningsDetails!.forDate, payload!.EligibilitiyHistory!.at(-1)!.Start]
  }
  // The two calls must run one after the other, as written, because each sets the shared clock.
  // The second would otherwise move the time under the first.
  expect([await seen(last), await seen(next)]).toEqual([
    [true, true, '2026-01-01', '2026-01-01'],
    [false, false, '2027-01-01', '2027-01-01'],
  ])
})

test('what is due once a plan year is asked for again when the next one begins by the member’s clock', () => {
  const ben = personByEmail('ben.carver@example.com')!
  const pledge = activityTypeByID(11)!
  const asked = (now: string, TimeZone: string) => {
    vi.setSystemTime(now)
    ben.TimeZone = TimeZone
    // Gives [true] while the task is open, [false] once it is dismissed, and an empty list when
    // the member has no such task.
    return todosOf(ben, 3).flatMap(({ TaskID, IsDismissed }) => (TaskID === 13 ? !IsDismissed : []))
  }
  const add = (day: string) => addRecord(ben, pledge, `${day} 00:00:00`, [{ BaseUnitID: units.time, Value: 1, Title: null }], {})
  expect(asked('2026-12-30T12:00Z', 'UTC')).toEqual([true])
  add('2026-12-30')
  // 04:00 UTC on 1 January is still 20:00 on 31 December in Los Angeles, so the pledge of 30
  // December covers the running year.
  expect(asked('2027-01-01T04:00Z', 'America/Los_Angeles')).toEqual([false])
  // At the same instant it is 17:00 on 1 January in Auckland. A new plan year has begun, and the
  // old pledge no longer covers it.
  expect(asked('2027-01-01T04:00Z', 'Pacific/Auckland')).toEqual([true])
  // Dated in the old year, so the task stays open although the pledge is added in the new one.
  add('2026-12-31')
  expect(asked('2027-01-01T04:00Z', 'Pacific/Auckland')).toEqual([true])
  add('2027-01-01')
  expect(asked('2027-01-01T04:00Z', 'Pacific/Auckland')).toEqual([false])
  expect(asked('2027-12-30T12:00Z', 'Pacific/Auckland')).toEqual([])
})

test('the deadline that a plan names is the next one to come', () => {
  const plan = { ...planOf(member())!, IPATs: [entry(1, 8, units.time, [rule('FixedEarning', 50), rule('GracePeriodDays', 30, 'year')])] }
  const shorter = { ...plan, IPATs: [entry(1, 8, units.time, [rule('FixedEarning', 50), rule('GracePeriodDays', 10, 'year')])] }
  const deadlineOn = (today: string, planOn = () => plan) =>
    explain(plan, { today, planOn }).EarningsPlanActivityTypes![0]!.ConditionGroupings![1]!.DeadlineFormatted
  // Thirty days after the year's end is 30 January. That day itself still names this deadline, and
  // the 31st moves on to the next year's.
  expect(['2026-12-31', '2027-01-01', '2027-01-30', '2027-01-31'].map((today) => deadlineOn(today))).toEqual([
    'Jan 30, 2027',
    'Jan 30, 2027',
    'Jan 30, 2027',
    'Jan 30, 2028',
  ])
  // December ends by the rules of December.
  expect(deadlineOn('2027-01-04', () => shorter)).toBe('Jan 30, 2028')
})
