/** A member's device, as the phone app registers it. */
export interface DeviceInfo {
  EmployeeID: number
  /** "ios", "android" or "web". */
  Platform: string
  Brand: string
  Model: string
  /** The operating system's version. */
  Version: string
  UUID: string
  /** The push service's token for this device. It belongs to who has registered it last: nobody else's pushes go there. */
  NotificationToken?: string
  AppVersion: string
}

interface Trigger {
  triggerActivityID?: string | number
}

/** The title of the push that says a check-in has ended: when it is tapped, the phone stops following the position. */
export const attendanceRecorded = 'Attendance Recorded'

/** What a push carries as its `data`. */
export interface PushData {
  /**
   * What a tap opens: a state, as in "app.rewards"; "history" or "checkin"; or "my-challenges/<id>", "surveys/<id>" and
   * "add-activity/self-report/<id>/true". With "applehealth" and "samsunghealth" the app sends what that store holds.
   */
  target?: string
  /** For the buttons of the category "AddActivityTodayActions": the activity type that "Yes" reports for today. iOS has it in `aps`. */
  aps?: Trigger
  /** Android has it in the first of these. */
  actions?: Trigger[]
}

declare module './endpoints' {
  interface Endpoints {
    'MobileApp\\SetEmployeeMobileDevices': { params: { deviceInfo: DeviceInfo }; payload: { EmployeeMobileDeviceID: number } }
  }
}
