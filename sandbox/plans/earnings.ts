/*
 * Breaks a member's earnings in a period down into rows for display. earningsOf picks the visible
 * rules once; breakDown then builds a level for the whole period and calls itself for the next
 * shorter timespan that has a rule. At each level conditionRow measures a rule and activityRows
 * adds up the activity types. The level's own records give its sums, while the full list goes
 * along for the rules, which may count days outside the level.
 */
import type { EarningsActivityRow, EarningsConditionRow, EarningsDetails, IPATDisplayInfo, PlanPeriod } from '#contract/MyBenefits'
import { inOrder, type Condition } from '#contract/Plan'
import { activityTypeByID, unitsOf } from '../data/activities'
import { unitByID } from '../data/units'
import { inPlanUnit, inUnit, ofEntries, plainly, sum, totalOf, type Reckoned } from './amounts'
import { daysAfter, holdsOn, periodAround, within } from './periods'
import { locksIn, progressOf } from './requirements'
import { maximumOn, valueOf, type Earner } from './rewards'
import {
  coversAll,
  earningRuleOf,
  entriesUnder,
  entry,
  familyOperators,
  operators,
  requirementOperators,
  rulesOf,
  rulesOfPlan,
  type EntryRecord,
  type PlanRecord,
} from './rules'
import { countsToward } from './timeliness'

/**
 * Ordered from longest to shortest: breakDown looks for the next level only behind the current
 * one.
 */
const levels = ['year', '6 months', 'quarter', 'month', 'week']
/**
 * Whatever mentions a quarter is shown at the quarter level, and a rule without a timespan at that
 * of the year.
 */
const levelOf = ({ Timespan }: Condition) => (Timespan?.includes('quarter') ? 'quarter' : Timespan || 'year')
const earned = (records: Reckoned[]) => sum(records, (each) => each.BenefitAmount)
const locked = (records: Reckoned[]) => sum(records, (each) => each.LockedValue)

/** What a member's activities brought in a period, broken down into each shorter timespan that the plan has a rule for, newest first. */
export function earningsOf(plan: PlanRecord, all: Reckoned[], period: PlanPeriod, member: Earner = {}): EarningsDetails {
  const family = member.family?.() ?? []
  // Hidden rules are dropped before the levels are chosen, so a timespan that has only hidden
  // rules opens no level.
  const rules = rulesOfPlan(
    plan,
    ...operators.AllMaxValues,
    ...requirementOperators,
    operators.Threshold,
    operators.StepEarningOverTime,
  ).filter((each) => !each.HideFromEmployee)
  // The period's End is the first day after it, so an End of 2027-01-01 is shown as 2026-12-31.
  return {
    ...breakDown(period, 'year', within(all, period)),
    planPeriodStartDate: period.Start,
    planPeriodEndDate: daysAfter(period.End, -1),
  }

  /** A week at the edge of a month lists the month's days alone, while its rules count the whole week. */
  function breakDown(period: PlanPeriod, timespan: string, records: Reckoned[]): EarningsDetails {
    // Levels without a rule are skipped: with rules for the year and the week alone, the year
    // breaks down straight into weeks. Below the week nothing is left, which ends the recursion.
    const shorter = levels.slice(levels.indexOf(timespan) + 1).find((level) => rules.some((each) => levelOf(each) === level))
    // Keyed by start, so that several days of one month make one part. A Map keeps the order of
    // first insertion, and the days come newest first, so the parts do too. A part without
    // activities doesn't appear.
    const parts = new Map<string, PlanPeriod>()
    for (const day of shorter
      ? new Set(
          records
            .map((each) => each.ActivityDate.slice(0, 10))
            .sort()
            .reverse(),
        )
      : []) {
      const part = periodAround(day, { Timespan: shorter })
      parts.set(part.Start, part)
    }
    // A rule gets its row only at its own timespan and only if it holds on the period's first day.
    // Family rules also measure the activities of the relatives.
    return {
      forDate: period.Start,
      timespan,
      benefitAmount: earned(records),
      formattedBenefit: inPlanUnit(earned(records), plan),
      isEligible: true,
      conditionBreakdown: rules
        .filter((each) => levelOf(each) === timespan && holdsOn(each, period.Start))
        .map((rule) =>
          conditionRow(plan, rule, familyOperators.includes(rule.ConditionOperatorID) ? [...all, ...family] : all, period, member),
        ),
      activityBreakdown: activityRows(plan, records, all, member),
      ...(shorter && { timespanBreakdown: [...parts.values()].map((part) => breakDown(part, shorter, within(records, part))) }),
    }
  }
}

function displayOf(entry: EntryRecord): IPATDisplayInfo {
  const { Type, ImageUrl, DocName } = activityTypeByID(entry.ActivityTypeID)!
  return { Type, ImageUrl, isRequirement: !earningRuleOf(entry), HideFromEmployee: !!entry.HideFromEmployee, DocName }
}

