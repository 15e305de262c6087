/** A benefit plan in its two forms: `Plan` as it is stored and edited, `BenefitDetails` as the server explains it to members. */
import type { AttestationQuestion } from './AddActivity'
import type { DocRequirementLists } from './DocRequirements'

/** The server's whole number, perhaps as text, or a letter and five characters for what an editor made. Compare with `sameID`. */
export type PlanObjectID = number | string

export const sameID = (one: PlanObjectID | null | undefined, other: PlanObjectID | null | undefined) =>
  String(one ?? '') === String(other ?? '')

/** A decimal number, perhaps as text. */
export type Amount = number | string
export type Flag = boolean | 0 | 1

/** A titled group of entries; both texts are markup. */
export interface Bunch {
  BunchID: PlanObjectID
  Title: string
  Description?: string | null
}

export interface RecordingMethods {
  AllowDeviceReportActivity?: Flag
  AllowGeoLocateActivity?: Flag
  AllowQRCodeActivity?: Flag
  AllowSelfReportedActivity?: Flag
  AllowPeerReportedActivity?: Flag
  AllowDocUploadActivity?: Flag
  AllowAdminReportedActivity?: Flag
  AllowSystemReportedActivity?: Flag
  AllowThirdPartyReportedActivity?: Flag
}

/** One activity type inside one plan: what both forms say of it. */
export interface PlanEntry extends RecordingMethods, DocRequirementLists {
  PlanActivityTypeID: PlanObjectID
  PlanID?: PlanObjectID
  ActivityTypeID: number
  BunchID?: PlanObjectID | null
  SortOrder?: number
  /** Removed from a challenge's plan. */
  isDeleted?: boolean
  HideFromEmployee?: Flag
  /** Markup. */
  DisplayNoteTop?: string | null
  DisplayNoteBottom?: string | null
  /** The shortest stay at a place that counts. */
  MinimumSeconds?: number | null
  RequireApproval?: Flag
}

/** One rule of a plan. Entries that share it hold the same record, or copies with the same id. */
export interface Condition {
  ConditionID: PlanObjectID
  /** A value of the constants' `ConditionOperator`. */
  ConditionOperatorID: number
  Value: Amount
  SecondaryValue?: Amount | null
  Timespan?: string | null
  ReferenceDate?: string | null
  HideFromEmployee?: Flag
  /** A maximum with a title is not listed in the plan. */
  BenefitTitle?: string | null
}

export interface ConditionGrouping {
  ConditionGroupingID: PlanObjectID
  PlanActivityTypeID: PlanObjectID
  ConditionID: PlanObjectID
  Condition: Condition
}

export interface StoredIPAT extends PlanEntry {
  /** The unit counted. */
  BaseUnitID: number
  HideFromAddActivity?: Flag
  ApprovalGroupID?: number | null
  ApprovalGroupParentRecursiveLimit?: number | null
  ApprovalCriteriaHTML?: string | null
  AttestationQuestions?: AttestationQuestion[]
  ConditionGroupings?: ConditionGrouping[]
  /** The editor shows its questions in place of its settings. */
  editAttestation?: boolean
}

export const conditionsOf = (entry: StoredIPAT) => (entry.ConditionGroupings ?? []).map((grouping) => grouping.Condition)

export interface Plan {
  PlanID: PlanObjectID
  /** The unit in which it pays. */
  BaseUnitID: number
  DollarConversionFactor?: number | null
  LongestTimespanName?: string | null
  AllowHomeGyms?: 0 | 1 | '' | null
  Bunches?: Bunch[]
  IPATs?: StoredIPAT[]
}

/** A plan's entries as they are listed. */
export const inOrder = <Entry extends StoredIPAT>({ IPATs = [] }: { IPATs?: Entry[] }) =>
  IPATs.filter((each) => !each.isDeleted).sort((one, other) => (one.SortOrder ?? 0) - (other.SortOrder ?? 0))

