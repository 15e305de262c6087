import type { ActivityType } from './AddActivity'
import type { FilePreview, FileStatus } from './FileImport'

export type ActivityFilePreview = FilePreview

/** An activity that a file would add. */
export interface ActivityNote {
  FirstName: string
  LastName: string
  ActivityDate: string
  Title: string
}

export interface ActivityFileSummary {
  ActivityFileIDLong: string
  Status: FileStatus
  /** As it was sent: the app recognises its file by it after a lost reply. */
  FileName: string
  /** The full name of who handed it in. */
  Uploader: string
  /** Handed in by our staff, in their own mode. */
  ByStaff: boolean
  DateAdded: string
  ActivityType: Pick<ActivityType, 'ActivityTypeID' | 'ImageUrl' | 'Type'>
  /** Its check is too old to be approved. */
  IsExpired: boolean
  IsApproved: boolean
  IsWithSupport: boolean
  /** 0 until an approved file has been worked through. */
  AdditionCount: number
}

export interface ActivityFile extends ActivityFileSummary {
  ErrorNotes: string[]
  ActivityNotes: ActivityNote[]
}

interface Upload {
  activityFile: Blob
  unifyapifileupload: true
}

declare module './endpoints' {
  interface Endpoints {
    /** One's own files that are being checked or wait for one, the newest first. */
    'AddActivity\\ActivityFilesInProcess': { params: object; payload: { ActivityFilesInProcess: ActivityFileSummary[] } }
    'AddActivity\\ParseActivityFile': { params: Upload; payload: ActivityFilePreview }
    'AddActivity\\SubmitActivityFile': {
      params: Upload & { activityTypeID: number | undefined; realInd: boolean }
      payload: { ActivityFileIDLong: string }
    }
    'AddActivity\\UploadActivityFileToSupport': { params: Upload & { activityTypeID: number | undefined }; payload: object }
    /** Without an id: one's own latest. `forReview` says that the person sees the result, which a poll doesn't. */
    'AddActivity\\GetActivityFile': {
      params: { activityFileIDLong?: string; forReview?: boolean }
      payload: { ActivityFile: ActivityFile | null }
    }
    'AddActivity\\ApproveActivityFile': { params: { activityFileIDLong: string }; payload: ActivityFile }
    'AddActivity\\SendActivityFileToSupport': { params: { activityFileIDLong: string }; payload: ActivityFile }
  }
}
