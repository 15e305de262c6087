/*
 * Tests the review of uploaded documents through the calls that staff make, mostly on one receipt
 * for shoes. Each test builds answer groups with shoes, sends them with submit or turns the
 * envelope down with reject, and then looks at the member's activity records and notices. A worked
 * envelope has to be reopened with unwork before it can be decided again, so many tests alternate
 * between the two. All of them share the stored state, which is reset before each test.
 */
import { beforeEach, expect, test } from 'vitest'
import { isDecided } from '#contract/answerGroups'
import type { EmployeeDocAnswer, EmployeeDocAnswerGroup } from '#contract/DocReview'
import { recordsOf } from '../data/activityRecords'
import { personByEmail } from '../data/people'
import { planOf } from '../data/plans'
import { units } from '../data/units'
import { dropRecord } from '../plans/reckoning'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'
import { noticesOf } from '../shares/notices'
import { day } from '../tools/dates'

beforeEach(resetAll)

/** Kofi's receipt for shoes, on which a colleague has begun. */
const id = 98
/**
 * Ids of the questions that the plan entry 709 asks: the date, price and category of a line, and
 * taxes.
 */
const [date, price, category, taxes] = [70902, 70903, 70904, 70910]
/**
 * Answers to the category question. Lines marked running count towards the credit, and those
 * marked casual do not.
 */
const [running, casual] = ['7090400', '7090402']
const credits = () => recordsOf(personByEmail('kofi@linden.test')!)

/**
 * Builds the group that a reviewer would send: one date, a price and a category for each line, and
 * one amount for taxes.
 */
function shoes(
  lines: [number | null, string | null][],
  tax: number | null = 0,
  when: Partial<EmployeeDocAnswer> = {},
): EmployeeDocAnswerGroup {
  // Line numbers start at 1, so [[80, running]] becomes two answers that share LineNumber 1. A
  // null stays in as an unanswered cell.
  const cells = lines.flatMap((line, index) =>
    [price, category].map((IPATDocRequirementID, at) => ({ IPATDocRequirementID, Answer: line[at]!, LineNumber: index + 1 })),
  )
  // What is passed as when is spread last, so it can replace the date of five days ago or add
  // NotInDocument.
  const EmployeeDocAnswers = [
    { IPATDocRequirementID: date, Answer: day(-5), ...when },
    ...cells,
    { IPATDocRequirementID: taxes, Answer: tax },
  ]
  return { PlanActivityTypeID: 709, AnsweredByEmployeeID: 0, IsCredited: false, EmployeeDocAnswers }
}
const submit = (...EmployeeDocAnswerGroups: EmployeeDocAnswerGroup[]) =>
  ask('staff', 'Workstation\\AcceptEmployeeDocEnvelope', { id, TimeTaken: 1, EmployeeDocAnswerGroups })
const reject = (envelope = id) =>
  ask('staff', 'Workstation\\RejectEmployeeDocEnvelope', { id: envelope, TimeTaken: 1, code: 'DocRejected-Duplicated' })
/**
 * The offset of 350,000 is the one that the notices of denied envelopes use for their TaskID, so
 * this finds the notice of this envelope alone.
 */
const denial = () => noticesOf(personByEmail('kofi@linden.test')!, false).find(({ TaskID }) => TaskID === 350_000 + id)
const unwork = () => ask('staff', 'Workstation\\UnworkEmployeeDocEnvelope', { id })

// prettier-ignore
test.each<[string, EmployeeDocAnswerGroup, number | 'not accepted' | 'refused']>([
  ['lines that qualify, and taxes', shoes([[80.1, running], [null, null], [30, casual], [20, '0'], [0.2, running]], -5.25), 75.05],
  ['no line that qualifies', shoes([[30, casual]], 4), 'not accepted'],
  ['an amount that nobody may report', shoes([[80, running], [8010, running]]), 'refused'],
  ['such an amount in a line that does not count', shoes([[80, running], [8010, casual]]), 80],
  ['a date that is not in the document', shoes([[80, running]], 0, { Answer: null, NotInDocument: true }), 'not accepted'],
  ['a date before the eligibility', shoes([[80, running]], 0, { Answer: '2001-01-01' }), 'not accepted'],
  ['half a line', shoes([[80, running], [10, null]]), 'refused'],
  ['no line', shoes([[null, null]]), 'refused'],
  ['a date a year ahead', shoes([[80, running]], 0, { Answer: day(365) }), 'refused'],
  ['no answer on taxes', shoes([[80, running]], null), 'refused'],
])('a group with %s', async (_, group, outcome) => {
  const { success, payload } = await submit(group)
  // A group that is not accepted still succeeds as a call: the envelope is decided, only without a
  // credit. A refusal leaves it undecided.
  expect(success).toBe(outcome !== 'refused')
  // For the first row the two running lines and the taxes make 80.1 + 0.2 - 5.25 = 75.05. The
  // casual 30 and the 20 in category '0' are left out.
  expect(credits().map((each) => each.OriginalCount)).toEqual(typeof outcome === 'number' ? [outcome] : [])
  // The two groups already on the envelope are not sent, so they keep no verdict. The third is the
  // one just stored.
  if (success) expect(payload!.EmployeeDocAnswerGroups.map((each) => each.Accepted)).toEqual([undefined, undefined, outcome !== 'not accepted'])
})

test('a receipt from before its member left is credited, also once they are back with a new start', async () => {
  // The receipt is dated five days ago, before the new start of today but also before the last
  // day, four days ago. Only the absence can explain why it counts.
  const Absences = [{ Start: day(-400), LastDay: day(-4), Return: day(0) }]
  Object.assign(personByEmail('kofi@linden.test')!, { EligibilityStart: day(0), Absences })
  await submit(shoes([[80, running]]))
  expect(credits()).toHaveLength(1)
})

