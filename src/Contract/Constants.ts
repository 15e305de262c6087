/*
 * Gives shapes to the settings that screens compare with, but holds no values: it is all types, so
 * nothing of it remains at run time. Where an entry is keyed by a union, such as the condition
 * operators or the recording flags, the compiler demands a value for each name, so a name added to
 * the union is required in the record too.
 */
import type { RecordingFlag } from './AddActivity'
import type { RecordingMethods } from './Plan'
import type { QuestionType } from './Surveys'

/** Operators of a plan's conditions. */
export type ConditionOperatorName =
  | 'MaxValue'
  | 'MaxValueProRatedDailyByEmployeeStart'
  | 'MaxValueProRatedMonthlyByEmployeeStart'
  | 'MaxValueFamily'
  | 'MaxValueFamilyProRatedDailyByEmployeeStart'
  | 'MaxValueFamilyProRatedMonthlyByEmployeeStart'
  | 'Requirement'
  | 'RequirementAtFacility'
  | 'RequirementAtPaidFacility'
  | 'RequirementDuringFacilityActivityDuration'
  | 'Threshold'
  | 'LinearEarning'
  | 'FixedEarning'
  | 'PercentageEarning'
  | 'StepEarningOverTime'
  | 'MaxRecordings'
  | 'MinRecordings'
  | 'GracePeriodDays'
  | 'NoEarningsDays'

interface Images {
  /** MIME types. */
  AcceptableMimeTypes: string[]
}

/** The server's own enumerations and settings. Screens compare with these, never with fixed numbers. */
export interface Constants {
  ActivityType: Images & { FitnessFacilities: number }
  BiometricLabel: { SeverityToColorMap: Record<string, string> }
  Challenge: { TypeChallenge: string; TypeGoal: string; TypeRequirement: string }
  ChallengeTemplate: Images
  /**
   * `AllMaxValues` is a list among plain numbers, so code that walks over the values of this
   * object meets an array too.
   */
  ConditionOperator: Record<ConditionOperatorName, number> & { AllMaxValues: number[] }
  DisbursementType: { CatalogAPI: number; EFT: number }
  DiscountAffiliate: Images
  /** Statute miles. */
  DiscountLocation: { MaxSearchDistance: number }
  /**
   * Each source is wrapped in an object: compare with its `value`, not with the entry.
   */
  EmployeeBiometric: { SourceObjects: Record<string, { value: string }> }
  EmployeeDoc: { AcceptableDocTypes: string[] }
  FulfillmentType: { ACH: number; CharitableDonation: number; RewardMall: number }
  HealthTag: { PrimaryPillars: string[]; ValueRankToColorMap: Record<string, string> }
  ImplementationTask: { AutoCompleteGoLive: string }
  Integration: Images
  /**
   * Meant for two lookups in a row: a recording flag gives the name of a method, and that name
   * gives its description.
   */
  IPAT: {
    /** What an activity type can, and the method that this lets a plan allow. */
    ActTypeAllowTypesMapping: Record<RecordingFlag, keyof RecordingMethods>
    AllowTypesDescriptions: Record<keyof RecordingMethods, string>
  }
  /** Words per minute. */
  LearnContent: Images & { PERCENTILE_99_READING_WPM: number }
  /**
   * Not `Images`: the list has a key of its own here, so code that reads `AcceptableMimeTypes`
   * finds nothing.
   */
  Organization: { AcceptableImageTypes: string[] }
  OrganizationStatus: { Active: string; Inactive: string }
  Schedules: string[]
  Survey: { TypeSurvey: string; TypeMyHealth: string; PrivacyTypes: string[] }
  /** The labels of each five-point scale. */
  SurveyQuestion: { SubTypeOptions: Record<string, string[]> }
  SurveyQuestionTypes: { name: string; value: QuestionType }[]
  TandrelService: Images
  Timespans: string[]
  WishlistItem: { Statuses: string[] }
}
