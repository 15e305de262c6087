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

const gone = 'This submission is not available.'

/** They hold other members' documents: whoever acts for the approver, but for our staff, gets none. */
const approvalsFor = (call: Call) =>
  approvals.current.filter(
    (each) => seesPersonalData(call) && !each.envelope.IsDeleted && approverOf(each) === individual(call)!.EmployeeID,
  )
const approvalByID = (id: number, call: Call) => approvalsFor(call).find((each) => each.ApprovalID === id)

/** What an approval pays for: each day of the submission has this amount. */
function amountOf(envelope: EnvelopeRecord) {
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
    if (!isWaiting(approval.envelope)) return refuse('This submission has already been decided.')
    const described = isRejection ? undefined : describedBy(approval.envelope)
    if (described?.liesAhead)
      return refuse('The date of this activity lies ahead. Please deny it, so that the member can submit it again with the right date.')
    // The plan or the member's service may have been changed since the upload was checked.
    if (described && !described.isAcceptable) return refuse('The plan does not cover this submission any more. Please deny it.')
    approval.ApproverID = individual(call)!.EmployeeID
    if (isRejection) changeEnvelope(approval.envelope, { IsWorked: true, WorkedByEmployeeID: approval.ApproverID })
    else creditEnvelope(approval.envelope, individual(call)!)
    approval.decision = { IsApproved: !isRejection, DateReviewed: moment(0), Reason: isRejection ? rejectReason?.trim() : undefined }
    return ok(submissionOf(approval))
  },
}

addPersonalNotices('Approvals', ({ EmployeeID }) =>
  approvals.current
    .filter(({ envelope, decision }) => envelope.EmployeeID === EmployeeID && decision?.IsApproved === false)
    .map(({ ApprovalID, envelope, decision }) => {
      const { Reason, DateReviewed } = decision!
      const text = `What you sent for <strong>${activityTypeByID(envelope.ActivityTypeID)!.Type}</strong> was not approved`
      return outcome(400_000 + ApprovalID, 'Your submission was denied', text + (Reason ? `: ${asMarkup(Reason)}` : '.'), DateReviewed)
    }),
)
