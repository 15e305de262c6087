/*
 * Lets staff decide the documents that members upload, and tells members when they are denied. The
 * queue calls accept, reject and unwork on an envelope, while reviewers save or remove single
 * answer groups through whileOpen. Everything works on the stored envelopes in place: a group's
 * Accepted, IsCredited and RejectionReason are the shared state from which statusOf, the table
 * rows and the notices are worked out. Envelopes that have an approver are shown here but cannot
 * be decided here. A group counts only as far as entryOf finds its entry among the review entries
 * of the envelope.
 */
import { complete, entryOf, isComplete, isDecided, isUsed, outcomeOf } from '#contract/answerGroups'
import { memberTables } from '#contract/DeviceData'
import {
  docExceptions,
  type EmployeeDocAnswerGroup as Group,
  type EnvelopeCase,
  type EnvelopeRow,
  type ReviewEntry,
} from '#contract/DocReview'
import type { RecordKey } from '#contract/Workstation'
import { exceedsLimit } from '../activities/docAnswers'
import { tooMuch } from '../activities/reportRules'
import { activityTypeByID } from '../data/activities'
import { recordsOf } from '../data/activityRecords'
import { approvals, approverOf } from '../data/approvals'
import { addGroup, creditEnvelope, envelopes, isSettled, isWaiting, reviewEntriesOf, type EnvelopeRecord } from '../data/envelopes'
import { personByID } from '../data/people'
import { planOf } from '../data/plans'
import { unitByID, units } from '../data/units'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { editsOnRepeat } from '../server/drafts'
import { isStaff, may, realIndividual } from '../server/who'
import { noAccess } from '../tables/declaration'
import { addPersonalNotices, outcome } from '../shares/notices'
import { table } from '../tables/table'
import { pick } from '../tools/pick'
import { gone } from '../workstation/editor'
import { nameOf, queue } from '../workstation/queue'

const permission = 'kestrova-workstation-docs'
const groupGone = 'An answer group was removed or decided meanwhile. Please open the envelope again.'

const hasApprover = (envelope: EnvelopeRecord) => approvals.current.some((each) => each.envelope === envelope && approverOf(each))

/**
 * Gives the reason why staff may only read an envelope, or undefined if it is theirs to decide.
 * The view shows it as ReadOnlyReason, and whileOpen refuses with it.
 */
function notOurs(envelope: EnvelopeRecord) {
  if (!envelope.IsSubmitted) return 'The member has not finished this upload.'
  if (hasApprover(envelope)) return 'This envelope is decided by an approver in the member’s organization.'
}

// A member hears of an envelope here once it is decided with no credit, or with a credit beside a
// denied group. Those with an approver are left out.
addPersonalNotices('DocReview', ({ EmployeeID }) =>
  envelopes.current
    .filter((each) => each.EmployeeID === EmployeeID && !hasApprover(each) && (statusOf(each) === 'Not Credited' || isPartlyCredited(each)))
    .map((envelope) => {
      const { EmployeeDocEnvelopeID, ActivityTypeID, DateModified, EmployeeDocAnswerGroups: groups } = envelope
      const isPart = isPartlyCredited(envelope)
      // The latest reason wins if an envelope was rejected more than once. A partial denial names
      // none, since its groups were turned down by their answers.
      const reason = isPart ? undefined : groups.findLast((each) => each.RejectionReason)?.RejectionReason
      const text = `We could not credit ${isPart ? 'a part of ' : ''}what you sent for <strong>${activityTypeByID(ActivityTypeID)!.Type}</strong>`
      const why = reason ? `: ${docExceptions[reason]}.` : ', because it does not show all that your plan asks for.'
      const title = isPart ? 'Part of your submission was denied' : 'Your submission was denied'
      return outcome(350_000 + EmployeeDocEnvelopeID, title, text + why, DateModified)
    }),
)

