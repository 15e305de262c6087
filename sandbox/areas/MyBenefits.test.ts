/*
 * Checks how plan rules turn recorded activities into rewards, and how these add up in the
 * earnings and balances shown. Most tests put a small set of rules into a person's plan, add or
 * drop records and read BenefitAmount from the same record objects, which are recalculated in
 * place whenever a neighbour changes. Plans, people and records are shared, so everything is reset
 * before each test. The rest go through the answers of MyBenefits with calls built by hand.
 */
import dayjs from 'dayjs'
import { beforeEach, expect, test } from 'vitest'
import { addRecord, dropRecord, earnerOf, keepRewards, recalculate } from '../plans/reckoning'
import type { Call } from '../server/answers'
import { activityTypeByID } from '../data/activities'
import { takeReadings } from '../activities/healthReadings'
import { recordsOf } from '../data/activityRecords'
import { personByEmail } from '../data/people'
import { planOf } from '../data/plans'
import { units } from '../data/units'
import { balancesOf } from '../payouts/accounts'
import { sum } from '../plans/amounts'
import { earningsOf } from '../plans/earnings'
import { entry, operators, rule, rulesOfPlan } from '../plans/rules'
import { resetAll } from '../server/state'
import { day, moment } from '../tools/dates'
import { answers } from './MyBenefits'

const person = (name: string) => personByEmail(`${name}@example.com`)!
/**
 * Without a name nobody is signed in, and without `actingAs` the person acts for themselves.
 */
const callOf = (name?: string, actingAs?: string) =>
  ({
    session: { employeeID: name && person(name).EmployeeID },
    cookies: { ai: actingAs && person(actingAs).EncryptedEmployeeID },
  }) as unknown as Call

beforeEach(resetAll)

test('activities earn by thresholds, steps and maxima, and a requirement holds points back while it is unmet', () => {
  const member = person('points')
  const report = (typeID: number, BaseUnitID: number, Value: number, DateAdded = '2015-03-10 12:00:00') =>
    addRecord(member, activityTypeByID(typeID)!, '2015-03-10 08:00:00', [{ BaseUnitID, Value, Title: null }], { DateAdded })
  // Each amount is read as soon as its record is added, so it shows the effect of the earlier
  // records but not of later ones.
  const earned = (typeID: number, unit: number, ...values: number[]) => values.map((value) => report(typeID, unit, value).BenefitAmount)
  // 4 miles earn nothing, 3 more make 7 and earn 10, and the eighth earns another 5.
  expect(earned(2, units.mile, 4, 3, 1)).toEqual([0, 10, 5])
  // The 60th minute brings the 100, and another hour adds nothing.
  expect(earned(6, units.minute, 59, 1, 60)).toEqual([0, 100, 0])
  expect(earned(5, units.step, 19000, 22000)).toEqual([0, 50])
  // Five glasses earn 2.5, but the second five get just 1.5 of it, because the maximum is 4.
  expect(earned(7, units.glass, 5, 5, 5)).toEqual([2.5, 1.5, 0])

  // The first ride was added eight days after it took place and earns nothing, with or without the
  // physical. The other two have earned, but their points sit in LockedValue until the requirement
  // is met.
  const rides = [report(4, units.mile, 5, '2015-03-18 00:00:00'), report(4, units.mile, 15), report(3, units.mile, 15)]
  const state = () => rides.map((each) => [each.BenefitAmount, each.LockedValue ?? 0])
  expect(state()).toEqual([
    [0, 0],
    [0, 30],
    [0, 10],
  ])
  // Meeting the requirement moves 30 and 10 from locked to earned on the records that already
  // exist; dropping it below moves them back.
  const physical = report(8, units.time, 1)
  expect(state()).toEqual([
    [0, 0],
    [30, 0],
    [10, 0],
  ])
  dropRecord(physical)
  expect(state()).toEqual([
    [0, 0],
    [0, 30],
    [0, 10],
  ])
})

