export interface LogLocation {
  /** Tells the server once per run where the registered device is. */
  LogCurrentLocation(employeeMobileDeviceID: number | undefined): void
}

declare module '#framework/modules' {
  interface Services {
    LogLocation: LogLocation
  }
}

export const createLogLocation = (): LogLocation => ({ LogCurrentLocation() {} })
