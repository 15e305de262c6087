import { day, moment } from '../tools/dates'
import { remembered } from '../server/state'
import { may } from '../server/who'
import { recordsOf } from './activityRecords'
import { storeDocument } from './documents'
import {
  changeEnvelope,
  creditEnvelope,
  describedBy,
  documentEntriesOf,
  entryToApprove,
  isWaiting,
  openEnvelope,
  putDocument,
  type EnvelopeRecord,
} from './envelopes'
import { colleagues, people, personByEmail, personByID } from './people'
import { isInService } from './statuses'

export interface ApprovalRecord {
  ApprovalID: number
  /** Who has decided, or was to decide when it came; `approverOf` says who is to now. */
  ApproverID: number
  /** What was submitted; it tells whether it still waits. */
  envelope: EnvelopeRecord
  decision?: { IsApproved: boolean; DateReviewed: string; Reason?: string }
}

const classPass = 14

const receipt = (
  name: string,
  when: string,
) => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 420 520" font-family="sans-serif" font-size="16">
  <path fill="#fffdf6" stroke="#ccc" d="M40 20h340v480H40z"/><text x="70" y="80" font-size="26">Still Water Yoga</text>
  <text x="70" y="150">${name}</text><text x="70" y="180">${when}</text><text x="70" y="240">Evening class</text><text x="290" y="240">$16.00</text>
  <path stroke="#999" d="M70 260h280"/><text x="70" y="290" font-weight="bold">Paid, thank you</text></svg>`

function sample(email: string, daysAgo: number[], id?: number) {
  const member = personByEmail(email)!
  const { PlanActivityTypeID, AskedIPATDocRequirements = [] } = documentEntriesOf(member, classPass)[0]!
  const days = daysAgo.map((each) => day(-each))
  const Answers = AskedIPATDocRequirements.filter(
    ({ DocRequirement }) => DocRequirement.IsActivityDate || DocRequirement.IsActivityValue,
  ).map(({ IPATDocRequirementID, DocRequirement }) => ({ IPATDocRequirementID, Answer: DocRequirement.IsActivityDate ? days : 16 }))
  const envelope = openEnvelope(member, classPass, days.length, [{ PlanActivityTypeID, Answers }], id)
  days.forEach((when, place) =>
    putDocument(envelope, place, storeDocument({ type: 'image/svg+xml', data: Buffer.from(receipt(member.FullName!, when)) })),
  )
  changeEnvelope(envelope, { IsSubmitted: true, DateSubmitted: moment(1 - daysAgo.at(-1)!) })
  return envelope
}

/** The administrators of the member's organisation whose accounts are open; nobody approves their own. Once it is deactivated, only our staff do. */
function approversFor({ EmployeeID }: EnvelopeRecord) {
  const member = personByID(EmployeeID)!
  if (!isInService(member.EmployerID)) return []
  return people.current.filter((each) => each !== member && each.EmployerID === member.EmployerID && may(each, 'org-admin'))
}

/**
 * Who decides a submission, or has done so. While it waits, another administrator stands in for one who has left; else our staff do,
 * and what they have credited stays theirs, also when they open it again. So does what no plan of the member has an entry for: only
 * they can answer for another.
 */
export function approverOf({ envelope, ApproverID, decision }: ApprovalRecord): number | undefined {
  if (decision) return ApproverID
  const isOpen = isWaiting(envelope) && !!describedBy(envelope) && !envelope.EmployeeDocAnswerGroups.some((each) => each.IsCredited)
  const approvers = isOpen ? approversFor(envelope).map((each) => each.EmployeeID) : []
  return approvers.includes(ApproverID) ? ApproverID : approvers[0]
}

function approvalOf(envelope: EnvelopeRecord): ApprovalRecord[] {
  const [approver] = approversFor(envelope)
  return entryToApprove(envelope) && approver
    ? [{ ApprovalID: 400 + envelope.EmployeeDocEnvelopeID, ApproverID: approver.EmployeeID, envelope }]
    : []
}

/** Colleagues whose submissions were decided within two days; the last one's was denied. */
function decidedSamples() {
  const daysAgo = [170, 140, 135, 100, 75, 70, 66, 60]
  return colleagues()
    .slice(-daysAgo.length)
    .flatMap(({ Email }, index) => approvalOf(sample(Email!, [daysAgo[index]!], 81 + index)))
    .map((approval, index): ApprovalRecord => {
      const { envelope, ApproverID } = approval
      const decision = { IsApproved: index < daysAgo.length - 1, DateReviewed: moment(2 - daysAgo[index]!) }
      if (decision.IsApproved) creditEnvelope(envelope, personByID(ApproverID)!)
      else changeEnvelope(envelope, { IsWorked: true, WorkedByEmployeeID: ApproverID })
      for (const each of recordsOf(envelope)) if (each.IsDocUploaded) each.DateAdded = decision.DateReviewed
      return { ...approval, decision: decision.IsApproved ? decision : { ...decision, Reason: 'This receipt is for a mat, not a class.' } }
    })
}

/** Also those that are decided or withdrawn. Those that wait stand oldest first. */
export const approvals = remembered(() => [
  ...[sample('ben.carver@example.com', [18, 11, 4]), sample('grace.lin@example.com', [2])].flatMap(approvalOf),
  ...decidedSamples(),
])

/** Hands a submitted envelope to an approver, where the plan asks for one. */
export const requestApproval = (envelope: EnvelopeRecord) => void approvals.current.push(...approvalOf(envelope))
