/*
 * Builds the settings with which the background service follows one check-in. The posted members
 * are the API's own parameters plus the activity's id, which wins over a member of the same name
 * because it is spread last. They are cloned, so later changes to the originals don't reach a run.
 */
import type { BackgroundSettings } from '#contract/deviceLocation'
import { local } from '#app/Apps/Local'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { settings } from '#settings'

/** How the background service runs for a check-in. It can't sign: every post of the run carries the same members. */
export function serviceSettings(activityid: number): BackgroundSettings {
  // Without a signed-in member the notice says 0 mins and debugging is off. Part minutes are cut
  // off: 1250 seconds give 20.
  const { IsKestrovaAdmin, CheckInMinimumSeconds = 0 } = root.RootData?.Individual ?? {}
  return {
    url: `${root.APIServerDomain ?? settings.apiOrigin}${local.UnifyAPIURL}`,
    members: structuredClone({ ...service('UnifyAPI').GetAPIparamsForGeo(), activityid }),
    heartbeatSeconds: 60,
    distanceFilter: 20,
    stationaryRadius: 10,
    stopAfterMinutes: 242,
    debug: !!IsKestrovaAdmin,
    notice: {
      title: 'Recording Attendance...',
      text: `Stay here for ${Math.trunc(CheckInMinimumSeconds / 60)} mins to earn credit`,
      color: '#70A82E',
      icon: 'drawable/noticon',
    },
    alert: {
      notEnabledTitle: 'Location Services not enabled',
      offTitle: 'Location Services are off',
      text: "To Record Activity this app needs to know your location. Would you like to go to the Settings page now, and change your Location Setting to 'Always'?",
      no: 'No',
      yes: 'Yes',
    },
  }
}
