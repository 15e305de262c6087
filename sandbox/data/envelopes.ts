import type { DocRequirement } from '#contract/DocRequirements'
import type { DocAnswerGroup, EmployeeDoc, EmployeeDocEnvelope } from '#contract/Documents'
import type { Individual } from '#contract/Menu'
import { sameID } from '#contract/Plan'
import { moment } from '../tools/dates'
import { remembered } from '../server/state'
import { activityTypeByID, entriesOf } from './activities'
import { addRecord } from './activityRecords'
import { personByID } from './people'
import { planOf } from './plans'

export interface EnvelopeRecord extends EmployeeDocEnvelope {
  ActivityTypeID: number
  DocCountTotal: number
  /** What the member answered, with each day as "YYYY-MM-DD". */
  answerGroups: DocAnswerGroup[]
}

/** Every submission of documents, also those that were never completed or were withdrawn. */
export const envelopes = remembered((): EnvelopeRecord[] => [])

export const isWaiting = ({ IsSubmitted, IsDeleted, IsWorked }: EnvelopeRecord) => IsSubmitted && !IsDeleted && !IsWorked

export function openEnvelope({ EmployeeID }: Individual, ActivityTypeID: number, DocCountTotal: number, answerGroups: DocAnswerGroup[]) {
  const envelope: EnvelopeRecord = {
    EmployeeDocEnvelopeID: 101 + envelopes.current.length,
    EmployeeID,
    ActivityTypeID,
    DocCountTotal,
    answerGroups,
    EmployeeDocs: [],
    DateAdded: moment(0),
    DateModified: moment(0),
    DateSubmitted: null,
    IsSubmitted: false,
    IsDeleted: false,
    IsWorked: false,
    WorkedByEmployeeID: null,
  }
  envelopes.current.push(envelope)
  return envelope
}

export const changeEnvelope = (envelope: EnvelopeRecord, change: Partial<EnvelopeRecord>) =>
  void Object.assign(envelope, change, { DateModified: moment(0) })

/** Documents arrive in any order, and one that is sent again takes its own place. */
export function putDocument(envelope: EnvelopeRecord, position: number, document: EmployeeDoc) {
  envelope.EmployeeDocs[position] = { ...document, EmployeeDocEnvelopeID: envelope.EmployeeDocEnvelopeID }
}

/** The plan's entries that an envelope can count for. */
export const entriesFor = (member: Individual, ActivityTypeID: number) =>
  entriesOf(member).filter((entry) => entry.ActivityTypeID === ActivityTypeID && entry.AllowDocUploadActivity)

/** The plan's entry by which an envelope needs somebody's approval. */
export const entryToApprove = ({ EmployeeID, ActivityTypeID }: EnvelopeRecord) =>
  planOf(personByID(EmployeeID))?.IPATs.find((entry) => entry.ActivityTypeID === ActivityTypeID && entry.RequireApproval)

/** The answer to what the plan asks for in this role. */
function answerThat(role: keyof DocRequirement, { EmployeeID, ActivityTypeID, answerGroups }: EnvelopeRecord) {
  const asked = entriesFor(personByID(EmployeeID)!, ActivityTypeID)[0]?.AskedIPATDocRequirements?.find((each) => each.DocRequirement[role])
  return answerGroups.flatMap((group) => group.Answers).find((each) => sameID(each.IPATDocRequirementID, asked?.IPATDocRequirementID))
}

/** The days of the activities that an envelope describes. */
export const daysOf = (envelope: EnvelopeRecord) =>
  [answerThat('IsActivityDate', envelope)?.Answer ?? envelope.DateAdded.slice(0, 10)].flat().map(String)

/** Accepts an envelope: the activities that its answers describe are recorded, and earn what the plan says. */
export function creditEnvelope(envelope: EnvelopeRecord, reviewer: Individual) {
  const { EmployeeDocEnvelopeID, EmployeeDocs, ActivityTypeID } = envelope
  const member = personByID(envelope.EmployeeID)!
  const entry = entriesFor(member, ActivityTypeID)[0]!
  const amount = answerThat('IsActivityValue', envelope)
  const property = { BaseUnitID: amount?.SubmittedBaseUnitID ?? entry.BaseUnitID, Value: Number(amount?.Answer ?? 1), Title: null }

  changeEnvelope(envelope, { IsWorked: true, WorkedByEmployeeID: reviewer.EmployeeID })
  return daysOf(envelope).map((when) =>
    addRecord(member, activityTypeByID(ActivityTypeID)!, `${when} 00:00:00`, [property], {
      IsSelfReported: false,
      IsDocUploaded: true,
      EmployeeDocAnswerGroupID: EmployeeDocEnvelopeID,
      EmployeeDocAnswerGroup: { AnsweredByEmployeeID: reviewer.EmployeeID, EmployeeDocEnvelopeID, EmployeeDocEnvelope: { EmployeeDocs } },
    }),
  )
}
