/*
 * One map from endpoint name to column list drives both the column names at runtime and the types:
 * the row type and the endpoint declarations are derived from it, so a new table is entered there
 * once.
 */
import type { CrudEndpoint } from './Crud'

/**
 * Without `as const` here, spreading would widen the column names to `string`, and `MemberRow`
 * would accept any key.
 */
const stamps = ['DateModified', 'DateAdded'] as const
const source = ['ID', 'RemoteID', 'SourceActivityTypeID', 'SourceService', 'ServiceID', 'AppID', 'TrackerID'] as const

/** What staff read of a member, by table: what the sync engine holds, and what went to their queues. */
export const memberTables = {
  'CRUD\\TandrelRoutines': ['ID', 'AppID', 'ServiceID', 'Date', 'Distance', 'Calories', 'Steps', 'Duration', 'SourceService', ...stamps],
  'CRUD\\TandrelActivities': [
    ...source,
    'StartTime',
    'Offset',
    'ActivityTypeID',
    'Distance',
    'Calories',
    'Steps',
    'Duration',
    'ElevationChange',
    'DeviceRecorded',
    ...stamps,
  ],
  'CRUD\\TandrelSleeps': [...source, 'Date', 'StartTime', 'Offset', 'EndTime', 'Duration', 'DeviceRecorded', ...stamps],
  'CRUD\\ManualActivities': [
    'ManualActivityID',
    'Title',
    'Latitude',
    'Longitude',
    'ActivityDate',
    'TotalDuration',
    'IsCompleted',
    'IsDeleted',
    'Approved',
    'Notes',
    'WorkedByEmployeeID',
    'TimeTaken',
    ...stamps,
  ],
  'CRUD\\EmployeeDocEnvelopes': [
    'EmployeeDocEnvelopeID',
    'DateSubmitted',
    'IsSubmitted',
    'IsDeleted',
    'IsWorked',
    'WorkedByEmployeeID',
    ...stamps,
  ],
} as const

export type MemberTable = keyof typeof memberTables
/**
 * One shape for all the tables: every column is optional, and one table's column also type-checks
 * on another's row. No list has `EmployeeID`, so it is added here.
 */
export type MemberRow = Partial<Record<(typeof memberTables)[MemberTable][number] | 'EmployeeID', string | number | boolean | null>>

declare module './endpoints' {
  // Another declaration may narrow one of these keys, as `EnvelopeRow` does for the envelopes, but
  // its type must stay assignable to `CrudEndpoint<MemberRow>`.
  interface Endpoints extends Record<MemberTable, CrudEndpoint<MemberRow>> {
    /** Schedules an import for the member acted as. Days, or empty texts. */
    'Timeline\\AdminActivitySync': { params: { startDate: string; endDate: string }; payload: undefined }
  }
}
