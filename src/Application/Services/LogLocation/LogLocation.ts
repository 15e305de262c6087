/*
 * Passes the device's ID on to `logLocation`, whose code is loaded at the first call.
 */
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { utility } from '#app/Utility'

export interface LogLocation {
  /** Tells the server once per run where the registered device is. */
  LogCurrentLocation(employeeMobileDeviceID: number | undefined): void
}

declare module '#framework/modules' {
  interface Services {
    LogLocation: LogLocation
  }
}

export const createLogLocation = (): LogLocation => ({
  LogCurrentLocation(employeeMobileDeviceID) {
    // Taken before the import, so that it belongs to the member of this call and not to one who
    // comes while the code loads.
    const lasts = noteContext()
    import('./sendLocation').then(({ logLocation }) => logLocation(employeeMobileDeviceID, lasts), utility.Error)
  },
})
