import type { CrudEndpoint } from './Crud'
import type { EmployeeDoc } from './Documents'
import type { EndpointName, PayloadOf } from './endpoints'

/** A record's key, which may come from an address. */
export type RecordKey = { id: number | string }

export interface GetEndpoint<Row> {
  params: RecordKey
  payload: Row
}

/** A record without its key is a new one. The payload is the record as it is stored. */
export interface SaveEndpoint<Row> {
  params: { record: Row }
  payload: Row
}

/** What every case of a review queue has. */
export interface Case {
  /** Who has decided it. */
  WorkedByEmployeeID: number | null
  /** To whom it was handed. */
  AssignedToEmployeeID?: number | null
  /** It is decided. */
  IsWorked?: boolean
  /** The member has withdrawn it. */
  IsDeleted: boolean
  DateAdded: string
  DateModified: string
  /** The seconds that its decision took. */
  TimeTaken?: number | null
  /** The member, for acting as them. */
  EncryptedEmployeeID?: string
  EmployeeDocs?: EmployeeDoc[]
  /** What the member's organisation wants the reviewer to know. */
  ExceptionsHelpPlacements?: { HelpContent: { Presentation?: string } }[]
}

interface CaseEndpoint<Row, Params> {
  params: RecordKey & Params
  payload: Row
}

// Each of these gives the case as it is afterwards.
export type AcceptEndpoint<Row, Entries> = CaseEndpoint<Row, { TimeTaken: number } & Entries>
export type RejectEndpoint<Row, More = object> = CaseEndpoint<Row, { TimeTaken: number; code: string } & More>
export type UnworkEndpoint<Row> = CaseEndpoint<Row, object>
export type AssignEndpoint<Row> = CaseEndpoint<Row, { EmployeeID: number }>

type NamedAfter<Start extends string, Name> = Name extends `${Start}${infer Rest}` ? Rest : never

/** The records that have an endpoint with this verb: "AppQRCode" for `Workstation\SaveAppQRCode`. */
export type RecordName<Verb extends string> = NamedAfter<`Workstation\\${Verb}`, EndpointName>
export type EndpointFor<Verb extends string, Name extends string> = Extract<EndpointName, `Workstation\\${Verb}${Name}`>
export type RecordOf<Name extends string> = PayloadOf<EndpointFor<'Get', Name>> & object

export const endpointFor = (verb: string, name: string) => `Workstation\\${verb}${name}` as EndpointName

/** A person as staff look them up. */
export interface IndividualRow {
  EmployeeID: number
  FirstName: string
  LastName: string
  FullName: string
  Email: string
  UniqueID: string
  UniqueCompanyID: string
  EmployerID: number
  EmployerName: string
  EligibilityStart: string | null
  EligibilityEnd: string | null
  EligibleAndActive: boolean
}

declare module './endpoints' {
  interface Endpoints {
    /** How many cases wait, by the state of their list. */
    'Workstation\\UnworkedCounts': { params: object; payload: Record<string, number> }
    /** The key of the list's oldest undecided case that is not assigned to somebody else, nor was just given to them by this call. */
    'Workstation\\GetNextCase': { params: { list: string }; payload: { id: number | null } }
    /** The survey on a review, and its question that takes the id of the piece of work. */
    'Workstation\\GetFeedbackSurvey': { params: object; payload: { SurveyIDLong: string; SurveyQuestionID: number } }
    'CRUD\\FoundIndividuals': CrudEndpoint<IndividualRow>
  }
}
