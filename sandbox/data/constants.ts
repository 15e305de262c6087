/*
 * Holds the fixed values that the rest of the program looks up by name: ids, accepted file types,
 * colours, labels and lists of choices. The small lists and the operator numbers come first
 * because the one exported object is put together from them, some in several places. Nothing is
 * computed later, so an entry changed here changes wherever it is read.
 */
import type { Constants } from '#contract/Constants'
import { recordingLabels } from '#contract/PlanEditor'

/**
 * The order counts: documents accept only the first three, PNG, JPEG and GIF, through the `slice`
 * below. A new type put among these would push one of them out there, while one added at the end
 * reaches only the lists of images.
 */
const images = ['image/png', 'image/jpeg', 'image/gif', 'image/svg+xml', 'image/webp']
const wordDocuments = ['application/msword', 'application/vnd.openxmlformats-officedocument.wordprocessingml.document']
/**
 * Named like the property, so that the sections below can use the shorthand. They all hold this
 * same array, as `Organization` does under another name, so changing it in place through one
 * section would change it for the others.
 */
const AcceptableMimeTypes = images
/**
 * The numbers must differ from each other, as they are the ids by which the operators are told
 * apart. Their order here has no bearing on how editors list them; that follows from the
 * descriptions in `conditionOperators.ts`, which look up each id by its key.
 */
const operators = {
  MaxValue: 1,
  MaxValueProRatedDailyByEmployeeStart: 2,
  MaxValueProRatedMonthlyByEmployeeStart: 3,
  MaxValueFamily: 4,
  MaxValueFamilyProRatedDailyByEmployeeStart: 5,
  MaxValueFamilyProRatedMonthlyByEmployeeStart: 6,
  Requirement: 7,
  RequirementAtFacility: 8,
  RequirementAtPaidFacility: 9,
  RequirementDuringFacilityActivityDuration: 10,
  Threshold: 11,
  StepEarningOverTime: 12,
  MaxRecordings: 13,
  MinRecordings: 14,
  GracePeriodDays: 15,
  NoEarningsDays: 16,
  LinearEarning: 17,
  FixedEarning: 18,
  PercentageEarning: 19,
}

/**
 * `AllMaxValues` repeats by hand the ids of the six operators whose names begin with `MaxValue`,
 * so a renumbering or a seventh one has to be entered there too.
 */
export const constants: Constants = {
  ActivityType: { AcceptableMimeTypes, FitnessFacilities: 1 },
  BiometricLabel: { SeverityToColorMap: { normal: '#47780f', elevated: '#8a5a00', high: '#b3261e' } },
  Challenge: { TypeChallenge: 'challenge', TypeGoal: 'goal', TypeRequirement: 'requirement' },
  ChallengeTemplate: { AcceptableMimeTypes },
  ConditionOperator: { ...operators, AllMaxValues: [1, 2, 3, 4, 5, 6] },
  DisbursementType: { CatalogAPI: 1, EFT: 2 },
  DiscountAffiliate: { AcceptableMimeTypes },
  DiscountLocation: { MaxSearchDistance: 50 },
  EmployeeBiometric: {
    SourceObjects: { form: { value: 'Biometric form' }, self: { value: 'Self-reported' }, device: { value: 'Device' } },
  },
  EmployeeDoc: { AcceptableDocTypes: ['application/pdf', ...wordDocuments, ...images.slice(0, 3)] },
  FulfillmentType: { ACH: 1, CharitableDonation: 2, RewardMall: 3 },
  HealthTag: {
    PrimaryPillars: ['Physical', 'Nutritional', 'Emotional', 'Social', 'Financial'],
    ValueRankToColorMap: { '1': '#b3261e', '2': '#8a5a00', '3': '#12689a', '4': '#47780f' },
  },
  ImplementationTask: { AutoCompleteGoLive: 'go-live' },
  Integration: { AcceptableMimeTypes },
  IPAT: {
    ActTypeAllowTypesMapping: {
      CanSelfReportActivity: 'AllowSelfReportedActivity',
      CanPeerReportActivity: 'AllowPeerReportedActivity',
      CanAdminReportActivity: 'AllowAdminReportedActivity',
      CanDeviceReportActivity: 'AllowDeviceReportActivity',
      CanGeoLocateActivity: 'AllowGeoLocateActivity',
      CanQRCodeActivity: 'AllowQRCodeActivity',
      CanDocUploadActivity: 'AllowDocUploadActivity',
      CanSystemReportActivity: 'AllowSystemReportedActivity',
      CanThirdPartyReportActivity: 'AllowThirdPartyReportedActivity',
    },
    AllowTypesDescriptions: recordingLabels,
  },
  LearnContent: { PERCENTILE_99_READING_WPM: 600 },
  Organization: { AcceptableImageTypes: images },
  OrganizationStatus: { Active: 'Active', Inactive: 'Inactive' },
  Schedules: ['manual', 'none', 'daily', 'weekly', 'biweekly', 'quadweekly', 'monthly', 'quarterly', 'yearly'],
  Survey: { TypeSurvey: 'survey', TypeMyHealth: 'myhealth', PrivacyTypes: ['Anonymous', 'Confidential', 'Identified'] },
  SurveyQuestion: {
    SubTypeOptions: {
      agreement: ['Strongly disagree', 'Disagree', 'Neutral', 'Agree', 'Strongly agree'],
      frequency: ['Never', 'Rarely', 'Sometimes', 'Often', 'Always'],
      satisfaction: ['Very dissatisfied', 'Dissatisfied', 'Neutral', 'Satisfied', 'Very satisfied'],
    },
  },
  SurveyQuestionTypes: [],
  TandrelService: { AcceptableMimeTypes },
  Timespans: [
    'year',
    '6 months',
    'quarter',
    'frontloaded quarter',
    '1st quarter',
    '2nd quarter',
    '3rd quarter',
    '4th quarter',
    'month',
    'week',
    'day',
  ],
  WishlistItem: { Statuses: ['proposed', 'accepted', 'in progress', 'completed', 'rejected'] },
}
