/*
 * Tests reading, checking, saving and explaining plans against the sample data. Most tests load a
 * plan as staff, change it, save it through the same calls a client makes, and compare what is
 * stored or explained afterwards. Plan numbers, activity types and positions in IPATs refer to the
 * sample data, so a change there can break tests here.
 */
import { beforeEach, expect, test } from 'vitest'
import { conditionsOf, type Plan, type PlanObjectID } from '#contract/Plan'
import { errorsOf, warningsOf } from '#contract/planChecks'
import { activityTypes } from '../data/activities'
import { constants } from '../data/constants'
import { personByEmail } from '../data/people'
import { planByID, plans } from '../data/plans'
import type { Reckoned } from '../plans/amounts'
import { explain } from '../plans/explain'
import { rewardFor } from '../plans/rewards'
import { rule } from '../plans/rules'
import { planComplaint, savePlan } from '../plans/save'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'

// The tests write to the shared sample data, so each must start from a fresh state.
beforeEach(resetAll)

const terms = { Constants: constants, ActivityTypes: activityTypes.current }
const load = async (planID: PlanObjectID) => (await ask('staff', 'Plans\\GetPlan', { planID })).payload!
const save = (plan: Plan) => ask('staff', 'Samples\\SavePlan', { planID: plan.PlanID, plan })
/**
 * The plan must have an entry for activity type 11 with attestation questions; otherwise this
 * throws instead of failing an expectation.
 */
const pledgeOf = (plan: Plan) => plan.IPATs!.find((each) => each.ActivityTypeID === 11)!.AttestationQuestions!
/**
 * Put onto a condition, this operator calls for a second value, which the cases below leave out or
 * set to 0.
 */
const steps = { ConditionOperatorID: constants.ConditionOperator.StepEarningOverTime }
const ruleOf = (plan: Plan, entry: number) => conditionsOf(plan.IPATs![entry]!)[0]!

// Plan 2 is refused to the admin but given to staff, which shows that it exists; 77 fails even for
// staff because there is no such plan.
test('only staff get the plans of other organisations', async () => {
  const gets = async (who: string, planID: number) => (await ask(who, 'Plans\\GetPlan', { planID })).success
  expect(await Promise.all([gets('admin', 1), gets('admin', 4), gets('admin', 2), gets('staff', 2), gets('staff', 77)])).toEqual([
    true,
    true,
    false,
    true,
    false,
  ])
})

test('each sample plan is valid, and reads as before after a save', async () => {
  for (const stored of plans.current) {
    // Cloned, so that a save which changes objects inside the explanation can not change the
    // expected value too.
    const before = structuredClone(explain(stored))
    expect(errorsOf(stored, terms)).toEqual([])
    expect((await save(await load(stored.PlanID))).success).toBe(true)
    expect(explain(stored)).toEqual(before)
  }
})

test.each<[string, (plan: Plan) => unknown]>([
  ['at least one activity', (plan) => (plan.IPATs = [])],
  ['plan unit', (plan) => (plan.BaseUnitID = 0)],
  ['conversion factor', (plan) => (plan.DollarConversionFactor = null)],
  ['conversion factor', (plan) => (plan.DollarConversionFactor = -1)],
  ['title', (plan) => (plan.Bunches![0]!.Title = ' ')],
  ['Annual Physical: The base unit', (plan) => (plan.IPATs![0]!.BaseUnitID = 0)],
  ['Annual Physical: The value is missing', (plan) => (ruleOf(plan, 0).Value = '')],
  ['six decimals', (plan) => (ruleOf(plan, 0).Value = 0.0000001)],
  ['The value must be 0 or more', (plan) => (ruleOf(plan, 0).Value = -3)],
  ['2nd value must be more than 0', (plan) => Object.assign(ruleOf(plan, 0), steps, { SecondaryValue: 0 })],
  ['1 at most', (plan) => (ruleOf(plan, 2).Value = 1.01)],
  ['2nd value is missing', (plan) => Object.assign(ruleOf(plan, 0), steps)],
  ['does not exist', (plan) => (plan.IPATs![0]!.ActivityTypeID = 777)],
  ['No attestation has', (plan) => (pledgeOf(plan)[0]!.SurveyQuestion.SurveyQuestionID = '777')],
])('a save is refused with "%s"', async (message, spoil) => {
  // Loaded twice, so that one copy can be spoiled while the other keeps the state to compare with.
  const [plan, before] = [await load(5), await load(5)]
  spoil(plan)
  expect(await save(plan)).toMatchObject({ success: false, message: expect.stringContaining(message) })
  // A refused save must leave nothing behind, not even the valid parts of the plan.
  expect(await load(5)).toEqual(before)
})

test('an invalid plan that nobody changed holds no save back, and a warning none either', async () => {
  // Written straight into the stored plan, past the checks of a save, since a save would refuse a
  // plan without activities.
  planByID(4)!.IPATs = []
  expect((await save(await load(4))).success).toBe(true)

  const plan = await load(5)
  plan.IPATs![0]!.ConditionGroupings = []
  pledgeOf(plan)[1]!.SurveyQuestion.AnswerOptions![0]!.correct = false
  const [shared] = plan.IPATs![1]!.ConditionGroupings!
  // The copied grouping gets a new rule together with that rule's ID, so that the ID and the
  // condition agree. The rest of the grouping stays the same as in the shared one.
  const Condition = rule('Requirement', 1, 'month')
  plan.IPATs![2]!.ConditionGroupings!.push(shared!, { ...shared!, ConditionID: Condition.ConditionID, Condition })
  // The whole list is compared, so exactly these four warnings must come, in this order.
  expect(warningsOf(plan, terms)).toEqual(
    ['no condition', 'nobody can pass', 'only the first pays', 'nothing meets it'].map((each) => expect.stringContaining(each)),
  )
  // One more warning on top of the others, and the save below still goes through: only errors hold
  // it back.
  plan.IPATs!.find((each) => each.AllowSelfReportedActivity)!.RequireApproval = true
  expect(warningsOf(plan, terms)).toContainEqual(expect.stringContaining('Only uploaded documents wait for an approval'))
  expect((await save(plan)).success).toBe(true)
})