test.each([
  [[rule('LinearEarning', 12.5)], [1, 10], [12.5, 125]],
  [[rule('FixedEarning', 100), rule('Threshold', 10, 'day')], [10], [100]],
  [
    [rule('FixedEarning', 100), rule('Threshold', 10, 'day')],
    [3.332, 3.332, 3.335, 0.001],
    [0, 0, 0, 100],
  ],
  [[rule('StepEarningOverTime', 1, 'day', { SecondaryValue: 0.1 })], [0.3, 0.3], [3, 3]],
])('kilometers count in full, case %#', (rules, kilometers, earned) => {
  // Replaces all entries of the plan, so the rules of this case are the only ones at work.
  planOf(person('points'))!.IPATs = [entry(1, 2, units.kilometer, rules)]
  const walk = (Value: number) =>
    addRecord(person('points'), activityTypeByID(2)!, '2015-03-10 08:00:00', [{ BaseUnitID: units.kilometer, Value, Title: null }], {})
  expect(kilometers.map((each) => walk(each).BenefitAmount)).toEqual(earned)
})

test('a deletion takes back what a threshold gave, and hands on what a maximum kept', () => {
  const report = (typeID: number, BaseUnitID: number, Value: number) =>
    addRecord(person('points'), activityTypeByID(typeID)!, '2015-03-10 08:00:00', [{ BaseUnitID, Value, Title: null }], {
      DateAdded: '2015-03-10 12:00:00',
    })
  // The first pair uses things up for the second: 4 miles help the next 3 over the threshold, and
  // 8 glasses at 0.5 take the whole maximum of 4.
  const first = [report(2, units.mile, 4), report(7, units.glass, 8)]
  const second = [report(2, units.mile, 3), report(7, units.glass, 6)]
  const state = () => second.map((each) => [each.BenefitAmount, !!each.ThresholdNote, !!each.MaxValueNote])
  expect(state()).toEqual([
    [10, false, false],
    [0, false, true],
  ])
  first.forEach(dropRecord)
  // 3 miles alone fall short of the threshold and lose their 10, while 6 glasses now get their
  // full 3. The notes must change along with the amounts.
  expect(state()).toEqual([
    [0, true, false],
    [3, false, false],
  ])
})

test('whoever has returned with a new service start still finds the years before', async () => {
  const years = async () => (await answers['MyBenefits\\EarningsDetails']!({}, callOf('points'))).payload!.EligibilitiyHistory!.length
  const before = await years()
  person('points').EligibilityStart = moment(0).slice(0, 10)
  // Makes sure there are earlier years to lose; otherwise the comparison below would prove little.
  expect(before).toBeGreaterThan(2)
  expect(await years()).toBe(before)
})

test('the years begin with the program, however long ago somebody was hired', async () => {
  person('fresh').EligibilityStart = '2010-03-04'
  const [first] = (await answers['MyBenefits\\EarningsDetails']!({}, callOf('fresh'))).payload!.EligibilitiyHistory!
  // Dates in this form compare correctly as text. A first year that ended more than 400 days ago
  // would mean that counting began at the hiring date.
  expect(first!.End > day(-400)).toBe(true)
})

test.each(['2020-01-01', '2020-07-01'])(
  'years from %s add up from their weeks, and balances from periods and payments',
  async (ReferenceDate) => {
    // Moves the start of the plan year, once to January and once to July, so that periods are
    // tested both in line with the calendar year and across it.
    for (const each of rulesOfPlan(planOf(person('points'))!, ...operators.AllMaxValues))
      if (each.ReferenceDate) each.ReferenceDate = ReferenceDate
    const ask = async (forDate?: string) => (await answers['MyBenefits\\EarningsDetails']!({ forDate }, callOf('points'))).payload!
    // Each year is asked for on its own by a label that starts with its first month. The end of
    // the label is left as dots, so the start alone has to be enough.
    const years = await Promise.all(
      (await ask()).EligibilitiyHistory!.map(async ({ Start }) => (await ask(`${dayjs(Start).format('MMM YYYY')} - …`)).EarningsDetails!),
    )
    // The numbers only count the levels: three steps down from years, which the check on
    // `timespan` confirms to end at weeks.
    const weeks = [1, 2, 3].reduce((periods) => periods.flatMap((each) => each.timespanBreakdown!), years)
    // The records themselves are the measure. The years and the weeks must each add up to it, and
    // the balances must equal it less the amounts subtracted below.
    const total = sum(recordsOf(person('points')), (each) => each.BenefitAmount)
    expect([years.length > 2, weeks[0]!.timespan]).toEqual([true, 'week'])
    expect([years, weeks].map((periods) => sum(periods, (each) => each.benefitAmount))).toEqual([total, total])
    // The payment that failed is pending again.
    expect(sum(balancesOf(person('points')), (each) => each.Balance)).toBeCloseTo(total - 900 - 450 - 600 - 250)
  },
)

