import type { ConditionOperatorName, Constants } from '#contract/Constants'
import type { EarningsConditionRow } from '#contract/MyBenefits'
import { sameID } from '#contract/Plan'
import { escapeHTML } from '#app/Utility/texts'

type Operators = Constants['ConditionOperator']

export interface PreparedCondition extends EarningsConditionRow {
  kind?: keyof typeof kinds
  show: boolean
  showInHeader: boolean
  isRequirement: boolean
  appliesToAllActivities: boolean
  /** A maximum that the member's whole family uses up. */
  isForFamily: boolean
}

const familyMaxima: ConditionOperatorName[] = [
  'MaxValueFamily',
  'MaxValueFamilyProRatedDailyByEmployeeStart',
  'MaxValueFamilyProRatedMonthlyByEmployeeStart',
]

const kinds = {
  maximum: ['MaxValue', 'MaxValueProRatedDailyByEmployeeStart', 'MaxValueProRatedMonthlyByEmployeeStart', ...familyMaxima],
  requirement: ['Requirement', 'RequirementAtFacility', 'RequirementAtPaidFacility', 'RequirementDuringFacilityActivityDuration'],
  threshold: ['Threshold'],
  steps: ['StepEarningOverTime'],
} satisfies Record<string, ConditionOperatorName[]>

/**
 * Decides which of a period's conditions are bars of its header. A maximum over all activities takes the header from those before it;
 * one over some gets there while it is the largest so far, or once something was earned toward it.
 */
export function prepareConditions(
  conditions: EarningsConditionRow[],
  operators: Operators | undefined,
  earningTypeCount: number | undefined,
) {
  const prepared = conditions.map((condition) => formatConditionForDisplay(condition, operators, earningTypeCount))
  const maxima = prepared.filter(({ kind }) => kind === 'maximum')
  const overall = maxima.findLastIndex((each) => each.appliesToAllActivities)
  let largest = 0
  for (const maximum of maxima.slice(Math.max(0, overall))) {
    const isLargest = overall < 0 && Number(maximum.maxAmount) >= largest
    if (isLargest) largest = Number(maximum.maxAmount)
    maximum.showInHeader = maximum.appliesToAllActivities || isLargest || maximum.benefitAmount >= 1
  }
  return prepared
}

function formatConditionForDisplay(
  condition: EarningsConditionRow,
  operators: Operators | undefined,
  earningTypeCount: number | undefined,
): PreparedCondition {
  const isOneOf = (names: ConditionOperatorName[]) => names.some((name) => sameID(operators?.[name], condition.conditionOperatorID))
  const kind = (Object.keys(kinds) as (keyof typeof kinds)[]).find((each) => isOneOf(kinds[each]))
  const appliesToAllActivities = earningTypesOf(condition).length === earningTypeCount
  const show = !(kind === 'maximum' && appliesToAllActivities)
  return {
    ...condition,
    kind,
    show,
    showInHeader: false,
    isRequirement: kind === 'requirement',
    appliesToAllActivities,
    isForFamily: isOneOf(familyMaxima),
  }
}

export const earningTypesOf = ({ ipatDisplayInfo }: EarningsConditionRow) => (ipatDisplayInfo ?? []).filter((each) => !each.isRequirement)
export const requiredTypesOf = ({ ipatDisplayInfo }: EarningsConditionRow) => (ipatDisplayInfo ?? []).filter((each) => each.isRequirement)

/** The number in a text such as "$1,250.50". */
export const amountIn = (text?: string | null) => Number(/\d[\d,]*(\.\d+)?|\.\d+/.exec(text ?? '')?.[0].replaceAll(',', '') ?? 0)

/** The attributes of a bar's second part: what is there, but doesn't count yet. */
export const heldBack = (value: number | undefined, label: string) => ({
  secondaryValue: value,
  secondaryFormattedValue: `<span aria-hidden="true">⚠</span> ${escapeHTML(label)}`,
  secondaryColor: '#FFCC00',
})
