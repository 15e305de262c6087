/*
 * Builds the reactive state of one plan's editor and passes it down the component tree by provide
 * and inject. The plan comes from the caller's ref; watchers write a new plan back to it, make its
 * groupings share their condition objects and set the unit for challenges. Operations change the
 * plan in place, and the computed lists, errors and warnings follow. The editor lists load on
 * their own, so operations that read `common.value!` may run only after that.
 */
import { computed, inject, onMounted, provide, reactive, shallowRef, useTemplateRef, watchEffect, type InjectionKey, type Ref } from 'vue'
import { GetIPATsGroupedByEarningConditionID } from '#app/Services/BenefitPlanUtilities/BenefitPlanUtilities'
import { maskedCall, notLoaded } from '#app/Services/UIKit/maskedCall'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { inOrder, sameID, type Condition, type Plan, type PlanObjectID, type StoredIPAT } from '#contract/Plan'
import { errorsOf, warningsOf } from '#contract/planChecks'
import type { EditorLists } from '#contract/PlanEditor'
import { root } from '#framework/root'
import { firstUnitOf, methodsOf, typeOf } from './activityTypes'
import { isLocked } from './blocks'
import { useConditions } from './conditions'
import * as edits from './edits'
import { rootData } from './rootData'

/**
 * Challenges get the points unit by default; rewards start in the full view.
 */
export type Placement = 'challenges' | 'rewards'
type Row = StoredIPAT | Condition

/** The state and the operations that all parts of one plan's editor share. */
export function createEditor(given: Ref<Plan | null | undefined>, placement: Placement) {
  // `reactive` returns the same proxy for the same object, so writing the empty plan back to
  // `given` does not exchange the plan under the editor.
  const plan = computed(() => reactive(given.value ?? edits.emptyPlan()) as Plan)
  const common = shallowRef<EditorLists | null>(null)
  const lists = useLoad('Plans\\GetEditorLists', { mask: false, show: (loaded) => (common.value = loaded) })
  const conditions = useConditions(plan, common)
  const hovered = shallowRef<Row>()
  /** The bunch, entry or condition that was added last. */
  const added = shallowRef<object>()

  watchEffect(() => (given.value ??= plan.value))
  // Runs again when groupings change, so a plan copied in later gets shared conditions as well.
  watchEffect(() => edits.shareConditions(plan.value))
  watchEffect(() => {
    // The 0 of an empty plan counts as no unit. A unit that is already set is left alone.
    if (placement !== 'challenges' || !common.value || plan.value.BaseUnitID) return
    plan.value.BaseUnitID = common.value.PointsUnitID
    plan.value.DollarConversionFactor ??= 0
  })

  const entries = computed(() => inOrder(plan.value))
  const IsPlanEmpty = () => !entries.value.length

  // Wrapping in `reactive` unwraps the refs, so users of the editor read `editor.plan` without
  // `.value`.
  return reactive({
    plan,
    common,
    lists,
    added,
    entries,
    vm: { viewTypeFull: placement === 'rewards' },
    ...conditions,

    BunchedIPATs: computed(() => edits.byBunch(plan.value)),
    GroupedIPATs: computed(() =>
      GetIPATsGroupedByEarningConditionID({ ...plan.value, IPATs: [...entries.value] }, common.value?.AllConditionOperators ?? {}),
    ),
    ErrorMessages: computed(() => errorsOf(plan.value, root.RootData)),
    WarningMessages: computed(() => [
      ...warningsOf(plan.value, root.RootData),
      ...conditions.unlinked.value.map((each) => `${conditions.operatorOf(each).Name}: It applies to no activity, and will not be saved.`),
    ]),

    IsPlanEmpty,
    isLockedIPAT: (block: StoredIPAT[]) => isLocked(block, plan.value, common.value!.PointsUnitID),
    // Leaves out types without a unit or a recording method, from which `addEntry` could not make
    // a usable entry.
    AvailableActivityTypes: () => rootData().ActivityTypes.filter((type) => firstUnitOf(type) && methodsOf(type).length),

    async PopulateFromPlan(planID: PlanObjectID) {
      // Remembered before the wait. If another plan was opened or an activity added meanwhile, the
      // reply is dropped and does not overwrite that work.
      const target = plan.value
      const reply = await maskedCall('Plans\\GetPlan', { planID }, { onFailure: notLoaded })
      if (reply?.success && reply.payload && target === plan.value && IsPlanEmpty()) Object.assign(target, edits.copyOfPlan(reply.payload))
    },

    AddIPAT(ActivityTypeID: number) {
      added.value = edits.addEntry(plan.value, typeOf({ ActivityTypeID }), rootData().Constants.ConditionOperator.LinearEarning)
    },
    /** Conditions that applied to it alone go with it. */
    RemoveIPAT(PlanActivityTypeID: PlanObjectID) {
      plan.value.IPATs = plan.value.IPATs?.filter((each) => !sameID(each.PlanActivityTypeID, PlanActivityTypeID))
    },
    AddBunch: () => void (added.value = edits.addBunch(plan.value)),
    // The entries of the bunch are kept: they move ahead of those outside bunches.
    RemoveBunch: (BunchID: PlanObjectID) => edits.removeBunch(plan.value, BunchID),
    // The condition applies to no activity at first, so a warning stands until its groupings are
    // saved.
    AddCondition: (ConditionOperatorID: number) => void (added.value = conditions.AddCondition(ConditionOperatorID)),

    // Starts with every option available, while the defaults below bring their own options.
    AddDocRequirement(entry: StoredIPAT, DocRequirementID: number) {
      edits.addRequirement(plan.value, entry, edits.withAllOptions(common.value!.AllDocRequirements[DocRequirementID]!))
    },
    AddDefaultDocRequirements(entry: StoredIPAT) {
      // A type without defaults adds nothing.
      const defaults = common.value!.DefaultDocPlanIPATs[entry.ActivityTypeID]?.IPATDocRequirements ?? []
      for (const requirement of defaults) edits.addRequirement(plan.value, entry, requirement)
    },

    // Called without a row, it clears the highlight.
    MouseEnter: (row?: Row) => void (hovered.value = row),
    /** The row under the pointer, and those in the other column that it is linked to. */
    IsHighlighted: (row: Row) => row === hovered.value || applies(row, hovered.value) || applies(hovered.value, row),
  })
}

/**
 * Tells a condition from an entry by its properties and is false for two of a kind. The order of
 * the arguments matters, so `IsHighlighted` tries both.
 */
const applies = (condition?: Row, entry?: Row) =>
  !!condition && !!entry && 'ConditionID' in condition && 'ActivityTypeID' in entry && edits.isLinked(entry, condition.ConditionID)

export type Editor = ReturnType<typeof createEditor>

const key: InjectionKey<Editor> = Symbol('plan editor')
export const provideEditor = (editor: Editor) => provide(key, editor)
/**
 * Works only below a component that has called `provideEditor`; elsewhere the result is undefined
 * despite its type.
 */
export const usePlanEditor = () => inject(key)!

/** In a long plan a new row may stand far from the button that added it. The row's element is `ref="row"`. */
export function showWhenAdded(record: object) {
  // Call it during a component's setup, as `inject`, `useTemplateRef` and `onMounted` require.
  const editor = usePlanEditor()
  const row = useTemplateRef<HTMLElement>('row')
  onMounted(() => {
    // Compared by identity, so `record` must be the very object that the operation put in `added`.
    // Clearing it keeps the row from scrolling again when it is mounted anew.
    if (editor.added !== record) return
    editor.added = undefined
    row.value?.scrollIntoView({ block: 'nearest' })
  })
}