test('only staff delete a payment, and only one that may go; only a public plan is open to all', async () => {
  const deletes = async (employeePaymentID: number, call: Call) =>
    (await answers['MyBenefits\\PaymentDelete']!({ employeePaymentID }, call)).success
  const staff = callOf('staff', 'points')
  // The order matters: 723 is refused to the member, deleted by staff, and can't be deleted a
  // second time. 721 is refused even to staff.
  expect([await deletes(723, callOf('points')), await deletes(721, staff), await deletes(723, staff), await deletes(723, staff)]).toEqual([
    false,
    false,
    true,
    false,
  ])

  const reads = async (planID: number | undefined, name?: string) =>
    (await answers['MyBenefits\\BenefitDetails']!({ planID }, callOf(name))).success
  // Plan 1 can be read with nobody signed in. Plan 2 is refused to strangers and to 'member', but
  // not to 'points', and a request with neither plan nor person has nothing to show.
  expect([await reads(1), await reads(2), await reads(undefined), await reads(2, 'member'), await reads(2, 'points')]).toEqual([
    true,
    false,
    false,
    false,
    true,
  ])
})

test('what was reported too late is not shown as progress either', () => {
  const plan = planOf(person('points'))!
  // With seven days of grace the run handed in after 20 days is too late. Counted, it would lift
  // progress from 4 to 8 and past the threshold of 5.
  const rules = [rule('LinearEarning', 1), rule('Threshold', 5, 'year'), rule('GracePeriodDays', 7, 'day')]
  plan.IPATs = [entry(1, 3, units.mile, rules)]
  const run = (HandedIn: string) =>
    addRecord(person('points'), activityTypeByID(3)!, '2015-03-10 08:00:00', [{ BaseUnitID: units.mile, Value: 4, Title: null }], {
      HandedIn,
    })
  const runs = ['2015-03-10 12:00:00', '2015-03-30 12:00:00'].map(run)
  const { conditionBreakdown } = earningsOf(plan, runs, { Start: '2015-01-01', End: '2016-01-01' })
  expect(conditionBreakdown![0]!.formattedBenefit).toBe('4')
})

test('what an earlier plan has paid keeps its line, and counts in the sum and for the maximum of all activities', () => {
  const member = person('points')
  const plan = planOf(member)!
  const report = (typeID: number, BaseUnitID: number) =>
    addRecord(member, activityTypeByID(typeID)!, '2015-03-10 08:00:00', [{ BaseUnitID, Value: 2, Title: null }], {})
  // Both entries hold this same rule object, so it limits all activities together, and changing
  // its Value further down changes it for each of them.
  const all = rule('MaxValue', 100, 'year')
  const earning = (typeID: number, unit: number, value: number) => entry(typeID, typeID, unit, [rule('LinearEarning', value), all])
  plan.IPATs = [earning(3, units.mile, 5), earning(4, units.mile, 1)]
  const records = [report(3, units.mile), report(4, units.mile)]
  // Must come before the entries are replaced: it keeps what the running entry has paid, which the
  // new entries could no longer work out.
  keepRewards(plan)
  // Running leaves the plan and keeps its 10 points; an activity without records joins it and must
  // not get a line.
  plan.IPATs = [earning(4, units.mile, 1), earning(6, units.minute, 1)]
  const { activityBreakdown, conditionBreakdown, benefitAmount } = earningsOf(plan, records, { Start: '2015-01-01', End: '2016-01-01' })
  expect(activityBreakdown!.map((each) => [each.ipatDisplayInfo.Type, each.formattedBenefitAmount])).toEqual([
    ['Cycling', '2 points'],
    ['Running', '10 points'],
  ])
  expect([benefitAmount, conditionBreakdown![0]!.benefitAmount]).toEqual([12, 12])
  // 12 of the 13 are already used, so a further 2 points are cut to 1, which shows that the kept
  // 10 still count.
  all.Value = 13
  expect(report(4, units.mile).BenefitAmount).toBe(1)
})

