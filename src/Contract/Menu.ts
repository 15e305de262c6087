import type { ActivityType, BaseUnit } from './AddActivity'
import type { BrandRecord } from './Branding'
import type { Constants } from './Constants'
import type { EventType } from './Events'
import type { CapabilityKind } from './Integrations'
import type { BenefitDetails } from './Plan'
import type { StateName } from './states'
import type { SurveyType } from './Surveys'
import type { WishlistType } from './Wishlist'

/** A member's programme: what the organisation offers the group of people the member belongs to. */
export interface FeatureSet {
  FeatureSetID: number
  Name: string
  IsArchived?: boolean
  /** The organisation's words for one member and for several. */
  IndNameSingle?: string
  IndNamePlural?: string
  AllowBenefit?: boolean
  AllowBiometrics?: boolean
  AllowChallenges?: boolean
  AllowDevices?: boolean
  AllowDiscounts?: boolean
  AllowEvents?: boolean
  AllowGoals?: boolean
  AllowHealthcard?: boolean
  AllowLearn?: boolean
  AllowRequirements?: boolean
  /** We make a continuous stream of challenges for the group. */
  AllowSteerwise?: boolean
  AllowSurveys?: boolean
  AnyoneCanCreateChallenges?: boolean
  AnyoneCanCreateChallengesMax?: number | null
  BiometricFormID?: number | null
  HasCompleteHealth?: boolean
  HasHRAs?: boolean
  /** The most goals at a time; nothing means no limit. */
  MaxAllowedActiveGoals?: number | null
  PlanID?: number | null
  Plan?: Pick<BenefitDetails, 'Unit' | 'ShortFormat' | 'EarningsPlanActivityTypes'>
}

/** A member or another person who can sign in. The server sends more members than are named here. */
export interface Individual {
  EmployeeID: number
  /** The id that may stand in an address. */
  EmployeeIDLong?: string
  EncryptedEmployeeID?: string
  Email: string
  /** Further addresses, separated by commas. */
  EmailAliasList?: string
  FirstName?: string
  LastName?: string
  FullName?: string
  Alias?: string
  /** The employer's own number for the member, who may sign in with it. */
  UniqueID?: string
  ProfileImage?: string
  GenderID?: number | null
  BirthDate?: string | null
  EmployerID?: number
  EmployerName?: string
  EmployerStatus?: string
  PartnerID?: number
  PartnerName?: string
  EmployeePermissionList?: string[]
  /** One of the service's staff. */
  IsKestrovaAdmin?: boolean
  /** Staff are acting as this member. */
  SpoofedByAdmin?: boolean

  IsActive?: boolean
  IsRegistered?: boolean
  IsRegistrationConfirmed?: boolean
  /** The e-mail address is still to be confirmed. */
  NeedsConfirmation?: boolean
  /** The terms of service and the privacy policy are still to be agreed to. */
  PromptForTOSAgreement?: boolean
  /** Days, as in "2026-03-01"; empty without a limit. */
  EligibilityStart?: string
  /** The last day of service, at whose end the account closes. */
  EligibilityEnd?: string
  EligibleAndActive?: boolean
  /** The oldest versions of the phone app with which this person may go on. */
  minversion_android?: string
  minversion_ios?: string

  FeatureSetID?: number
  FeatureSet?: FeatureSet
  AllowBenefit?: boolean
  AllowDevices?: boolean
  AllowDocUploadActivity?: boolean
  HasDirectDepositSettings?: boolean
  HasFulfillmentChoices?: boolean
  /** They have left, and the mall's fulfilment doesn't pay deactivated users. */
  IsMallClosed?: boolean
  /** The same of direct deposit: they can't link a bank account any more. */
  IsDepositClosed?: boolean
  CheckInMinimumSeconds?: number
  /** What the member's plan says. One that leaves it open allows none. */
  CurrentUserAllowHomeGyms?: boolean

  CanSyncDeviceData?: boolean
  DeviceUserID?: string
  DeviceUserToken?: string
  GoogleID?: string
  IsFullLogging?: boolean
  IsAppleHealthConnected?: boolean
  IsSamsungHealthConnected?: boolean
}

export interface OrganizationStatus {
  /** A value of the constants' `OrganizationStatus`. */
  Status: string
  StatusStart: string
  ClearHistory?: boolean
}

/** Who reports to whom, for activities that need an approval. */
export interface EmployerGroup {
  EmployerGroupID: number
  GroupName: string
  /** As in "must be approved by your manager". */
  ParentNoun: string
  ApprovalVerbPast: string
}