/** What the member has been credited that an envelope could repeat: all from documents, and all of its type, however reported. */
const creditsOf = (envelope: EnvelopeRecord) =>
  recordsOf(envelope)
    .filter((each) => each.EmployeeDocAnswerGroup || each.ActivityTypeID === envelope.ActivityTypeID)
    .map(({ ActivityDate, ActivityTypeID, Title, EmployeeDocAnswerGroup: group }) => ({
      ActivityDate,
      ActivityTypeID,
      Title,
      EmployeeDocEnvelopeID: group?.EmployeeDocEnvelopeID,
    }))

function view(envelope: EnvelopeRecord): EnvelopeCase {
  const member = personByID(envelope.EmployeeID)!
  // Without a plan, or with a plan that names no base unit, amounts are shown in dollars.
  const PlanUnit = unitByID(planOf(member)?.BaseUnitID ?? units.dollar)!
  // The envelope is spread first so that the fields below replace its own. EmployeeDocs is kept by
  // position and can have gaps, which the filter removes. History leaves out what this envelope
  // itself was credited.
  return {
    ...envelope,
    EmployeeDocs: envelope.EmployeeDocs.filter(Boolean),
    EmployeeName: member.FullName,
    EmployerName: member.EmployerName,
    EncryptedEmployeeID: member.EncryptedEmployeeID,
    ReadOnlyReason: notOurs(envelope),
    UnitSingular: PlanUnit.UnitSingular,
    PlanUnit,
    IPATs: reviewEntriesOf(envelope),
    History: creditsOf(envelope).filter((each) => each.EmployeeDocEnvelopeID !== envelope.EmployeeDocEnvelopeID),
  }
}

/**
 * The order of the checks matters: a withdrawn envelope stays 'Withdrawn' even if it was submitted
 * or credited before.
 */
function statusOf(envelope: EnvelopeRecord) {
  if (envelope.IsDeleted) return 'Withdrawn'
  if (!envelope.IsSubmitted) return 'Unfinished'
  if (!envelope.IsWorked && !isSettled(envelope)) return hasApprover(envelope) ? 'With Approver' : 'Waiting'
  // One credited or accepted group is enough for 'Credited'. An envelope that was closed without
  // any group is 'Not Credited'.
  return envelope.EmployeeDocAnswerGroups.some((each) => each.IsCredited || each.Accepted) ? 'Credited' : 'Not Credited'
}

/** Answers for a plan that has been replaced deny nothing, and a rejection from before the credit has been taken back. */
function isPartlyCredited(envelope: EnvelopeRecord) {
  if (statusOf(envelope) !== 'Credited') return false
  const entries = reviewEntriesOf(envelope)
  // Accepted is compared with false because undefined means undecided, not denied. A group whose
  // entry has left the plan is skipped by entryOf.
  return envelope.EmployeeDocAnswerGroups.some((each) => each.Accepted === false && !each.RejectionReason && entryOf(each, entries))
}

const rowOf = (envelope: EnvelopeRecord): EnvelopeRow => ({
  ...pick(envelope, ['EmployeeID', ...memberTables['CRUD\\EmployeeDocEnvelopes']]),
  EmployeeName: nameOf(envelope.EmployeeID),
  EmployerName: personByID(envelope.EmployeeID)!.EmployerName,
  Type: activityTypeByID(envelope.ActivityTypeID)!.Type,
  Status: statusOf(envelope),
  AssignedTo: nameOf(envelope.AssignedToEmployeeID),
  WorkedBy: nameOf(envelope.WorkedByEmployeeID),
})

const storedGroup = (envelope: EnvelopeRecord, id: number | undefined) =>
  envelope.EmployeeDocAnswerGroups.find((each) => each.EmployeeDocAnswerGroupID === id)

