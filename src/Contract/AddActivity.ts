import type { Question, SurveyAnswers } from './Surveys'
import type { DocRequirementLists } from './DocRequirements'
import type { Flag, PlanObjectID } from './Plan'

/** The ways in which an activity type may be recorded. */
export type RecordingFlag =
  `Can${'DeviceReport' | 'DocUpload' | 'SystemReport' | 'SelfReport' | 'PeerReport' | 'AdminReport' | 'GeoLocate' | 'QRCode' | 'ThirdPartyReport'}Activity`

/** An activity type of the organisation. Each role names the unit that plays it; a maximum counts in that unit. */
export interface ActivityType extends Partial<Record<RecordingFlag, boolean>> {
  ActivityTypeID: number
  Type: string
  ImageUrl: string
  /** Seconds. */
  ForcedDuration?: number | null
  AttendanceUnitID?: number | null
  ActionUnitID?: number | null
  CountUnitID?: number | null
  DistanceUnitID?: number | null
  DurationUnitID?: number | null
  CalorieUnitID?: number | null
  /** 0 or nothing: no maximum. */
  CountUnitMax?: number | null
  DistanceUnitMax?: number | null
  DurationUnitMax?: number | null
  CalorieUnitMax?: number | null
  /** What its document is called: to members, and where a plan's requirement names it. The server spells the second so. */
  DocName?: string | null
  DocReequirementName?: string | null
  /** For the staff who review its documents. */
  WorkerDocHelp?: string | null
  /** Stands before its name: "go" Walking. */
  RecordAction?: string | null
}

export type ActivityField = 'TotalDuration' | 'TotalDistance' | 'TotalSteps' | 'TotalCalories'

export interface BaseUnit {
  BaseUnitID: number
  UnitSingular: string
  UnitPlural: string
  /** "%s" or "%1$d" stands for the amount, "%2$s" for the unit's name. */
  Format: string
  /** The kind of quantity; units without one count an attendance or an action. */
  Dimension: string | null
  /** Units of one measure convert into each other by the ratio of their factors. */
  BaseMeasure: string | null
  ActivityField: ActivityField | null
  ConversionFactor: number
}

/** An activity type that the member may report now, under one entry of the plan or of a former one. */
export interface IPAT extends DocRequirementLists {
  ActivityTypeID: number
  /** The plan's entry, by which the questions of its attestation are found. */
  PlanActivityTypeID: number
  /** The unit in which it is reported. */
  BaseUnitID: number
  Type: string
  ImageUrl: string
  /** A connected app or device is sending this activity now. */
  AutoSyncing?: boolean
  /** The document that an upload asks for. */
  DocName?: string | null
  /** The shortest check-in that counts. */
  MinimumSeconds?: number
  /** Of a former plan's entry, the last day on which it held: what was done by then can still be handed in. */
  LastDay?: string
  AllowDeviceReportActivity?: boolean
  AllowGeoLocateActivity?: boolean
  AllowQRCodeActivity?: boolean
  AllowDocUploadActivity?: boolean
  AllowSelfReportedActivity?: boolean
  AllowAdminReportedActivity?: boolean
  HideFromAddActivity?: boolean
  HideFromEmployee?: boolean
  /** Read of a former plan's entry alone: under its `PlanActivityTypeID` stand those that today's plan asks. */
  AttestationQuestions?: AttestationQuestion[]
}

/** A question that a report of a plan entry must answer. The form adds how far the member has come with it. */
export interface AttestationQuestion {
  /** 0 until it is saved. */
  AttestationQuestionID: number
  IPATID?: PlanObjectID
  SurveyQuestionID?: number | null
  /** Staff overwrite another question by giving this one its `SurveyQuestionID`. */
  SurveyQuestion: Question & { SurveyQuestionID?: number | string | null; IsDeleted?: boolean; editQuestion?: boolean }
  IsDeleted?: Flag
  /** Open in the plan's editor. */
  editAttestationQuestion?: boolean
  answered?: boolean
  /** Nothing where no answer is wrong. */
  answerCorrect?: boolean
}

export interface AttestationForm {
  questions: AttestationQuestion[]
  /** The answers by AttestationQuestionID. */
  model: SurveyAnswers
  answerCount?: number
  surveyLength?: number
}

export interface Signature {
  /** An SVG drawing. */
  data?: string
}

/** One reported value. */
export interface ActivityProperty {
  BaseUnitID: number
  Value: number
  /** The place, where the member attended one. */
  Title: string | null
}

/** A place that the programme knows. */
export interface ActivityWhitelist {
  ActivityWhitelistID: number
  Title?: string
  Address?: string
  City?: string
  State?: string
  ZipCode?: string
  Latitude: number
  Longitude: number
  /** "POLYGON((" and the corners of its ground. */
  TextBoundingBox?: string
}

