import type { ConditionOperatorName } from '#contract/Constants'
import { conditionsOf, inOrder, sameID, type Condition, type Greylists, type Plan, type StoredIPAT } from '#contract/Plan'
import { earningOperatorsOf, requirementOperatorsOf } from '#contract/planFigures'
import { constants } from '../data/constants'
import { periodAround } from './periods'

/** An entry as the server keeps it: with what editors never see. */
export type EntryRecord = StoredIPAT & Greylists

export interface PlanRecord extends Plan {
  IPATs: EntryRecord[]
  /** Shown on a sign-in page, so that anybody may read it. */
  IsPublic?: boolean
}

export const operators = constants.ConditionOperator
export const requirementOperators = requirementOperatorsOf(operators)
/** Maximums that a member shares with those who depend on the same person. */
export const familyOperators = [
  operators.MaxValueFamily,
  operators.MaxValueFamilyProRatedDailyByEmployeeStart,
  operators.MaxValueFamilyProRatedMonthlyByEmployeeStart,
]
/** Maximums that are smaller for whoever joins within their period, by the days or months that have passed. */
export const proratedBy: Record<number, 'day' | 'month' | undefined> = {
  [operators.MaxValueProRatedDailyByEmployeeStart]: 'day',
  [operators.MaxValueFamilyProRatedDailyByEmployeeStart]: 'day',
  [operators.MaxValueProRatedMonthlyByEmployeeStart]: 'month',
  [operators.MaxValueFamilyProRatedMonthlyByEmployeeStart]: 'month',
}
export const earningOperators = earningOperatorsOf(operators)

let lastID = 100_000
/** For any object of a plan; above the ids that the samples choose. */
export const nextID = () => ++lastID

/** Entries that are given the same rule share it. */
export const rule = (
  operator: ConditionOperatorName,
  Value: number,
  Timespan: string | null = null,
  more: Partial<Condition> = {},
): Condition => ({
  ConditionID: nextID(),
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
    ConditionGroupingID: nextID(),
    PlanActivityTypeID,
    ConditionID: Condition.ConditionID,
    Condition,
  })),
  ...more,
})

/** Of an entry's rules, those with one of these operators. */
export const rulesOf = (entry: StoredIPAT, ...operatorIDs: number[]) =>
  conditionsOf(entry).filter((each) => operatorIDs.includes(each.ConditionOperatorID))

export const earningRuleOf = (entry: StoredIPAT): Condition | undefined => rulesOf(entry, ...earningOperators)[0]

/** A plan's rules with one of these operators, each once. */
export const rulesOfPlan = (plan: PlanRecord, ...operatorIDs: number[]) => [
  ...new Map(
    inOrder(plan)
      .flatMap((each) => rulesOf(each, ...operatorIDs))
      .map((each) => [String(each.ConditionID), each]),
  ).values(),
]

/** The maximum that says when "the Plan Year restarts". */
export const restartOf = (plan: PlanRecord) => rulesOfPlan(plan, ...operators.AllMaxValues).find((each) => each.ReferenceDate)

export const planYearAround = (date: string, plan: PlanRecord | undefined) =>
  periodAround(date, { ReferenceDate: plan && restartOf(plan)?.ReferenceDate })

export const entriesUnder = (plan: PlanRecord, { ConditionID }: Condition) =>
  inOrder(plan).filter((each) => each.ConditionGroupings?.some((grouping) => sameID(grouping.ConditionID, ConditionID)))

/** A maximum for "All Activities". What others have earned that the plan lacks today counts for it, too. */
export function coversAll(plan: PlanRecord, rule: Condition) {
  if (!operators.AllMaxValues.includes(rule.ConditionOperatorID)) return false
  const entries = entriesUnder(plan, rule)
  return inOrder(plan).every((each) => entries.includes(each) || !earningRuleOf(each))
}
