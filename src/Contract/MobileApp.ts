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
  /** The push service's token for this device. */
  NotificationToken?: string
  AppVersion: string
}

declare module './endpoints' {
  interface Endpoints {
    'MobileApp\\SetEmployeeMobileDevices': { params: { deviceInfo: DeviceInfo }; payload: { EmployeeMobileDeviceID: number } }
  }
}
