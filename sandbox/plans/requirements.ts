/*
 * Works out how far a plan's requirements have come and which of them hold back the reward of an
 * activity. `locksIn` asks `progressOf` for the total in the period around an activity and
 * compares it with the rule's value. Thresholds have periods of their own and covers may begin
 * earlier, so callers pass all records that may matter, not just those of the requirement's
 * period.
 */
import type { Condition } from '#contract/Plan'
import { activityTypeByID } from '../data/activities'
import { ofEntries, totalOf, type Reckoned } from './amounts'
import { daysAfter, periodAround, within } from './periods'
import { earningRuleOf, entriesUnder, operators, requirementOperators, rulesOf, rulesOfPlan, type PlanRecord } from './rules'
import { untimely } from './timeliness'

/** What activities add up to for a rule in its period around a day. */
function amountUnder(plan: PlanRecord, rule: Condition, records: Reckoned[], day: string) {
  const entries = entriesUnder(plan, rule)
  return totalOf(ofEntries(within(records, periodAround(day, rule)), entries), entries)
}

/** How far a requirement has come in the period around a day. */
export function progressOf(plan: PlanRecord, requirement: Condition, records: Reckoned[], day: string) {
  const entries = entriesUnder(plan, requirement)
  // A requirement stands on both sides: its entries without an earning rule are what has to be
  // done, those with one are what it holds back.
  const required = entries.filter((each) => !earningRuleOf(each))
  /** "Requires 10 or more miles per month for credit" */
  const isEnough = ({ ActivityTypeID, ActivityDate }: Reckoned) =>
    required
      .filter((each) => each.ActivityTypeID === ActivityTypeID)
      .flatMap((each) => rulesOf(each, operators.Threshold))
      .every((threshold) => amountUnder(plan, threshold, records, ActivityDate) >= Number(threshold.Value))
  const isTimely = (record: Reckoned) => !required.some((each) => each.ActivityTypeID === record.ActivityTypeID && untimely(each, record))
  const done = ofEntries(within(records, periodAround(day, requirement)), required).filter((each) => isTimely(each) && isEnough(each))
  const covers = (cover: Reckoned, { ActivityDate }: Reckoned) =>
    ActivityDate >= cover.ActivityDate &&
    ActivityDate < daysAfter(cover.ActivityDate, (activityTypeByID(cover.ActivityTypeID)?.ForcedDuration ?? 0) / 86400)
  const documents = ofEntries(records, entries.filter(earningRuleOf))
  // For this operator a required activity counts while one of the earning activities covers it.
  // The cover lasts ForcedDuration seconds: 172800 from March 2 reach through March 3. Without a
  // duration it covers nothing.
  const needsCover = requirement.ConditionOperatorID === operators.RequirementDuringFacilityActivityDuration
  const valid = needsCover ? done.filter((record) => documents.some((cover) => covers(cover, record))) : done
  // `invalid` counts what was done in time and in full but without cover, so it stays 0 for other
  // operators.
  return { total: totalOf(valid, required), invalid: done.length - valid.length, required }
}

/** Tells of each activity which requirements hold its reward back, and in which period. */
export function locksIn(plan: PlanRecord, records: Reckoned[]) {
  // Lives as long as the returned function, so `locksIn` has to be called again once the records
  // change.
  const isMet = new Map<string, boolean>()
  const rules = rulesOfPlan(plan, ...requirementOperators).map((rule) => {
    const typeIDs = entriesUnder(plan, rule).flatMap((each) => (earningRuleOf(each) ? each.ActivityTypeID : []))
    return { rule, typeIDs }
  })
  return ({ ActivityTypeID, ActivityDate }: Reckoned) =>
    rules.flatMap(({ rule, typeIDs }) => {
      if (!typeIDs.includes(ActivityTypeID)) return []
      // The start names the period. For a rule of the 1st quarter it is the same all year, so an
      // activity of April waits for what was done from January to March.
      const lock = `${rule.ConditionID} ${periodAround(ActivityDate, rule).Start}`
      if (!isMet.has(lock)) isMet.set(lock, progressOf(plan, rule, records, ActivityDate).total >= Number(rule.Value))
      // A lock is returned for each unmet requirement; an empty list means that nothing holds the
      // reward back.
      return isMet.get(lock) ? [] : lock
    })
}
