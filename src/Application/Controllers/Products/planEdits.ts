import { markRaw, reactive } from 'vue'
import { settleConditions } from '#app/Directives/PlanBuilder/edits'
import { createBase, type Base } from '#app/Services/Forms/base'
import { copyOf, isSame } from '#app/Services/Forms/changes'
import { readStep } from '#app/Services/Forms/steps'
import { maskedCall, notLoaded } from '#app/Services/UIKit/maskedCall'
import type { FeatureSet } from '#contract/Menu'
import type { Plan } from '#contract/Plan'

interface PlanEdit {
  /** What its edits are laid over; nothing for a new plan, which the editor starts. */
  base?: Base<Plan>
  /** A save without a reply may have gone through, so that taking an edit back is a change too. */
  isUnsure?: boolean
  Plan?: Plan | null
  isValid?: boolean
}

/** Groups with one `PlanID` edit one plan, or the last would overwrite the first. */
const keyOf = ({ PlanID, FeatureSetID }: FeatureSet) => (PlanID ? `plan ${PlanID}` : `group ${FeatureSetID}`)

const isChanged = (edit: PlanEdit): edit is PlanEdit & { Plan: Plan } =>
  !!edit.Plan && (!!edit.isUnsure || !isSame(edit.Plan, edit.base?.loaded))

async function overStored(edited: Plan, base: Base<Plan>) {
  const stored = await readStep('Plans\\GetPlan', { planID: base.loaded!.PlanID })
  const plan = base.toSend(stored, edited)
  settleConditions(plan, stored, base.loaded!)
  return plan
}

/** The plans that have been opened since the last save, and the groups whose editors show. */
export function createPlanEdits() {
  const edits = reactive(new Map<string, PlanEdit>()) as Map<string, PlanEdit>
  const open = reactive(new Set<number>())
  const editOf = (group: FeatureSet) => edits.get(keyOf(group))
  const close = (group: FeatureSet) => void open.delete(group.FeatureSetID)

  return {
    editOf,
    close,
    get hasChanges() {
      return [...edits.values()].some(isChanged)
    },
    isEditMode: (group: FeatureSet) => open.has(group.FeatureSetID) && !!editOf(group),

    /** No editor opens without the stored plan: it would start an empty one in its place. */
    async edit(group: FeatureSet) {
      if (!editOf(group) && group.PlanID) {
        const reply = await maskedCall('Plans\\GetPlan', { planID: group.PlanID }, { onFailure: notLoaded, refusal: notLoaded })
        if (!reply?.success || !reply.payload) return
        const base = markRaw(createBase<Plan>())
        edits.set(keyOf(group), { base, Plan: base.receive(reply.payload) })
      }
      if (!editOf(group)) edits.set(keyOf(group), {})
      open.add(group.FeatureSetID)
    },

    remove(group: FeatureSet) {
      close(group)
      group.PlanID = null
      edits.delete(keyOf(group))
    },

    /** A step of a save: gives the plan to send with a group, and nothing for one that was only looked at. */
    async toSend(): Promise<(group: FeatureSet) => Plan | undefined> {
      const plans = new Map<string, Plan>()
      for (const [key, edit] of edits)
        if (isChanged(edit)) plans.set(key, edit.base ? await overStored(copyOf(edit.Plan), edit.base) : copyOf(edit.Plan))
      return (group) => plans.get(keyOf(group))
    },

    doubtStored() {
      for (const edit of edits.values()) edit.isUnsure ||= !isSame(edit.Plan, edit.base?.loaded)
    },

    forget() {
      open.clear()
      edits.clear()
    },
  }
}
