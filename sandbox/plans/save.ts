/** Takes an edited plan from whichever record holds it. The host names the `stored` plan: the id in what was sent counts for nothing. */
import { isDeepStrictEqual } from 'node:util'
import type { IPATDocRequirement } from '#contract/DocRequirements'
import { conditionsOf, sameID, type Condition, type Plan, type PlanObjectID, type StoredIPAT } from '#contract/Plan'
import { errorsOf } from '#contract/planChecks'
import { recordingLabels } from '#contract/PlanEditor'
import { lateWays } from '../activities/reportable'
import { activityTypeByID, activityTypes } from '../data/activities'
import { conditionOperators } from '../data/conditionOperators'
import { constants } from '../data/constants'
import { docRequirements } from '../data/docRequirements'
import { plans } from '../data/plans'
import { unitByID } from '../data/units'
import { keepRewards } from './reckoning'
import type { Call } from '../server/answers'
import { isStaff } from '../server/who'
import { overwriteQuestions, overwritingComplaint, savedQuestions } from './questions'
import { nextID, operators, restartOf, type EntryRecord, type PlanRecord } from './rules'

/**
 * Members with these names are dropped wherever they occur in a plan, at any depth.
 */
const editorFlags = ['editAttestation', 'editAttestationQuestion', 'editQuestion', 'isValid']
/**
 * The round trip through JSON gives a deep copy, so later changes to it never reach the argument.
 * It also drops undefined members, so an absent field equals an undefined one in a comparison. A
 * rule that several entries share comes out as separate copies.
 */
const withoutFlags = <Value>(value: Value): Value =>
  JSON.parse(JSON.stringify(value, (name, member: unknown) => (editorFlags.includes(name) ? undefined : member)))

/**
 * For an entry that is already stored, savedEntry takes these fields from what was sent, besides
 * its bunch, rules, requirements and questions. Any other difference is ignored, so a further
 * editable field has to be listed here to be saved.
 */
const entryFields = [
  ...(Object.keys(recordingLabels) as (keyof typeof recordingLabels)[]),
  ...(['BaseUnitID', 'SortOrder', 'isDeleted', 'HideFromAddActivity', 'HideFromEmployee', 'MinimumSeconds'] as const),
  ...(['DisplayNoteTop', 'DisplayNoteBottom', 'RequireApproval', 'ApprovalGroupID'] as const),
  ...(['ApprovalGroupParentRecursiveLimit', 'ApprovalCriteriaHTML'] as const),
]

/** Why the plan can't be saved. One that nobody changed holds no save back, whatever it is like. */
export function planComplaint(edited: Plan, stored: PlanRecord | undefined, call: Call) {
  const sent = withoutFlags(edited)
  if (stored && isDeepStrictEqual(sent, withoutFlags(stored))) return
  const errors = errorsOf(sent, { Constants: constants, ActivityTypes: activityTypes.current })
  if (errors.length) return errors.join('\n')
  if (!unitByID(sent.BaseUnitID) || !sent.IPATs!.every(isKnown)) return 'The plan names something that does not exist.'
  return overwritingComplaint(sent, call)
}

const isKnown = (entry: StoredIPAT) =>
  activityTypeByID(entry.ActivityTypeID) &&
  unitByID(entry.BaseUnitID) &&
  conditionsOf(entry).every((rule) => conditionOperators.some((each) => each.ConditionOperatorID === rule.ConditionOperatorID)) &&
  (entry.IPATDocRequirements ?? []).every((each) => docRequirements.find(each.DocRequirementID))

/** An id that the stored plan has stays; any other gets a new number, the same each time. */
function numbering(stored: PlanObjectID[] = []) {
  // Keys are strings, so 7 and "7" are the same id, while the value given back keeps the stored
  // type. An unknown id such as "pNew" gets a number from nextID on first sight and keeps it for
  // later references. That memory belongs to the returned function: a second numbering would give
  // the same unknown id another number.
  const ids = new Map(stored.map((id) => [String(id), id]))
  return (id: PlanObjectID) => ids.get(String(id)) ?? ids.set(String(id), nextID()).get(String(id))!
}

