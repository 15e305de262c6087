import { conditionsOf, inOrder, type StoredIPAT } from '#contract/Plan'
import type { ChallengeRecord } from '../data/challenges'
import { unitByID, units } from '../data/units'
import { entry, operators, rule, type PlanRecord } from '../plans/rules'

/** What a sample adds up. "days" are those with an activity; "visits" and "times" count the activities themselves. */
export type Measure = 'steps' | 'miles' | 'minutes' | 'visits' | 'times' | 'days'

const unitOf: Record<Measure, number> = {
  steps: units.step,
  miles: units.mile,
  minutes: units.minute,
  visits: units.visit,
  times: units.time,
  days: units.time,
}

/** A point for each mile, step or visit, or for each day. */
export function planCounting(PlanID: number, measure: Measure = 'times', ActivityTypeIDs: number[] = []): PlanRecord {
  const rules = measure === 'days' ? [rule('FixedEarning', 1), rule('MaxValue', 1, 'day')] : [rule('LinearEarning', 1)]
  const ways = { AllowSelfReportedActivity: true, AllowDeviceReportActivity: measure === 'steps' || measure === 'miles' }
  return {
    PlanID,
    BaseUnitID: units.point,
    DollarConversionFactor: 0,
    IPATs: ActivityTypeIDs.map((typeID) => entry(PlanID * 100 + typeID, typeID, unitOf[measure], rules, ways)),
  }
}

function countedBy(entry: StoredIPAT) {
  const rules = conditionsOf(entry)
  const isOne = (operator: number, timespan?: string) =>
    rules.some((each) => each.ConditionOperatorID === operator && Number(each.Value) === 1 && (!timespan || each.Timespan === timespan))
  if (isOne(operators.LinearEarning)) return unitByID(entry.BaseUnitID)
  if (isOne(operators.FixedEarning) && isOne(operators.MaxValue, 'day')) return { UnitSingular: 'day', UnitPlural: 'days' }
}

/** What the points are called: miles as long as each of them is a mile, else by the plan's unit. The goals are in it, too. */
export function pointsCalled({ periods }: Pick<ChallengeRecord, 'periods'>) {
  const [first, ...others] = periods.flatMap(({ plan }) => inOrder(plan)).map(countedBy)
  return first && others.every((each) => each?.UnitPlural === first.UnitPlural) ? first : unitByID(periods[0]!.plan.BaseUnitID)!
}
