/*
 * Checks what activities earn by reporting, correcting and paying them as a member would. The
 * first test plays random months and compares the rewards after a step with a second, much simpler
 * reckoning from the sentence that a member reads; the later ones fix single cases with their
 * amounts. They share a clock that they set themselves and `current`, who is added anew before
 * each test. The plan belongs to the group and outlives that person, so each test puts its own
 * entries in before it records anything.
 */
import dayjs from 'dayjs'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { conditionsOf, type Condition } from '#contract/Plan'
import { takeReadings } from '../activities/healthReadings'
import { activityTypeByID } from '../data/activities'
import { recordsOf, type ActivityRecord } from '../data/activityRecords'
import { payroll } from '../data/payoutTypes'
import { addPerson } from '../data/people'
import type { Person } from '../data/person'
import { planOf } from '../data/plans'
import { units } from '../data/units'
import { accountOf, addPayment, balancesOf, removePayment } from '../payouts/accounts'
import { addRecord, changeEnd, dropRecord, keepRewards, recalculate } from './reckoning'
import { resetAll } from '../server/state'
import { groupBy } from '../tools/groupBy'
import { sum } from './amounts'
import { earningOperators, entry, operators, rule, type EntryRecord } from './rules'

/** What a member has done, as they would tell it. */
interface Done {
  /**
   * Counted from 2026-02-19, which is day 0.
   */
  day: number
  miles: number
  way: 'typed' | 'document' | 'synced'
  /**
   * Also a day in that count. More than 7 after `day` is too late in the random months.
   */
  handedIn: number
}

/**
 * These go to dayjs's `startOf`, so that a span here is a calendar one.
 */
type Span = 'day' | 'week' | 'month'

/** A member reads the sentence; the last column reckons from it alone what the activities of such a span earn. */
const sentences: [sentence: string, rules: () => Condition[], per: Span, promised: (done: Done[]) => number][] = [
  ['$0.50 / mile', () => [rule('LinearEarning', 0.5)], 'day', (done) => miles(done) * 0.5],
  [
    '$0.50 / mile, up to once per day',
    () => [rule('LinearEarning', 0.5), rule('MaxRecordings', 1, 'day')],
    'day',
    (done) => miles(ways(done).flatMap((each) => each.slice(0, 1))) * 0.5,
  ],
  [
    '$0.50 / mile, $6 maximum per week',
    () => [rule('LinearEarning', 0.5), rule('MaxValue', 6, 'week')],
    'week',
    (done) => Math.min(6, miles(done) * 0.5),
  ],
  [
    '$1 / mile after 20 miles per month',
    () => [rule('LinearEarning', 1), rule('Threshold', 20, 'month')],
    'month',
    (done) => Math.max(0, miles(done) - 20),
  ],
  [
    '$20 for 15 or more miles per month',
    () => [rule('FixedEarning', 20), rule('Threshold', 15, 'month')],
    'month',
    (done) => (miles(done) >= 15 ? 20 : 0),
  ],
  [
    '$10 for every 12 miles in a month after 5 miles per month, $30 maximum per month',
    () => [rule('StepEarningOverTime', 10, 'month', { SecondaryValue: 12 }), rule('Threshold', 5, 'month'), rule('MaxValue', 30, 'month')],
    'month',
    (done) => Math.min(30, 10 * Math.floor(Math.max(0, miles(done) - 5) / 12)),
  ],
  [
    '$2 each time after the first 3 per week',
    () => [rule('FixedEarning', 2), rule('MinRecordings', 3, 'week')],
    'week',
    (done) => 2 * Math.max(0, times(done) - 3),
  ],
  [
    '$2 up to 3 times per week',
    () => [rule('FixedEarning', 2), rule('MaxRecordings', 3, 'week')],
    'week',
    (done) => 2 * Math.min(3, times(done)),
  ],
]

const daysOf = (done: Done[]) => [...groupBy(done, (each) => each.day).values()]
/**
 * What was synced comes first, then what was typed or handed in as a document.
 */
