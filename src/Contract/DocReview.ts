import type { BaseUnit } from './AddActivity'
import type { CrudEndpoint } from './Crud'
import type { MemberRow } from './DeviceData'
import type { IPATDocRequirement } from './DocRequirements'
import type { EmployeeDocEnvelope } from './Documents'
import type { PlanObjectID } from './Plan'
import type { AcceptEndpoint, AssignEndpoint, Case, GetEndpoint, RecordKey, RejectEndpoint, UnworkEndpoint } from './Workstation'

export const docExceptions: Record<string, string> = {
  'DocRejected-PoorQuality': 'Poor Image Quality',
  'DocRejected-HandWritten': 'Hand Written',
  'DocRejected-Duplicated': 'Duplicated',
  'DocRejected-Invalid': 'Not Valid or Upload Error',
  'DocRejected-NotCoveredUnderPlan': 'Not Covered',
}

export interface EmployeeDocAnswer {
  IPATDocRequirementID: PlanObjectID
  /** "1" or "0" for yes or no, an option's id or "0" for another, days as "YYYY-MM-DD" joined by commas, an `ActivityGroupID`. */
  Answer: string | number | null
  NotInDocument?: boolean
  /** Of a line item, counted from 1. */
  LineNumber?: number
  /** Without an `Answer` it is only what the member has typed. */
  ActivityGroupIDTitle?: string | null
  /** The unit of an amount, if it isn't the entry's. */
  SubmittedBaseUnitID?: number
}

/** The answers for one entry of the plan, or the note of a rejection. */
export interface EmployeeDocAnswerGroup {
  /** Nothing until it is saved. */
  EmployeeDocAnswerGroupID?: number
  PlanActivityTypeID: PlanObjectID | null
  AnsweredByEmployeeID: number
  RejectionReason?: string
  IsCredited: boolean
  /** Nothing until it is decided. */
  Accepted?: boolean
  EmployeeDocAnswers: EmployeeDocAnswer[]
}

/** An entry of the member's plan that the documents can count for. */
export interface ReviewEntry {
  PlanActivityTypeID: PlanObjectID
  ActivityTypeID: number
  BaseUnitID: number
  Type: string
  /** It takes no new groups. */
  HideFromWorkstationDocEnvelope: boolean
  EnforcedIPATDocRequirements: IPATDocRequirement[]
  LineItemQuestions: number
  /** When the record was made. Which dates are still to come is told by this. */
  ServerDate: string
}

/** An activity that the member has been credited already. */
export interface EarlierActivity {
  ActivityDate: string
  ActivityTypeID: number
  Title: string
  /** The envelope behind it, if it came by document. */
  EmployeeDocEnvelopeID?: number
}

export interface EnvelopeCase extends EmployeeDocEnvelope, Omit<Case, keyof EmployeeDocEnvelope> {
  EmployeeName: string
  EmployerName: string
  /** Why staff can only read it. */
  ReadOnlyReason?: string
  /** The unit of the member's plan. */
  UnitSingular: string
  PlanUnit: BaseUnit
  IPATs: ReviewEntry[]
  EmployeeDocAnswerGroups: EmployeeDocAnswerGroup[]
  /** Those that came by document, and all of the envelope's type. */
  History: EarlierActivity[]
  /** Set by the screen: empty answers are marked from then on. */
  SubmitAttempted?: boolean
}

export type EnvelopeRow = MemberRow &
  Partial<Record<'EmployeeName' | 'EmployerName' | 'Type' | 'Status' | 'AssignedTo' | 'WorkedBy', string>>

declare module './endpoints' {
  interface Endpoints {
    'CRUD\\EmployeeDocEnvelopes': CrudEndpoint<EnvelopeRow>
    'Workstation\\GetEmployeeDocEnvelope': GetEndpoint<EnvelopeCase>
    /** Decides the groups that are sent; the others stay as they are stored. */
    'Workstation\\AcceptEmployeeDocEnvelope': AcceptEndpoint<EnvelopeCase, { EmployeeDocAnswerGroups: EmployeeDocAnswerGroup[] }>
    'Workstation\\RejectEmployeeDocEnvelope': RejectEndpoint<EnvelopeCase>
    'Workstation\\UnworkEmployeeDocEnvelope': UnworkEndpoint<EnvelopeCase>
    'Workstation\\AssignEmployeeDocEnvelope': AssignEndpoint<EnvelopeCase>
    /** Keeps a group of one's own, however far it has come. `id` is the envelope's. */
    'DocReview\\SaveAnswerGroup': { params: RecordKey & { group: EmployeeDocAnswerGroup }; payload: { EmployeeDocAnswerGroupID: number } }
    'DocReview\\RemoveAnswerGroup': { params: RecordKey & { EmployeeDocAnswerGroupID: number }; payload: undefined }
  }
}