/** Why a group's answers can't be stored. */
function complaintAbout(sent: Group, envelope: EnvelopeRecord) {
  // A group with an id must match a stored one that is still undecided and for the same entry.
  // Whether the plan still has that entry is not asked here, so answers saved before a change of
  // plan can still be sent along.
  if (sent.EmployeeDocAnswerGroupID) {
    const stored = storedGroup(envelope, sent.EmployeeDocAnswerGroupID)
    return stored && !isDecided(stored) && stored.PlanActivityTypeID === sent.PlanActivityTypeID ? undefined : groupGone
  }
  const entry = entryOf(sent, reviewEntriesOf(envelope))
  return entry && !entry.HideFromWorkstationDocEnvelope ? undefined : 'The member’s plan takes no documents for this entry.'
}

/**
 * Finds the first thing that keeps a group from being submitted, or undefined. This is asked on
 * accept only, so that a reviewer can save half-finished answers.
 */
function flawOf(group: Group, entry: ReviewEntry) {
  if (!isComplete(group, entry)) return 'Please answer every question.'
  const { liesAhead, values } = outcomeOf(group, entry)
  if (liesAhead) return 'The date of the activity lies ahead. Please enter the one that the document shows.'
  // Only the values that count are held against the limit: 8010 in a running line is refused, but
  // in a casual line it is ignored.
  if (values.some((each) => exceedsLimit(entry, each))) return tooMuch
}

/** Of what is sent only the answers count: who made a group and what came of it is ours to say. */
function store(sent: Group, envelope: EnvelopeRecord, call: Call) {
  const { PlanActivityTypeID, EmployeeDocAnswers } = sent
  // A group without a stored match is added under the name of the real caller, not of the member
  // whose account may be open.
  const group =
    storedGroup(envelope, sent.EmployeeDocAnswerGroupID) ??
    addGroup(envelope, { PlanActivityTypeID, AnsweredByEmployeeID: realIndividual(call)!.EmployeeID, EmployeeDocAnswers })
  const entry = entryOf(group, reviewEntriesOf(envelope))
  // If the plan no longer has the entry, a group that was already stored keeps its old answers,
  // and what was sent for it is dropped.
  return entry ? complete(Object.assign(group, { EmployeeDocAnswers }), entry, isUsed) : group
}

/** An answer about one group of an envelope that waits for the caller. */
const whileOpen =
  <Params, Reply>(answer: (envelope: EnvelopeRecord, params: Params, call: Call) => Reply) =>
  (params: Params & RecordKey, call: Call) => {
    // The permission is that of the person who really makes the call, not of the account they act
    // for.
    if (!isStaff(call) || !may(realIndividual(call), permission)) return refuse(noAccess)
    const envelope = envelopes.find(params.id)
    if (!envelope) return refuse(gone)
    // An envelope with an approver, or an unfinished one, gets its own explanation before the
    // general one that it is no longer open.
    const complaint = notOurs(envelope) ?? (isWaiting(envelope) ? undefined : 'This envelope is no longer open.')
    return complaint ? refuse(complaint) : answer(envelope, params, call)
  }

// The id from the reply of a save is merged into the group, so that a repeated save changes the
// stored group instead of adding a second one.
editsOnRepeat('DocReview\\SaveAnswerGroup', ({ id, group }, saved) => ({ id, group: { ...group, ...saved } }))

