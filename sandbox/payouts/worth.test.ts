import { beforeEach, expect, test } from 'vitest'
import type { FeatureSet } from '#contract/Menu'
import type { Plan } from '#contract/Plan'
import type { GroupWithPlan } from '#contract/Products'
import { activityTypeByID } from '../data/activities'
import { addRecord, dropRecord, recordsOf } from '../data/activityRecords'
import { accountOf, balancesOf, hasFailed } from '../data/payouts'
import { payroll } from '../data/payoutTypes'
import { fulfillmentsOf } from '../data/payoutWays'
import { personByEmail } from '../data/people'
import { planOf } from '../data/plans'
import { units } from '../data/units'
import { roundToCents, sum } from '../plans/amounts'
import { entry, rule } from '../plans/rules'
import { ask } from '../server/ask'
import { resetAll } from '../server/state'
import { rowOf } from '../users/values'

beforeEach(resetAll)

const member = () => personByEmail('points@example.com')!
const moveTo = (FeatureSetName: string) => ask('staff', 'CRUD\\Users', { action: 'edit', body: { ...rowOf(member()), FeatureSetName } })
function savePlan(changes: Partial<Plan>) {
  const group: Partial<GroupWithPlan> = { FeatureSetID: member().FeatureSetID, Plan: { ...structuredClone(planOf(member())!), ...changes } }
  return ask('staff', 'CompanySettings\\Products\\SaveOrganizationFeatureSets', { featuresets: [group as FeatureSet] })
}
const waiting = () => balancesOf(member()).map((each) => each.Balance)
function figures() {
  const payments = accountOf(member()).payments.filter((each) => !hasFailed(each))
  return {
    waiting: sum(waiting(), (each) => each),
    earned: sum(recordsOf(member()), (each) => each.BenefitAmount),
    locked: sum(recordsOf(member()), (each) => each.LockedValue),
    paid: sum(payments, (each) => each.Amount),
  }
}

test.each<[string, () => Promise<unknown>, () => Promise<unknown>]>([
  ['another user group', () => moveTo('Team'), () => moveTo('Points program')],
  ['another unit', () => savePlan({ BaseUnitID: units.dollar }), () => savePlan({ BaseUnitID: units.point })],
])('under %s, all that points were worth stands in dollars, and the other way round', async (_, toDollars, toPoints) => {
  const points = figures()
  const ways = waiting()
  await toDollars()
  const dollars = figures()
  for (const name of ['waiting', 'earned', 'locked', 'paid'] as const) expect(dollars[name]).toBeCloseTo(points[name] / 10, 1)
  expect(dollars.earned).toBe(roundToCents(dollars.waiting + dollars.paid))
  waiting().forEach((each, index) => expect(each).toBeCloseTo(ways[index]! / 10, 1))
  await toPoints()
  for (const name of ['waiting', 'earned', 'locked', 'paid'] as const) expect(Math.abs(figures()[name] - points[name])).toBeLessThan(0.1)
})

test('325 points at 0.01 are paid as $3.25, whatever group, factor and deletion come between', async () => {
  const newcomer = personByEmail('fresh@example.com')!
  const moveNewcomer = (FeatureSetName: string) =>
    ask('staff', 'CRUD\\Users', { action: 'edit', body: { ...rowOf(newcomer), FeatureSetName } })
  const open = () => sum(balancesOf(newcomer), (each) => each.Balance)
  await moveNewcomer('Points program')
  accountOf(newcomer).split = { [payroll]: 100 }
  const plan = planOf(newcomer)!
  Object.assign(plan, { DollarConversionFactor: 0.01, IPATs: [entry(1, 2, units.mile, [rule('LinearEarning', 65)])] })
  const walk = () =>
    addRecord(newcomer, activityTypeByID(2)!, '2026-01-05 08:00:00', [{ BaseUnitID: units.mile, Value: 1, Title: null }], {})
  const [first] = Array.from({ length: 6 }, walk)

  await moveNewcomer('Team')
  dropRecord(first!)
  expect([open(), recordsOf(newcomer)[0]!.FormattedBenefitAmount]).toEqual([3.25, '$0.65'])
  plan.DollarConversionFactor = 0
  await moveNewcomer('Points program')
  walk()
  await savePlan({ DollarConversionFactor: 0.02 })
  // What was earned in points alone is revalued; the rest has its dollars.
  expect(open()).toBe(162.5 + 65)
  dropRecord(recordsOf(newcomer).at(-1)!)
  await moveNewcomer('Team')
  const way = fulfillmentsOf(newcomer.EmployerID).find((each) => payroll in each.defaults)!
  await ask('staff', 'CompanySettings\\Fulfillment\\ScheduleDisbursementRun', { customerFulfillmentPrefID: way.CustomerFulfillmentPrefID })
  expect(accountOf(newcomer).payments).toMatchObject([{ Amount: 3.25, Dollars: 3.25 }])
})
