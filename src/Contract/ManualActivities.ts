import type { EmpActivity } from './AddActivity'
import type { CrudEndpoint } from './Crud'
import type { MemberRow } from './DeviceData'
import type { LatLng } from './Places'
import type { AcceptEndpoint, AssignEndpoint, Case, GetEndpoint, RecordKey, RejectEndpoint, UnworkEndpoint } from './Workstation'

/** Another activity of the member. */
export interface ActivityBeside extends Pick<EmpActivity, 'EmployeeActivityID' | 'Title' | 'ActivityDate' | 'TotalDuration'> {
  ManualActivityID?: number
  /** Between the `ActivityDate` of both. */
  absSecsFromManualActivity: number
}

/** A check-in at a place that the member typed in. */
export interface ManualActivity extends Case {
  ManualActivityID: number
  Title: string
  /** A report by hand has no position. */
  Latitude: number | null
  Longitude: number | null
  ActivityDate: string
  TotalDuration: number
  IsCompleted: boolean
  /** The code with which it was rejected. */
  Notes: string | null
  EmployeeID: number
  EmployeeName: string
  EmployerID: number
  EmployerName: string
  AllowHomeGyms: boolean
  /** Null while it is open. */
  Approved: boolean | null
  CreditedEmployeeActivity: EmpActivity | null
  /** From 60 days before to 60 days after it, without the check-in's own. */
  EmployeeActivities: ActivityBeside[]
}

/** An activity that lies less far from a check-in may be the same visit. */
export const sameVisitSeconds = 7200

/** The reasons of which the member is told by mail. */
export const mailedRejections = {
  'ManualActivityRejected-NotAtLocation': 'Not at location',
  'ManualActivityRejected-Residential': "Employer doesn't allow residential",
  'ManualActivityRejected-Cardio': 'Cardio activity',
  'ManualActivityRejected-Public': 'Public activity',
  'ManualActivityRejected-NotAFacility': 'Not A Facility',
  'ManualActivityRejected-NotVerifiable': 'Not Verifiable',
}

export const silentRejections = {
  other: 'ManualActivityRejected',
  deactivated: 'ManualActivityRejected-LocationDeactivated',
  alreadyCredited: 'AlreadyCredited',
}

/** The phone has asked which places are near. */
export interface EmployeeActivitySearch {
  EmployeeActivitySearchID: number
  DateAdded: string
  Provider: string
  /** Metres. */
  Accuracy: number
  Latitude: number
  Longitude: number
  Results: { id: number; name: string; address: string; city: string; state: string; zip: string; latitude: number; longitude: number }[]
}

export interface OrgLocation {
  name: string
  formatted_address: string
  geometry: { location: LatLng }
}

export interface Surroundings {
  employeeActivitySearches: EmployeeActivitySearch[]
  orgLocations: OrgLocation[]
}

export type ManualActivityRow = MemberRow & Partial<Record<'EmployeeName' | 'EmployerName' | 'Status' | 'AssignedTo' | 'WorkedBy', string>>

declare module './endpoints' {
  interface Endpoints {
    'CRUD\\ManualActivities': CrudEndpoint<ManualActivityRow>
    'Workstation\\GetManualActivity': GetEndpoint<ManualActivity>
    'Workstation\\ManualActivitySurroundings': { params: RecordKey; payload: Surroundings }
    'Workstation\\AcceptManualActivity': AcceptEndpoint<ManualActivity, { ActivityWhitelistID: number }>
    /** "AlreadyCredited" names the activity that credits it, which isn't rejected itself. */
    'Workstation\\RejectManualActivity': RejectEndpoint<ManualActivity, { EmployeeActivityID?: number }>
    'Workstation\\UnworkManualActivity': UnworkEndpoint<ManualActivity>
    'Workstation\\AssignManualActivity': AssignEndpoint<ManualActivity>
  }
}
