import type { ConditionOperatorName, Constants } from './Constants'
import { conditionsOf, type EarningFigures, type StoredIPAT } from './Plan'

/** The operators that say what an activity earns. */
export const earningOperatorsOf = (operators: Constants['ConditionOperator']) => [
  operators.LinearEarning,
  operators.FixedEarning,
  operators.StepEarningOverTime,
  operators.PercentageEarning,
]

/** Those that hold a reward back until something else is done. */
export const requirementOperatorsOf = (operators: Constants['ConditionOperator']) => [
  operators.Requirement,
  operators.RequirementAtFacility,
  operators.RequirementAtPaidFacility,
  operators.RequirementDuringFacilityActivityDuration,
]

/** What an entry earns, from its conditions. Where it counts money and is paid in money, an amount for each unit is a share of the price. */
export function figuresOf(entry: StoredIPAT, operators: Constants['ConditionOperator'], isShareOfPrice: boolean): EarningFigures {
  const first = (name: ConditionOperatorName) => conditionsOf(entry).find((each) => each.ConditionOperatorID === operators[name])
  const linear = first('LinearEarning')
  const fixed = first('FixedEarning')
  const step = first('StepEarningOverTime')
  const threshold = first('Threshold')
  const most = first('MaxRecordings')
  const least = first('MinRecordings')
  return {
    BenefitPerActivity: isShareOfPrice ? undefined : linear?.Value,
    BenefitPercentageEarning: first('PercentageEarning')?.Value ?? (isShareOfPrice ? linear?.Value : undefined),
    BenefitFixedEarning: fixed?.Value,
    BenefitStepEarning: step?.Value,
    SecondaryValue: (fixed ?? step)?.SecondaryValue,
    EarningTimespan: (fixed ?? step)?.Timespan,
    BenefitThreshold: threshold?.Value,
    BenefitThresholdTimespan: threshold?.Timespan,
    MaxBenefitRecordings: most?.Value,
    MaxBenefitRecordingsTimespan: most?.Timespan,
    MinBenefitRecordings: least?.Value,
    MinBenefitRecordingsTimespan: least?.Timespan,
  }
}
