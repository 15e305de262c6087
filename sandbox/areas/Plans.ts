/*
 * Gives the plan editor its fixed choices and hands out single plans to those who may read them.
 * Everyone gets the same choices, while a plan depends on who asks.
 */
import { sameID } from '#contract/Plan'
import { ok, refuse, type Answers } from '../server/answers'
import { challengePlanByID } from '../challenges/plans'
import { conditionOperators } from '../data/conditionOperators'
import { defaultDocRequirements, docRequirements } from '../data/docRequirements'
import { planByID, planTemplates } from '../data/plans'
import { unitByID, units } from '../data/units'
import { actingOrganization, isStaff } from '../server/who'

/**
 * Turns rows into a lookup by one field. Of two rows with the same key the later one stays.
 */
const keyed = <Row>(rows: Row[], key: keyof Row): Record<string, Row> => Object.fromEntries(rows.map((row) => [row[key], row]))

/**
 * Units that are not found drop out of the list. The minimum times are stored in seconds: 15
 * minutes becomes 900, and 0 is labelled 'None'.
 */
export const answers: Answers = {
  'Plans\\GetEditorLists': () =>
    ok({
      AllPlanTemplates: planTemplates.current.map(({ PlanID, Name }) => ({ PlanID, Name })),
      AllConditionOperators: keyed(conditionOperators, 'ConditionOperatorID'),
      AllDocRequirements: keyed(docRequirements.current, 'DocRequirementID'),
      DefaultDocPlanIPATs: keyed(
        [...defaultDocRequirements.current].map(([ActivityTypeID, IPATDocRequirements]) => ({ ActivityTypeID, IPATDocRequirements })),
        'ActivityTypeID',
      ),
      PossiblePlanBaseUnits: [units.dollar, units.point, units.step, units.mile, units.kilometer, units.minute, units.hour].flatMap(
        (id) => unitByID(id) ?? [],
      ),
      PointsUnitID: units.point,
      MinimumSecondOptions: [0, 5, 10, 15, 20, 30, 45, 60].map((minutes) => ({
        value: minutes * 60,
        label: minutes ? `${minutes} minutes` : 'None',
      })),
    }),

  'Plans\\GetPlan'({ planID }, call) {
    const holders = [...planTemplates.current, ...actingOrganization(call).FeatureSets]
    const mayRead = isStaff(call) || holders.some((each) => sameID(each.PlanID, planID))
    // A plan that is missing or may not be read falls through to the challenge plans, which are
    // looked up with the call. If that finds nothing either, both cases end in the same refusal.
    const plan = (mayRead && planByID(planID)) || challengePlanByID(planID, call)
    return plan ? ok(plan) : refuse('This plan is not available.')
  },
}
