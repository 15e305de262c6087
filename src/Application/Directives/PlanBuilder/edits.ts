/** Changes to the make-up of a plan, all in place. */
import { ClearIDsFromPlan, GenerateNewID, GetUniqueConditions } from '#app/Services/BenefitPlanUtilities/BenefitPlanUtilities'
import { copyOf, isSame, withChanges } from '#app/Services/Forms/changes'
import { uniqueBy } from '#app/Utility/lists'
import type { ActivityType } from '#contract/AddActivity'
import type { DocRequirement, IPATDocRequirement } from '#contract/DocRequirements'
import { inOrder, sameID, type Condition, type Plan, type PlanObjectID, type StoredIPAT } from '#contract/Plan'
import { questionsOf } from '#contract/planChecks'
import { firstUnitOf, methodsOf } from './activityTypes'

/** An id that no object of the plan has. */
function newID(plan: Plan, prefix: string, others: PlanObjectID[] = []) {
  return GenerateNewID(prefix, [...others, ...(JSON.stringify(plan).match(/(?<=ID":")\w+/g) ?? [])])
}

/** It has no unit yet. */
export const emptyPlan = (): Plan => ({ PlanID: GenerateNewID('p'), BaseUnitID: 0, Bunches: [], IPATs: [] })

/** A copy that shares nothing with its original, not even the questions of its attestations. */
export function copyOfPlan(original: Plan): Plan {
  const { PlanID, BaseUnitID, DollarConversionFactor, LongestTimespanName, AllowHomeGyms, Bunches = [] } = original
  const plan = copyOf({ PlanID, BaseUnitID, DollarConversionFactor, LongestTimespanName, AllowHomeGyms, Bunches, IPATs: inOrder(original) })
  ClearIDsFromPlan(plan)
  for (const entry of plan.IPATs.filter((each) => each.AttestationQuestions)) {
    entry.AttestationQuestions = questionsOf(entry).map((question) => ({
      ...question,
      AttestationQuestionID: 0,
      IPATID: entry.PlanActivityTypeID,
      SurveyQuestionID: null,
      SurveyQuestion: { ...question.SurveyQuestion, SurveyQuestionID: null },
    }))
  }
  return plan
}

const groupingsOf = (plan: Plan) => (plan.IPATs ?? []).flatMap((entry) => entry.ConditionGroupings ?? [])

/** A plan arrives with a copy of a condition in each grouping; an edit must reach them all. */
export function shareConditions(plan: Plan) {
  const unique = GetUniqueConditions(plan)
  for (const grouping of groupingsOf(plan)) grouping.Condition = unique.get(String(grouping.Condition.ConditionID))!
}

/**
 * For a save that has laid edits over the `stored` plan: copies of one condition may differ then, as where a colleague has given
 * it to another activity. A copy that is not as stored was edited, and holds for all.
 */
export function settleConditions(plan: Plan, stored: Plan, loaded: Plan) {
  const [now, before] = [stored, loaded].map(GetUniqueConditions) as [Map<string, Condition>, Map<string, Condition>]
  const known = new Set(groupingsOf(stored).map((each) => String(each.ConditionGroupingID)))
  const edited = new Map<string, Condition>()
  for (const { ConditionID, ConditionGroupingID, Condition } of groupingsOf(plan)) {
    const id = String(ConditionID)
    const [base, was] = [now.get(id), before.get(id)]
    // A new grouping was not laid over the stored ones, and still holds the condition as it was loaded.
    const condition = base && was && !known.has(String(ConditionGroupingID)) ? withChanges(base, was, Condition) : Condition
    if (!isSame(condition, base)) edited.set(id, condition)
  }
  // Two people may have linked the same.
  for (const entry of plan.IPATs ?? [])
    entry.ConditionGroupings &&= uniqueBy(entry.ConditionGroupings, ({ ConditionID }) => String(ConditionID))
  for (const grouping of groupingsOf(plan)) {
    const id = String(grouping.ConditionID)
    grouping.Condition = copyOf(edited.get(id) ?? now.get(id) ?? grouping.Condition)
  }
}

export const newCondition = (plan: Plan, values: Omit<Condition, 'ConditionID'>, unlinked: Condition[] = []): Condition => ({
  ConditionID: newID(
    plan,
    'c',
    unlinked.map((each) => each.ConditionID),
  ),
  ...values,
})

export const isLinked = (entry: StoredIPAT, ConditionID: PlanObjectID) =>
  !!entry.ConditionGroupings?.some((each) => sameID(each.ConditionID, ConditionID))

