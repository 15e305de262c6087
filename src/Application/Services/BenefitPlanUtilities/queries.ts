/*
 * Looks up, groups and flags the activities and conditions of a benefit plan. The lookups join the
 * plan's lists on ids, compared with `sameID` or as text, and hand back the plan's own objects,
 * not copies. Two functions also write to the plan they are given: the grouping sorts its entries,
 * and the bunch set-up puts flags on them.
 */
import {
  conditionsOf,
  sameID,
  type BenefitDetails,
  type Condition,
  type ConditionOperatorInfo,
  type ExplainedCondition,
  type ExplainedIPAT,
  type Plan,
  type PlanObjectID,
  type StoredIPAT,
} from '#contract/Plan'
import { uniqueBy } from '#app/Utility/lists'

const idOf = (entry: ExplainedIPAT) => String(entry.PlanActivityTypeID)
const withID = (entries: ExplainedIPAT[] | undefined, id: PlanObjectID) =>
  (entries ?? []).filter((entry) => sameID(entry.PlanActivityTypeID, id))

/** By the text of their ids. */
export function GetUniqueConditions(plan: Plan): Map<string, Condition> {
  // Duplicates go before the map is built, since a Map that is given a key twice would keep the
  // last value.
  const conditions = uniqueBy((plan.IPATs ?? []).flatMap(conditionsOf), (each) => String(each.ConditionID))
  return new Map(conditions.map((each) => [String(each.ConditionID), each]))
}

/**
 * An undeleted activity that the grouping carries itself wins over the plan's list. Otherwise the
 * id is looked up, which may give several entries or none.
 */
export const getEarningsIPATSfromCondition = (plan: BenefitDetails, condition: ExplainedCondition) =>
  (condition.ConditionGroupings ?? []).flatMap(({ ipat, PlanActivityTypeID }) =>
    ipat && !ipat.isDeleted ? [ipat] : withID(plan.EarningsPlanActivityTypes, PlanActivityTypeID),
  )

/** With `getEarnings` the activities whose credit a requirement unlocks, without it those that must be completed. */
export function getRequirementIPATSfromCondition(plan: BenefitDetails, condition: ExplainedCondition, getEarnings: boolean) {
  // With requirements 1 and 2 and earnings 2, `getEarnings` gives 2, and without it 1. A plan
  // without earnings leaves this set empty, so every named requirement then counts as one to
  // complete.
  const earning = new Set(plan.EarningsPlanActivityTypes?.map(idOf))
  const named = (condition.ConditionGroupings ?? []).flatMap(({ PlanActivityTypeID }) =>
    withID(plan.RequirementsPlanActivityTypes, PlanActivityTypeID),
  )
  return uniqueBy(named, idOf).filter((entry) => earning.has(idOf(entry)) === getEarnings)
}

/**
 * The result follows the plan's order, not that of `ids`, and an id given twice yields its entry
 * twice.
 */
export const getRequirementIPATSfromIPATIDs = (plan: BenefitDetails, ids: PlanObjectID[] = []) =>
  (plan.RequirementsPlanActivityTypes ?? []).flatMap((entry) => ids.filter((id) => sameID(id, entry.PlanActivityTypeID)).map(() => entry))

/** By "str_" and the id of their earning condition. Sorts the plan's entries in place. */
export function GetIPATsGroupedByEarningConditionID(
  plan: Plan,
  operators: Record<string, Pick<ConditionOperatorInfo, 'IsEarning'> | undefined>,
) {
  const groups = new Map<string, StoredIPAT[]>()
  for (const entry of plan.IPATs?.sort((one, other) => (one.SortOrder ?? 0) - (other.SortOrder ?? 0)) ?? []) {
    // Only the first earning condition counts, so an entry lands in one group at most, and in none
    // without such a condition.
    const earning = conditionsOf(entry).find((each) => operators[each.ConditionOperatorID]?.IsEarning)
    if (!earning) continue
    const key = `str_${earning.ConditionID}`
    groups.set(key, [...(groups.get(key) ?? []), entry])
  }
  return groups
}

export const GetFirstConditionByOperatorID = (entry: StoredIPAT, operatorID: number | string) =>
  conditionsOf(entry).find((each) => sameID(each.ConditionOperatorID, operatorID))

/** Flags where bunches begin and end. No flag is ever cleared. */
export function setupIPATBunches(plan: BenefitDetails) {
  for (const entries of [plan.EarningsPlanActivityTypes, plan.RequirementsPlanActivityTypes]) {
    entries?.forEach((entry, index) => {
      // Looks only at the entry before, so a bunch must lie together: with bunches 7, 8, 7 the
      // last entry gets a header of its own.
      if (!sameID(entry.BunchID, entries[index - 1]?.BunchID))
        entry[sameID(entry.BunchID, null) ? 'firstUnbunched' : 'requiresBunchHeader'] = true
      if (index === entries.length - 1) entry.lastBenefitLine = true
    })
  }
  return plan
}

/** The first condition over each set of entries. */
export const UniquePlanActivityTypeIDs = (conditions?: ExplainedCondition[] | null) =>
  uniqueBy(conditions ?? [], ({ PlanActivityTypeIDs }) => (PlanActivityTypeIDs ?? []).map(String).sort().join())
