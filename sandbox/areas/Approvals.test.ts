/*
 * Runs submissions through the approver's and the staff's answers and checks who may decide them,
 * when an approval is refused and that none is credited twice. The tests change the stored people,
 * plan entries and envelopes directly, then ask again and compare. An undefined ReadOnlyReason
 * means that our staff may decide; a reason that mentions the approver means that they have to
 * wait.
 */
import { beforeEach, expect, test } from 'vitest'
import type { Call } from '../server/answers'
import { recordsOf } from '../data/activityRecords'
import { approvals, type ApprovalRecord } from '../data/approvals'
import { creditEnvelope, entryToApprove } from '../data/envelopes'
import { membersOf, personByEmail } from '../data/people'
import { addStatus, statusEntries } from '../data/statuses'
import { ask } from '../server/ask'
import { day } from '../tools/dates'
import { resetAll } from '../server/state'
import { answers } from './index'

const callOf = (email: string) => ({ session: { employeeID: personByEmail(email)!.EmployeeID }, cookies: {} }) as unknown as Call
/**
 * Goes straight to the handler with a call made for this email, so that a test can ask as anybody,
 * also as somebody who has just lost their rights.
 */
const pending = async (email: string) => (await answers['Approvals\\GetPendingApprovals']!({}, callOf(email))).payload!

// The tests change shared records and don't put all of them back, so each has to start from fresh
// state.
beforeEach(resetAll)

test('a submission whose approver has left waits for another administrator, and without one or after a deactivation for our staff', async () => {
  const left = personByEmail('admin@example.com')!
  const other = personByEmail('ada.winter@example.com')!
  const waiting = await pending(left.Email!)
  expect(waiting.length).toBeGreaterThan(0)
  const { envelope } = approvals.current.find((each) => each.ApprovalID === waiting[0]!.ApprovalID)!
  const TimeTaken = 0
  const reject = () =>
    ask('staff', 'Workstation\\RejectEmployeeDocEnvelope', { id: envelope.EmployeeDocEnvelopeID, code: 'DocRejected-Invalid', TimeTaken })
  const approver = async () =>
    (await ask('staff', 'Workstation\\GetEmployeeDocEnvelope', { id: envelope.EmployeeDocEnvelopeID })).payload!.ReadOnlyReason

  // With the organization inactive from today, the approver's list is empty and staff may decide.
  // The status is removed again so that the next steps look at the approver's leaving alone.
  const deactivation = addStatus(left.EmployerID, { Status: 'Inactive', StatusStart: day(0) })
  expect([await pending(left.Email!), await approver()]).toEqual([[], undefined])
  statusEntries.remove(deactivation)

  left.EligibilityEnd = day(-1)
  // Takes the permissions from everybody but the one who left, so that the administrator named
  // next is the only possible successor. The one who left keeps theirs for the return at the end.
  for (const each of membersOf(left.EmployerID)) if (each !== left) each.EmployeePermissionList = []
  other.EmployeePermissionList = ['org-admin']
  // The successor gets the very same list, and staff are held back again.
  expect([await pending(other.Email!), await approver()]).toEqual([waiting, expect.stringContaining('approver')])
  other.EmployeePermissionList = []
  expect(await approver()).toBeUndefined()
  expect((await reject()).success).toBe(true)
  // It stays ours, also when the administrator comes back.
  left.EligibilityEnd = ''
  // One fewer than at first: the submission that staff rejected doesn't return to the approver,
  // while the others do.
  expect([(await pending(left.Email!)).length, await approver()]).toEqual([waiting.length - 1, undefined])
})

