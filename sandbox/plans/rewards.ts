import type { Condition } from '#contract/Plan'
import { activityTypeByID } from '../data/activities'
import { addDays, addUp, inPlanUnit, ofEntries, quantityOf, roundToCents, tidy, totalOf, type Reckoned } from './amounts'
import { daysAfter, periodAround, within } from './periods'
import {
  earningRuleOf,
  entriesUnder,
  familyOperators,
  operators,
  requirementOperators,
  rulesOf,
  rulesOfPlan,
  type EntryRecord,
  type PlanRecord,
} from './rules'

/** Why an activity earns less than its plan's first sentence says. */
export const noNotes: Partial<Pick<Reckoned, 'NoEarningsNote' | 'RecordingsNote' | 'GracePeriodNote' | 'ThresholdNote' | 'MaxValueNote'>> =
  {
    NoEarningsNote: undefined,
    RecordingsNote: undefined,
    GracePeriodNote: undefined,
    ThresholdNote: undefined,
    MaxValueNote: undefined,
  }
type Notes = typeof noNotes
type Outcome = Notes & Pick<Reckoned, 'TimesPaid'> & { amount: number }

export const valueOf = (record: Reckoned) => record.BenefitAmount + (record.LockedValue ?? 0)

/**
 * What a new activity earns after the member's `earlier` ones and those of the `family`, and why not more. Where it stands among
 * these already, as it was before, that is what it has grown by. Money is paid in cents; the points of a challenge are rounded as a
 * sum alone.
 */
export function rewardFor(
  plan: PlanRecord,
  record: Reckoned,
  earlier: Reckoned[],
  family = (): Reckoned[] => [],
  round = roundToCents,
): Outcome {
  const isShared = (rule: Condition) => familyOperators.includes(rule.ConditionOperatorID)
  const outcomes = plan.IPATs.filter((each) => each.ActivityTypeID === record.ActivityTypeID && earningRuleOf(each)).map((entry) => {
    const before = (rule: Condition) =>
      ofEntries(
        within(isShared(rule) ? [...earlier, ...family()] : earlier, periodAround(record.ActivityDate, rule.Timespan)),
        entriesUnder(plan, rule),
      )
    const refusal = refusalOf(entry, record, before)
    if (refusal) return { amount: 0, ...refusal }

    const outcome: Outcome = earningOf(plan, entry, record, before)
    outcome.amount = round(outcome.amount)
    for (const maximum of outcome.amount ? rulesOf(entry, ...operators.AllMaxValues) : []) {
      const left = Math.max(0, Number(maximum.Value) - addUp(before(maximum).map(valueOf)))
      if (outcome.amount <= left) continue
      Object.assign(outcome, {
        amount: left,
        MaxValueNote: `Your plan covers up to ${inPlanUnit(Number(maximum.Value), plan)} a ${maximum.Timespan}${isShared(maximum) ? ' for your entire family' : ''}.`,
      })
    }
    return outcome
  })
  return Object.assign({ ...noNotes }, ...outcomes, {
    amount: round(addUp(outcomes.map((each) => each.amount))),
    TimesPaid: Object.assign({}, record.TimesPaid, ...outcomes.map((each) => each.TimesPaid)),
  }) as Outcome
}

/** The earlier activities that count for a rule, in its period. */
type Before = (rule: Condition) => Reckoned[]

function refusalOf(entry: EntryRecord, { ActivityDate, HandedIn }: Reckoned, before: Before): Notes | undefined {
  const day = ActivityDate.slice(0, 10)
  const broken = (operatorID: number, isBroken: (rule: Condition, value: number) => boolean) =>
    rulesOf(entry, operatorID).find((rule) => isBroken(rule, Number(rule.Value)))

  const most = broken(operators.MaxRecordings, (rule, count) => before(rule).filter(valueOf).length >= count)
  if (most)
    return {
      RecordingsNote: `Only the first ${Number(most.Value) === 1 ? 'report' : `${most.Value} reports`} of a ${most.Timespan} can earn a reward.`,
    }
  const least = broken(operators.MinRecordings, (rule, count) => before(rule).length < count)
  if (least) return { RecordingsNote: `Rewards begin after the first ${least.Value} of a ${least.Timespan}.` }
  const isLate = broken(
    operators.GracePeriodDays,
    (rule, days) => days >= 0 && HandedIn >= daysAfter(periodAround(day, rule.Timespan).End, days),
  )
  if (isLate) return { GracePeriodNote: 'This activity was reported too late to earn a reward.' }
  const isBarred = broken(operators.NoEarningsDays, (rule, days) => (days < 0 ? day >= barOf(rule, day) : day < barOf(rule, day)))
  return isBarred && { NoEarningsNote: 'Nothing is earned on this day.' }
}

/** The day on which a time without earnings ends, or, at the end of its period, begins. */
export function barOf({ Value, Timespan }: Condition, day: string) {
  const { Start, End } = periodAround(day, Timespan)
  return daysAfter(Number(Value) < 0 ? End : Start, Number(Value))
}