/** Members get its name, logos and status; its groups and billing are for those who run the programme. */
export interface Organization {
  EmployerID: number
  /** The name to show. */
  Organization: string
  LegalName?: string
  Website?: string
  /** Empty when the organisation has no logo. */
  SmallLogoPath?: string
  LargeLogoPath?: string
  EmailHeaderPath?: string
  CreatedByName?: string
  HasRewards?: boolean
  HasBiometrics?: boolean
  CurrentStatus?: OrganizationStatus
  PendingStatus?: OrganizationStatus | null
  FeatureSets?: FeatureSet[]
  FeatureSetsActive?: FeatureSet[]
  ActiveEmployerGroups?: EmployerGroup[]
  BillChallengesOnDemand?: boolean
  BillEventsOnDemand?: boolean
  BillSurveysOnDemand?: boolean
  /** Told to whoever has an unknown address of the organisation's domains. */
  FailedLoginNote?: string
  /** Refuses the sign-in of those whose account is closed. */
  PastEligibilityLoginNote?: string
}

export interface Partner {
  PartnerID: number
  Name: string
  Website?: string
  /** For staff alone: its people have the phone app, and its new organisations go on its invoice and its escrow. */
  HasApp?: boolean
  BillPartner?: boolean
  EscrowPartner?: boolean
}

export interface MenuItem {
  Name: string
  /** The state it opens, and the key of its badge count. An entry that only holds others has none. */
  StateName: StateName | ''
  /** An SVG picture, relative to the server's origin. */
  IconUrl: string
  ShowOnMobile?: boolean
  ShowOnWeb?: boolean
  /** The entry with the lowest value is where the console starts. */
  DefaultStatePriority?: number
  /** States under which the console marks the entry too. */
  OtherStateNames?: StateName[]
  /** Navigation options of the console's link: the members of an options object, without its braces. */
  UISrefOpts?: string
  isEnabled?: boolean
  /** Drawn in the colour of the staff tools. */
  isPurple?: boolean
  BadgeType?: 'notification' | 'warning'
  BadgeIcon?: string
  /** Key of the workstation's count of open work. */
  BadgeWorkloadType?: string
  items?: MenuItem[]
}

export interface MenuGroup {
  MenuType: 'activeindividual' | 'activeorganization' | 'activepartner'
  Header?: string
  /** The head chooses whom to act as. */
  isSelector?: boolean
  isEnabled?: boolean
  isPurple?: boolean
  /** The group belongs to the staff tools. */
  ShowKestrovaAdminTools?: boolean
  items: MenuItem[]
}

export interface ExternalLink {
  Text: string
  URL: string
}

/** The signed-in context. Screens keep and send back its records whole, also the members not named here. An area adds its share with `declare module './Menu'`. */
export interface RootData {
  /** Whom the app acts for. */
  Individual: Individual
  /** Who is signed in. */
  RealIndividual: Individual
  Organization: Organization
  Branding: BrandRecord
  Constants: Constants
  Config: { Google_JS_Key?: string }
  ActivityTypes: ActivityType[]
  BaseUnits: Record<string, BaseUnit>
  ExternalLinks: ExternalLink[]
  menu: MenuGroup[]
  isDevDb?: boolean

  /** What follows is for the console. */
  Partners?: Partner[]
  Organizations?: Pick<Organization, 'EmployerID' | 'Organization'>[]
  UsersByPermission?: Record<string, { EmployeeID: number; FullName: string }[]>
  Categories?: { CategoryID: number; Category: string }[]
  WishlistTypes?: WishlistType[]
  EventTypes?: EventType[]
  SurveyTypes?: SurveyType[]
  IntegrationTypes?: CapabilityKind[]
  /** What help texts and mails may name, as in `[[Individual.FirstName]]`, by the object. The server fills it in. */
  HelpContentVariables?: Record<string, string[]>
  ChallengeTemplateBillingTypes?: string[]
  TandrelServices?: { ID: number; Name: string }[]
  /** Ask how likely the person is to recommend the brand. */
  ShowNPS?: boolean
  isIE?: boolean
}

/** Numbers by state name, shown beside the menu entry that opens the state. */
export type BadgeCounts = Record<string, number>

export type MenuKey = 'kestrova' | 'workstation'

declare module './endpoints' {
  interface Endpoints {
    /** With the key "workstation" the `menu` is that of our staff's workstation. */
    Menu: { params: { key: MenuKey }; payload: RootData }
    MenuBadges: { params: object; payload: BadgeCounts }
  }
}