const ways = (done: Done[]) => [true, false].map((wanted) => done.filter(({ way }) => (way === 'synced') === wanted))
/** What was typed and synced on one day tell of the same run. */
const miles = (done: Done[]) => sum(daysOf(done), (ofDay) => Math.max(...ways(ofDay).map((each) => sum(each, ({ miles }) => miles))))
/**
 * With a mile for each report the same rule counts reports: two typed and one synced on a day are
 * 2.
 */
const times = (done: Done[]) => miles(done.map((each) => ({ ...each, miles: 1 })))

let current: Person
/**
 * A function, because `beginAnew` replaces the person, within a test too.
 */
const member = () => current
const dateOf = (day: number) => dayjs('2026-02-19 07:00').add(day, 'day')
/**
 * What a requirement holds back isn't in here: it stands in LockedValue while BenefitAmount is 0.
 */
const earned = () => sum(recordsOf(member()), (each) => each.BenefitAmount)

function beginAnew() {
  // The clock may stand weeks later after the month before, so it goes back first.
  vi.setSystemTime(dateOf(0).toDate())
  current = addPerson('', 'Finn', 'Archer', 4, { IsRegistered: true, EligibilityStart: '2020-01-01' })
  // All goes to payroll, since `payOut` takes just the first balance and pays it as payroll.
  Object.assign(accountOf(current), { split: { [payroll]: 100 }, followsDefault: false })
}

beforeAll(() => {
  vi.setSystemTime(dateOf(0).toDate())
  // Runs once for all tests, with the clock already on day 0.
  resetAll()
})
beforeEach(beginAnew)
afterAll(() => void vi.useRealTimers())

/** The same numbers in each run. */
function dice(seed: number) {
  // The seed moves on with each call, so one more or one fewer roll changes all that follow. It
  // has to start above 0, or each roll gives 0. The product stays far below 2 to the power of 53
  // and so is exact.
  return (sides: number) => {
    seed = (seed * 48271) % 2147483647
    return seed % sides
  }
}

function payOut() {
  const Amount = balancesOf(member())[0]!.Balance
  // Without a balance there is no payment, so a later step may find none to delete.
  if (Amount > 0)
    addPayment(member(), { EmployeePaymentID: 1, DisbursementTypeID: payroll, DisplayName: '', PaymentDate: '2026-03-01', Amount })
}

function sync({ day, miles }: Done) {
  // The same day gives the same start, so a run that is synced again is the same run with its new
  // total. `miles` is therefore the whole distance, not what was added.
  const start = dateOf(day).valueOf()
  takeReadings(member(), 'Watch', [{ kind: 'Running', start, end: start + 1_800_000, meters: miles * 1609.344 }])
}

function record({ day, miles, way, handedIn }: Done) {
  const properties = [{ BaseUnitID: units.mile, Value: miles, Title: null }]
  // Set explicitly, because a document is recorded on the day of its approval but counts as handed
  // in when the member sent it. A long review doesn't make it late.
  const origin = { HandedIn: dateOf(handedIn).format('YYYY-MM-DD HH:mm:ss'), IsDocUploaded: way === 'document' }
  return addRecord(member(), activityTypeByID(3)!, dateOf(day).format('YYYY-MM-DD 00:00:00'), properties, origin)
}

/** From March on a plan may pay the double. Who leaves after day 12 is back on day 21. */
interface Changes {
  doubles: boolean
  leaves: boolean
}
/**
 * Day 10 is 2026-03-01, a Sunday. A day, a week and a month all begin there, so no span has two
 * rates.
 */
const march = 10
/**
 * Absent from day 13 through day 20.
 */
const isAbsent = (day: number, { leaves }: Changes) => leaves && day > 12 && day < 21

function double() {
  const plan = planOf(member())!
  // Has to come before the change, while the plan still has the rules that the rewards were earned
  // by.
  keepRewards(plan)
  // `keepRewards` copies the plan itself but not its entries. Without this clone the doubling
  // would reach the old rules as well.
  plan.IPATs = structuredClone(plan.IPATs)
  const inMoney = [...earningOperators, ...operators.AllMaxValues]
  // Thresholds, numbers of recordings and the miles of a step in SecondaryValue stay as they are.
  for (const rule of plan.IPATs.flatMap(conditionsOf)) if (inMoney.includes(rule.ConditionOperatorID)) rule.Value = Number(rule.Value) * 2
}