function earningOf(plan: PlanRecord, entry: EntryRecord, record: Reckoned, before: Before): Outcome {
  const rule = earningRuleOf(entry)!
  const [threshold] = rulesOf(entry, operators.Threshold)
  const start = Number(threshold?.Value ?? 0)
  const size = Number(rule.SecondaryValue)
  /** Has the timespan whose activities are added up. Without one, each earns by itself. */
  const counted = threshold ?? (rule.ConditionOperatorID === operators.StepEarningOverTime ? rule : undefined)

  /** How often the rule pays for so many units. */
  function timesFor(quantity: number) {
    const beyond = Math.max(0, quantity - start)
    if ([operators.LinearEarning, operators.PercentageEarning].includes(rule.ConditionOperatorID)) return beyond
    if (size) return Math.floor(tidy(beyond / size))
    return quantity >= start ? 1 : 0
  }
  const quantityIn = (records: Reckoned[]) => totalOf(records, entriesUnder(plan, counted!))
  const timesIn = (records: Reckoned[]) =>
    counted ? timesFor(quantityIn(records)) : addDays(records, (each) => timesFor(quantityOf(each, entry)))

  // What came too late, or fell on a day without rewards, counts for nothing.
  const others = (counted ? before(counted) : ofEntries(before({ ...rule, Timespan: 'day' }), [entry])).filter(
    (each) => !each.GracePeriodNote && !each.NoEarningsNote,
  )
  const { ConditionID } = counted ?? rule
  // An earlier activity that has shrunk or is deleted may have been paid already.
  const alreadyPaid = addUp(others.map((each) => each.TimesPaid?.[ConditionID] ?? 0))
  const withThis = [...others.filter((each) => each.EmployeeActivityID !== record.EmployeeActivityID), record]
  const times = Math.max(0, tidy(timesIn(withThis) - Math.max(alreadyPaid, timesIn(others))))
  return {
    amount: Number(rule.Value) * times,
    TimesPaid: { [ConditionID]: (record.TimesPaid?.[ConditionID] ?? 0) + times },
    ...(threshold && quantityIn(withThis) < start && { ThresholdNote: `This counts toward the ${start} of this ${threshold.Timespan}.` }),
  }
}

/** How far a requirement has come in the period around a day. */
export function progressOf(plan: PlanRecord, requirement: Condition, records: Reckoned[], day: string) {
  const entries = entriesUnder(plan, requirement)
  const required = entries.filter((each) => !earningRuleOf(each))
  const done = ofEntries(within(records, periodAround(day, requirement.Timespan)), required)
  const covers = (cover: Reckoned, { ActivityDate }: Reckoned) =>
    ActivityDate >= cover.ActivityDate &&
    ActivityDate < daysAfter(cover.ActivityDate, (activityTypeByID(cover.ActivityTypeID)?.ForcedDuration ?? 0) / 86400)
  const documents = ofEntries(records, entries.filter(earningRuleOf))
  const needsCover = requirement.ConditionOperatorID === operators.RequirementDuringFacilityActivityDuration
  const valid = needsCover ? done.filter((record) => documents.some((cover) => covers(cover, record))) : done
  return { total: totalOf(valid, required), invalid: done.length - valid.length, required }
}

export const unmetFor = (plan: PlanRecord, { ActivityTypeID, ActivityDate }: Reckoned, records: Reckoned[]) =>
  rulesOfPlan(plan, ...requirementOperators).filter(
    (rule) =>
      entriesUnder(plan, rule).some((each) => each.ActivityTypeID === ActivityTypeID && earningRuleOf(each)) &&
      progressOf(plan, rule, records, ActivityDate).total < Number(rule.Value),
  )

/** The members of a record that say what it earned. */
export function credit(amount: number, plan: PlanRecord | undefined) {
  const text = inPlanUnit(amount, plan)
  return { BenefitAmount: amount, FormattedBenefitAmount: text, FormattedCurrentAmountWithUnits: text }
}

/** Holds back, or releases, what a member's unpaid activities earned, by the requirements that are met now. */
export function applyRequirements(plan: PlanRecord | undefined, records: Reckoned[]) {
  if (!plan) return
  const entries = plan.IPATs.filter((each) => earningRuleOf(each) && rulesOf(each, ...requirementOperators).length)
  const guarded = new Set(ofEntries(records, entries))
  for (const record of records.filter((each) => each.Unpaid && valueOf(each) && (guarded.has(each) || each.LockedValue))) {
    const value = valueOf(record)
    // A new plan locks nothing that was open under the old one.
    const isLocked = (record.KeptWorth === undefined || !!record.WasLocked) && unmetFor(plan, record, records).length > 0
    Object.assign(record, credit(isLocked ? 0 : value, plan), {
      LockedValue: isLocked ? value : 0,
      WasLocked: isLocked || !guarded.has(record),
      RequirementsNote: isLocked ? 'Your reward unlocks when you have met the requirements of your plan.' : '',
    })
  }
}
