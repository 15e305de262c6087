/** An activity type of the organisation. Each role names the unit that plays it; a maximum counts in that unit. */
export interface ActivityType {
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

/** An activity type that the member may report now, under one entry of the plan. */
export interface IPAT {
  ActivityTypeID: number
  PlanActivityTypeID: number
  BaseUnitID: number
  Type: string
  ImageUrl: string
  AutoSyncing?: boolean
  DocName?: string
  MinimumSeconds?: number
  AllowDeviceReportActivity?: boolean
  AllowGeoLocateActivity?: boolean
  AllowQRCodeActivity?: boolean
  AllowDocUploadActivity?: boolean
  AllowSelfReportedActivity?: boolean
  AllowAdminReportedActivity?: boolean
  HideFromAddActivity?: boolean
  HideFromEmployee?: boolean
}

export interface AddActivityEndpoints {
  'AddActivity\\AvailableActivityTypes': {
    params: object
    /** The questions by the plan entry whose report must answer them. */
    payload: { ipats?: IPAT[]; attestationQuestions?: Record<string, unknown[]> }
  }
}
