import type { Permission } from './access'
import type { CyberFilter } from './Audiences'
import type { CrudEndpoint } from './Crud'
import type { Announcement } from './Dashboard'
import type { Organization } from './Menu'
import type { PublishedDraft } from './Published'

/** In the order in which screens show them. */
export const commModes = ['email', 'mobile', 'browser', 'sms'] as const
export type CommMode = (typeof commModes)[number]

export interface CommPrefOption {
  title: string
  /** Only "off" means something to the app. */
  value: string
}

/** A category on one mode. */
export interface CommPrefType {
  CommPrefTypeID: number
  CommPrefGroupID: number
  options: CommPrefOption[]
  /** Missing while nothing is chosen. */
  curSetting?: CommPrefOption
  /** Set by the screens: a category above it is off. */
  disabled?: boolean
}

/** A category of messages. The one with the id 0 stands above all others. */
export interface CommPrefGroup {
  CommPrefGroupID: number
  ParentCommPrefGroupID: number | null
  Name: string
  RequiredPermission?: Permission | null
  types: Partial<Record<CommMode, CommPrefType>>
  /** Among an organisation's defaults: the feature set under which this copy stands. */
  OrgFeatName?: string
}

/** By CommPrefGroupID. */
export type CommPrefs = Record<string, CommPrefGroup>

export interface EmployeeInfo {
  FirstName: string
  LastName: string
  Email: string
}

interface Modes {
  uniqueModesFromTypes: CommMode[] | Record<string, CommMode>
}

/** The new values by CommPrefTypeID. */
export type PrefChanges = Record<string, string | null>

/** A map whose only key is 0 travels as a list, since the server would not accept the call's signature; an empty one as null. */
export type ChangeMap<Value> = Record<string, Value> | [Value] | null

export interface AnnouncementDraft extends PublishedDraft {
  /** Null until it is saved. */
  AnnouncementIDLong: string | null
  ShowInProgressEmail: boolean
  CyberFilters?: CyberFilter[]
}

declare module './endpoints' {
  interface Endpoints {
    /** With `iid`, from the link in a mail, these two are for the member whom it names, whoever is signed in. */
    'Communication\\GetCommPrefs': { params: { iid?: string }; payload: Modes & { allPrefs: CommPrefs; EmployeeInfo: EmployeeInfo } }
    'Communication\\SetCommPrefs': { params: { prefChangesByType: ChangeMap<string | null>; iid?: string }; payload: undefined }
    /** An organisation's defaults, by FeatPrefID: 0 is the organisation itself, any other a feature set. Where there is one, 0 stands for it, too. */
    'Communication\\GetOrgCommPrefs': { params: object; payload: Modes & { allPrefs: Record<string, CommPrefs> } }
    'Communication\\SetOrgCommPrefs': { params: { prefChangesByType: ChangeMap<PrefChanges | null> }; payload: undefined }
    /** For staff. Takes the two notes of `org`, which beside a picture travels as JSON text. */
    'Communication\\CustomizationUpdate': {
      params: { org: Organization } | { org: string; newEmailHeader: File; unifyapifileupload: true }
      payload: { EmailHeaderPath?: string }
    }
    'CRUD\\Announcements': CrudEndpoint<Announcement>
    /** What is out ends by an end date in the past. Anything else is refused with one, unless staff force it. */
    'Communication\\AnnouncementSave': { params: { announcement: AnnouncementDraft; forceSave: boolean }; payload: Announcement }
    'Communication\\AnnouncementsExport': { params: object; payload: object }
  }
}
