/*
 * Edits one plan template through the shared editor, and holds back a save until the name, the
 * description and the plan are filled in.
 */
import { computed, reactive } from 'vue'
import { useEditor, type Editor } from '#app/Controllers/Workstation/useEditor'
import { emptyPlan, settleConditions } from '#app/Directives/PlanBuilder/edits'
import type { PlanTemplate } from '#contract/PlanEditor'

export default function PlanTemplateItemCtrl() {
  // Starts false, so a template cannot be saved until something has reported its plan as valid.
  const data = reactive({ isPlanValid: false })
  const editor: Editor<PlanTemplate> = useEditor('PlanTemplate', {
    blank: () => ({ Plan: emptyPlan() }),
    complaint: ({ Name, Description }) =>
      (!(Name?.trim() && Description?.trim()) && 'A plan template needs a name and a description.') ||
      (!(hasPlan.value && data.isPlanValid) && 'The plan is not complete.'),
    changes: ['plansChanged'],
    // Conditions are settled against the plan as it was loaded; where none was loaded, the stored
    // plan serves as its own starting point.
    toServer(template, stored) {
      if (template.Plan && stored.Plan) settleConditions(template.Plan, stored.Plan, editor.form.loaded?.Plan ?? stored.Plan)
      return template
    },
  })
  /** Given no plan, the plan editor starts an empty one, which would replace the stored one. */
  const hasPlan = computed((): boolean => editor.isNew || !!editor.form.loaded?.Plan)

  return { editor, data, hasPlan }
}