/** What was handed in within a week counts, and what was paid stays. */
function due(done: Done[], per: Span, promised: (done: Done[]) => number, changes: Changes) {
  const startOf = (day: number) => dateOf(day).startOf(per).format('YYYY-MM-DD')
  const paid = groupBy(
    recordsOf(member()).filter((each) => !each.Unpaid),
    (each) => dayjs(each.ActivityDate).startOf(per).format('YYYY-MM-DD'),
  )
  const inTime = groupBy(
    done.filter((each) => each.handedIn - each.day <= 7 && !isAbsent(each.day, changes)),
    (each) => startOf(each.day),
  )
  // A span counts if something in it was paid or is in time. One whose reports were all deleted is
  // still due what was paid.
  return sum([...new Set([...paid.keys(), ...inTime.keys()])], (start) => {
    const shares = (paid.get(start) ?? []).flatMap((each) => each.EmployeeActivityPayments!)
    const rate = changes.doubles && start >= dateOf(march).format('YYYY-MM-DD') ? 2 : 1
    // The higher of the two, not their sum: with $4 paid and $10 promised, $10 is due, and with
    // $10 paid and $4 promised still $10.
    return Math.max(
      sum(shares, (each) => each.Amount),
      promised(inTime.get(start) ?? []) * rate,
    )
  })
}

test.each(sentences)('%s: a month earns that, however it is reported, corrected and paid', (_, rules, per, promised) => {
  for (let month = 1; month <= 24; month++) {
    beginAnew()
    // Put in anew each month, since `double` and the edit below change the plan that the next
    // person gets too.
    planOf(member())!.IPATs = [entry(1, 3, units.mile, [...rules(), rule('GracePeriodDays', 7, 'day')])]
    // A synced run has no record here, because `takeReadings` makes it. Deleting looks for a
    // record and so passes over synced runs.
    const [roll, recorded, story] = [dice(month), new Map<Done, ActivityRecord | undefined>(), [] as string[]]
    // These wait outside `recorded`, so that nothing is due for them before they are approved.
    let underReview: Done[] = []
    // Months 12 and 24 have both changes.
    const changes = { doubles: month % 3 === 0, leaves: month % 4 === 0 }
    // The extra roll comes before those of the days. In month 1 it is 48271 % 28 = 27, so that the
    // plan is edited on the last day.
    const edited = month % 3 === 1 ? roll(28) : undefined
    for (let today = 0; today < 28; today++) {
      // This is 19:00, after the run that is synced for 07:00 of the same day.
      vi.setSystemTime(dateOf(today).add(12, 'hour').toDate())
      // A report has 1 to 8 miles and lies up to 11 days back. Those more than 7 days back are
      // recorded too, but nothing is due for them.
      const [what, miles, back] = [roll(11), 1 + roll(8), roll(12)]
      const tell = (text: string) => story.push(`day ${today}: ${text}`)
      // Comes before the day's step, so that whatever is recorded on day 10 already goes by the
      // new rules.
      if (changes.doubles && today === march) double()
      if (today === edited) {
        const plan = planOf(member())!
        keepRewards(plan)
        // Nobody reports activity 4 here and the rules of activity 3 stay the same. The edit alone
        // must therefore change no reward.
        plan.IPATs = [...structuredClone(plan.IPATs), entry(2, 4, units.mile, [rule('LinearEarning', 1)])]
        tell('staff add another activity to the plan')
      }
      // Told a day late: the end is entered on day 13 for day 12.
      if (changes.leaves && today === 13) changeEnd(member(), dateOf(12).format('YYYY-MM-DD'))
      if (changes.leaves && today === 21) changeEnd(member(), '')
      // An absent member does nothing, and the sum isn't compared on such days.
      if (isAbsent(today, changes)) continue
      const report = { day: Math.max(0, today - back), miles, way: 'typed', handedIn: today } as Done
      const synced = [...recorded.keys()].filter((each) => each.way === 'synced')
      if (what < 3) {
        recorded.set(report, record(report))
        tell(`types ${miles} for day ${report.day}`)
      } else if (what === 3) {
        // Keeps today as `handedIn`, however many days later it is approved.
        underReview.push({ ...report, way: 'document' })
        tell(`hands in a document of ${miles} for day ${report.day}`)
      } else if (what < 6) {
        const run = { day: today, miles, way: 'synced', handedIn: today } as Done
        recorded.set(run, undefined)
        sync(run)
        tell(`syncs ${miles}`)
      } else if (what === 6 && synced.length && month % 2) {
        // What a paid day has grown by stays whatever is deleted later, so that no month has both.
        const grown = synced[roll(synced.length)]!
        // The map goes by the object itself, so the run may change its miles and still be found.
        grown.miles += miles
        sync(grown)
        tell(`day ${grown.day} grows to ${grown.miles}`)
      } else if (what <= 7) {
        // The youngest report that isn't paid. A 6 also ends up here in even months, or when
        // nothing was synced yet.
        const [wrong, old] = [...recorded].findLast(([, each]) => each?.Unpaid) ?? []
        // Leaves the day without a comparison, as nothing has changed.
        if (!wrong || month % 2) continue
        dropRecord(old!)
        recorded.delete(wrong)
        tell(`deletes ${wrong.miles} of day ${wrong.day}`)
      } else if (what === 8) {
        for (const each of underReview) recorded.set(each, record(each))
        tell(`${underReview.length} documents are approved`)
        underReview = []
      } else if (what === 9) {
        payOut()
        tell('is paid')
      } else if (accountOf(member()).payments.length) {
        removePayment(member(), accountOf(member()).payments[0]!)
        tell('has the first payment deleted')
      }
      // Compared after the step and not just at the end of the month, so that the story ends with
      // the step that went wrong.
      expect(earned(), `month ${month}\n${story.join('\n')}`).toBeCloseTo(due([...recorded.keys()], per, promised, changes))
    }
  }
})

