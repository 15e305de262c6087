import { entriesFor } from '#contract/AddActivity'
import { entryOf, isDecided, outcomeOf } from '#contract/answerGroups'
import type { IPATDocRequirement } from '#contract/DocRequirements'
import type { EmployeeDocAnswer, EmployeeDocAnswerGroup, ReviewEntry } from '#contract/DocReview'
import type { DocAnswer, DocAnswerGroup, EmployeeDoc, EmployeeDocEnvelope } from '#contract/Documents'
import type { Individual } from '#contract/Menu'
import { sameID } from '#contract/Plan'
import type { Case } from '#contract/Workstation'
import { reportableBy } from '../activities/reportable'
import { addRecord } from '../plans/reckoning'
import type { PlanRecord } from '../plans/rules'
import { plansAround } from '../plans/terms'
import { inZone, moment } from '../tools/dates'
import { remembered } from '../server/state'
import { records } from '../tables/records'
import { activityTypeByID } from './activities'
import { recordsOf, type ActivityRecord } from './activityRecords'
import { enforcedOf } from './docRequirements'
import { sampleEnvelopes } from './envelopeSamples'
import { personByID, serviceStartOf } from './people'
import { planOf } from './plans'

export interface EnvelopeRecord extends EmployeeDocEnvelope, Pick<Case, 'AssignedToEmployeeID' | 'TimeTaken'> {
  ActivityTypeID: number
  DocCountTotal: number
  /** The time zone in which it was submitted. */
  tz?: string
  /** The member's come first. */
  EmployeeDocAnswerGroups: EmployeeDocAnswerGroup[]
}

/** Every submission of documents, also those that were never completed or were withdrawn. */
export const envelopes = records('EmployeeDocEnvelopeID', sampleEnvelopes)

const lastGroupID = remembered(() => ({ value: 1000 }))

export const isWaiting = ({ IsSubmitted, IsDeleted, IsWorked }: EnvelopeRecord) => IsSubmitted && !IsDeleted && !IsWorked

/** The member was credited and no answers are left to decide, even if staff have opened the envelope again. */
export const isSettled = ({ EmployeeDocAnswerGroups: groups }: EnvelopeRecord) =>
  groups.some((each) => each.IsCredited) && groups.every(isDecided)

export function addGroup(envelope: EnvelopeRecord, group: Omit<EmployeeDocAnswerGroup, 'IsCredited'>) {
  const added: EmployeeDocAnswerGroup = { ...group, EmployeeDocAnswerGroupID: ++lastGroupID.current.value, IsCredited: false }
  envelope.EmployeeDocAnswerGroups.push(added)
  return added
}

/** A member's answer in the form that reviewers read and write. */
function asReviewed({ DocRequirement: { InputType, LineItem } }: IPATDocRequirement, { Answer, ...answer }: DocAnswer): EmployeeDocAnswer {
  if (InputType === 'activityGroupID') return { ...answer, Answer: null, ActivityGroupIDTitle: String(Answer) }
  const isNumber = InputType === 'double' || InputType === 'integer'
  return { ...answer, Answer: isNumber ? Number(Answer) : String(Answer), ...(LineItem && { LineNumber: 1 }) }
}

export function openEnvelope(
  member: Individual,
  ActivityTypeID: number,
  DocCountTotal: number,
  answerGroups: DocAnswerGroup[],
  id?: number,
) {
  const opened = {
    EmployeeID: member.EmployeeID,
    ActivityTypeID,
    DocCountTotal,
    EmployeeDocAnswerGroups: [],
    EmployeeDocs: [],
    DateAdded: moment(0),
    DateModified: moment(0),
    DateSubmitted: null,
    IsSubmitted: false,
    IsDeleted: false,
    IsWorked: false,
    WorkedByEmployeeID: null,
  }
  // A sample from the past brings its own id.
  const envelope = id ? envelopes.put({ ...opened, EmployeeDocEnvelopeID: id }) : envelopes.add(opened)
  const entries = documentEntriesOf(member, ActivityTypeID)
  const questions = entries.flatMap((entry) => entry.AskedIPATDocRequirements ?? [])
  const questionOf = (answer: DocAnswer) => questions.find((each) => sameID(each.IPATDocRequirementID, answer.IPATDocRequirementID))!
  // Also documents about which nothing is asked count for an entry.
  const groups = answerGroups.length ? answerGroups : [{ PlanActivityTypeID: entries[0]!.PlanActivityTypeID, Answers: [] }]
  for (const { PlanActivityTypeID, Answers } of groups) {
    const EmployeeDocAnswers = Answers.map((answer) => asReviewed(questionOf(answer), answer))
    addGroup(envelope, { PlanActivityTypeID, AnsweredByEmployeeID: member.EmployeeID, EmployeeDocAnswers })
  }
  return envelope
}

export const changeEnvelope = (envelope: EnvelopeRecord, change: Partial<EnvelopeRecord>) =>
  void Object.assign(envelope, change, { DateModified: moment(0) })

/** Documents arrive in any order, and one that is sent again takes its own place. */
export function putDocument(envelope: EnvelopeRecord, position: number, document: EmployeeDoc) {
  envelope.EmployeeDocs[position] = { ...document, EmployeeDocEnvelopeID: envelope.EmployeeDocEnvelopeID }
}

