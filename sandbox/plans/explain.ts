/*
 * Turns a stored plan into what members read about it: how its rewards are written, its rules
 * sorted by kind, and its entries with their figures. `explain` picks the wanted entries and hands
 * them to `explainEntry`, which asks `deadlineOf` for a date per rule. That date goes by the
 * reader's day and, where `planOn` is given, by the plan that held before. An entry that earns and
 * also carries a requirement stands in both lists of entries.
 */
import dayjs from 'dayjs'
import { inOrder, sameID, type BenefitDetails, type Condition, type ExplainedCondition, type ExplainedIPAT } from '#contract/Plan'
import { figuresOf } from '#contract/planFigures'
import { withItsType } from '../data/activities'
import { approvalWordsOf } from '../data/employerGroups'
import { unitByID, units } from '../data/units'
import { day } from '../tools/dates'
import { daysAfter, periodAround } from './periods'
import {
  earningOperators,
  earningRuleOf,
  entriesUnder,
  operators,
  requirementOperators,
  restartOf,
  rulesOf,
  rulesOfPlan,
  type EntryRecord,
  type PlanRecord,
} from './rules'
import { barOf } from './timeliness'

/** The reader's day, and by which rules they earned before it. */
interface Reader {
  today?: string
  /**
   * Without this, a rule with a grace period that still runs for the period before is taken to
   * have held then.
   */
  planOn?: (date: string) => PlanRecord | undefined
}

/** A stored plan in the form that members read. */
export function explain(plan: PlanRecord, reader: Reader = {}): BenefitDetails {
  const conditions = (...operatorIDs: number[]) =>
    rulesOfPlan(plan, ...operatorIDs).map((rule): ExplainedCondition => {
      const ids = entriesUnder(plan, rule).map((each) => each.PlanActivityTypeID)
      return { ...rule, PlanActivityTypeIDs: ids, ConditionGroupings: ids.map((PlanActivityTypeID) => ({ PlanActivityTypeID })) }
    })
  const entries = (isWanted: (entry: EntryRecord) => unknown) =>
    inOrder(plan)
      .filter(isWanted)
      .map((entry) => explainEntry(plan, entry, reader))
  const MaxConditions = conditions(...operators.AllMaxValues)
  const longest = restartOf(plan)
  const isMoney = plan.BaseUnitID === units.dollar
  return {
    Unit: isMoney ? '' : unitByID(plan.BaseUnitID)!.UnitSingular,
    ShortFormat: isMoney ? '$%s' : `%s ${unitByID(plan.BaseUnitID)!.UnitPlural}`,
    EarningsPlanActivityTypes: entries(earningRuleOf),
    RequirementsPlanActivityTypes: entries((each) => rulesOf(each, ...requirementOperators).length),
    EarningsConditions: conditions(...earningOperators),
    RequirementConditions: conditions(...requirementOperators),
    MaxConditions,
    RecordingConditions: conditions(operators.MinRecordings, operators.MaxRecordings),
    LongestTimespanName: plan.LongestTimespanName,
    MaxBenefitTimespan: longest?.Timespan,
    LongestTimespanReferenceDate: longest?.ReferenceDate,
  }
}

function explainEntry(plan: PlanRecord, stored: EntryRecord, reader: Reader): ExplainedIPAT {
  // The questions are blanked here because the spread of the entry below would carry them along.
  const entry = { ...withItsType(stored), AttestationQuestions: undefined }
  const { UnitSingular, UnitPlural } = unitByID(entry.BaseUnitID)!
  return {
    ...entry,
    ...figuresOf(entry, operators, entry.BaseUnitID === units.dollar && plan.BaseUnitID === units.dollar),
    RequirementValue: earningRuleOf(entry) ? undefined : rulesOf(entry, ...requirementOperators)[0]?.Value,
    UnitSingular,
    UnitPlural,
    EmployerGroup: approvalWordsOf(entry.ApprovalGroupID),
    Bunch: plan.Bunches?.find((each) => sameID(each.BunchID, entry.BunchID)),
    ShownIPATDocRequirements: entry.IPATDocRequirements?.filter((each) => each.FormattedRequirement),
    ConditionGroupings: entry.ConditionGroupings?.map(({ Condition: rule }) => {
      // The rest of the rule, such as its ReferenceDate, isn't passed on.
      const { ConditionID, ConditionOperatorID, Value, Timespan } = rule
      const deadline = deadlineOf(rule, entry, reader)
      return { ConditionID, ConditionOperatorID, Value, Timespan, DeadlineFormatted: deadline && dayjs(deadline).format('MMM D, YYYY') }
    }),
  }
}

/** In the period that runs now; for what was done in the one before as long as it is still in time, if this rule held then. */
function deadlineOf(rule: Condition, { ActivityTypeID }: EntryRecord, { today = day(0), planOn }: Reader) {
  const value = Number(rule.Value)
  // A negative value gives the day before the one from `barOf`, any other value that day itself.
  if (rule.ConditionOperatorID === operators.NoEarningsDays) return daysAfter(barOf(rule, today), value < 0 ? -1 : 0)
  if (rule.ConditionOperatorID !== operators.GracePeriodDays || rule.Timespan === 'day') return undefined
  // A period's End is the first day after it, hence the 1 less: 7 days of grace for March count
  // from 2026-04-01 and end on 2026-04-07.
  const lastDayFor = (day: string) => daysAfter(periodAround(day, rule).End, value - 1)
  // Going back by the grace finds the period before for as long as it can still be reported. With
  // 7 days, 2026-04-07 leads to March 31 and so to April 7, while 2026-04-08 leads to April 1 and
  // so to May 7.
  const earlier = lastDayFor(daysAfter(today, -value))
  const isSame = (other: Condition) => other.Timespan === rule.Timespan && Number(other.Value) === value
  const heldThen = (plan: PlanRecord | undefined) =>
    plan?.IPATs.some((each) => each.ActivityTypeID === ActivityTypeID && rulesOf(each, operators.GracePeriodDays).some(isSame))
  // Taking the grace off again gives the last day of that period, 2026-03-31 for April 7. The plan
  // of that day has to have had the same grace for the same activity.
  const isToCome = earlier >= today && (!planOn || heldThen(planOn(daysAfter(earlier, -value))))
  return isToCome ? earlier : lastDayFor(today)
}