/** Reports of a mile each under these rules, and what they earn. */
function earnedBy(rules: Condition[], days: string[], more: EntryRecord[] = []) {
  planOf(member())!.IPATs = [entry(1, 3, units.mile, rules), ...more]
  const mile = [{ BaseUnitID: units.mile, Value: 1, Title: null }]
  // These are the amounts at the moment of each report. What a later one changes about an earlier
  // one doesn't show.
  return days.map((day) => addRecord(member(), activityTypeByID(3)!, `${day} 07:00:00`, mile, {}).BenefitAmount)
}

test.each<[string, Condition[], string[], number[]]>([
  ['$2 for 0 or more miles per month', [rule('FixedEarning', 2), rule('Threshold', 0, 'month')], ['2026-03-02', '2026-03-03'], [2, 0]],
  [
    'at least 3 times per week',
    [rule('LinearEarning', 2), rule('MinRecordings', 3, 'week')],
    ['2026-03-02', '2026-03-03', '2026-03-04', '2026-03-05'],
    [0, 0, 2, 2],
  ],
  [
    '$2 for 3 or more miles per month, at least 3 times',
    [rule('FixedEarning', 2), rule('Threshold', 3, 'month'), rule('MinRecordings', 4, 'month')],
    ['2026-03-02', '2026-03-03', '2026-03-04', '2026-03-05', '2026-03-06'],
    [0, 0, 0, 2, 0],
  ],
  [
    'at least 2 times per month, and nothing within 2 days of its beginning',
    [rule('LinearEarning', 2), rule('MinRecordings', 2, 'month'), rule('NoEarningsDays', 2, 'month')],
    ['2026-03-02', '2026-03-03', '2026-03-04'],
    [0, 0, 2],
  ],
  [
    'a year that restarts every July 1st',
    [rule('LinearEarning', 2), rule('MaxValue', 3, 'year', { ReferenceDate: '2024-07-01' })],
    ['2026-06-29', '2026-06-30', '2026-07-01', '2026-07-02'],
    [2, 1, 2, 1],
  ],
  [
    'a maximum of the 2nd quarter',
    [rule('LinearEarning', 2), rule('MaxValue', 1, '2nd quarter')],
    ['2026-03-31', '2026-04-01', '2026-06-30', '2026-07-01'],
    [2, 1, 0, 2],
  ],
  [
    'a maximum for somebody who joined in April',
    [rule('LinearEarning', 10), rule('MaxValueProRatedMonthlyByEmployeeStart', 12, 'year')],
    ['2026-05-01', '2026-05-02', '2027-01-01'],
    [9, 0, 10],
  ],
])('%s', (_, rules, days, earned) => {
  // The last row needs this: from April on nine of twelve months remain, so 12 becomes 9. The
  // first 10 is cut to 9 and the next to 0, while in 2027 the full 12 leaves room for 10.
  member().EligibilityStart = '2026-04-15'
  expect(earnedBy(rules, days)).toEqual(earned)
})