export function link(plan: Plan, entry: StoredIPAT, Condition: Condition) {
  const { ConditionID } = Condition
  if (isLinked(entry, ConditionID)) return
  const grouping = { ConditionGroupingID: newID(plan, 'g'), PlanActivityTypeID: entry.PlanActivityTypeID, ConditionID, Condition }
  entry.ConditionGroupings = [...(entry.ConditionGroupings ?? []), grouping]
}

export function unlink(entry: StoredIPAT, ConditionID: PlanObjectID) {
  if (isLinked(entry, ConditionID))
    entry.ConditionGroupings = entry.ConditionGroupings!.filter((each) => !sameID(each.ConditionID, ConditionID))
}

/** Last, outside bunches, with all that its type can, and one of the plan's unit for each of its own. */
export function addEntry(plan: Plan, type: ActivityType, LinearEarning: number) {
  const entry: StoredIPAT = {
    PlanActivityTypeID: newID(plan, 'i'),
    PlanID: plan.PlanID,
    ActivityTypeID: type.ActivityTypeID,
    BaseUnitID: firstUnitOf(type) ?? 0,
    BunchID: null,
    SortOrder: (inOrder(plan).at(-1)?.SortOrder ?? 0) + 1,
    HideFromAddActivity: false,
    HideFromEmployee: false,
    ...Object.fromEntries(methodsOf(type).map(({ flag }) => [flag, true])),
    IPATDocRequirements: [],
  }
  link(plan, entry, newCondition(plan, { ConditionOperatorID: LinearEarning, Value: 1 }))
  plan.IPATs = [...(plan.IPATs ?? []), entry]
  return plan.IPATs.at(-1)!
}

export function addBunch(plan: Plan) {
  plan.Bunches = [...(plan.Bunches ?? []), { BunchID: newID(plan, 'b'), Title: '' }]
  return plan.Bunches.at(-1)!
}

/** The key of the entries outside bunches. */
const unbunched = ''

/** By the text of each bunch's id, empty bunches too, and last those without one. */
export function byBunch(plan: Plan) {
  const blocks = new Map([...(plan.Bunches ?? []).map((each) => String(each.BunchID)), unbunched].map((key) => [key, [] as StoredIPAT[]]))
  for (const entry of inOrder(plan)) (blocks.get(String(entry.BunchID)) ?? blocks.get(unbunched))!.push(entry)
  return blocks
}

/** Puts these entries into a block in this order, and numbers all block after block: the viewer needs a bunch in one piece. */
export function arrange(plan: Plan, key: string, entries: StoredIPAT[]) {
  const bunch = plan.Bunches?.find((each) => sameID(each.BunchID, key))
  for (const entry of entries) entry.BunchID = bunch?.BunchID ?? null
  const all = [...byBunch(plan).set(key, entries).values()].flat()
  all.forEach((entry, index) => (entry.SortOrder = index + 1))
}

export function removeBunch(plan: Plan, BunchID: PlanObjectID) {
  const blocks = byBunch(plan)
  plan.Bunches = plan.Bunches?.filter((each) => !sameID(each.BunchID, BunchID))
  arrange(plan, unbunched, [...blocks.get(String(BunchID))!, ...blocks.get(unbunched)!])
}

type Requirement = Pick<IPATDocRequirement, 'DocRequirementID' | 'DocRequirement' | 'FormattedRequirement'> & {
  IPATDocRequirementOptions?: Pick<
    NonNullable<IPATDocRequirement['IPATDocRequirementOptions']>[number],
    'Available' | 'DocRequirementOption'
  >[]
}

export const withAllOptions = (DocRequirement: DocRequirement): Requirement => ({
  DocRequirementID: DocRequirement.DocRequirementID,
  DocRequirement,
  FormattedRequirement: DocRequirement.FormattedRequirement,
  IPATDocRequirementOptions: DocRequirement.DocRequirementOptions?.map((DocRequirementOption) => ({
    Available: true,
    DocRequirementOption,
  })),
})

export function addRequirement(plan: Plan, entry: StoredIPAT, given: Requirement) {
  const { IPATDocRequirementOptions: options = [], ...requirement } = copyOf(given)
  const IPATDocRequirementID = newID(plan, 'r')
  const ids: string[] = []
  const IPATDocRequirementOptions = options.map((option) => {
    ids.push(newID(plan, 'o', ids))
    return { ...option, IPATDocRequirementID, IPATDocRequirementOptionID: ids.at(-1)! }
  })
  const added = { ...requirement, IPATDocRequirementID, PlanActivityTypeID: entry.PlanActivityTypeID, IPATDocRequirementOptions }
  entry.IPATDocRequirements = [...(entry.IPATDocRequirements ?? []), added]
}
