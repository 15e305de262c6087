import type { EmpActivity } from '#contract/AddActivity'
import type { UnifyResponse } from '#contract/envelope'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { utility } from '#app/Utility'
import { backgroundLocation } from '#platform/background-location'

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

export const limits = {
  maxDurationSeconds: 10_800,
  /** Metres around the anchor. */
  maxDistance: 200,
  /** Milliseconds between two reports of somebody who doesn't move. */
  waitTicks: 30_000,
  /** So long the anchor follows the member, who may have checked in on the way. */
  safeZoneSeconds: 100,
}

/** Follows a check-in by place, also in the background, and ends it when the member leaves. One at a time. */
export interface GeoTracker extends Readonly<typeof limits> {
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
}

declare module '#framework/modules' {
  interface Services {
    GeoTracker: GeoTracker
  }
}

/** The tracker's front: its code arrives with the first check-in by place. */
export function createGeoTracker(): GeoTracker {
  let tracker: typeof import('./tracking/tracker') | undefined
  let stops = 0
  return {
    ...limits,
    Start(...run) {
      const [lasts, stopsBefore] = [noteContext(), stops]
      import('./tracking/tracker').then((arrived) => {
        tracker = arrived
        if (lasts() && stops === stopsBefore) tracker.Start(...run)
      }, utility.Error)
    },
    async Stop() {
      stops++
      if (tracker) tracker.Stop()
      // The service may still be running for an earlier run of the app.
      else backgroundLocation.stop().catch(utility.Error)
      return true
    },
    Complete: (duration, inArea) => tracker?.Complete(duration, inArea),
  }
}
