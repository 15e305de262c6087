/*
 * Checks that rewards keep their worth in dollars when a member's group, unit or factor changes,
 * and that deletions, payments and repeated readings in between do not upset this. Most steps go
 * through `ask`, as requests would; some write to a plan directly or call `keepWorth`, to set up a
 * state without a request. The tests compare figures from before and after, so these have to be
 * taken before the first change.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { UserRow } from '#contract/ManageUsers'
import type { FeatureSet } from '#contract/Menu'
import type { Condition, Plan } from '#contract/Plan'
import type { GroupWithPlan } from '#contract/Products'
import { takeReadings } from '../activities/healthReadings'
import { activityTypeByID } from '../data/activities'
import { recordsOf } from '../data/activityRecords'
import { hasFailed } from '../data/payoutAccounts'
import { payroll } from '../data/payoutTypes'
import { fulfillmentsOf } from '../data/payoutWays'
import { personByEmail } from '../data/people'
import { planOf } from '../data/plans'
import { units } from '../data/units'
import { roundToCents, sum } from '../plans/amounts'
import { addRecord, dropRecord } from '../plans/reckoning'
import { entry, requirementOperators, rule } from '../plans/rules'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'
import { moment } from '../tools/dates'
import { rowOf } from '../users/values'
import { accountOf, balancesOf, removePayment } from './accounts'
import { keepWorth } from './worth'

// The tests write into shared plans and accounts, which would otherwise carry over into the next
// test.
beforeEach(resetAll)
// Undoes the clock that `later` has moved.
afterEach(() => void vi.useRealTimers())

/** A group that is changed sooner was a mistake. */
const later = () => void vi.setSystemTime(Date.now() + 8 * 86_400_000)

const member = () => personByEmail('points@example.com')!
const moveTo = (FeatureSetName: string) => ask('staff', 'CRUD\\Users', { action: 'edit', body: { ...rowOf(member()), FeatureSetName } })
/**
 * The plan is cloned, so that the stored one still has its old values when the request comes in.
 */
function savePlan(changes: Partial<Plan>) {
  const group: Partial<GroupWithPlan> = { FeatureSetID: member().FeatureSetID, Plan: { ...structuredClone(planOf(member())!), ...changes } }
  return ask('staff', 'CompanySettings\\Products\\SaveOrganizationFeatureSets', { featuresets: [group as FeatureSet] })
}
const waiting = () => balancesOf(member()).map((each) => each.Balance)
function figures() {
  // A failed payment has paid nothing, so its amount is still among what waits.
  const payments = accountOf(member()).payments.filter((each) => !hasFailed(each))
  return {
    waiting: sum(waiting(), (each) => each),
    earned: sum(recordsOf(member()), (each) => each.BenefitAmount),
    locked: sum(recordsOf(member()), (each) => each.LockedValue),
    paid: sum(payments, (each) => each.Amount),
  }
}

const figureNames = ['waiting', 'earned', 'locked', 'paid'] as const

// The flag tells whether held back rewards stay locked: a new unit leaves the plan's requirements
// in place, another group's plan does not.
test.each<[string, boolean, () => Promise<unknown>, () => Promise<unknown>]>([
  ['another user group', false, () => moveTo('Team'), () => moveTo('Points program')],
  ['another unit', true, () => savePlan({ BaseUnitID: units.dollar }), () => savePlan({ BaseUnitID: units.point })],
])('under %s, all that points were worth stands in dollars, and the other way round', async (_, staysLocked, toDollars, toPoints) => {
  const points = figures()
  const ways = waiting()
  await toDollars()
  const dollars = figures()
  // The other group's plan requires nothing, so what was held back is open there.
  const opened = staysLocked ? 0 : points.locked
  // Still in points. What opens moves from locked to both waiting and earned, and a point is worth
  // $0.10, hence the division by ten below.
  const expected = { ...points, waiting: points.waiting + opened, earned: points.earned + opened, locked: points.locked - opened }
  for (const name of figureNames) expect(dollars[name]).toBeCloseTo(expected[name] / 10, 1)
  // Exact, unlike the comparisons above: rounding must not leave a cent between what was earned
  // and what waits or was paid.
  expect(dollars.earned).toBe(roundToCents(dollars.waiting + dollars.paid))
  if (staysLocked) waiting().forEach((each, index) => expect(each).toBeCloseTo(ways[index]! / 10, 1))
  await toPoints()
  // Dollars are rounded to cents, and half a cent is 0.05 points, so the way back cannot be exact.
  for (const name of figureNames) expect(Math.abs(figures()[name] - points[name])).toBeLessThan(0.1)
  waiting().forEach((each, index) => expect(Math.abs(each - ways[index]!)).toBeLessThan(0.1))
})

