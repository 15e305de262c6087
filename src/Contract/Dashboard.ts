import type { Published } from './Published'

/** The notices that can be withdrawn: by their `Category`, the last `Action` after which "Cancel Submission" stands there. */
export const withdrawable = {
  WishlistProposal: 'Processing',
  BiometricFormReview: 'BiometricFormUploaded',
  DocReview: 'DocUploaded',
  ManualActivityReview: 'ManualActivityCreated',
} as const

/** The `Category` of a notice that has "View Activity", which opens the activity that `LinkedID` names. */
export const activityReported = 'ActivityReported'

/** The titles of tasks that only the console can do: the phone says so, wherever they lead. */
export const consoleTasks = { challenge: 'Challenge Approval', activityFile: 'Review Activity File' } as const

/** Something that waits for the member, or that the member should know. */
export interface Task {
  TaskID: number
  Title?: string
  Description?: string
  LinkedURL?: string
  CallToAction?: string
  IsDismissed?: boolean
  DateAdded?: string
  UserDismissable?: boolean
  Category?: string
  /** The last step taken on what the task is about. */
  Action?: string
  LinkedID?: number
  EmployeeDocs?: { CloudPath: string; EmployeeDocEnvelopeID?: number; EmployeeBiometricFormID?: number }[]
  /** The reward for completing a recommended task. */
  AccomplishValue?: number
}

/** What an organisation tells its members on the dashboard. */
export interface Announcement extends Published {
  AnnouncementIDLong: string
  ShowInProgressEmail: boolean
}

/** A date of the member's, and the screen that it belongs to. */
export interface CalendarEvent {
  title: string
  start: string
  /** The last day. */
  end?: string
  link?: string
  linkParams?: Record<string, unknown>
}

export type CalendarDates = Record<'Payments' | 'Deadlines' | 'Challenges' | 'Goals' | 'Events', CalendarEvent[]>

declare module './endpoints' {
  interface Endpoints {
    'Dashboard\\GetAnnouncements': { params: object; payload: Announcement[] }
    /** What waits for the member; with it what was done or dismissed in the last days, marked so. */
    'Dashboard\\GetEmpHighPriorityTasks': { params: { includeDismissedInLastDays: number }; payload: Task[] }
    'Dashboard\\GetCalendar': { params: object; payload: CalendarDates }
    'Dashboard\\GetEmpRecommendations': { params: { includeDismissedInLastDays: number }; payload: Task[] }
    'TaskDismissals\\DismissTask': { params: { taskID: number }; payload: undefined }
    /** The submission of the survey that asks why; none where the member would rather not say. */
    'TaskDismissals\\SubmitDismissalFeedback': {
      params: { taskID: number; submissionID: string | null; isIgnoring?: true }
      payload: undefined
    }
    'Dashboard\\GetEmpNotifications': { params: object; payload: Task[] }
    /** Answers with what is left. */
    'Dashboard\\DismissNotification': { params: { taskID: number }; payload: Task[] }
    /** Withdraws what the task is about. */
    'Dashboard\\CancelSubmission': { params: { taskID: number }; payload: undefined }
  }
}