/** The entries of a plan for which a member can upload documents now. */
export const documentEntriesOf = (member: Individual, ActivityTypeID: number) =>
  entriesFor(
    'Document',
    reportableBy(member).filter((entry) => entry.ActivityTypeID === ActivityTypeID),
  ).filter((entry) => entry.AllowDocUploadActivity)

/** The plan for whose entries it was submitted: a former one where only that took documents for them. */
function planAnswered({ EmployeeID, DateAdded, EmployeeDocAnswerGroups: [own] }: EnvelopeRecord) {
  const entryIn = (plan: PlanRecord) => plan.IPATs.find((entry) => sameID(entry.PlanActivityTypeID, own?.PlanActivityTypeID))
  const plans = plansAround({ EmployeeID }, DateAdded).filter(entryIn)
  return plans.find((plan) => entryIn(plan)!.AllowDocUploadActivity) ?? plans[0] ?? planOf(personByID(EmployeeID))
}

/** The entries that an envelope can count for. One that takes no more documents stays for the groups that it has. */
export function reviewEntriesOf(envelope: EnvelopeRecord) {
  const { EmployeeID, ActivityTypeID, EmployeeDocAnswerGroups: groups } = envelope
  const member = personByID(EmployeeID)!
  return (planAnswered(envelope)?.IPATs ?? [])
    .filter((entry) => entry.ActivityTypeID === ActivityTypeID)
    .filter((entry) => entry.AllowDocUploadActivity || groups.some((each) => sameID(each.PlanActivityTypeID, entry.PlanActivityTypeID)))
    .map(({ PlanActivityTypeID, BaseUnitID, AllowDocUploadActivity, IPATDocRequirements = [] }): ReviewEntry => ({
      PlanActivityTypeID,
      ActivityTypeID,
      BaseUnitID,
      Type: activityTypeByID(ActivityTypeID)!.Type,
      HideFromWorkstationDocEnvelope: !AllowDocUploadActivity,
      EnforcedIPATDocRequirements: enforcedOf(IPATDocRequirements, serviceStartOf(member)),
      LineItemQuestions: IPATDocRequirements.filter((each) => each.DocRequirement.LineItem).length,
      ServerDate: moment(0),
    }))
}

/** The plan's entry by which an envelope needs somebody's approval. */
export const entryToApprove = (envelope: EnvelopeRecord) =>
  planAnswered(envelope)?.IPATs.find((entry) => entry.ActivityTypeID === envelope.ActivityTypeID && entry.RequireApproval)

/** The activities that a group describes: the member's, unless another is named. Nothing once the plan has no entry for it. */
export function describedBy(envelope: EnvelopeRecord, group = envelope.EmployeeDocAnswerGroups[0]) {
  const entry = group && entryOf(group, reviewEntriesOf(envelope))
  return entry && outcomeOf(group, entry)
}

export function daysOf(envelope: EnvelopeRecord, group = envelope.EmployeeDocAnswerGroups[0]) {
  const days = describedBy(envelope, group)?.days ?? []
  return days.length ? days : [inZone(envelope.DateAdded, envelope.tz).slice(0, 10)]
}

/** Accepts these groups: the activities that they describe are recorded, and earn what the plan said on their day. Without a review it is the member's. */
export function creditEnvelope(envelope: EnvelopeRecord, reviewer: Individual, groups = envelope.EmployeeDocAnswerGroups.slice(0, 1)) {
  const { EmployeeDocEnvelopeID, EmployeeDocs, ActivityTypeID } = envelope
  changeEnvelope(envelope, { IsWorked: true, WorkedByEmployeeID: reviewer.EmployeeID })

  for (const group of groups) {
    const described = describedBy(envelope, group)
    group.IsCredited = group.Accepted = !!described
    if (!described) continue
    const { amount: Value = 1, BaseUnitID } = described
    for (const when of daysOf(envelope, group)) {
      addRecord(
        personByID(envelope.EmployeeID)!,
        activityTypeByID(ActivityTypeID)!,
        `${when} 00:00:00`,
        [{ BaseUnitID, Value, Title: null }],
        {
          HandedIn: inZone(envelope.DateSubmitted!, envelope.tz),
          IsSelfReported: false,
          IsDocUploaded: true,
          EmployeeDocAnswerGroupID: group.EmployeeDocAnswerGroupID,
          EmployeeDocAnswerGroup: {
            AnsweredByEmployeeID: reviewer.EmployeeID,
            EmployeeDocEnvelopeID,
            EmployeeDocEnvelope: { EmployeeDocs },
          },
        },
      )
    }
  }
}

/** Staff have deleted an activity. Once nothing is left of a credit, opening the envelope again also opens the answers behind it. */
export function takeBackCredit(deleted: ActivityRecord) {
  const { EmployeeDocAnswerGroupID: id, EmployeeDocAnswerGroup: origin } = deleted
  const envelope = envelopes.find(origin?.EmployeeDocEnvelopeID)
  const group = envelope?.EmployeeDocAnswerGroups.find((each) => each.EmployeeDocAnswerGroupID === id)
  if (!group || recordsOf(deleted).some((each) => each.EmployeeDocAnswerGroupID === id)) return
  Object.assign(group, { IsCredited: false, Accepted: envelope!.IsWorked || undefined })
}