function conditionRow(plan: PlanRecord, rule: Condition, all: Reckoned[], period: PlanPeriod, member: Earner): EarningsConditionRow {
  const { ConditionOperatorID: operator } = rule
  const entries = entriesUnder(plan, rule)
  const records = ofEntries(within(all, period), entries)
  // Measures only what passes countsToward, while the earnings further down are summed over the
  // records without that filter.
  const done = totalOf(records.filter(countsToward), entries)
  const maxAmount = operators.AllMaxValues.includes(operator) ? maximumOn(period.Start, rule, member) : Number(rule.Value)
  const row = { conditionOperatorID: operator, timespan: rule.Timespan ?? '', ipatDisplayInfo: entries.map(displayOf), maxAmount }
  // For rules that are measured in activity rather than reward: benefitAmount then holds a
  // quantity such as 12.5 miles, not money or points.
  const counting = (total: number, { BaseUnitID }: EntryRecord) => ({
    benefitAmount: total,
    formattedBenefit: plainly(total),
    formattedMaxBenefit: inUnit(maxAmount, BaseUnitID),
  })

  if (operator === operators.Threshold) return { ...row, ...counting(done, entries[0]!) }
  if (requirementOperators.includes(operator)) {
    // If progressOf names no required entry, the first entry under the rule lends its unit.
    const {
      total,
      invalid,
      required: [unit = entries[0]!],
    } = progressOf(plan, rule, all, period.Start)
    return { ...row, ...counting(total, unit), invalidRequirementActivitiesCount: invalid, ipatVerb: unitByID(unit.BaseUnitID)!.UnitPlural }
  }
  // These are also prizes: the sum is that of the lines below it.
  const rewarded = coversAll(plan, rule) ? within(all, period) : records
  // Nothing locked gives an empty text instead of a formatted zero.
  return {
    ...row,
    benefitAmount: earned(rewarded),
    formattedBenefit: inPlanUnit(earned(rewarded), plan),
    formattedMaxBenefit: inPlanUnit(maxAmount, plan),
    formattedLockedValue: locked(rewarded) ? inPlanUnit(locked(rewarded), plan) : '',
    ...(operator === operators.StepEarningOverTime && stepOf(rule, done, entries[0]!)),
  }
}

function stepOf(rule: Condition, total: number, entry: EntryRecord): Partial<EarningsConditionRow> {
  const size = Number(rule.SecondaryValue)
  const start = Number(rulesOf(entry, operators.Threshold)[0]?.Value ?? 0)
  // With a threshold of 10 and steps of 5, a total of 17 is 2 into its step, so the step runs from
  // 15 to 20. A total of 8 has not reached the threshold: the minimum is 0 and the maximum 15, the
  // end of the first step.
  const min = total < start ? 0 : total - ((total - start) % size)
  const max = Math.max(min, start) + size
  return {
    baseUnitTotal: total,
    formattedBaseUnitTotal: inUnit(total, entry.BaseUnitID),
    stepEarningStepMin: min,
    formattedStepEarningStepMin: plainly(min),
    stepEarningStepMax: max,
    formattedStepEarningStepMax: plainly(max),
  }
}

/** Entries for what the plan lacks and that still has earned something: those of an earlier plan, and one for prizes. */
function paidElsewhere(plan: PlanRecord, records: Reckoned[], { rulesFor }: Earner) {
  // Without rules for that record the result is undefined, and the caller falls back to the first
  // unit of the activity type.
  const entryIn = (rules: PlanRecord | undefined, { ActivityTypeID }: Reckoned) =>
    rules?.IPATs.find((each) => each.ActivityTypeID === ActivityTypeID && earningRuleOf(each))
  // Several records of one type give several equal entries; activityRows brings them down to one
  // line by type.
  return records
    .filter((each) => valueOf(each) && !plan.IPATs.some(({ ActivityTypeID }) => ActivityTypeID === each.ActivityTypeID))
    .map((each) => {
      const unit = entryIn(rulesFor?.(each), each)?.BaseUnitID ?? unitsOf(activityTypeByID(each.ActivityTypeID)!)[0]!
      return entry(0, each.ActivityTypeID, unit, [])
    })
}

/** One line for each activity type that was done, in the unit of its first entry. */
function activityRows(plan: PlanRecord, records: Reckoned[], all: Reckoned[], member: Earner): EarningsActivityRow[] {
  // The plan's own entries come first, in their order, and so decide the order of the lines.
  const entries = [...inOrder(plan), ...paidElsewhere(plan, records, member)]
  return [...new Set(entries.map((each) => each.ActivityTypeID))].flatMap((typeID) => {
    const ofType = entries.filter((each) => each.ActivityTypeID === typeID)
    // An entry that earns is preferred over one that only requires, since its unit is the one the
    // reward is reckoned in.
    const entry = ofType.find(earningRuleOf) ?? ofType[0]!
    // ofEntries matches by activity type, so this one entry finds all counted records of the type.
    const own = ofEntries(records, [entry])
    if (!own.length) return []
    // The last locked record in the list stands for the line: its open requirements are the ones
    // counted.
    const held = own.findLast((each) => each.LockedValue)
    // An entry without an earning rule is still not shown as a requirement when its activities
    // have earned something, as with prizes.
    return {
      ipatDisplayInfo: { ...displayOf(entry), isRequirement: !earningRuleOf(entry) && !earned(own) },
      baseMeasure: unitByID(entry.BaseUnitID)!.BaseMeasure,
      formattedBaseUnitTotal: inUnit(totalOf(own, [entry]), entry.BaseUnitID),
      formattedBenefitAmount: inPlanUnit(earned(own), plan),
      lockedActivityValue: locked(own),
      formattedLockedActivityValue: inPlanUnit(locked(own), plan),
      numRequirementConditions: held ? locksIn(plan, all)(held).length : 0,
    }
  })
}
