import type { FoundIndividual } from './ActAs'
import type { CrudEndpoint } from './Crud'

export interface ActivityGroup {
  ActivityGroupID: number
  Title: string
}

/** Something of the program that a recommendation may lead to; it brings its own key along. */
export interface LinkedObject {
  Title: string
  [member: string]: unknown
}

/** What a list of members is for, and for which saved object. */
export interface MemberListParams {
  /** As "browse-event"; nothing is listed without one. */
  action: string
  /** Another organisation than the one acted for. */
  orgID?: number
  [parameter: string]: unknown
}

/** The flags by which a use locks members. */
export type MemberLock = 'Joined' | 'Registered' | 'Completed'

export interface MemberRow extends Partial<Record<MemberLock, boolean>> {
  EmployeeID: number
  FirstName: string
  LastName: string
  Email: string
  UniqueCompanyID: string
  UniqueID: string
  Tags: string
}

/** The kinds of record that keep a file; the constants name the types that each takes. Only the organisation's is not staff's alone. */
export type FileKind =
  'ActivityType' | 'ChallengeTemplate' | 'DiscountAffiliate' | 'Integration' | 'LearnContent' | 'Organization' | 'TandrelService'

declare module './endpoints' {
  interface Endpoints {
    'Pickers\\CompanyIDs': { params: { orgID?: number }; payload: string[] }
    /** Reports also offer the tags of archived members. */
    'Pickers\\EmployeeTags': { params: { orgID?: number; isReports: boolean }; payload: string[] }
    'Pickers\\ActivityTypes': { params: { orgID?: number }; payload: { ActivityTypeID: number; Type: string }[] }
    'Pickers\\ActivityGroups': { params: { searchText: string }; payload: ActivityGroup[] }
    'Pickers\\LinkedObjects': { params: { type: string; searchText: string }; payload: LinkedObject[] }
    'Pickers\\ParentEmployees': { params: { searchText: string }; payload: FoundIndividual[] }

    /** Asked with `MemberListParams`. */
    'CRUD\\SelectEmployees': CrudEndpoint<MemberRow>
    /** The ids of all whom the text finds, without those whom the flag locks. */
    'SelectEmployees\\Choosable': { params: MemberListParams & { searchText: string; lock?: MemberLock }; payload: number[] }
    /** For each entry the member with that whole address or employee ID, whatever its case. */
    'SelectEmployees\\LookupUsers': { params: MemberListParams & { entries: string[] }; payload: (MemberRow | null)[] }

    'Files\\Upload': {
      params: { unifyapifileupload: true; kind: FileKind; file: File; customFileName?: string }
      payload: { address: string }
    }
  }
}
