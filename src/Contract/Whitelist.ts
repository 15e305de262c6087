import type { ActivityType, ActivityWhitelist } from './AddActivity'
import type { CrudEndpoint } from './Crud'
import type { LatLng } from './Places'
import type { GetEndpoint, RecordKey, SaveEndpoint } from './Workstation'

/** A kind of place. */
export interface PlaceCategory {
  CategoryID: number
  Category: string
}

/** A place as staff keep it. Members get its `ActivityWhitelist` part. What is empty limits nothing. */
export interface WhitelistRecord extends Required<ActivityWhitelist> {
  Country: string
  Url: string
  /** The chain that it belongs to. */
  ActivityGroupID: number | null
  PrimaryCategory: PlaceCategory | null
  SecondaryCategories: PlaceCategory[]
  GoogleID: string
  YelpID: string
  /** Members may check in here. */
  Active: boolean
  /** Check-ins are approved whatever a plan says of such places. */
  IgnoreGreylist: boolean
  /** For whom it is reserved. */
  EmployeeID: number | null
  EmployerID: number | null
  PartnerID: number | null
  ActivityTypeID: number | null
  /** "YYYY-MM-DD". */
  DateFrom: string | null
  DateTo: string | null
  /** "HH:mm". */
  StartTime: string | null
  EndTime: string | null
  /** Seven digits from Monday to Sunday, 1 where it is open. */
  DaysOfWeek: string
  DateAdded: string
  DateReviewed: string | null
  WorkedByEmployeeID: number | null
  /** Markup. */
  WhitelistProblems: string
}

/** A place in its editor. */
export interface WhitelistItem extends WhitelistRecord {
  ActivityType: ActivityType | null
  /** The dates of the check-ins there, the oldest first. */
  History: string[]
}

export const neededOfPlace = ['Title', 'Address', 'City', 'State', 'ZipCode', 'Country'] as const

export const isReserved = ({ EmployeeID, EmployerID }: WhitelistRecord) => !!(EmployeeID || EmployerID)

/** A code that members scan to record an activity. */
export interface AppQRCode {
  AppQRCodeID: number
  /** The text that a scan reads. */
  Code: string
  ActivityTypeID: number
  ActivityWhitelistID: number | null
  /** What a scan records; without them one visit. */
  Count: number | null
  BaseUnitID: number | null
  IsActive: boolean
  StartDate: string | null
  EndDate: string | null
  ForceZeroMinimumSeconds: boolean
  /** How long a code that is shown on a screen holds; 0 for one on a poster. */
  ValidForSeconds: number
  /** In the staff's list. */
  ActivityTypeName?: string
  PlaceTitle?: string
}

declare module './endpoints' {
  interface Endpoints {
    'CRUD\\ActivityWhitelists': CrudEndpoint<WhitelistRecord & { Review?: string }>
    'Workstation\\GetActivityWhitelist': GetEndpoint<WhitelistItem>
    /** A save is the place's review. */
    'Workstation\\SaveActivityWhitelist': SaveEndpoint<WhitelistItem>
    /** All that names the duplicate moves to the place `id`, and the duplicate is deleted. */
    'Workstation\\MergeActivityWhitelist': { params: RecordKey & { dupWhitelistID: number }; payload: undefined }
    /** Also those that are switched off or reserved. */
    'Workstation\\WhitelistInVicinity': { params: LatLng; payload: WhitelistRecord[] }

    'CRUD\\AppQRCodes': CrudEndpoint<AppQRCode>
    'Workstation\\GetAppQRCode': GetEndpoint<AppQRCode>
    /** A new code gets its `Code` from the server. */
    'Workstation\\SaveAppQRCode': SaveEndpoint<AppQRCode>
  }
}
