import { utility } from '#app/Utility'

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

export const createLocationSettings = (): LocationSettings => ({
  LocationAvailable(callback, needsAlways = false, attempt = 0) {
    if (!callback) return
    void import('../Geo/permission/flow')
      .then(({ askForLocation }) => askForLocation(needsAlways, attempt))
      .catch((error: unknown) => {
        utility.Error(error)
        return [false, true] as const
      })
      .then((result) => result && callback(result[0], result[1]))
  },
})
