import type { CrudEndpoint } from './Crud'
import type { FilePreview, FileStatus } from './FileImport'

/** Additions and updates alone, or a full roster, which deactivates whom it lacks. */
export type UploadType = 'addUpdateUsers' | 'replaceUsers'

export interface EligibilityFileSummary {
  EligibilityFileID: number
  FileName: string
  /** The full name of who handed it in. */
  Uploader: string
  UploadType: UploadType
  DateAdded: string
  Status: FileStatus
  /** Its check is too old, or the users have been changed by another file since. */
  IsExpired: boolean
  IsApproved: boolean
  /** An approved file has been worked through, and the three counts stand. */
  IsApplied: boolean
  IsWithSupport: boolean
  EmployeeAdditions: number
  EmployeeUpdates: number
  EmployeeDeactivations: number
}

export interface ChangedUser {
  FirstName: string
  LastName: string
  Email: string
}

export interface UpdatedUser extends ChangedUser {
  /** By the field's name. */
  change: Record<string, { old: string; new: string }>
}

export interface EligibilityFile extends EligibilityFileSummary {
  Errors: string[]
  /** Why single rows aren't imported, though all others are. */
  LeftOut: string[]
  Changes: { Additions: ChangedUser[]; Updates: UpdatedUser[]; Deactivations: (ChangedUser & { EmployeeID: number })[] }
  /** Who stays, though the file ends the service of the one on whom they depend. */
  StayingFamily: (ChangedUser & { DependentOf: string })[]
  /** How many accounts it closes, also at a later day, and how many of the closed ones it opens again. */
  Closing: number
  Returning: number
  /** A full roster with neither employee IDs nor birthdates: whoever has a new name and address looks like a new user. */
  LacksIDs: boolean
  /** The headings of its columns that aren't imported. */
  IgnoredColumns: string[]
}

interface Upload {
  eligibilityFile: Blob
  uploadType: UploadType
  unifyapifileupload: true
}

interface OnFile {
  params: { eligibilityFileID: number }
  payload: EligibilityFile
}

declare module './endpoints' {
  interface Endpoints {
    /** A workbook. */
    'ManageUsers\\GetEligibilityTemplate': { params: { allFields: boolean }; payload: object }
    /** A refusal may bring the preview too, and its problems one by one. */
    'ManageUsers\\ParseEligibilityFile': { params: Upload; payload: FilePreview & { Errors?: string[] } }
    'ManageUsers\\SubmitEligibilityFile': { params: Upload; payload: { EligibilityFileID: number } }
    'ManageUsers\\UploadEligibilityFileToSupport': { params: Upload; payload: object }
    /** Without an id: the organisation's newest. */
    'ManageUsers\\GetEligibilityFile': {
      params: { eligibilityFileID?: number | string }
      payload: { EligibilityFile: EligibilityFile | null }
    }
    'ManageUsers\\ApproveEligibilityFile': OnFile
    'ManageUsers\\SendEligibilityFileToSupport': OnFile
    'CRUD\\EligibilityFiles': CrudEndpoint<EligibilityFileSummary>
  }
}
