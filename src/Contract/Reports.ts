import type { CrudEndpoint } from './Crud'

/** What a report is asked for. Empty texts and lists stand for all. */
export interface ReportFilter {
  /** The first and the last day, as "YYYY-MM-DD". */
  start: string
  end: string
  featureSetID: string
  companyID: string
  selectedTags?: string[]
  selectedActivityTypeIDs?: number[]
}

export interface ReportSeries {
  name: string
  /** One value for each category. */
  data: (number | null)[]
  /** Names what the values count where a chart has several units. Each unit has its own stack, total and axis. */
  unit?: string
  /** How a value is written, as in "${value}". */
  format?: string
}

export interface ReportChartData {
  Categories: string[]
  Series: ReportSeries[]
}

/** A chart as mere data; how it is drawn is the app's business. */
export interface PlainChart {
  /** Columns, bars and pies count one series. */
  kind: 'column' | 'bar' | 'pie' | 'line' | 'stacked'
  title?: string
  categories: string[]
  series: ReportSeries[]
  /** Stands behind each value, as "%" does. */
  suffix?: string
}

/** The length of a chart's periods, by the pattern of their labels: a year, a month, a week from Sunday on, a day. */
export type PeriodPattern = '%Y' | '%Y-%m' | '%Y-%U' | '%Y-%m-%d'

/** An activity has the first of these whose flag it carries. */
export const recordingMechanisms = [
  { name: 'Self-Reported', flag: 'IsSelfReported' },
  { name: 'Peer-Reported', flag: 'IsPeerReported' },
  { name: 'Admin-Reported', flag: 'IsAdminReported' },
  { name: 'Kestrova Admin-Reported', flag: 'IsKestrovaAdminReported' },
  { name: 'Device-Reported', flag: 'IsDeviceReported' },
  { name: 'Geo-Located', flag: 'IsGeoLocated' },
  { name: 'Doc-Uploaded', flag: 'IsDocUploaded' },
  { name: 'QR-Reported', flag: 'IsQRCoded' },
  { name: 'System-Reported', flag: 'IsSystemReported' },
  { name: 'Third-Party-Reported', flag: 'IsThirdPartyReported' },
  { name: 'API-Reported', flag: 'IsAPIReported' },
  { name: 'Other', flag: null },
] as const

export type RecordingMechanism = (typeof recordingMechanisms)[number]

export interface ActivitiesFilter extends ReportFilter {
  recordingMechanisms?: RecordingMechanism[]
}

/** The totals are written as people read them. What has no entries is left out. */
export interface ActivitiesReportData {
  totalCheckins: string
  averageSteps: string
  totalSteps: string
  /** Miles. */
  totalDistance: string
  ActivityCount?: ReportChartData
  StepCount?: ReportChartData
  topFacilities?: { Title: string; NumVisitors: number; NumVisits: number }[]
  /** By the name of the facility type. */
  topCategories?: Record<string, { Facilities: number; Visits: number }>
}

export interface ActivitiesReport {
  /** The figures describe too few members. Then only our staff get them, and the files. */
  hideDataHipaa: boolean
  totalCount: number
  totalCountRequired: number
  activityData?: ActivitiesReportData
  activityFileHistory: ActivityFileRow[]
}

/** A file that an organisation has sent. */
export interface SentFileRow {
  FileName: string
  DateAdded: string
  Uploader: string
  /** In words. */
  Status: string
  AdditionCount: number
  ErrorCount: number
}

export interface ActivityFileRow extends SentFileRow {
  ActivityType: string
}

/** How the files are read that an organisation sends by itself. */
export interface FilePref {
  EmployerID: number
  /** The names that it holds for, as in "steps-*.csv". */
  FileNamePattern: string
  Delimiter: string
  HasHeaderRow: boolean
  /** The column that names the member. */
  MemberColumn: string
  NotifyEmail: string
  IsActive: boolean
}

export interface ActivityFilePref extends FilePref {
  ActivityFilePrefID: number
}

/** The date that places a reward in a period. */
export type RewardDate = 'ActivityDate' | 'DateAdded' | 'PaymentDate'
export type RewardsBreakdown = 'ByActivityType' | 'ByGender' | 'ByRecordingMechanism' | 'ByPaymentMethod'

export interface RewardsFilter extends ReportFilter {
  groupBy: RewardDate
  xAxis: PeriodPattern
  /** Payments have "ByPaymentMethod" alone, and nothing else has it. */
  breakdownBy: RewardsBreakdown
}

export interface RewardsReport {
  /** Names each unit by itself, as in "$120.50 and 900 points". */
  total: string
  /** Earned and not yet paid, whatever the dates; only by the date paid. */
  unpaid?: string
  categories: string[]
  series: ReportSeries[]
  /** How the values of the first axis are written. */
  format: string
}

export interface ChallengeReportRow {
  Name: string
  Status: string
  StartDate: string
  /** The last day on which it runs. */
  LastDay?: string
  InviteeCount: number
  Competitors: number
  /** Percent of those invited. */
  Participation: number
  TeamCount: number
  Creator: string
}

export interface EventReportRow {
  Name: string
  Type: string
  Status: string
  FirstDate?: string
  LastDate?: string
  OccurrenceCount: number
  Registrants: number
  Reservations: number
  Location: string
}

declare module './endpoints' {
  interface Endpoints {
    'Reports\\GetActivities': { params: ActivitiesFilter; payload: ActivitiesReport }
    'Reports\\GetRewards': { params: RewardsFilter; payload: RewardsReport }
    'Reports\\GetChallenges': { params: object; payload: ChallengeReportRow[] }
    'Reports\\GetEvents': { params: object; payload: EventReportRow[] }
    /** For our own staff. */
    'CRUD\\ActivityFilePrefs': CrudEndpoint<ActivityFilePref>
    /** Made-up figures for the page of samples. */
    'Samples\\GetReport': { params: ReportFilter; payload: { days: { Day: string; Walks: number }[]; rewards: ReportChartData } }
  }
}