test.each([
  ['left in that year', '2026-02-28', [10, 2]],
  ['left in the year before', '2025-11-30', [9, 0]],
])('who %s and returned in April has the maximum of the first service in it', (_, LastDay, earned) => {
  const Return = '2026-04-15'
  // Whoever left in February 2026 was already there that January, so the full 12 holds and pays 10
  // and 2. Whoever left in 2025 starts with April and has 9.
  Object.assign(member(), { EligibilityStart: Return, Absences: [{ Start: '2020-01-01', LastDay, Return }] })
  const rules = [rule('LinearEarning', 10), rule('MaxValueProRatedMonthlyByEmployeeStart', 12, 'year')]
  expect(earnedBy(rules, ['2026-05-01', '2026-05-02'])).toEqual(earned)
})

test('a requirement asks for its amounts in time, and one of the 1st quarter is met for the year', () => {
  const required = rule('Requirement', 1, '1st quarter')
  // A walk counts if its month reaches 10 miles and it is handed in within 30 days.
  const walking = entry(2, 2, units.mile, [required, rule('Threshold', 10, 'month'), rule('GracePeriodDays', 30, 'day')])
  earnedBy([rule('LinearEarning', 2), required], ['2026-04-02'], [walking])
  const walk = (day: string, Value: number) => {
    addRecord(member(), activityTypeByID(2)!, `${day} 07:00:00`, [{ BaseUnitID: units.mile, Value, Title: null }], {})
    return earned()
  }
  // Today is February 19. The walk of January 5 is 45 days old and too late, 2 miles are too few
  // for February, and 8 more make the 10 that release the $2 of April.
  expect([walk('2026-01-05', 10), walk('2026-02-02', 2), walk('2026-02-02', 8)]).toEqual([0, 0, 2])
})

test('what a requirement holds back uses up no maximum that others share, until it opens', () => {
  // The same rule object goes into several entries below, which is how they share it.
  const [required, shared] = [rule('Requirement', 1, 'month'), rule('MaxValue', 5, 'month')]
  const cycling = entry(2, 4, units.mile, [rule('LinearEarning', 2), shared])
  const physical = entry(3, 8, units.time, [required])
  earnedBy([rule('LinearEarning', 2), required, shared], ['2026-03-02', '2026-03-03', '2026-03-04'], [cycling, physical])
  const report = (typeID: number, BaseUnitID: number) =>
    addRecord(member(), activityTypeByID(typeID)!, '2026-03-05 07:00:00', [{ BaseUnitID, Value: 1, Title: null }], {})
  // Pairs of what is open and what is held back.
  const state = () => recordsOf(member()).map((each) => [each.BenefitAmount, each.LockedValue ?? 0])
  // The runs keep to the maximum of 5 among themselves even while held back: 2, 2 and the 1 that
  // is left.
  const held = [2, 2, 1].map((locked) => [0, locked])
  expect(state()).toEqual(held)
  const rides = [report(4, units.mile), report(4, units.mile)]
  // Both rides earn in full, as the 5 that is held back takes nothing from them.
  expect(state()).toEqual([...held, [2, 0], [2, 0]])
  dropRecord(rides[0]!)
  expect(state()).toEqual([...held, [2, 0]])
  const met = report(8, units.time)
  // One ride has taken 2 of the 5 by now, so the runs that open get 2, 1 and 0.
  expect(state()).toEqual([
    [2, 0],
    [1, 0],
    [0, 0],
    [2, 0],
    [0, 0],
  ])
  // Removes the third run, which earned nothing. The rest is reckoned again in the order of
  // recording, so the second run gets its full 2 and the ride the last 1.
  dropRecord(recordsOf(member())[2]!)
  expect(state().map(([open]) => open)).toEqual([2, 2, 1, 0])
  // With the requirement unmet again the runs give up their share, and the ride is back at 2.
  dropRecord(met)
  expect(state().map(([open]) => open)).toEqual([0, 0, 2])
})