/** A recorded activity. */
export interface EmpActivity {
  EmployeeActivityID: number
  ActivityTypeID: number
  /** The place where it was, or its type and amounts: "Walking, 2.5 miles". */
  Title: string
  ActivityDate: string
  DateAdded: string
  /** A timed check-in has ended. */
  IsCompleted: boolean
  /** A check-in by place. */
  IsGeoLocated: boolean
  /** A check-in by code. */
  IsQRCoded: boolean
  /** The code that was scanned, and whether it asks for no stay. */
  AppQRCodeID?: number
  ForceZeroMinimumSeconds?: boolean
  /** Reported by hand, and still to be reviewed. */
  IsManualActivity: boolean
  /** Seconds. */
  TotalDuration: number
  BenefitAmount: number
  FormattedCurrentAmountWithUnits?: string
  ActivityWhitelist?: ActivityWhitelist
}

export interface ReportActivityParams {
  activityTypeID: number | string
  /** A moment; of biometrics it is a day. */
  whenOccur: string
  properties: ActivityProperty[]
  reportingType: 'SelfReported' | 'AdminReported' | 'KestrovaAdminReported'
  /** For whom, when not for the member. */
  empIDs?: number[]
  attestationForm?: AttestationForm
  signatureObj?: Signature
}

/** Which entries allow a report; one by staff needs no leave. */
const leaveFor = {
  SelfReported: 'AllowSelfReportedActivity',
  AdminReported: 'AllowAdminReportedActivity',
  KestrovaAdminReported: undefined,
  Document: 'AllowDocUploadActivity',
} as const

/** Stands for the last day of today's plan. */
const noEnd = '9999-12-31'

/**
 * Of an activity's entries those by which it is handed in: a former plan's for a day on which that held, else those of the latest
 * plan that allows this way.
 */
export function entriesFor<Entry extends IPAT>(way: keyof typeof leaveFor, entries: Entry[], day = '') {
  const leave = leaveFor[way]
  const endsOf = (some: Entry[]) => some.map(({ LastDay = noEnd }) => LastDay).sort()
  const held = day && endsOf(entries).find((end) => end !== noEnd && day <= end)
  const end = held || (endsOf(entries.filter((each) => !leave || each[leave])).at(-1) ?? endsOf(entries).at(-1))
  return entries.filter(({ LastDay = noEnd }) => LastDay === end)
}

/** Where a check-in by place stands. */
export interface GeoActivityUpdate {
  employeeActivityID: number
  /** Seconds. */
  duration: number
  /** "1": it has ended. */
  completed: '0' | '1'
  /** "1": the member ended it. */
  doneclicked: '0' | '1'
  latitude?: number
  longitude?: number
  status?: 'inarea' | 'outofbounds'
}

/** What a member may report now. */
export interface AvailableActivities {
  ipats?: IPAT[]
  /** By PlanActivityTypeID: an entry without any questions needs no attestation. */
  attestationQuestions?: Record<string, AttestationQuestion[]>
}

declare module './endpoints' {
  interface Endpoints {
    /**
     * Also what the member's running challenges and goals count and the plan doesn't ask for, until their results are final.
     * It earns points there alone. A report may lack it: the challenge may have begun or ended since the form was opened.
     * The entries of former plans come last.
     */
    'AddActivity\\AvailableActivityTypes': { params: object; payload: AvailableActivities }
    /** The places that a member may have attended. */
    'AddActivity\\GetReportAttendance': { params: { activityTypeID: number }; payload: { Titles: string[] } }
    'AddActivity\\AddReportActivity': { params: ReportActivityParams; payload: EmpActivity }
    'AddActivity\\GetPastAdminReported': {
      params: { activityTypeID: number | undefined; realInd?: boolean }
      payload: { FullName: string; ActivityDate: string; DateAdded: string }[]
    }
    /** Checks in at the facility whose code was scanned. */
    'AddActivity\\AddQRActivity': { params: { code: string; activityTypeID: number | undefined }; payload: EmpActivity }
    /** Ends it: with the facility's code again, or with "timedOutNoCredit" when there was no second scan. */
    'AddActivity\\QRActivityDone': { params: { duration: number; code: string; employeeActivityID: number }; payload: EmpActivity }
    'AddActivity\\UpdateGeoActivity': { params: GeoActivityUpdate; payload: EmpActivity }
    'AddActivity\\GetCheckin': { params: { employeeActivityID: number | string }; payload: EmpActivity | null }
    /** The challenges for which an activity earned points. */
    'AddActivity\\ChallengesForActivity': { params: { activityID: number }; payload: { Name: string }[] }
  }
}
