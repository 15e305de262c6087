/*
 * Takes in the documents that a member sends as proof of an activity. An envelope is opened with
 * the answers, filled with one file for each position, and then completed, which either credits it
 * at once or asks for a decision. The later two calls find it through openEnvelopeOf, so they work
 * only for its own member and only until it is submitted. While a decision is pending, the member
 * sees a notice from which the submission can be withdrawn.
 */
import type { UnifyRequest } from '#contract/envelope'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { activityTypeByID } from '../data/activities'
import { requestApproval } from '../data/approvals'
import { storagePath, storeDocument, uploadedFile } from '../data/documents'
import {
  changeEnvelope,
  creditEnvelope,
  describedBy,
  documentEntriesOf,
  envelopes,
  isSettled,
  isWaiting,
  openEnvelope,
  putDocument,
  type EnvelopeRecord,
} from '../data/envelopes'
import { moment } from '../tools/dates'
import { readAnswers } from '../activities/docAnswers'
import { storedDocument } from '../activities/storedDocuments'
import { addPersonalNotices, submitted, type Notice } from '../shares/notices'
import { addPages } from '../pages/index'
import { individual, may, realIndividual } from '../server/who'

const mostDocuments = 100
const closed = 'This submission is not open.'

/** A form with a file turns its numbers into texts. */
const openEnvelopeOf = (id: number | string, call: Call) =>
  envelopes.current.find(
    (each) => each.EmployeeDocEnvelopeID === Number(id) && each.EmployeeID === individual(call)!.EmployeeID && !each.IsSubmitted,
  )

export const answers: Answers = {
  'AddActivity\\AddDocActivity': (params, call) => {
    const { activityTypeID, docCountTotal, answerGroups, tz } = params as typeof params & UnifyRequest
    const member = individual(call)!
    const entries = documentEntriesOf(member, activityTypeID)
    if (!entries.length) return refuse('Your plan takes no documents for this activity.')
    // The negated range also refuses a count that is missing or not a number, which two plain
    // comparisons would let through.
    if (!(docCountTotal >= 1 && docCountTotal <= mostDocuments)) return refuse(`Please send between 1 and ${mostDocuments} documents.`)
    const read = readAnswers(entries, answerGroups, tz)
    return 'refusal' in read ? refuse(read.refusal) : ok(openEnvelope(member, activityTypeID, docCountTotal, read.groups))
  },

  'AddActivity\\AddDocActivityUpload': ({ employeeDocEnvelopeID, docCount, uploaddoc }, call) => {
    const envelope = openEnvelopeOf(employeeDocEnvelopeID, call)
    // Positions count from 0, so an envelope for 3 documents takes 0, 1 and 2. A form sends them
    // as text, hence Number.
    const position = Number(docCount)
    const file = uploadedFile(uploaddoc, call)
    if (!envelope || !Number.isInteger(position) || position < 0 || position >= envelope.DocCountTotal) return refuse(closed)
    if (!file) return refuse('We do not accept this kind of document.')
    // The file is stored only now that the envelope, the position and the kind of file have been
    // checked, so a refusal leaves nothing behind.
    putDocument(envelope, position, storeDocument(file))
    return ok()
  },

  'AddActivity\\AddDocActivityComplete': ({ employeeDocEnvelopeID }, call) => {
    const envelope = openEnvelopeOf(employeeDocEnvelopeID, call)
    if (!envelope) return refuse(closed)
    // Empty positions are not counted: with files at 0 and 2 of 3, two have arrived and the
    // envelope stays open.
    if (envelope.EmployeeDocs.filter(Boolean).length < envelope.DocCountTotal) return refuse('Some of your documents did not arrive.')
    // This comes before the credit, because a document without a date of its own counts for the
    // day it was handed in, in the sender's time zone.
    changeEnvelope(envelope, { IsSubmitted: true, DateSubmitted: moment(0), tz: call.tz })
    // What a reviewer hands in for a member needs no second look, unless its date is still to come.
    const real = realIndividual(call)!
    // Reviewers get no shortcut for their own documents: the real caller must be somebody other
    // than the envelope's member.
    const isReviewed = real.EmployeeID !== envelope.EmployeeID && may(real, 'kestrova-workstation-docs')
    // Compared with false because describedBy may give nothing, and then the envelope has to go to
    // review as well.
    if (isReviewed && describedBy(envelope)?.liesAhead === false) creditEnvelope(envelope, real)
    else requestApproval(envelope)
    // Read after the branches above, as crediting marks the envelope as worked.
    return ok({ IsWorked: envelope.IsWorked })
  },
}

/**
 * TaskID is offset by 300,000, and a denial by 350,000, so the two notices of one envelope have
 * different ids.
 */
const inReview = (envelope: EnvelopeRecord): Notice => ({
  TaskID: 300_000 + envelope.EmployeeDocEnvelopeID,
  ...submitted('DocReview'),
  Title: 'Your submission is under review',
  Description: `We are reading what you sent for <strong>${activityTypeByID(envelope.ActivityTypeID)!.Type}</strong>, and credit your account if it qualifies.`,
  LinkedID: envelope.EmployeeDocEnvelopeID,
  EmployeeDocs: envelope.EmployeeDocs,
  DateAdded: envelope.DateSubmitted!,
  IsDismissed: false,
  UserDismissable: false,
  // Withdrawing keeps the envelope and only marks it, so that staff still find it in their table
  // as 'Withdrawn'.
  withdraw: () => changeEnvelope(envelope, { IsDeleted: true }),
})

// The notice is worked out from the envelopes, so it goes away by itself once the envelope is
// settled or no longer waits.
addPersonalNotices('Documents', ({ EmployeeID }) =>
  envelopes.current.filter((each) => each.EmployeeID === EmployeeID && isWaiting(each) && !isSettled(each)).map(inReview),
)
addPages({ [storagePath]: storedDocument })