test('what waits for the requirement of another month leaves a maximum to what opens first', () => {
  const required = rule('Requirement', 1, 'month')
  const physical = entry(2, 8, units.time, [required])
  // The run of March waits for a requirement of March, which stays unmet, and the one of April for
  // its own.
  earnedBy([rule('LinearEarning', 5), required, rule('MaxValue', 5, 'year')], ['2026-03-02', '2026-04-02'], [physical])
  addRecord(member(), activityTypeByID(8)!, '2026-04-05 07:00:00', [{ BaseUnitID: units.time, Value: 1, Title: null }], {})
  // The 5 of the year goes to April, though March was recorded first.
  expect(recordsOf(member()).map((each) => each.BenefitAmount)).toEqual([0, 5, 0])
})

test('what a requirement holds back keeps its amount when the plan is edited, up to a maximum', () => {
  const [required, plan] = [rule('Requirement', 1, 'month'), planOf(member())!]
  const physical = entry(2, 8, units.time, [required])
  earnedBy([rule('LinearEarning', 5), required], ['2026-03-02', '2026-03-03'], [physical])
  keepRewards(plan)
  plan.IPATs = [entry(1, 3, units.mile, [rule('LinearEarning', 1), required, rule('MaxValue', 8, 'month')]), physical]
  addRecord(member(), activityTypeByID(8)!, '2026-03-05 07:00:00', [{ BaseUnitID: units.time, Value: 1, Title: null }], {})
  // Both runs keep the 5 of the old rules instead of 1 each, but the new maximum of 8 leaves 3 for
  // the second.
  expect(recordsOf(member()).map((each) => each.BenefitAmount)).toEqual([5, 3, 0])
})

test('what was earned before a plan was edited is not earned again by an activity that grows', () => {
  const plan = planOf(member())!
  plan.IPATs = [entry(1, 3, units.mile, [rule('FixedEarning', 20), rule('Threshold', 15, 'month')])]
  const first: Done = { day: 12, miles: 10, way: 'synced', handedIn: 12 }
  sync(first)
  // The 10 miles of the first day and these 5 reach the 15, so the $20 belongs to the second day.
  sync({ ...first, day: 13, miles: 5 })
  keepRewards(plan)
  sync({ ...first, miles: 15 })
  // The first day now has 15 miles on its own, but the $20 of this month was already given under
  // the old rules.
  expect(earned()).toBe(20)
  recalculate([member()])
  // Recalculating goes by the order of recording again, so the $20 moves to the first day and
  // isn't doubled.
  expect(recordsOf(member()).map((each) => each.BenefitAmount)).toEqual([20, 0])
})

test('a requirement that a plan gains holds back only what is earned from then on', () => {
  const required = rule('Requirement', 1, 'month')
  earnedBy([rule('LinearEarning', 5)], ['2026-03-02'])
  keepRewards(planOf(member())!)
  earnedBy([rule('LinearEarning', 5), required], ['2026-03-03'], [entry(2, 8, units.time, [required])])
  // The first run was earned before the requirement came and stays open. The second is held back.
  expect(recordsOf(member()).map((each) => each.BenefitAmount)).toEqual([5, 0])
})

