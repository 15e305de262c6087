/*
 * Lets staff list plan templates and edit one together with its plan. The plan is stored apart and
 * linked by PlanID, so the editor joins it for viewing and saves it in a second step.
 */
import { planByID, planTemplates } from '../data/plans'
import { planComplaint, savePlan } from '../plans/save'
import type { Answers } from '../server/answers'
import { isStaff } from '../server/who'
import { table } from '../tables/table'
import { editor } from '../workstation/editor'

export const answers: Answers = {
  ...table('CRUD\\PlanTemplates', {
    stored: planTemplates,
    columns: { PlanTemplateID: 'key', Name: 'text', Description: 'text', PlanID: 'number' },
    mayRead: isStaff,
  }),

  ...editor('PlanTemplate', {
    stored: planTemplates,
    fields: ['Name', 'Description'],
    blank: () => ({}),
    complaint({ Name, Description, PlanID }, { Plan }, call) {
      if (!Name?.trim() || !Description?.trim()) return 'A plan template needs a name and a description.'
      return Plan ? planComplaint(Plan, planByID(PlanID), call) : 'A plan template needs a plan.'
    },
    // The complaint has already ensured that there is a plan. Saving may create one, so its ID is
    // written back to the template; without that the link would be lost.
    afterSave: (saved, { Plan }, call) => (saved.PlanID = Number(savePlan(Plan!, planByID(saved.PlanID), call).PlanID)),
    view: (stored) => ({ ...stored, Plan: planByID(stored.PlanID) }),
  }),
}
