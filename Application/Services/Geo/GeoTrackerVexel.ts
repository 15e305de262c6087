/** Repairs an open or interrupted check-in against the server. */
export interface GeoTrackerVexel {
  /** Only with `redirect` it may open the done screen. */
  FixOpenCheckin(redirect: boolean): void
}

declare module '#framework/modules' {
  interface Services {
    GeoTrackerVexel: GeoTrackerVexel
  }
}

export const createGeoTrackerVexel = (): GeoTrackerVexel => ({ FixOpenCheckin() {} })
