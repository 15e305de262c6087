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

export interface DashboardEndpoints {
  'Dashboard\\GetEmpNotifications': { params: object; payload: Task[] }
}
