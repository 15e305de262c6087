import type { ExternalLink } from './Menu'

/** One condition on one column; the comparisons are those of the grid's column filters. */
export interface FilterCondition {
  type?: string
  value?: unknown
  /** The upper end of a range. */
  valueTo?: unknown
  /** "YYYY-MM-DD HH:mm:ss", or a whole day "YYYY-MM-DD" with the comparison "startsWith". */
  dateFrom?: string
  dateTo?: string
}

export interface ColumnConditions {
  values: FilterCondition[]
  /** How several conditions of one column go together. */
  operator?: 'AND' | 'OR'
}

/** A filter that a screen pins on a grid. */
export interface ForcedFilter {
  property: string
  value: unknown
  type: string
}

/** The conditions by column, and those that the screen pins. */
export interface RowsFilter {
  forcedFilters?: ForcedFilter[]
  [column: string]: ColumnConditions | ForcedFilter[] | undefined
}

export interface RowGroupColumn {
  id: string
  displayName: string
  field?: string
  aggFunc?: string
}

/** A block of rows, or of the rows in one group. A screen's own parameters travel beside these. */
export interface RowsRequest {
  offset: number
  /** Up to 1,000. The reply has as many, as far as there are: rows that it left out would stay blank. */
  limit: number
  sort?: { property: string; direction: 'asc' | 'desc' }[]
  rowGroups: RowGroupColumn[]
  /** The keys of the group whose rows are asked, outermost first. */
  groupKeys: string[]
  filter?: RowsFilter
  search?: { columns: (string | null)[]; text: string }
  [parameter: string]: unknown
}

export interface RowsPage<Row> {
  data: Row[]
  /** How many rows the whole result has, after filters and search. */
  total: number
}

export interface RowWrite<Row> {
  action: 'create' | 'edit' | 'delete'
  body: Row
  /** The cells of an edited row that somebody has changed. The others only show what was stored when it was read. */
  edited?: string[]
}

/** A table of the server: one endpoint reads its rows and writes them. */
export interface CrudEndpoint<Row> {
  params: RowsRequest | RowWrite<Row>
  payload: RowsPage<Row> | { data: Row }
}

/** Editors give texts, also for numbers and flags; the saved row has them right. */
export interface ExternalLinkRow extends ExternalLink {
  ExternalLinkID: number | null
  InWebapp: boolean
  InMobileapp: boolean
  SortOrder: number
  PartnerID: number | null
  EmployerID: number | null
  FeatureSetID: number | null
  DateAdded: string
  DateModified: string
}

/** What a member did in the app or the console, and from which device. */
export interface EmployeeWebEvent {
  EmployeeWebEventID: number
  EmployeeID: number
  EventType: string
  EmployeeMobileDeviceID: number | null
  EmployeeWebDeviceID: number | null
  DateModified: string
  DateAdded: string
}

declare module './endpoints' {
  interface Endpoints {
    'CRUD\\ExternalLinks': CrudEndpoint<ExternalLinkRow>
    'CRUD\\EmployeeWebEvents': CrudEndpoint<EmployeeWebEvent>
    /** Suggestions for the page of samples. */
    'Samples\\FindPeople': { params: { searchText: string }; payload: { EmployeeID: number; FullName?: string }[] }
  }
}
