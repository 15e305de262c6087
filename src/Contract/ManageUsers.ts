import type { FoundIndividual } from './ActAs'
import type { ActivityFileSummary } from './ActivityFiles'
import type { CrudEndpoint } from './Crud'
import type { Task } from './Dashboard'
import type { EligibilityFileSummary } from './EligibilityFiles'
import type { EmployerGroup } from './Menu'

/** What an administrator keeps of a user, as texts. Days are written as "2026-03-01". */
export interface UserValues {
  FirstName: string
  LastName: string
  Email: string
  UniqueCompanyID: string
  UniqueID: string
  FeatureSetName: string
  EligibilityStart: string | null
  /** The last day of service. */
  EligibilityEnd: string | null
  /** Between commas. */
  Tags: string
  /** The e-mail address or the employee ID of another user. */
  DependentOf: string
  Phone: string
  BirthDate: string | null
  /** A gender's name. */
  Gender: string
}

export type UserField = keyof UserValues

export const userLabels: Record<UserField, string> = {
  FirstName: 'First Name',
  LastName: 'Last Name',
  Email: 'Email',
  UniqueCompanyID: 'Company ID',
  UniqueID: 'Employee ID',
  FeatureSetName: 'User Group',
  EligibilityStart: 'Service Start Date',
  EligibilityEnd: 'Service End Date',
  Tags: 'Tags',
  DependentOf: 'Dependent Of',
  Phone: 'Phone',
  BirthDate: 'Birthdate',
  Gender: 'Gender',
}

export const longestTexts: Partial<Record<UserField, number>> = {
  FirstName: 100,
  LastName: 100,
  Email: 100,
  UniqueCompanyID: 50,
  UniqueID: 50,
}
export const youngestAge = 13

export interface UserRow extends UserValues {
  EmployeeID: number
  Admin: boolean
  IsActive: boolean
  /** When a mail to the address came back. */
  BounceDetected: string | null
}

export interface NewUser extends Pick<
  UserValues,
  'FirstName' | 'LastName' | 'Email' | 'UniqueID' | 'Phone' | 'EligibilityStart' | 'BirthDate'
> {
  UniqueCompanyID: string | null
  FeatureSetID: number | null
  selectedTags: string[]
  DependentOfIndividual: FoundIndividual | null
  /** A `GenderID`. */
  Gender: number | null
  Admin: boolean
}

export const requirementFlags = [
  'RequireUniqueID',
  'RequireDistinctUniqueID',
  'RequireUniqueCompanyID',
  'RequirePayrollUniqueCompanyID',
  'RequirePhone',
  'RequireBirthDate',
  'RequireGender',
] as const

export interface EligibilityPref extends Partial<Record<(typeof requirementFlags)[number], boolean>> {
  CustomerEligibilityPrefID: number
  EmployerID: number
  /** Null: it holds for every user group without one of its own. */
  FeatureSetID: number | null
  /** What manages the user list; while it is set, administrators don't. */
  BlockManualEditsReason?: string
  BlockHistory?: boolean
  /** The integration that syncs the user list. */
  IntegrationName?: string
}

export const prefFor = (prefs: EligibilityPref[], FeatureSetID: number | null | undefined) =>
  prefs.find((each) => each.FeatureSetID === FeatureSetID) ?? prefs.find((each) => each.FeatureSetID === null)

/**
 * What a user must have under a preference. An ID that is theirs alone does in place of an e-mail address. Relatives are known by their
 * address: the employee's ID is none of theirs.
 */
export function requiredUnder(
  pref: EligibilityPref | undefined,
  { isRelative = false, UniqueID = '' } = {},
): Partial<Record<UserField, boolean>> {
  const needsID = !!pref?.RequireUniqueID && !(isRelative && !UniqueID.trim())
  return {
    FirstName: true,
    LastName: true,
    Email: !(needsID && pref.RequireDistinctUniqueID),
    UniqueCompanyID: pref?.RequireUniqueCompanyID,
    UniqueID: needsID,
    FeatureSetName: true,
    EligibilityStart: true,
    Phone: pref?.RequirePhone,
    BirthDate: pref?.RequireBirthDate,
    Gender: pref?.RequireGender,
  }
}

