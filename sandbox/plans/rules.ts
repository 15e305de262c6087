import type { ConditionOperatorName } from '#contract/Constants'
import { sameID, type Condition, type ExplainedIPAT, type Greylists, type Plan, type StoredIPAT } from '#contract/Plan'
import { constants } from '../data/constants'

/** An entry as the server keeps it: with what editors never see. */
export interface EntryRecord extends StoredIPAT, Greylists, Pick<ExplainedIPAT, 'DocName' | 'DocRequirementName'> {
  AutoSyncing?: boolean
}

export interface PlanRecord extends Plan {
  IPATs: EntryRecord[]
  /** Shown on a sign-in page, so that anybody may read it. */
  IsPublic?: boolean
}

export const operators = constants.ConditionOperator
export const requirementOperators = [
  operators.Requirement,
  operators.RequirementAtFacility,
  operators.RequirementAtPaidFacility,
  operators.RequirementDuringFacilityActivityDuration,
]
export const earningOperators = [operators.LinearEarning, operators.FixedEarning, operators.StepEarningOverTime]

let lastID = 0

/** Entries that are given the same rule share it. */
export const rule = (
  operator: ConditionOperatorName,
  Value: number,
  Timespan: string | null = null,
  more: Partial<Condition> = {},
): Condition => ({
  ConditionID: ++lastID,
  ConditionOperatorID: operators[operator],
  Value,
  Timespan,
  ...more,
})

export const entry = (
  PlanActivityTypeID: number,
  ActivityTypeID: number,
  BaseUnitID: number,
  rules: Condition[],
  more: Partial<EntryRecord> = {},
): EntryRecord => ({
  PlanActivityTypeID,
  ActivityTypeID,
  BaseUnitID,
  BunchID: null,
  SortOrder: PlanActivityTypeID,
  HideFromAddActivity: false,
  HideFromEmployee: false,
  ConditionGroupings: rules.map((Condition) => ({
    ConditionGroupingID: ++lastID,
    PlanActivityTypeID,
    ConditionID: Condition.ConditionID,
    Condition,
  })),
  ...more,
})

/** Of an entry's rules, those with one of these operators. */
export const rulesOf = ({ ConditionGroupings = [] }: StoredIPAT, ...operatorIDs: number[]) =>
  ConditionGroupings.map((each) => each.Condition).filter((each) => operatorIDs.includes(each.ConditionOperatorID))

export const earningRuleOf = (entry: StoredIPAT): Condition | undefined => rulesOf(entry, ...earningOperators)[0]

export const inOrder = (plan: PlanRecord) =>
  plan.IPATs.filter((each) => !each.isDeleted).sort((one, other) => (one.SortOrder ?? 0) - (other.SortOrder ?? 0))

/** A plan's rules with one of these operators, each once. */
export const rulesOfPlan = (plan: PlanRecord, ...operatorIDs: number[]) => [
  ...new Map(
    inOrder(plan)
      .flatMap((each) => rulesOf(each, ...operatorIDs))
      .map((each) => [String(each.ConditionID), each]),
  ).values(),
]

export const entriesUnder = (plan: PlanRecord, { ConditionID }: Condition) =>
  inOrder(plan).filter((each) => each.ConditionGroupings?.some((grouping) => sameID(grouping.ConditionID, ConditionID)))
