import type { EmpActivity } from '#contract/AddActivity'
import type { UnifyResponse } from '#contract/envelope'

export type GeoActivityReply = UnifyResponse<EmpActivity> | null | undefined

/** Hears of a check-in by place: that the member is still there, or, with `completed`, that it has ended. */
export type TrackerHandler = (
  activityID: number,
  duration: number,
  completed: boolean,
  doneClicked: boolean,
  latitude: number | undefined,
  longitude: number | undefined,
  callback: (reply: GeoActivityReply) => void,
) => void

export interface TrackerLocation {
  latitude: number
  longitude: number
  accuracy: number
}

/** Follows a check-in by place, also in the background, and ends it when the member leaves. One at a time. */
export interface GeoTracker {
  /** Seconds. */
  readonly maxDurationSeconds: number
  /** Metres around the place of the check-in. */
  readonly maxDistance: number
  /** Milliseconds. */
  readonly waitTicks: number
  readonly safeZoneSeconds: number

  Start(
    activityID: number,
    inArea: TrackerHandler,
    outOfArea: TrackerHandler,
    latitude: number,
    longitude: number,
    startTime: number,
    activity: EmpActivity,
  ): void
  Stop(): Promise<true>
  /** Ends the check-in, once, and tells the handler for where it ended. */
  Complete(duration: number, inArea: boolean): void
  Clear(): void
  onLocationProcess(latitude: number, longitude: number, accuracy: number): void
  onbgGeoLocationSuccess(event: { coords?: TrackerLocation; location?: { coords: TrackerLocation } }): void
  onLocationSuccess(position: { coords: TrackerLocation }): void
  onLocationBad(error: number | { code: number }, inBackground: boolean): void
  onbgGeoLocationBad(code: number): void
  onDevicePause(): void
  onDeviceResume(): void
}

declare module '#framework/modules' {
  interface Services {
    GeoTracker: GeoTracker
  }
}

/** Follows nobody yet. */
export const createGeoTracker = (): GeoTracker => ({
  maxDurationSeconds: 10_800,
  maxDistance: 200,
  waitTicks: 30_000,
  safeZoneSeconds: 100,
  Start() {},
  Stop: async () => true,
  Complete() {},
  Clear() {},
  onLocationProcess() {},
  onbgGeoLocationSuccess() {},
  onLocationSuccess() {},
  onLocationBad() {},
  onbgGeoLocationBad() {},
  onDevicePause() {},
  onDeviceResume() {},
})