/** An operator in the table of the plan's editor. */
export interface ConditionOperatorInfo {
  ConditionOperatorID: number
  Name: string
  ImageUrl: string
  SortOrder: number
  /** It decides what an activity earns, or it caps or restricts that. */
  IsEarning?: Flag
  IsLimit?: Flag
  CanHaveSecondaryValue?: Flag
  CanHaveTimespan?: Flag
  CanHaveReferenceDate?: Flag
}

/** A place, a chain or a category of places. */
export interface GreylistEntry {
  Text: string
  Details?: string | null
  Allowed?: Flag
}

export interface Greylists {
  GreylistCategories?: GreylistEntry[]
  GreylistGroups?: GreylistEntry[]
  GreylistLocations?: GreylistEntry[]
  GreylistLocationsQR?: GreylistEntry[]
  GreylistCategoriesOnlyAllow?: GreylistEntry[]
  GreylistGroupsOnlyAllow?: GreylistEntry[]
  GreylistLocationsOnlyAllow?: GreylistEntry[]
}

/** What an entry earns, as the server works it out from its conditions. */
export interface EarningFigures {
  /** For each unit, each recording, each step. */
  BenefitPerActivity?: Amount | null
  BenefitFixedEarning?: Amount | null
  BenefitStepEarning?: Amount | null
  /** 0.05 for 5% of a purchase. */
  BenefitPercentageEarning?: Amount | null
  BenefitThreshold?: Amount | null
  BenefitThresholdTimespan?: string | null
  MaxBenefitRecordings?: Amount | null
  MaxBenefitRecordingsTimespan?: string | null
  MinBenefitRecordings?: Amount | null
  MinBenefitRecordingsTimespan?: string | null
  EarningTimespan?: string | null
  /** The number of units that one earning pays for. */
  SecondaryValue?: Amount | null
  /** The count asked for, where the entry is a requirement. */
  RequirementValue?: Amount | null
}

/** A condition as one of its entries sees it. */
export interface ExplainedGrouping extends Pick<Condition, 'ConditionID' | 'ConditionOperatorID' | 'Value' | 'Timespan'> {
  PlanActivityTypeID?: PlanObjectID
  DeadlineFormatted?: string | null
}

export interface ExplainedIPAT extends PlanEntry, EarningFigures, Greylists {
  Type: string
  ImageUrl: string
  ActivityType?: { RecordAction?: string }
  UnitSingular?: string | null
  UnitPlural?: string | null
  /** The document that a member uploads. */
  DocName?: string | null
  /** The place or kind that a requirement names, such as "gym". */
  DocRequirementName?: string | null
  Bunch?: Bunch | null
  /** Who approves: "approved" by one's "manager". */
  EmployerGroup?: { ApprovalVerbPast: string; ParentNoun: string } | null
  ConditionGroupings?: ExplainedGrouping[]

  /** Set by `setupIPATBunches`. */
  requiresBunchHeader?: boolean
  firstUnbunched?: boolean
  lastBenefitLine?: boolean
}

export interface ExplainedCondition extends Condition {
  PlanActivityTypeIDs?: PlanObjectID[]
  /** In a challenge's plan each carries the entry itself. */
  ConditionGroupings?: { PlanActivityTypeID: PlanObjectID; ipat?: ExplainedIPAT }[]
}

export interface BenefitDetails {
  /** Such as "point"; empty for money. */
  Unit?: string | null
  /** The pattern of an amount, such as "$%s". */
  ShortFormat: string
  EarningsPlanActivityTypes?: ExplainedIPAT[]
  /** What requirements name: the activities to complete, and those that they unlock. */
  RequirementsPlanActivityTypes?: ExplainedIPAT[]
  EarningsConditions?: ExplainedCondition[]
  RequirementConditions?: ExplainedCondition[]
  MaxConditions?: ExplainedCondition[]
  RecordingConditions?: ExplainedCondition[]
  /** The "Plan" "year" restarts on the reference date. */
  LongestTimespanName?: string | null
  MaxBenefitTimespan?: string | null
  LongestTimespanReferenceDate?: string | null
  /** Set by the viewer: residential fitness facilities count for this member. */
  showHomeGymNote?: boolean
}
