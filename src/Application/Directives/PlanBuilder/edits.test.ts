/*
 * Checks that two people can edit one plan at once without losing each other's conditions. Both
 * load the same stored plan and edit their own copy; then they save in turn, the second over the
 * result of the first. The outcome is read as one text per entry.
 */
import { expect, test } from 'vitest'
import { createBase } from '#app/Services/Forms/base'
import type { Plan, StoredIPAT } from '#contract/Plan'
import { link, settleConditions, shareConditions, unlink } from './edits'

const limit = { ConditionID: 7, ConditionOperatorID: 1, Value: 10, SecondaryValue: 1 }
/**
 * Each grouping holds its own copy of the condition, as a plan arrives from the server;
 * `shareConditions` joins the copies later.
 */
const entry = (PlanActivityTypeID: number, isLimited: boolean) => ({
  PlanActivityTypeID,
  ActivityTypeID: 1,
  ConditionGroupings: isLimited
    ? [{ ConditionGroupingID: 100 + PlanActivityTypeID, PlanActivityTypeID, ConditionID: 7, Condition: { ...limit } }]
    : [],
})
const stored = () => ({ PlanID: 1, IPATs: [entry(1, true), entry(2, true), entry(3, false)] }) as unknown as Plan

type Edit = (entries: StoredIPAT[], plan: Plan) => void
const change =
  (values: object): Edit =>
  ([first]) =>
    void Object.assign(first!.ConditionGroupings![0]!.Condition, values)
const linkThird: Edit = ([first, , third], plan) => link(plan, third!, first!.ConditionGroupings![0]!.Condition)
const unlinkSecond: Edit = ([, second]) => unlink(second!, 7)

// The columns are the name, their edits, my edits and the text expected for each of the three
// entries. An untouched condition reads "10/1" and an entry without one "". In the third row one
// person sets the value to 20, the other the secondary value to 2, which gives "20/2" everywhere.
test.each<[string, Edit[], Edit[], string[]]>([
  ['a change stays where a colleague links its condition', [change({ Value: 20 })], [linkThird], ['20/1', '20/1', '20/1']],
  ['a change reaches what a colleague has linked', [linkThird], [change({ Value: 20 })], ['20/1', '20/1', '20/1']],
  ['both parts of one condition stay', [change({ Value: 20 })], [change({ SecondaryValue: 2 }), linkThird], ['20/2', '20/2', '20/2']],
  ['what both have linked is linked once', [linkThird], [linkThird], ['10/1', '10/1', '10/1']],
  ['an activity that was left out stays out', [unlinkSecond], [change({ Value: 20 }), linkThird], ['20/1', '', '20/1']],
])('of two people with one plan: %s', (_, theirs, mine, after) => {
  let now = stored()
  // Both windows receive the plan before either saves, so the second save starts from an outdated
  // copy.
  const windows = [theirs, mine].map((edits) => {
    const base = createBase<Plan>()
    const plan = base.receive(now)
    shareConditions(plan)
    for (const edit of edits) edit(plan.IPATs!, plan)
    return { base, plan }
  })
  for (const { base, plan } of windows) {
    const sent = base.toSend(now, plan)
    // Must run before `now` moves on, since it compares the merged plan with what was stored until
    // then.
    settleConditions(sent, now, base.loaded!)
    now = sent
  }
  const valuesOf = ({ ConditionGroupings = [] }: StoredIPAT) =>
    ConditionGroupings.map(({ Condition: { Value, SecondaryValue } }) => `${Value}/${SecondaryValue}`).join()
  expect(now.IPATs!.map(valuesOf)).toEqual(after)
})