test('a threshold that was reached while a requirement held its reward back pays once that opens', () => {
  const required = rule('Requirement', 1, 'month')
  const rules = [rule('FixedEarning', 20), rule('Threshold', 2, 'month'), required]
  // The second mile reaches the threshold while the reward is held back. The third and fourth must
  // not count as reaching it again.
  earnedBy(rules, ['2026-03-02', '2026-03-03', '2026-03-04', '2026-03-05'], [entry(2, 8, units.time, [required])])
  addRecord(member(), activityTypeByID(8)!, '2026-03-06 07:00:00', [{ BaseUnitID: units.time, Value: 1, Title: null }], {})
  expect(earned()).toBe(20)
})

const goal = (dollars: number, miles: number) => entry(1, 3, units.mile, [rule('FixedEarning', dollars), rule('Threshold', miles, 'month')])

// In the first row 6 miles miss the goal of 10. Once it is lowered to 5 the next mile pays $20,
// and 12 more pay nothing. In the last row 6 miles were paid by a goal of 5, so that passing the
// raised goal of 10 in the same month pays nothing.
test.each<[string, () => EntryRecord, run: number[], then: () => EntryRecord, more: number[], earned: number[]]>([
  ['that is lowered', () => goal(20, 10), [6], () => goal(20, 5), [1, 12], [0, 20, 0]],
  ['that is new', () => entry(1, 3, units.mile, [rule('FixedEarning', 1)]), [12], () => goal(20, 10), [1, 2], [1, 20, 0]],
  ['that was paid and is raised', () => goal(20, 5), [6], () => goal(30, 10), [6, 6], [20, 0, 0]],
])('a goal %s pays whoever has passed it with the next activity, once a month', (_, first, run, then, more, expected) => {
  const plan = planOf(member())!
  // Reads `today` when it is called, so the later runs fall on the day after the change.
  const runs = (miles: number[]) => miles.map((each) => record({ day: today, miles: each, way: 'typed', handedIn: today }).BenefitAmount)
  let today = 12
  vi.setSystemTime(dateOf(today).toDate())
  plan.IPATs = [first()]
  const before = runs(run)
  // The plan changes on the next day, because what the rules have given on the day of a change
  // stays by the old ones.
  vi.setSystemTime(dateOf(++today).toDate())
  keepRewards(plan)
  plan.IPATs = [then()]
  expect([...before, ...runs(more)]).toEqual(expected)
})

test('each of two goals for one activity pays, and neither again under a plan that replaces theirs', () => {
  const plan = planOf(member())!
  // A function, so that the second plan gets rules of its own with the same content. The entries
  // need different PlanActivityTypeIDs, as both are for one activity.
  const both = () => [goal(10, 10), { ...goal(20, 20), PlanActivityTypeID: 2 }]
  const run = () => record({ day: 12, miles: 12, way: 'typed', handedIn: 12 }).BenefitAmount
  plan.IPATs = both()
  const earned = [run()]
  keepRewards(plan)
  plan.IPATs = both()
  // The runs add up to 12, 24 and 36 miles. The first passes 10, the second 20, and the third
  // passes nothing new, although the plan's rules were replaced in between.
  expect([...earned, run(), run()]).toEqual([10, 20, 0])
})

test('what a family shares goes to a relative once a requirement is met no more', () => {
  const [head, required] = [member(), rule('Requirement', 1, 'month')]
  // DependentOfID makes the two a family, and group 4 gives them the same plan.
  const spouse = addPerson('', 'Ida', 'Archer', 4, { EligibilityStart: '2020-01-01', DependentOfID: head.EmployeeID })
  const shared = rule('MaxValueFamily', 5, 'year')
  planOf(head)!.IPATs = [
    entry(1, 3, units.mile, [rule('LinearEarning', 5), required, shared]),
    entry(2, 4, units.mile, [rule('LinearEarning', 5), shared]),
    entry(3, 8, units.time, [required]),
  ]
  const report = (person: Person, typeID: number, unit: number) =>
    addRecord(person, activityTypeByID(typeID)!, '2026-02-19 07:00:00', [{ BaseUnitID: unit, Value: 1, Title: null }], {})
  // The order matters: the requirement is met first, the run then takes all 5 of the family, and
  // the ride is left with 0.
  const [physical, run, ride] = [report(head, 8, units.time), report(head, 3, units.mile), report(spouse, 4, units.mile)]
  const again = report(head, 8, units.time)
  // The second report still meets the requirement, so nothing moves yet.
  dropRecord(physical)
  expect([run.BenefitAmount, ride.BenefitAmount]).toEqual([5, 0])
  // Now the run is held back, and its 5 becomes free for the ride of the spouse.
  dropRecord(again)
  expect([run.BenefitAmount, ride.BenefitAmount]).toEqual([0, 5])
})