test('a family shares its own maximum, and what a deletion frees of it; any other counts for each person', async () => {
  const [head, spouse] = [person('member'), personByEmail('ada.winter@example.com')!]
  // Links the two into one family; without it the family maximum would have nothing to share.
  spouse.DependentOfID = head.EmployeeID
  const plan = planOf(head)!
  const pledge = (member: typeof head) =>
    addRecord(member, activityTypeByID(11)!, '2015-03-10 08:00:00', [{ BaseUnitID: units.time, Value: 1, Title: null }], {})
  const earned = (operator: 'MaxValue' | 'MaxValueFamily') => {
    // Two pledges of 20 exceed the maximum of 30, so the amounts show at once who shares it with
    // whom.
    plan.IPATs = [entry(1, 11, units.time, [rule('FixedEarning', 20), rule(operator, 30, 'year')])]
    // Head, spouse, head: counted per person they get 20, 20 and 10, counted as a family 20, 10
    // and 0.
    const records = [head, spouse, head].map(pledge)
    const amounts = records.map((each) => each.BenefitAmount)
    // Names the spouse first on purpose: the amounts must follow the records and not the order in
    // which people are recalculated.
    recalculate([spouse, head])
    expect(records.map((each) => each.BenefitAmount)).toEqual(amounts)
    const year = { Start: '2015-01-01', End: '2016-01-01' }
    // Seen by the spouse, progress is their own 20 in the one case and the family's 30 in the
    // other.
    const shown = earningsOf(plan, recordsOf(spouse), year, earnerOf(spouse)).conditionBreakdown!
    const [first, ...others] = records
    dropRecord(first!)
    const left = others.map((each) => each.BenefitAmount)
    // The function runs twice on the same people, so nothing may be left over to use up the second
    // maximum.
    others.forEach(dropRecord)
    return [amounts, shown[0]!.benefitAmount, left]
  }
  expect([earned('MaxValue'), earned('MaxValueFamily')]).toEqual([
    [[20, 20, 10], 20, [20, 20]],
    [[20, 10, 0], 30, [20, 10]],
  ])

  // A run that grows comes before what the others have recorded since.
  for (const each of [head, spouse]) recordsOf(each).forEach(dropRecord)
  plan.IPATs = [entry(1, 3, units.mile, [rule('LinearEarning', 1), rule('MaxValueFamily', 10, 'day')])]
  const start = Date.now()
  // The start is the same each time, so a second reading for one person lengthens their run
  // instead of adding another. 1609.344 metres are one mile.
  const run = (member: typeof head, miles: number) => takeReadings(member, 'Watch', [{ kind: 'Running', start, meters: miles * 1609.344 }])
  run(head, 4)
  run(spouse, 6)
  run(head, 8)
  // 4 and 6 had filled the maximum of 10. When the head's run grows to 8 it still comes first, and
  // the spouse's is cut from 6 to 2.
  expect([head, spouse].map((each) => recordsOf(each)[0]!.BenefitAmount)).toEqual([8, 2])

  // What waits for the one's physical leaves the maximum to the other.
  for (const each of [head, spouse]) recordsOf(each).forEach(dropRecord)
  // One rule shared by both entries ties running to the physical.
  const required = rule('Requirement', 1, 'month')
  const running = entry(1, 3, units.mile, [rule('LinearEarning', 1), rule('MaxValueFamily', 10, 'month'), required])
  plan.IPATs = [running, entry(2, 8, units.time, [required])]
  run(head, 8)
  run(spouse, 6)
  addRecord(spouse, activityTypeByID(8)!, moment(0), [{ BaseUnitID: units.time, Value: 1, Title: null }], {})
  // Only the spouse has had the physical. The head's 8 miles stay locked and take nothing from the
  // maximum; if they did, just 2 of the spouse's 6 would be left.
  expect([head, spouse].map((each) => recordsOf(each)[0]!.BenefitAmount)).toEqual([0, 6])
})
