import { reactive } from 'vue'
import { copyOf, isSame } from '#app/Services/Forms/changes'
import { maskedCall, notLoaded } from '#app/Services/UIKit/maskedCall'
import type { FeatureSet } from '#contract/Menu'
import type { Plan } from '#contract/Plan'

interface PlanEdit {
  /** As it was loaded; nothing for a new plan, which the editor starts, or once a save may have replaced it. */
  stored?: Plan
  Plan?: Plan | null
  isValid?: boolean
}

/** Groups with one `PlanID` edit one plan, or the last would overwrite the first. */
const keyOf = ({ PlanID, FeatureSetID }: FeatureSet) => (PlanID ? `plan ${PlanID}` : `group ${FeatureSetID}`)

/** The plans that have been opened since the last save, and the groups whose editors show. */
export function createPlanEdits() {
  const edits = reactive(new Map<string, PlanEdit>()) as Map<string, PlanEdit>
  const open = reactive(new Set<number>())
  const editOf = (group: FeatureSet) => edits.get(keyOf(group))
  const close = (group: FeatureSet) => void open.delete(group.FeatureSetID)

  return {
    editOf,
    close,
    isEditMode: (group: FeatureSet) => open.has(group.FeatureSetID) && !!editOf(group),

    /** No editor opens without the stored plan: it would start an empty one in its place. */
    async edit(group: FeatureSet) {
      if (!editOf(group) && group.PlanID) {
        const reply = await maskedCall('Plans\\GetPlan', { planID: group.PlanID }, { onFailure: notLoaded, refusal: notLoaded })
        if (!reply?.success || !reply.payload) return
        edits.set(keyOf(group), { stored: reply.payload, Plan: copyOf(reply.payload) })
      }
      if (!editOf(group)) edits.set(keyOf(group), {})
      open.add(group.FeatureSetID)
    },

    remove(group: FeatureSet) {
      close(group)
      group.PlanID = null
      edits.delete(keyOf(group))
    },

    /** Nothing for a plan that was only looked at. */
    editedPlanOf(group: FeatureSet) {
      const { Plan, stored } = editOf(group) ?? {}
      return Plan && !isSame(Plan, stored) ? copyOf(Plan) : undefined
    },

    /** A save whose reply was lost may have gone through, so that taking an edit back is a change too. */
    doubtStored() {
      for (const edit of edits.values()) if (!isSame(edit.Plan, edit.stored)) edit.stored = undefined
    },

    forget() {
      open.clear()
      edits.clear()
    },
  }
}
