/*
 * Lets an approver list, open and decide the submissions that wait for them, and tells members
 * about denials. Each request starts from approvalsFor, so a submission of another approver looks
 * just like one that doesn't exist. A decision changes two things: the envelope, which is credited
 * or marked as worked, and the approval, which keeps the decision. The notices are later built
 * from that stored decision.
 */
import type { Submission } from '#contract/Approvals'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { activityTypeByID } from '../data/activities'
import { approvals, approverOf, type ApprovalRecord } from '../data/approvals'
import { changeEnvelope, creditEnvelope, daysOf, describedBy, entryToApprove, isWaiting, type EnvelopeRecord } from '../data/envelopes'
import { personByID } from '../data/people'
import { inUnit } from '../plans/amounts'
import { moment } from '../tools/dates'
import { asMarkup } from '../tools/escapeHtml'
import { addPersonalNotices, outcome } from '../shares/notices'
import { individual, seesPersonalData } from '../server/who'

const gone = 'This submission does not wait for you. The member may have withdrawn it, or a colleague may have decided it.'

/** They hold other members' documents: whoever acts for the approver, but for our staff, gets none. */
const approvalsFor = (call: Call) =>
  approvals.current.filter(
    (each) => seesPersonalData(call) && !each.envelope.IsDeleted && approverOf(each) === individual(call)!.EmployeeID,
  )
const approvalByID = (id: number, call: Call) => approvalsFor(call).find((each) => each.ApprovalID === id)

/** What an approval pays for: each day of the submission has this amount. */
function amountOf(envelope: EnvelopeRecord) {
  // An envelope that can't be described, or has no amount, adds nothing to the title. With $16.00
  // and several days the result is ", $16.00 each", with a single day ", $16.00".
  const { amount, BaseUnitID, days } = describedBy(envelope) ?? {}
  return amount ? `, ${inUnit(amount, BaseUnitID!)}${days!.length > 1 ? ' each' : ''}` : ''
}

function submissionOf({ envelope, decision }: ApprovalRecord): Submission {
  const member = personByID(envelope.EmployeeID)!
  const { ActivityTypeID, DateSubmitted, IsWorked, EmployeeDocs } = envelope
  return {
    activities: daysOf(envelope).map((ActivityDate) => ({ ActivityDate, DateAdded: DateSubmitted!, IsApproved: !!decision?.IsApproved })),
    IsReviewed: IsWorked,
    individual: { FullName: member.FullName!, UniqueID: member.UniqueID },
    ipat: {
      ActivityType: { Type: activityTypeByID(ActivityTypeID)!.Type + amountOf(envelope) },
      ApprovalCriteriaHTML: entryToApprove(envelope)?.ApprovalCriteriaHTML,
    },
    docs: EmployeeDocs.map((each) => each.CloudPath),
  }
}

/** Why a submission can only be denied. The plan or the member's service may have been changed since the upload was checked. */
function flawOf(envelope: EnvelopeRecord) {
  // The order picks the most helpful reason, since a date ahead or a missing amount can be mended
  // by submitting again. An envelope that can't be described at all falls through to the last
  // refusal. Undefined means that it may be approved.
  const described = describedBy(envelope)
  if (described?.liesAhead)
    return 'The date of this activity lies ahead. Please deny it, so that the member can submit it again with the right date.'
  if (described?.lacksAmount)
    return 'The plan now asks for an amount, which this submission does not tell. Please deny it, so that the member can submit it again.'
  if (!described?.isAcceptable) return 'The plan does not cover this submission any more. Please deny it.'
}

export const answers: Answers = {
  'Approvals\\GetPendingApprovals': (_, call) =>
    ok(
      approvalsFor(call)
        .filter((each) => isWaiting(each.envelope))
        .map(({ ApprovalID, envelope }) => ({
          ApprovalID,
          FullName: personByID(envelope.EmployeeID)!.FullName!,
          Approval: { DateAdded: envelope.DateSubmitted! },
        })),
    ),

  'Approvals\\GetApproval': ({ approvalID }, call) => {
    const approval = approvalByID(approvalID, call)
    return approval ? ok(submissionOf(approval)) : refuse(gone)
  },

  'Approvals\\ReviewApproval': ({ approvalID, isRejection, rejectReason }, call) => {
    const approval = approvalByID(approvalID, call)
    if (!approval) return refuse(gone)
    // approvalsFor doesn't ask whether a submission still waits, so this is what stops a second
    // decision and a second credit.
    if (!isWaiting(approval.envelope)) return refuse('This submission has already been decided.')
    // A denial skips the check, because denying is the way out for a submission with a flaw.
    const flaw = isRejection ? undefined : flawOf(approval.envelope)
    if (flaw) return refuse(flaw)
    // Set before the envelope is changed, since a denial copies it into WorkedByEmployeeID.
    approval.ApproverID = individual(call)!.EmployeeID
    // A denial just closes the envelope; creditEnvelope is called for an approval alone.
    if (isRejection) changeEnvelope(approval.envelope, { IsWorked: true, WorkedByEmployeeID: approval.ApproverID })
    else creditEnvelope(approval.envelope, individual(call)!)
    // Stored before submissionOf runs, which reads IsApproved for each day from it. A reason sent
    // along with an approval is dropped.
    approval.decision = { IsApproved: !isRejection, DateReviewed: moment(0), Reason: isRejection ? rejectReason?.trim() : undefined }
    return ok(submissionOf(approval))
  },
}

// Compares with false because an undecided approval has no decision, and undefined must not count
// as a denial.
addPersonalNotices('Approvals', ({ EmployeeID }) =>
  approvals.current
    .filter(({ envelope, decision }) => envelope.EmployeeID === EmployeeID && decision?.IsApproved === false)
    .map(({ ApprovalID, envelope, decision }) => {
      const { Reason, DateReviewed } = decision!
      const text = `What you sent for <strong>${activityTypeByID(envelope.ActivityTypeID)!.Type}</strong> was not approved`
      // The text is markup, so what the approver typed goes through asMarkup before it is added.
      // Without a reason the sentence ends with a full stop.
      return outcome(400_000 + ApprovalID, 'Your submission was denied', text + (Reason ? `: ${asMarkup(Reason)}` : '.'), DateReviewed)
    }),
)
