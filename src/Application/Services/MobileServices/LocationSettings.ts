/** Whether the app may use the device's location. */
export interface LocationSettings {
  /**
   * Asks for what is missing. `success`: location may be used, with `needsAlways` also in the background.
   * `fatal`: the caller has to give up. Where the member is led to the help for it, the callback is never called.
   */
  LocationAvailable(callback: (success: boolean, fatal: boolean) => void, needsAlways?: boolean, attempt?: number): void
}

declare module '#framework/modules' {
  interface Services {
    LocationSettings: LocationSettings
  }
}

/** Takes the permission as given for now. */
export const createLocationSettings = (): LocationSettings => ({ LocationAvailable: (callback) => callback(true, false) })