test('a group is credited once, and its envelope is not rejected while the activity stands', async () => {
  const credited = (await submit(shoes([[80, running]]))).payload!.EmployeeDocAnswerGroups.at(-1)!
  await unwork()
  // The sent copy claims to be undecided, but the check goes by the stored group, which is still
  // credited.
  expect((await submit({ ...credited, IsCredited: false, Accepted: undefined })).success).toBe(false)
  expect(
    (await ask('staff', 'DocReview\\RemoveAnswerGroup', { id, EmployeeDocAnswerGroupID: credited.EmployeeDocAnswerGroupID! })).success,
  ).toBe(false)
  expect((await reject()).success).toBe(false)
  expect(credits()).toHaveLength(1)
  // With the record gone nothing is credited from this envelope any more, so the same rejection
  // now passes and adds a group of its own at the end.
  dropRecord(credits()[0]!)
  expect((await reject()).payload!.EmployeeDocAnswerGroups.at(-1)).toMatchObject({
    RejectionReason: 'DocRejected-Duplicated',
    IsCredited: false,
  })
})

test('a credit that staff have deleted leaves its answers to be decided anew', async () => {
  await submit(shoes([[80, running]]))
  // Deletes the credited activity as staff on Kofi's account, then reopens the envelope. Both
  // steps are needed: unwork leaves the verdict of a group that is still credited.
  const takeBack = async () => {
    const { EmployeeActivityID: empActivityID } = credits()[0]!
    await ask(callOf('staff', 'kofi@linden.test'), 'Timeline\\DeleteEmpActivityAdmin', { empActivityID })
    return (await unwork()).payload!.EmployeeDocAnswerGroups.at(-1)!
  }
  const group = await takeBack()
  expect(isDecided(group)).toBe(false)
  // The group goes back with its old id, so it is decided again in place, and one credit results
  // rather than two.
  await submit(group)
  expect(credits()).toHaveLength(1)
  await takeBack()
  await reject()
  expect(denial()).toBeDefined()
})

test('answers for a plan that has been replaced deny nothing, but wait for those for today’s plan', async () => {
  // Giving the entry another id makes the stored groups for 709 answers to a plan that no longer
  // exists.
  const entry = planOf(personByEmail('kofi@linden.test')!)!.IPATs.find((each) => each.PlanActivityTypeID === 709)!
  Object.assign(entry, { PlanActivityTypeID: 809 })
  const { payload } = await ask('staff', 'Workstation\\GetEmployeeDocEnvelope', { id })
  const waiting = payload!.EmployeeDocAnswerGroups
  expect((await submit(...waiting)).message).toContain('plan has changed')
  expect([denial(), credits()]).toEqual([undefined, []])
  // One group for today's entry is enough to let the old ones pass along. They earn nothing, and
  // they also cause no notice of a partial denial.
  await submit(...waiting, { ...shoes([[80, running]]), PlanActivityTypeID: 809 })
  expect([denial(), credits().length]).toEqual([undefined, 1])
})

test('the history names what somebody has reported for the member', async () => {
  await ask('staff', 'AddActivity\\AddReportActivity', {
    activityTypeID: 9,
    whenOccur: `${day(-5)} 00:00:00`,
    properties: [{ BaseUnitID: units.dollar, Value: 80, Title: null }],
    reportingType: 'KestrovaAdminReported',
    empIDs: [personByEmail('kofi@linden.test')!.EmployeeID],
  })
  const { History } = (await ask('staff', 'Workstation\\GetEmployeeDocEnvelope', { id })).payload!
  // The activity was reported by hand and so belongs to no envelope, yet it is listed, because it
  // is of the same type and could be the same purchase.
  expect(History.map((each) => [each.Title, each.EmployeeDocEnvelopeID])).toEqual([['Running Shoes, $80', undefined]])
})

test('the member reads why a document was rejected', async () => {
  await reject()
  expect(denial()).toMatchObject({ Title: 'Your submission was denied', Description: expect.stringContaining('Duplicated') })
})

test('the member also reads of a receipt that was denied beside a credited one', async () => {
  await reject()
  await unwork()
  await submit(shoes([[80, running]]))
  // The earlier rejection carries a reason, and such groups do not make a later credit a partial
  // one.
  expect(denial()).toBeUndefined()
  await unwork()
  // This group is turned down by its answers, without a reason, while the credit from before
  // stands. That is what makes the denial partial.
  await submit(shoes([[30, casual]]))
  expect(denial()).toMatchObject({ Title: 'Part of your submission was denied', Description: expect.stringContaining('a part of') })
})

test("staff save only their own groups, and only read an approver's envelope", async () => {
  const save = (group: EmployeeDocAnswerGroup, who = 'staff') => ask(who, 'DocReview\\SaveAnswerGroup', { id, group })
  // Saving does not ask for complete answers: this group has no lines and no taxes. Submitting the
  // same group would be refused.
  expect((await save(shoes([], null))).success).toBe(true)
  expect((await save(shoes([]), 'admin')).success).toBe(false)
  // No group 77 is stored on this envelope, and an unknown id is refused rather than taken as a
  // new group.
  expect((await save({ ...shoes([]), EmployeeDocAnswerGroupID: 77 })).success).toBe(false)

  // Envelope 101 can be opened and shows why it is read-only, but the rejection below is refused
  // for that same reason.
  expect((await ask('staff', 'Workstation\\GetEmployeeDocEnvelope', { id: 101 })).payload!.ReadOnlyReason).toContain('approver')
  expect((await reject(101)).success).toBe(false)
  expect((await ask('staff', 'Workstation\\UnworkedCounts', {})).payload!.docs).toBe(4)
})
