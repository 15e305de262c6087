import type { DocRequirement } from '#contract/DocRequirements'
import type { DocAnswerGroup, EmployeeDoc, EmployeeDocEnvelope } from '#contract/Documents'
import type { Individual } from '#contract/Menu'
import { sameID } from '#contract/Plan'
import { day, moment } from '../dates'
import { remembered } from '../state'
import { activityTypeByID, entriesOf } from './activities'
import { addRecord } from './activityRecords'
import { personByID } from './people'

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
    EmployeeDocEnvelopeID: 101 + envelopes.current.length, EmployeeID, ActivityTypeID, DocCountTotal, answerGroups, EmployeeDocs: [],
    DateAdded: moment(0), DateModified: moment(0), DateSubmitted: null, IsSubmitted: false, IsDeleted: false, IsWorked: false, WorkedByEmployeeID: null,
  }
  envelopes.current.push(envelope)
  return envelope
}

export const changeEnvelope = (envelope: EnvelopeRecord, change: Partial<EnvelopeRecord>) => void Object.assign(envelope, change, { DateModified: moment(0) })

/** Documents arrive in any order, and one that is sent again takes its own place. */
export function putDocument(envelope: EnvelopeRecord, position: number, document: EmployeeDoc) {
  envelope.EmployeeDocs[position] = { ...document, EmployeeDocEnvelopeID: envelope.EmployeeDocEnvelopeID }
}

/** The plan's entries that an envelope can count for. */
export const entriesFor = (member: Individual, ActivityTypeID: number) =>
  entriesOf(member).filter((entry) => entry.ActivityTypeID === ActivityTypeID && entry.AllowDocUploadActivity)

/** Accepts an envelope: the activity that its answers describe is recorded, and earns what the plan says. */
export function creditEnvelope(envelope: EnvelopeRecord, reviewer: Individual) {
  const { EmployeeDocEnvelopeID, EmployeeDocs, ActivityTypeID, answerGroups } = envelope
  const member = personByID(envelope.EmployeeID)!
  const entry = entriesFor(member, ActivityTypeID)[0]!
  const answerThat = (role: keyof DocRequirement) => {
    const asked = entry.AskedIPATDocRequirements?.find((each) => each.DocRequirement[role])
    return answerGroups.flatMap((group) => group.Answers).find((each) => sameID(each.IPATDocRequirementID, asked?.IPATDocRequirementID))
  }
  const amount = answerThat('IsActivityValue')
  const when = `${String(answerThat('IsActivityDate')?.Answer ?? day(0))} 00:00:00`
  const property = { BaseUnitID: amount?.SubmittedBaseUnitID ?? entry.BaseUnitID, Value: Number(amount?.Answer ?? 1), Title: null }

  changeEnvelope(envelope, { IsWorked: true, WorkedByEmployeeID: reviewer.EmployeeID })
  return addRecord(member, activityTypeByID(ActivityTypeID)!, when, [property], {
    IsSelfReported: false,
    IsDocUploaded: true,
    EmployeeDocAnswerGroupID: EmployeeDocEnvelopeID,
    EmployeeDocAnswerGroup: { AnsweredByEmployeeID: reviewer.EmployeeID, EmployeeDocEnvelopeID, EmployeeDocEnvelope: { EmployeeDocs } },
  })
}
