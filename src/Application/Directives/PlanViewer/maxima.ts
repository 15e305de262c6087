import type { Constants } from '#contract/Constants'
import { sameID, type BenefitDetails, type ExplainedGrouping, type ExplainedIPAT } from '#contract/Plan'
import { GetMiniActivityIcons } from '#app/Services/BenefitPlanUtilities/BenefitPlanUtilities'

/** Nothing while the root data are not there. */
export type Operators = Constants['ConditionOperator'] | undefined

export const isOneOf = ({ ConditionOperatorID }: { ConditionOperatorID: number }, ...operatorIDs: (number | undefined)[]) =>
  operatorIDs.some((id) => sameID(id, ConditionOperatorID))

/** A maximum for a day or a week is told inside the rows of a panel that holds all its activities. */
export function IsInlineMax(plan: BenefitDetails, operators: Operators, panel: ExplainedIPAT[], grouping: ExplainedGrouping) {
  if (!operators || !isOneOf(grouping, ...operators.AllMaxValues) || !['day', 'week'].includes(grouping.Timespan ?? '')) return false
  const covered = plan.MaxConditions?.find((each) => sameID(each.ConditionID, grouping.ConditionID))?.PlanActivityTypeIDs ?? []
  return covered.every((id) => panel.some((entry) => sameID(entry.PlanActivityTypeID, id)))
}

/** Markup that names the activities of a maximum or of a limit on recordings. */
export const ThisOrTheseActivities = (plan: BenefitDetails, grouping: ExplainedGrouping) =>
  getProperIPATTypeIcons(plan, grouping, plan.EarningsPlanActivityTypes) ||
  getProperIPATTypeIcons(plan, grouping, plan.RequirementsPlanActivityTypes)

function getProperIPATTypeIcons(plan: BenefitDetails, { ConditionID }: ExplainedGrouping, entries: ExplainedIPAT[] = []) {
  const conditions = [...(plan.MaxConditions ?? []), ...(plan.RecordingConditions ?? [])].filter((each) =>
    sameID(each.ConditionID, ConditionID),
  )
  for (const { PlanActivityTypeID } of entries ?? []) {
    const found = conditions.find((each) => each.PlanActivityTypeIDs?.some((id) => sameID(id, PlanActivityTypeID)))
    if (found) return GetMiniActivityIcons(found.PlanActivityTypeIDs, entries, true)
  }
  return ''
}
