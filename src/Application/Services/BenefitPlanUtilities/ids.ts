/*
 * Renews the ids of a copied plan without losing what refers to what. Links are found by the old
 * ids, so each step looks up who refers to an object before or while that object's id is replaced.
 * The plan is changed in place and nothing is returned.
 */
import { sameID, type Plan, type PlanObjectID, type StoredIPAT } from '#contract/Plan'
import { generateAlphaNumericString } from '#app/Utility/texts'
import { GetUniqueConditions } from './queries'

/**
 * The prefix tells the kind of object, as in "p" and five random characters. A result that is
 * already in `existing` is thrown away and drawn again.
 */
export function GenerateNewID(prefix: string, existing: PlanObjectID[] = []): string {
  const id = prefix + generateAlphaNumericString(5)
  return existing.includes(id) ? GenerateNewID(prefix, existing) : id
}

/** Gives each object of a copied plan a fresh id, in place, and points every reference at it. */
export function ClearIDsFromPlan(plan: Plan) {
  const entries = plan.IPATs ?? []
  plan.PlanID = GenerateNewID('p')
  renewBunches(plan, entries)
  renewConditions(plan, entries)
  for (const entry of entries) {
    entry.PlanID = plan.PlanID
    // Must come before the groupings, which copy this id. The list of taken ids is read again for
    // each entry, so it includes those just given out.
    entry.PlanActivityTypeID = GenerateNewID(
      'i',
      entries.map((each) => each.PlanActivityTypeID),
    )
    const groupings = entry.ConditionGroupings ?? []
    for (const grouping of groupings) {
      grouping.PlanActivityTypeID = entry.PlanActivityTypeID
      grouping.ConditionGroupingID = GenerateNewID(
        'g',
        groupings.map((each) => each.ConditionGroupingID),
      )
    }
  }
  // Runs after the loop because requirements copy the new ids of their entries.
  renewDocRequirements(entries)
}

function renewBunches({ Bunches }: Plan, entries: StoredIPAT[]) {
  for (const bunch of Bunches ?? []) {
    // Collected while the old id still stands, since afterwards no entry would match the bunch.
    const members = entries.filter((entry) => sameID(entry.BunchID, bunch.BunchID))
    bunch.BunchID = GenerateNewID(
      'b',
      Bunches?.map((each) => each.BunchID),
    )
    for (const entry of members) entry.BunchID = bunch.BunchID
  }
}

function renewConditions(plan: Plan, entries: StoredIPAT[]) {
  const groupings = entries.flatMap((entry) => entry.ConditionGroupings ?? [])
  for (const old of GetUniqueConditions(plan).keys()) {
    const id = GenerateNewID(
      'c',
      groupings.map((each) => each.ConditionID),
    )
    // A condition's id is in the grouping and again in its nested condition, and several entries
    // may share it, so each holder of the old id gets the same new one.
    for (const holder of groupings.flatMap((grouping) => [grouping, grouping.Condition])) {
      if (sameID(holder.ConditionID, old)) holder.ConditionID = id
    }
  }
}

function renewDocRequirements(entries: StoredIPAT[]) {
  const requirements = entries.flatMap((entry) => entry.IPATDocRequirements ?? [])
  const options = requirements.flatMap((requirement) => requirement.IPATDocRequirementOptions ?? [])
  for (const entry of entries) {
    for (const requirement of entry.IPATDocRequirements ?? []) {
      requirement.PlanActivityTypeID = entry.PlanActivityTypeID
      requirement.IPATDocRequirementID = GenerateNewID(
        'r',
        requirements.map((each) => each.IPATDocRequirementID),
      )
      for (const option of requirement.IPATDocRequirementOptions ?? []) {
        // Takes the requirement's new id, set just above.
        option.IPATDocRequirementID = requirement.IPATDocRequirementID
        option.IPATDocRequirementOptionID = GenerateNewID(
          'o',
          options.map((each) => each.IPATDocRequirementOptionID),
        )
      }
    }
  }
}