export const answers: Answers = {
  ...table('CRUD\\EmployeeDocEnvelopes', {
    rows: () => envelopes.current.map(rowOf),
    columns: {
      EmployeeDocEnvelopeID: 'key',
      EmployeeID: 'number',
      EmployeeName: 'name',
      EmployerName: 'text',
      Type: 'text',
      Status: 'text',
      AssignedTo: 'name',
      WorkedBy: 'name',
      WorkedByEmployeeID: 'number',
      IsSubmitted: 'flag',
      IsDeleted: 'flag',
      IsWorked: 'flag',
      DateSubmitted: 'stamp',
      DateAdded: 'stamp',
      DateModified: 'stamp',
    },
    mayRead: isStaff,
  }),

  ...queue('EmployeeDocEnvelope', {
    list: 'docs',
    permission,
    stored: envelopes,
    view,
    notOurs,
    isSettled,

    // Returns a complaint as text, or nothing when the envelope has been decided.
    accept(envelope, { EmployeeDocAnswerGroups: sent }, call) {
      const entries = reviewEntriesOf(envelope)
      // All groups are checked before the first is stored, so a complaint about the third does not
      // leave two changed. A group whose entry is gone skips flawOf, as there is nothing to
      // measure its answers against.
      for (const group of sent) {
        const entry = entryOf(group, entries)
        const complaint = complaintAbout(group, envelope) ?? (entry && flawOf(group, entry))
        if (complaint) return complaint
      }
      // This also stops an empty list. Without it, an envelope with nothing but outdated answers
      // would be closed with no credit.
      if (!sent.some((group) => entryOf(group, entries)))
        return 'The member’s plan has changed since these answers were given. Please add answers for today’s plan, or choose an exception.'
      // The Set keeps a stored group that was sent twice under one id from being credited twice.
      const groups = [...new Set(sent.map((group) => store(group, envelope, call)))]
      for (const group of groups) {
        const entry = entryOf(group, entries)
        // Groups for a replaced plan become false too, but isPartlyCredited passes over them, so
        // they cause no notice.
        group.Accepted = !!entry && outcomeOf(group, entry).isAcceptable
      }
      const accepted = groups.filter((group) => group.Accepted)
      // The list can be empty, as for a receipt with casual shoes only. The envelope is then
      // decided without a credit.
      creditEnvelope(envelope, realIndividual(call)!, accepted)
    },

    reject(envelope, { code: RejectionReason }, call) {
      // Only the table's own keys pass, so an inherited name such as 'toString' is no reason.
      if (!Object.hasOwn(docExceptions, RejectionReason)) return 'This reason is not known.'
      // Credits are looked up in the member's activity records, so deleting the activity is enough
      // to allow the rejection.
      if (creditsOf(envelope).some((each) => each.EmployeeDocEnvelopeID === envelope.EmployeeDocEnvelopeID))
        return 'The member has been credited from this envelope. Delete that activity before you reject it.'
      const AnsweredByEmployeeID = realIndividual(call)!.EmployeeID
      // The rejection is kept as a group without answers or an entry, since it concerns the whole
      // envelope. The notice takes its reason from here.
      addGroup(envelope, { PlanActivityTypeID: null, AnsweredByEmployeeID, RejectionReason, Accepted: false, EmployeeDocAnswers: [] })
    },

    unwork(envelope) {
      // Verdicts reached from answers are cleared so that those groups can be changed again.
      // Credited groups and rejections stay decided, which keeps a standing credit from being
      // given a second time.
      for (const group of envelope.EmployeeDocAnswerGroups) if (!group.IsCredited && !group.RejectionReason) delete group.Accepted
    },
  }),

  'DocReview\\SaveAnswerGroup': whileOpen((envelope, { group }: { group: Group }, call) => {
    // A new group has no author yet, so anyone who passes whileOpen may save it. A stored one can
    // be saved only by the person who made it.
    const author = storedGroup(envelope, group.EmployeeDocAnswerGroupID)?.AnsweredByEmployeeID
    if (author && author !== realIndividual(call)!.EmployeeID) return refuse('Only who made an answer group can save it.')
    const complaint = complaintAbout(group, envelope)
    return complaint ? refuse(complaint) : ok({ EmployeeDocAnswerGroupID: store(group, envelope, call).EmployeeDocAnswerGroupID! })
  }),

  'DocReview\\RemoveAnswerGroup': whileOpen((envelope, { EmployeeDocAnswerGroupID }: { EmployeeDocAnswerGroupID: number }) => {
    const group = storedGroup(envelope, EmployeeDocAnswerGroupID)
    if (group && isDecided(group)) return refuse('This answer group is decided, and stays.')
    // If the group is already gone the filter removes nothing and the call still succeeds, so a
    // repeated removal does no harm.
    envelope.EmployeeDocAnswerGroups = envelope.EmployeeDocAnswerGroups.filter((each) => each !== group)
    return ok(undefined)
  }),
}
