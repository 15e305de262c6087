import type { EndpointName } from './endpoints'

/** What `EmployeePermissionList` holds, as the app and the server compare it. Names that aren't among these change nothing. */
export type Permission =
  /** Administers an organisation: its settings, its people, its money. The console's administration asks for it. */
  | 'org-admin'
  /** Reads the reports, and reports activities for others. */
  | 'admin-reporting'
  | 'challenge-management'
  | 'event-management'
  | 'survey-management'
  /** Removes what others write in a chat. */
  | 'chat-moderation'
  /** Administers the organisations of a partner, and acts for its people. */
  | 'partner-admin'
  /** One of our staff: acts for anybody, and sees the workstation and the staff's own controls. */
  | 'kestrova-admin-tools'
  /** The app calls somebody one of our staff, and opens nothing more. */
  | 'kestrova-admin'
  /** Among staff: decides documents and biometric forms. */
  | 'kestrova-workstation-docs'
  /** Among staff: decides manual check-ins. */
  | 'kestrova-workstation-whitelist'
  /** Among staff: gives gifts from the mall. */
  | 'kestrova-gift-orders'
  /** Among staff, over an organisation's billing. */
  | 'change-billing-plan'
  | 'change-discounts'
  | 'view-commissions'
  | 'change-commissions'
  | 'refund-escrow'

/*
 * Who may make which calls at all. Each list says how the names of its endpoints begin. What a call asks for is checked
 * besides.
 */

/** Nobody need be signed in to sign in, to read how that is done, or to read a public plan. */
export const openToAll = ['Auth\\', 'Help\\ShowHelp', 'MyBenefits\\BenefitDetails']

/** Nor with the `iid` from a mail's link, which opens these two for the member whom it names. */
export const openByLink = ['Communication\\GetCommPrefs', 'Communication\\SetCommPrefs']

/** Whoever has yet to confirm the e-mail address also gets what the console draws around the screen that says so. */
export const openToUnconfirmed = [...openToAll, 'Menu', 'Help\\SearchHelp']

/** Whoever may no longer act for the one they chose still learns who they are themselves, and chooses anew. */
export const openToAllActing = [...openToAll, 'Menu', 'Spoof']

/** Only for the person and our staff, not for others who act for the person: health data, survey answers, documents, payment settings, and what spends rewards. */
export const personal = [
  'MyHealth\\',
  'Biometrics\\',
  'RewardSettings\\',
  'MerchMall\\PlaceMerchOrder',
  'MerchMall\\ToggleShoppingListAutoOrder',
  'Surveys\\GetSurvey',
  'Surveys\\SubmitSurvey',
  'AddActivity\\AddDoc',
  'AddActivity\\AddReportBiometric',
]

/** What members write for themselves. While an organisation is deactivated, its administrators write nothing else. */
export const ownWrites = [
  'AddActivity\\Add',
  'AddActivity\\QR',
  'AddActivity\\Save',
  'AddActivity\\UpdateGeo',
  'Challenges\\ChallengeLeave',
  'Challenges\\ChallengeTeamCreateAndJoin',
  'Chat\\',
  'Dashboard\\',
  'Devices\\',
  'Events\\EventOccurrenceReserve',
  'Events\\EventSeriesRegister',
  'Goals\\',
  'Learn\\',
  'Location\\',
  'MerchMall\\',
  'MobileApp\\',
  'Portal\\',
  'RewardSettings\\',
  'Surveys\\SubmitSurvey',
  'TaskDismissals\\',
  'Timeline\\DeleteEmpActivity',
  'Wishlist\\',
]

export const isAmong = (starts: string[], endpoint: EndpointName) => starts.some((each) => endpoint.startsWith(each))