test('what a day earns by growing stays beside a later one that was paid before', () => {
  planOf(member())!.IPATs = [entry(1, 3, units.mile, [rule('StepEarningOverTime', 10, 'month', { SecondaryValue: 10 })])]
  const [first, second] = [12, 13].map((day): Done => ({ day, miles: 0, way: 'synced', handedIn: day }))
  // Sends the new total of a day, then reads what all days earn together.
  const grow = (run: Done, miles: number) => (sync(Object.assign(run, { miles })), earned())
  // 1 and 18 miles make 19, one full step of 10.
  expect([grow(first!, 1), grow(second!, 18)]).toEqual([0, 10])
  payOut()
  // The totals are 30, 32 and 33 miles, three steps each time. The paid $10 stays with the second
  // day, and the first earns the other $20 by growing.
  expect([grow(first!, 12), grow(second!, 20), grow(first!, 13)]).toEqual([30, 30, 30])
})

test('once its payment is deleted, a reward is neither lost nor earned twice when a day grows', () => {
  planOf(member())!.IPATs = [entry(1, 3, units.mile, [rule('FixedEarning', 20), rule('Threshold', 15, 'month')])]
  const runs = [12, 13].map((day): Done => ({ day, miles: 8, way: 'synced', handedIn: day }))
  const grow = (run: Done) => (sync(Object.assign(run, { miles: run.miles + 8 })), earned())
  // 8 and 8 miles pass the 15, so $20 is earned and then paid.
  runs.forEach(sync)
  payOut()
  expect(grow(runs[0]!)).toBe(20)
  removePayment(member(), accountOf(member()).payments[0]!)
  // Each growth passes the threshold by even more, yet the month pays its $20 once, whether the
  // payment still exists or not.
  expect([earned(), grow(runs[1]!), grow(runs[0]!)]).toEqual([20, 20, 20])
})

test('a year of steps that a phone sends again and again, while days grow and are paid, earns what it earns in one go', () => {
  const roll = dice(7)
  const steps = Array.from({ length: 364 }, () => 2000 + roll(12_000))
  const upload = (today: number, from: number) => {
    vi.setSystemTime(dateOf(today).toDate())
    const sofar = steps.slice(from, today).map((all, index) => {
      // The nine latest days are sent with half their steps, like days that a phone hasn't fully
      // counted yet.
      const isWhole = today - from - index > 9
      return {
        kind: 'Steps',
        start: dateOf(from + index)
          .startOf('day')
          .valueOf(),
        steps: isWhole ? all : Math.ceil(all / 2),
      }
    })
    takeReadings(member(), 'Health app', sofar)
  }
  const rules = [rule('StepEarningOverTime', 10, 'month', { SecondaryValue: 50_000 }), rule('MaxValue', 120, 'quarter')]
  planOf(member())!.IPATs = [entry(1, 5, units.step, rules)]
  // Goes on for two weeks after the last of the 364 days, so that these are sent in full as well.
  for (let today = 7; today <= 378; today += 7) {
    // Three weeks sent every week mean that a day comes up to three times, the last time at least
    // 15 days old and so in full.
    upload(today, Math.max(0, today - 21))
    if (today % 28 === 0) payOut()
  }
  const bitByBit = earned()
  // The new person has no records or payments but the same plan, as `beginAnew` leaves its entries
  // alone.
  beginAnew()
  upload(378, 0)
  // The first part makes sure that there was something to earn. Two sums of 0 would be equal too.
  expect([bitByBit > 300, bitByBit]).toEqual([true, earned()])
})