test('the report of a disbursement keeps the unit in which it was paid', async () => {
  const rows = async () => {
    // Taken anew for each report, from the first payment that belongs to a disbursement.
    const disbursementID = accountOf(member()).payments.find((each) => each.DisbursementID)!.DisbursementID!
    const params = { disbursementID, groupByPeriod: '%Y' } as const
    return (await ask(callOf('staff', 'points'), 'Reports\\GetDisbursements', params)).payload!.rows
  }
  const before = await rows()
  expect(before).toMatchObject([{ Amount: 250, Unit: 'points' }])
  // The move turns the stored amount of the payment into dollars, yet the report has to go on
  // showing 250 points.
  await moveTo('Team')
  expect(await rows()).toEqual(before)
})

test('what is held back opens with the last requirement, and waits again with the next', async () => {
  const before = figures()
  // Cloned before the requirements are taken out, as it is what puts them back later.
  const plan = structuredClone(planOf(member())!)
  const isRequirement = (rule: Condition) => requirementOperators.includes(rule.ConditionOperatorID)
  await savePlan({
    IPATs: plan.IPATs.map((each) => ({
      ...each,
      ConditionGroupings: each.ConditionGroupings?.filter(({ Condition }) => !isRequirement(Condition)),
    })),
  })
  expect(figures()).toMatchObject({ locked: 0, earned: roundToCents(before.earned + before.locked) })
  await savePlan(plan)
  // The unit has stayed the same, so nothing may be lost to rounding.
  expect(figures()).toEqual(before)
})

test('points without worth, and payments too small for a unit, are whole again when their member comes back', async () => {
  // Written straight into the plan, so nothing is converted yet: the points stay, but are worth
  // nothing.
  planOf(member())!.DollarConversionFactor = 0
  const { locked, waiting } = figures()
  const checkin = addRecord(member(), activityTypeByID(1)!, '2026-01-05 08:00:00', [], { IsCompleted: false, BenefitAmount: 0 })
  // What the unfinished check-in will earn. At no worth, 250 points become 0 dollars.
  checkin.ActivityValue = 250
  await moveTo('Team')
  expect(figures()).toMatchObject({ locked: 0, waiting: 0 })
  expect(checkin.ActivityValue).toBe(0)
  await moveTo('Points program')
  // The dollars in between were 0, so the points can only return because the records keep them
  // apart from their worth.
  expect(figures()).toMatchObject({ locked, waiting })

  const other = personByEmail('member@example.com')!
  const balance = () => sum(balancesOf(other), (each) => each.Balance)
  const [paid, open] = [accountOf(other).payments.map((each) => each.Amount), balance()]
  const plan = planOf(other)!
  // Unit and factor change within one call, since `keepWorth` notes the old worth before it runs
  // the change.
  const payIn = (BaseUnitID: number, DollarConversionFactor: number) =>
    keepWorth([other], () => Object.assign(plan, { BaseUnitID, DollarConversionFactor }))
  payIn(units.point, 0)
  payIn(units.dollar, 1)
  // At $1000 an hour, a payment of $2 would be 0.002 hours and round to nothing. It is held at
  // 0.01, and its kept dollars make it $2 again afterwards.
  payIn(units.hour, 1000)
  payIn(units.dollar, 1)
  expect(accountOf(other).payments.map((each) => each.Amount)).toEqual(paid)
  // A hundredth of such an hour is $10.
  expect(Math.abs(balance() - open)).toBeLessThanOrEqual(5)

  const before = balance()
  payIn(units.point, 0)
  // Removed while points are worth nothing, the payment still has to come back with its full
  // dollars.
  removePayment(other, accountOf(other).payments[0]!)
  payIn(units.dollar, 1)
  expect(balance()).toBeCloseTo(before + paid[0]!, 1)
})

