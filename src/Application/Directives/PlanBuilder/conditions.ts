/*
 * Gives the editor one list of a plan's conditions, drawn from two places: the groupings of the
 * entries, and `unlinked` for conditions that no entry has. A new condition starts in `unlinked`;
 * saving its groupings moves it to the chosen entries, or back when none is chosen. Removal clears
 * both places. Ids may be numbers or text, so the map is keyed by their text and other comparisons
 * use `sameID`.
 */
import { computed, ref, watch, type Ref } from 'vue'
import { GetUniqueConditions } from '#app/Services/BenefitPlanUtilities/BenefitPlanUtilities'
import { inOrder, sameID, type Condition, type ConditionOperatorInfo, type Plan, type PlanObjectID, type StoredIPAT } from '#contract/Plan'
import type { EditorLists } from '#contract/PlanEditor'
import { isLinked, link, newCondition, unlink } from './edits'
import { rootData } from './rootData'

export interface PotentialGrouping {
  ipat: StoredIPAT
  enabled: boolean
}

const plainTimespans = ['year', '6 months', 'quarter', 'month', 'week', 'day']

/**
 * A grace period is offered the six plain timespans, other operators the full list from the root
 * data.
 */
export function timespansFor({ ConditionOperatorID }: Condition) {
  const { ConditionOperator, Timespans } = rootData().Constants
  return ConditionOperatorID === ConditionOperator.GracePeriodDays ? plainTimespans : Timespans
}

/** A fixed amount needs no timespan, though it can have one. */
export const needsTimespan = ({ CanHaveTimespan, IsEarning, CanHaveSecondaryValue }: ConditionOperatorInfo) =>
  !!CanHaveTimespan && (!IsEarning || !!CanHaveSecondaryValue)

/** The conditions of a plan. It holds them only inside groupings, so those without an activity wait here. */
export function useConditions(plan: Readonly<Ref<Plan>>, common: Ref<EditorLists | null>) {
  const unlinked = ref<Condition[]>([])
  // Fires when another plan object takes the place of this one, not on edits inside it. Waiting
  // conditions so outlast edits but do not pass into the next plan.
  watch(plan, () => (unlinked.value = []))

  const UniqueConditions = computed(
    () =>
      new Map([
        ...GetUniqueConditions({ ...plan.value, IPATs: inOrder(plan.value) }),
        ...unlinked.value.map((each) => [String(each.ConditionID), each] as const),
      ]),
  )

  // Stands in while the lists are still loading and for an operator they lack, so names and
  // sorting work without a check.
  const operatorOf = ({ ConditionOperatorID }: Condition): ConditionOperatorInfo =>
    common.value?.AllConditionOperators[ConditionOperatorID] ?? {
      ConditionOperatorID,
      Name: `Operator ${ConditionOperatorID}`,
      ImageUrl: '',
      SortOrder: 0,
    }

  function forget(ConditionID: PlanObjectID) {
    unlinked.value = unlinked.value.filter((each) => !sameID(each.ConditionID, ConditionID))
  }

  return {
    UniqueConditions,
    unlinked,
    operatorOf,

    /** Nothing that is edited counts, so that a row stays where it is. */
    ConditionSortOrder: (one: Condition, other: Condition) =>
      operatorOf(one).SortOrder - operatorOf(other).SortOrder ||
      String(one.ConditionID).localeCompare(String(other.ConditionID), 'en', { numeric: true }),

    // Needs the editor lists to be loaded, and an operator that is among them.
    AddCondition(ConditionOperatorID: number) {
      const Timespan = needsTimespan(common.value!.AllConditionOperators[ConditionOperatorID]!) ? 'month' : null
      // The waiting conditions are passed along because the plan does not contain them, and a new
      // id could otherwise repeat one of theirs.
      unlinked.value.push(newCondition(plan.value, { ConditionOperatorID, Value: '', Timespan }, unlinked.value))
      // Read back from the ref to return the reactive object: edits to the plain one that was
      // pushed would not update the view.
      return unlinked.value.at(-1)!
    },

    RemoveCondition(ConditionID: PlanObjectID) {
      for (const entry of plan.value.IPATs ?? []) unlink(entry, ConditionID)
      forget(ConditionID)
    },

    PotentialGroupingsForCondition: (ConditionID: PlanObjectID): PotentialGrouping[] =>
      inOrder(plan.value).map((ipat) => ({ ipat, enabled: isLinked(ipat, ConditionID) })),

    /** Entries may have come and gone since the list was made. */
    SaveConditionGroupings(ConditionID: PlanObjectID, groupings: PotentialGrouping[]) {
      // Fetched before any link changes. Once its last entry is unlinked, a condition is gone from
      // the plan and so from this map.
      const condition = UniqueConditions.value.get(String(ConditionID))!
      const entries = inOrder(plan.value)
      // An entry that has no row in `groupings` keeps its link as it is, and a row whose entry was
      // removed has no effect.
      for (const entry of entries) {
        const chosen = groupings.find(({ ipat }) => sameID(ipat.PlanActivityTypeID, entry.PlanActivityTypeID))
        if (chosen?.enabled) link(plan.value, entry, condition)
        else if (chosen) unlink(entry, ConditionID)
      }
      // Taken out first and put back only if no entry has it, so it is never both linked and
      // waiting, nor waiting twice.
      forget(ConditionID)
      if (!entries.some((entry) => isLinked(entry, ConditionID))) unlinked.value.push(condition)
    },
  }
}
