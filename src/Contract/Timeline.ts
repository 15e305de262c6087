import type { EmpActivity } from './AddActivity'
import type { SurveyAnswerRow } from './Surveys'

/** A recorded activity as the history lists it. */
export interface HistoryActivity extends Pick<
  EmpActivity,
  'EmployeeActivityID' | 'ActivityDate' | 'Title' | 'IsGeoLocated' | 'ActivityWhitelist'
> {
  ActivityTypeName: string
  ActivityTypeImageUrl: string
  /** Set for a check-in at a place that the member typed in. */
  ManualActivityID?: number
  RecordingsNote?: string
  RequirementNotInActivityNote?: string
  RequirementsNote?: string
  EmployeeActivityLocations?: { Latitude: number; Longitude: number; Accuracy: number }[]
}

export interface EmployeeActivityPayment {
  EmployeeActivityPaymentID: number
  Amount: number
  FormattedAmount: string
  FulfillmentTypeName: string
  PaymentDate: string
  SettlementDate: string
  DateSettledAccurate: boolean
  DateAdded: string
}

/** All that the server tells of one activity. */
export interface EmpActivityDetails extends EmpActivity, HistoryActivity {
  TotalSteps?: number
  TotalMiles?: number
  TotalCalories?: number
  /** The apps and devices that recorded it, and the services through which it came. */
  Sources?: string[]
  Channels?: string[]
  SourcesSteps?: string[]
  SourcesDistance?: string[]
  SourcesDuration?: string[]
  SourcesCalories?: string[]
  ChannelsSteps?: string[]
  ChannelsDistance?: string[]
  ChannelsDuration?: string[]
  ChannelsCalories?: string[]
  IsSelfReported?: boolean
  IsPeerReported?: boolean
  IsAdminReported?: boolean
  IsKestrovaAdminReported?: boolean
  IsDeviceReported?: boolean
  IsDocUploaded?: boolean
  IsThirdPartyReported?: boolean
  IsSystemReported?: boolean
  IsAPIReported?: boolean
  ThirdPartyName?: string
  ManualActivity?: { Title: string; WorkedByEmployeeID?: number }
  ActivityWhitelistID?: number
  AdminReportedID?: number
  ActivityFileID?: number
  ActivityGroupID?: number
  EmployeeDocAnswerGroupID?: number
  EmployeeDocAnswerGroup?: {
    AnsweredByEmployeeID?: number
    EmployeeDocEnvelopeID: number
    EmployeeDocEnvelope: { EmployeeDocs: { CloudPath: string }[] }
  }
  DidIncompleteNotify?: boolean
  /** The reward before limits and locks. */
  ActivityValue?: number
  FormattedActivityValue?: string
  /** Empty when the activity falls under no reward rule. */
  FormattedBenefitAmount?: string
  HasEarningCondition?: boolean
  HasRequirementCondition?: boolean
  NoEarningsNote?: string
  GracePeriodNote?: string
  MinimumSecondsNote?: string
  RequirementInActivityNote?: string
  ThresholdNote?: string
  MaxValueNote?: string
  /** The value as first reported. */
  OriginalCount?: number
  OriginalBaseUnitID?: number
  DateModified?: string
  EmployeeActivityPayments?: EmployeeActivityPayment[]
  AttestationItemSubmissions?: SurveyAnswerRow[]
  /** An SVG drawing. */
  AttestationSignature?: string
  /** The member may delete it. */
  Deletable?: boolean
  Unpaid?: boolean
  DoNotPayout?: boolean
}

declare module './endpoints' {
  interface Endpoints {
    /** Oldest first. */
    'Timeline\\GetEmpActivityHistoryAll': { params: { limitActivityList?: number }; payload: HistoryActivity[] }
    'Timeline\\GetEmpActivityHistoryDetails': { params: { empActivityID: number }; payload: EmpActivityDetails }
    'Timeline\\DeleteEmpActivity': { params: { empActivityID: number }; payload: undefined }
    /** For our own staff. */
    'Timeline\\DeleteEmpActivityAdmin': { params: { empActivityID: number }; payload: undefined }
    /** Deletes what a device reported so that the device may report it again; for our own staff. */
    'Timeline\\PurgeEmpActivity': { params: { empActivityID: number }; payload: undefined }
  }
}