test('325 points at 0.01 are paid as $3.25, whatever group, factor and deletion come between', async () => {
  const newcomer = personByEmail('fresh@example.com')!
  const moveNewcomer = (FeatureSetName: string) =>
    ask('staff', 'CRUD\\Users', { action: 'edit', body: { ...rowOf(newcomer), FeatureSetName } })
  const open = () => sum(balancesOf(newcomer), (each) => each.Balance)
  await moveNewcomer('Points program')
  // One way takes everything, so that a single payment shows the whole amount.
  accountOf(newcomer).split = { [payroll]: 100 }
  const plan = planOf(newcomer)!
  Object.assign(plan, { DollarConversionFactor: 0.01, IPATs: [entry(1, 2, units.mile, [rule('LinearEarning', 65)])] })
  const walk = () => addRecord(newcomer, activityTypeByID(2)!, moment(0), [{ BaseUnitID: units.mile, Value: 1, Title: null }], {})
  // Six walks of 65 points make 390; without the first, dropped below, 325 are left.
  const [first] = Array.from({ length: 6 }, walk)

  later()
  await moveNewcomer('Team')
  // Dropped after the move, so it takes off $0.65 and leaves $3.25 of $3.90.
  dropRecord(first!)
  expect([open(), recordsOf(newcomer)[0]!.FormattedBenefitAmount]).toEqual([3.25, '$0.65'])
  plan.DollarConversionFactor = 0
  later()
  await moveNewcomer('Points program')
  // Earned while a point is worth nothing, so these 65 points have no dollars. At 0.02, the $3.25
  // from before become 162.5 points beside them.
  walk()
  await savePlan({ DollarConversionFactor: 0.02 })
  // What was earned in points alone is revalued; the rest has its dollars.
  expect(open()).toBe(162.5 + 65)
  // Takes away the 65 points again, leaving 162.5 at 0.02, which is $3.25.
  dropRecord(recordsOf(newcomer).at(-1)!)
  later()
  await moveNewcomer('Team')
  const way = fulfillmentsOf(newcomer.EmployerID).find((each) => payroll in each.defaults)!
  await ask('staff', 'CompanySettings\\Fulfillment\\ScheduleDisbursementRun', { customerFulfillmentPrefID: way.CustomerFulfillmentPrefID })
  expect(accountOf(newcomer).payments).toMatchObject([{ Amount: 3.25, Dollars: 3.25 }])
})

test('a day that a device sends again keeps what an earlier plan gave for it, and earns for what it has grown by', async () => {
  // Changes the plan the member has at the time of the call, so after the move it is the one of
  // the other group.
  const step = (amount: number) => (planOf(member())!.IPATs = [entry(1, 5, units.step, [rule('LinearEarning', amount)])])
  const walk = (steps: number) => {
    takeReadings(member(), 'Health app', [{ kind: 'Steps', start: Date.now(), steps }])
    return recordsOf(member()).at(-1)!.BenefitAmount
  }
  step(0.01)
  expect(walk(4000)).toBe(40)
  await moveTo('Team')
  step(0.0001)
  // The 40 points became $4. Growth of 1000 steps at 0.0001 adds $0.10, and the next 56,000 add
  // $5.60.
  expect([walk(5000), walk(60_000)]).toEqual([4.1, 9.6])
})

test('a deletion neither pays for a time without rewards nor takes from what was earned before a family', async () => {
  const [head, spouse] = [personByEmail('member@example.com')!, personByEmail('ada.winter@example.com')!]
  // Expects success at once, so that a refused edit does not show up only as wrong amounts at the
  // end.
  const edit = async (person: typeof head, changes: Partial<UserRow>) =>
    expect(await ask('admin', 'CRUD\\Users', { action: 'edit', body: { ...rowOf(person), ...changes } })).toMatchObject({ success: true })
  // Leaves only the runs below to count towards the family's limit.
  for (const each of [head, spouse]) recordsOf(each).forEach(dropRecord)
  // A run of 8 miles earns 8, and a family gets at most 10 a year, so a second run within it would
  // get 2.
  planOf(head)!.IPATs = [entry(1, 3, units.mile, [rule('LinearEarning', 1), rule('MaxValueFamily', 10, 'year')])]
  const run = (person: typeof head) =>
    addRecord(person, activityTypeByID(3)!, moment(0), [{ BaseUnitID: units.mile, Value: 8, Title: null }], {})
  const FeatureSetName = rowOf(head).FeatureSetName
  await edit(head, { FeatureSetName: 'Seasonal staff', Phone: '503-555-0100' })
  const runs = [run(head), run(head)]
  later()
  await edit(head, { FeatureSetName })
  runs.push(run(head), run(spouse))
  // Comes after the spouse's run, whose 8 were therefore earned outside the family's limit.
  await edit(spouse, { DependentOf: head.Email })
  dropRecord(runs.shift()!)
  // The run left from the group without rewards stays at 0, and the two later ones keep 8 each,
  // though together they exceed 10.
  expect(runs.map((each) => each.BenefitAmount)).toEqual([0, 8, 8])
})