test('a save drops flags and deleted questions, and keeps what the editor has no field for', async () => {
  const plan = await load(1)
  // The save is sent IsPublic as false and an empty GreylistCategories, yet true and three
  // categories must remain stored. MinimumSeconds is a field of the editor, so its 600 is taken
  // over.
  Object.assign(plan, { IsPublic: false, isValid: true })
  Object.assign(plan.IPATs![0]!, { editAttestation: true, GreylistCategories: [], MinimumSeconds: 600 })
  pledgeOf(plan)[0]!.IsDeleted = true
  pledgeOf(plan)[1]!.editAttestationQuestion = true
  await save(plan)

  const stored = planByID(1)!
  // Searches the plan as JSON, so a leftover flag is found at whatever depth it sits.
  expect(JSON.stringify(stored)).not.toMatch(/"edit|isValid/)
  expect([stored.IsPublic, stored.IPATs[0]!.GreylistCategories!.length, stored.IPATs[0]!.MinimumSeconds]).toEqual([true, 3, 600])
  // The first question was marked as deleted and the second only carried an editor flag, so just
  // ID 2 is left.
  expect(pledgeOf(stored).map((each) => each.AttestationQuestionID)).toEqual([2])
})

test('a plan saved as a new one shares no id with its original', async () => {
  // Collects the numbers behind the listed ID keys. ActivityTypeID is not among them, as a copy
  // rightly names the same activity types as its original.
  const idsOf = (plan: Plan) =>
    JSON.stringify(plan).match(/(?<="(Plan|Bunch|Condition|ConditionGrouping|PlanActivityType|IPAT\w*|\w+Question)ID":)\d+/g)!
  const original = await load(5)
  // With undefined in place of a stored plan, the save makes a new one.
  const copy = savePlan(original, undefined, callOf('admin'))
  expect(idsOf(copy).filter((id) => idsOf(original).includes(id))).toEqual([])
  // References inside the plan must follow the new IDs: the maximum has to name the copy's own
  // activities, and the first activity still has to find its bunch.
  expect(explain(copy).MaxConditions).toMatchObject([{ PlanActivityTypeIDs: copy.IPATs.map((each) => each.PlanActivityTypeID) }])
  expect(explain(copy).EarningsPlanActivityTypes![0]!.Bunch?.Title).toBe('Once a year')
})

test('staff alone overwrite a question by its id, and a later edit stays in its own plan', async () => {
  const plan = await load(5)
  const wording = async (planID: number) => pledgeOf(await load(planID))[0]!.SurveyQuestion.Question
  // The question in plan 5 takes the ID of one in plan 1, so saving it changes the wording there.
  Object.assign(pledgeOf(plan)[0]!.SurveyQuestion, {
    Question: 'Overwritten',
    SurveyQuestionID: String(pledgeOf(planByID(1)!)[0]!.SurveyQuestionID),
  })
  // Asked directly as an admin, because the save helper goes through as staff, who are allowed
  // this.
  expect(planComplaint(plan, planByID(5), callOf('admin'))).toBe('You may not overwrite another question.')
  const saved = (await save(plan)).payload!
  expect(await wording(1)).toBe('Overwritten')

  // Continues from the plan that the first save returned. Plan 1 must keep 'Overwritten', so the
  // overwriting holds for that one save and creates no lasting link.
  pledgeOf(saved)[0]!.SurveyQuestion.Question = 'Edited'
  await save(saved)
  expect([await wording(1), await wording(5)]).toEqual(['Overwritten', 'Edited'])
})

test('members follow what their plan says of home gyms', () => {
  const member = personByEmail('member@example.com')!
  // The member is read after each change, so the value must follow the stored plan. Null counts as
  // no, just like 0.
  const allows = ([1, 0, null] as const).map((AllowHomeGyms) => {
    Object.assign(planByID(1)!, { AllowHomeGyms })
    return member.CurrentUserAllowHomeGyms
  })
  expect(allows).toEqual([true, false, false])
})

test('where the plan year restarts in July, a deadline after its end is in July', async () => {
  const plan = await load(1)
  // Inside the loop, rule is a condition of the plan and hides the imported function of that name.
  for (const rule of plan.IPATs!.flatMap(conditionsOf).filter((each) => each.ReferenceDate)) rule.ReferenceDate = '2024-07-01'
  await save(plan)
  const physical = explain(planByID(1)!).EarningsPlanActivityTypes!.find((each) => each.ActivityTypeID === 8)!
  expect(physical.ConditionGroupings!.flatMap((each) => each.DeadlineFormatted ?? [])).toEqual([expect.stringMatching(/^Jul 30/)])
})

test('a percentage earning pays its share of the price', () => {
  // The cast allows a record with only the fields this test sets. With a price of 90 and a share
  // of 0.5, the reward is 90 × 0.5 = 45.
  const shoes = { ActivityTypeID: 9, ActivityDate: '2026-03-02', DateAdded: '2026-03-02', OriginalCount: 90 } as Reckoned
  expect(rewardFor(planByID(5)!, shoes, []).amount).toBe(45)
  expect(explain(planByID(5)!).EarningsPlanActivityTypes![2]!.BenefitPercentageEarning).toBe(0.5)
})