export interface ManageUsersData {
  /** Staff alone change the list: something else manages it, or an activity file is being checked. */
  BlockEdits: boolean
  IsIntegration: boolean
  BlockHistory: boolean
  /** The one that blocks edits, else the organisation's. */
  EligibilityPref?: EligibilityPref
  EligibilityPrefs: EligibilityPref[]
  /** The organisation's that are being checked. */
  ActivityFilesInProcess: ActivityFileSummary[]
  foundLastUpload: boolean
  /** `LinkedID` is the `EligibilityFileID`. */
  UploadNotifications: Task[]
  Bounced: number
  CompanyCodes: string[]
  ShowFeats: boolean
  FeatureSetsActive: { FeatureSetID: number; Name: string }[]
  Genders: { GenderID: number; Name: string }[]
}

export interface EmployerGroupRow extends EmployerGroup {
  EmployerID: number
  IsArchived?: boolean
}

/** Whom a sync would bring in; a failed one names its integration alone. */
export interface TestSync {
  integration?: { Name: string }
  Headers?: string[]
  previewUsers?: string[][]
}

/** The internal fields that one field of an organisation's endpoint supplies. */
export const mappedFields = [
  { field: 'FirstName', label: 'First Name', required: true },
  { field: 'LastName', label: 'Last Name', required: true },
  { field: 'Alias', label: 'Alias', required: true },
  { field: 'Email', label: 'Email', required: true },
  { field: 'UniqueID', label: 'Unique ID', required: false },
  { field: 'EligibilityStart', label: 'Service Start Date', required: true },
  { field: 'EligibilityEnd', label: 'Service End Date', required: true },
  { field: 'FeatureSetName', label: 'User Group', required: true },
  { field: 'DependantOf', label: 'Dependent Of', required: false },
  { field: 'BirthDate', label: 'Birth Date', required: false },
  { field: 'Gender', label: 'Gender', required: false },
  { field: 'Phone', label: 'Phone', required: false },
] as const

export type FieldMappings = Partial<Record<(typeof mappedFields)[number]['field'], string>> & { Tags: string[] }

export const unmappedIn = (mappings: FieldMappings) => mappedFields.filter(({ field, required }) => required && !mappings[field]?.trim())

declare module './endpoints' {
  interface Endpoints {
    'ManageUsers\\GetManageUsersData': { params: object; payload: { data: ManageUsersData; lastUpload?: EligibilityFileSummary } }
    /** A read may be narrowed by `activeOnly` and `bouncedOnly`. Rows are neither created nor deleted here. */
    'CRUD\\Users': CrudEndpoint<UserRow>
    /** Whether a user's record may take this text; it travels URI-encoded. */
    'ManageUsers\\EditUserValidator': { params: { ind: object; value: string; field: string }; payload: object }
    'ManageUsers\\AddUser': { params: { newUser: NewUser }; payload: { EmployeeID: number } }
    /** A CSV file. */
    'ManageUsers\\ExportAllUsers': { params: object; payload: object }
    'ManageUsers\\ClearBouncedEmails': { params: object; payload: object }
    'CRUD\\CustomerEligibilityPrefs': CrudEndpoint<EligibilityPref>
    'CRUD\\EmployerGroups': CrudEndpoint<EmployerGroupRow>
    /** Changes nothing. */
    'ManageUsers\\TestSync': { params: { customerEligibilityPrefID: number }; payload: TestSync }
    'ManageUsers\\GetCustomFields': { params: object; payload: { availableCustomFields: string[]; fieldMappings: FieldMappings } }
    'ManageUsers\\SaveCustomFields': { params: { fieldMappings: FieldMappings }; payload: object }
  }
}
