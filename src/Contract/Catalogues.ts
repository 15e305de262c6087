import type { ActivityType } from './AddActivity'
import type { CyberFilter } from './Audiences'
import type { CrudEndpoint } from './Crud'
import type { TandrelService } from './Devices'
import type { IPATDocRequirement } from './DocRequirements'
import type { CatalogueIntegration } from './Integrations'
import type { GetEndpoint, SaveEndpoint } from './Workstation'

/** The kinds of object whose completion the system can report as an activity. */
export const relatedObjectNames = ['Challenge', 'SurveySubmission', 'LearnContent', 'EmployeeBiometrics', 'Task']

/** An activity type as staff keep it. */
export interface CatalogueActivityType extends ActivityType {
  MaxSpeed?: number | null
  MaxDistance?: number | null
  DeviceEventRegEx?: string | null
  RelatedObjectName?: string | null
  Verb?: string | null
  DoNotPayout?: boolean
  IsActivityDateAfterDuration?: boolean
  SortOrder?: number | null
  DateAdded?: string
  DateModified?: string
}

export interface EditedActivityType extends CatalogueActivityType {
  /** What "Add Defaults" gives a plan's entry of this type. */
  IPATDocRequirements: IPATDocRequirement[]
  CyberFilters?: CyberFilter[]
}

const isAmount = (value: number | null | undefined) => Number.isFinite(value) && value! >= 0

/** The first thing that keeps a type from being saved. */
export function lackOfActivityType(type: CatalogueActivityType) {
  const withMaximum = ['Count', 'Duration', 'Distance', 'Calorie'] as const
  if (!type.Type?.trim()) return 'Please enter a name.'
  if (withMaximum.some((role) => type[`${role}UnitID`] && !isAmount(type[`${role}UnitMax`])))
    return 'Each chosen unit needs its maximum, 0 for none.'
  if (type.CanDeviceReportActivity && !(isAmount(type.MaxSpeed) && isAmount(type.MaxDistance) && type.DeviceEventRegEx?.trim()))
    return 'Apps & Devices need a speed, a distance and an event pattern.'
  if (type.CanDocUploadActivity && !type.DocName?.trim()) return 'Document Upload needs a doc name.'
  if (type.CanSystemReportActivity && !relatedObjectNames.includes(type.RelatedObjectName ?? ''))
    return 'System Reporting needs an object to credit.'
}

/** Each holds the items of a list. */
export const serviceTexts = [
  'InstructionsHTMLWeb',
  'InstructionsHTMLAndroid',
  'InstructionsHTMLiOS',
  'SyncedHTMLWeb',
  'SyncedHTMLAndroid',
  'SyncedHTMLiOS',
] as const

export const defaultIntegrations = ['DefaultIntegrationWeb', 'DefaultIntegrationAndroid', 'DefaultIntegrationiOS'] as const

/** An app, a tracker or a health store as staff keep it. Members get it as a `TandrelService`. */
export interface AppDevice
  extends
    Partial<Record<(typeof serviceTexts)[number], string | null>>,
    Partial<Record<(typeof defaultIntegrations)[number], TandrelService['DefaultIntegrationWeb'] | null>>,
    Pick<TandrelService, 'SortOrderGroup' | 'CanConnectGF' | 'CanConnectSH' | 'CanConnectAH' | 'AndroidAppID' | 'iOSUrlScheme'> {
  ID: number
  Name: string
  Logo: string
  IsActive: boolean
  /** It connects through itself, and in none of the other ways. */
  IsAggregator?: boolean
  CanConnectValidic?: boolean
  ValidicID?: string
  /** Its id in the App Store. */
  iOSAppID?: string
  /** The service of which it is a secondary device. */
  ParentServiceID?: number | null
  IntegrationID?: number | null
}

const authorizationAddress = /^(https?:\/\/)?[a-z0-9]+([-.][a-z0-9]+)*\.[a-z]{2,5}(:\d{1,5})?(\/.*)?$/

/** An address that is stored already isn't checked, and an empty one means none. */
export const isAuthorizationAccepted = (address: string | null | undefined, stored: string | null | undefined) =>
  !address || address === stored || authorizationAddress.test(address)

declare module './endpoints' {
  interface Endpoints {
    'CRUD\\ActivityTypes': CrudEndpoint<CatalogueActivityType & { Methods?: string }>
    'Workstation\\GetActivityType': GetEndpoint<EditedActivityType>
    'Workstation\\SaveActivityType': SaveEndpoint<EditedActivityType>

    'CRUD\\TandrelServices': CrudEndpoint<AppDevice>
    'Workstation\\GetAppDevice': GetEndpoint<AppDevice>
    'Workstation\\SaveAppDevice': SaveEndpoint<AppDevice>

    'CRUD\\Integrations': CrudEndpoint<CatalogueIntegration & { Capabilities?: string }>
    'Workstation\\GetIntegration': GetEndpoint<CatalogueIntegration>
    'Workstation\\SaveIntegration': SaveEndpoint<CatalogueIntegration>
  }
}