test('who approves reads the amount, and a submission that the present plan has no entry for waits for our staff; nothing is approved ahead, once it is not covered, or without its amount', async () => {
  const [{ ApprovalID: approvalID, envelope }] = approvals.current as [ApprovalRecord]
  const { ipat } = (await ask('admin', 'Approvals\\GetApproval', { approvalID })).payload!
  expect(ipat.ActivityType.Type).toBe('Class Pass, $16.00 each')

  const approve = async () => (await ask('admin', 'Approvals\\ReviewApproval', { approvalID, isRejection: false })).success
  const entry = entryToApprove(envelope)!
  const { PlanActivityTypeID } = entry
  // The entry is the stored object itself, so this cuts the submission off from the plan until the
  // ID is put back below. The approver can't approve it then, and staff aren't held back.
  entry.PlanActivityTypeID = 12345
  const theirs = await ask('staff', 'Workstation\\GetEmployeeDocEnvelope', { id: envelope.EmployeeDocEnvelopeID })
  expect([await approve(), theirs.payload!.ReadOnlyReason]).toEqual([false, undefined])
  Object.assign(entry, { PlanActivityTypeID })

  const { IPATDocRequirements } = entry
  // The requirement for a duration is not put back, so the approval that succeeds at the end runs
  // without it too.
  entry.IPATDocRequirements = IPATDocRequirements!.filter((each) => !each.DocRequirement.IsActivityDuration)
  const date = envelope.EmployeeDocAnswerGroups[0]!.EmployeeDocAnswers.find((each) => String(each.Answer).startsWith(day(-18)))!
  const { Answer } = date
  // The stored answer lies 18 days back, and 347 is 365 days after that: a date ahead, which must
  // not be approved.
  date.Answer = day(347)
  expect(await approve()).toBe(false)
  date.Answer = Answer
  const member = personByEmail('ben.carver@example.com')!
  const { EligibilityStart } = member
  // Eligibility that starts today leaves an activity of 18 days ago outside the member's time.
  member.EligibilityStart = day(0)
  expect(await approve()).toBe(false)
  member.EligibilityStart = EligibilityStart
  // As after staff have added it to the plan: the member wasn't asked.
  const price = entry.IPATDocRequirements.find((each) => each.DocRequirement.IsActivityValue)!
  const { IPATDocRequirementID } = price
  // Under another ID the requirement no longer fits the answer that was stored, so the amount
  // counts as missing.
  price.IPATDocRequirementID = 12345
  expect(await approve()).toBe(false)
  price.IPATDocRequirementID = IPATDocRequirementID
  // Succeeds once everything is back, which also shows that the refusals above left the submission
  // undecided.
  expect(await approve()).toBe(true)
})

test('what our staff have credited is not approved once more after they have opened it again', async () => {
  const { ApprovalID: approvalID, envelope } = approvals.current[0]!
  // Credits without going through ReviewApproval, so the refusal below can't rest on a decision
  // which that answer stored.
  creditEnvelope(envelope, personByEmail('staff@example.com')!)
  expect((await ask('staff', 'Workstation\\UnworkEmployeeDocEnvelope', { id: envelope.EmployeeDocEnvelopeID })).success).toBe(true)
  expect((await ask('admin', 'Approvals\\ReviewApproval', { approvalID, isRejection: false })).success).toBe(false)
})

test('only its approver sees and decides a submission, once; each of its days is then on record', async () => {
  const approvalID = (await pending('admin@example.com'))[0]!.ApprovalID
  const approve = async (email: string) =>
    (await answers['Approvals\\ReviewApproval']!({ approvalID, isRejection: false }, callOf(email))).success
  for (const other of ['ben.carver@example.com', 'partner@example.com']) {
    expect([
      await pending(other),
      (await answers['Approvals\\GetApproval']!({ approvalID }, callOf(other))).success,
      await approve(other),
    ]).toEqual([[], false, false])
  }
  // The calls run one after the other, so the second meets a submission that is already decided.
  expect([await approve('admin@example.com'), await approve('admin@example.com')]).toEqual([true, false])
  // One record for each of the three days of the submission.
  expect(recordsOf(personByEmail('ben.carver@example.com')!).filter((each) => each.IsDocUploaded)).toHaveLength(3)
})