/** Stores a plan that has no `planComplaint`. Without `stored` it becomes a new one, and shares no id with the one it was copied from. */
export function savePlan(edited: Plan, stored: PlanRecord | undefined, call: Call): PlanRecord {
  const { BaseUnitID, DollarConversionFactor, LongestTimespanName, AllowHomeGyms, Bunches, IPATs = [] } = withoutFlags(edited)
  const before = stored?.IPATs ?? []
  const PlanID = stored?.PlanID ?? nextID()
  const bunchID = numbering(stored?.Bunches?.map((each) => each.BunchID))
  // One numbering serves the whole plan, since entries may share a rule and must agree on its id.
  const conditionID = numbering(before.flatMap(conditionsOf).map((each) => each.ConditionID))
  const conditions = new Map<PlanObjectID, Condition>()

  function savedCondition(sent: Condition) {
    const ConditionID = conditionID(sent.ConditionID)
    // The first copy of a rule to arrive is stored, and later entries with the same id get that
    // very object. This joins again what the JSON copy split. If two copies differ, the first
    // wins.
    if (!conditions.has(ConditionID)) conditions.set(ConditionID, { ...sent, ConditionID })
    return conditions.get(ConditionID)!
  }

  function savedEntry(sent: StoredIPAT): EntryRecord {
    const old = before.find((each) => sameID(each.PlanActivityTypeID, sent.PlanActivityTypeID))
    const PlanActivityTypeID = old?.PlanActivityTypeID ?? nextID()
    const groupingID = numbering(old?.ConditionGroupings?.map((each) => each.ConditionGroupingID))
    // The order of the spreads matters: the stored entry, then the listed fields that were sent,
    // then the ids and links worked out here. A listed field that is missing from what was sent
    // keeps its stored value, so clearing one takes an explicit value such as null. A BunchID that
    // matches none of the sent bunches becomes null.
    return {
      ...(old ?? { ...sent, PlanID }),
      ...Object.fromEntries(entryFields.filter((field) => field in sent).map((field) => [field, sent[field]])),
      PlanActivityTypeID,
      BunchID: Bunches?.some((each) => sameID(each.BunchID, sent.BunchID)) ? bunchID(sent.BunchID!) : null,
      ConditionGroupings: sent.ConditionGroupings?.map((grouping) => {
        const Condition = savedCondition(grouping.Condition)
        return {
          ConditionGroupingID: groupingID(grouping.ConditionGroupingID),
          PlanActivityTypeID,
          ConditionID: Condition.ConditionID,
          Condition,
        }
      }),
      IPATDocRequirements: sent.IPATDocRequirements?.map((each) => savedRequirement(each, old, PlanActivityTypeID)),
      AttestationQuestions: sent.AttestationQuestions && savedQuestions(sent, old, PlanActivityTypeID, call),
    }
  }

  const plan: PlanRecord = {
    PlanID,
    BaseUnitID,
    DollarConversionFactor,
    LongestTimespanName,
    AllowHomeGyms,
    Bunches: Bunches?.map((bunch) => ({ ...bunch, BunchID: bunchID(bunch.BunchID) })),
    IPATs: IPATs.map(savedEntry),
  }
  // Has to run before the comparison below, because the dates it sets are part of the compared
  // rules.
  shareRestart(plan)
  // A change to a note alone doesn't count as a change of rules. The !! makes a missing flag equal
  // to false.
  const rulesOf = ({ BaseUnitID, IPATs }: PlanRecord) =>
    withoutFlags([
      BaseUnitID,
      IPATs.map((each) => [each.ActivityTypeID, each.BaseUnitID, conditionsOf(each), lateWays.map((way) => !!each[way])]),
    ])
  // Comes before Object.assign, while the stored record still has its old rules.
  if (stored && !isDeepStrictEqual(rulesOf(plan), rulesOf(stored))) keepRewards(stored)
  // The record is changed in place, so whoever holds a reference to it sees the new plan. Fields
  // that aren't built above, such as IsPublic, stay.
  if (stored) Object.assign(stored, plan)
  else plans.current.push(plan)
  if (isStaff(call)) overwriteQuestions(withoutFlags(edited))
  return stored ?? plan
}

/** "The Plan Year restarts every July 1st": its other rules of a year go by that, too, though only a maximum can name the date. */
function shareRestart(plan: PlanRecord) {
  const { Timespan, ReferenceDate } = restartOf(plan) ?? {}
  // A date such as '2026-07-01' gives '07-01', which is not the calendar year. January 1 needs no
  // date on the other rules.
  const isCalendar = !ReferenceDate || ReferenceDate.slice(5, 10) === '01-01'
  // Clears as well as sets: a rule with another Timespan than the maximum's, or one left over from
  // an earlier restart, loses its date.
  for (const rule of plan.IPATs.flatMap(conditionsOf).filter((each) => !operators.AllMaxValues.includes(each.ConditionOperatorID)))
    rule.ReferenceDate = isCalendar || rule.Timespan !== Timespan ? undefined : ReferenceDate
}

function savedRequirement(sent: IPATDocRequirement, entry: StoredIPAT | undefined, PlanActivityTypeID: PlanObjectID): IPATDocRequirement {
  const old = entry?.IPATDocRequirements?.find((each) => sameID(each.IPATDocRequirementID, sent.IPATDocRequirementID))
  const IPATDocRequirementID = old?.IPATDocRequirementID ?? nextID()
  // Options keep their ids just within the stored requirement that matched; under a new
  // requirement each gets a new number.
  const optionID = numbering(old?.IPATDocRequirementOptions?.map((each) => each.IPATDocRequirementOptionID))
  return {
    ...sent,
    IPATDocRequirementID,
    PlanActivityTypeID,
    DocRequirement: docRequirements.find(sent.DocRequirementID) ?? sent.DocRequirement,
    IPATDocRequirementOptions: sent.IPATDocRequirementOptions?.map((option) => ({
      ...option,
      IPATDocRequirementID,
      IPATDocRequirementOptionID: optionID(option.IPATDocRequirementOptionID),
    })),
  }
}
