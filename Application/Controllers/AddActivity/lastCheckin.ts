import type { EmpActivity } from '#contract/AddActivity'
import { service } from '#framework/modules'

/** Hands a recorded activity to the done screen, which shows the member's last check-in. */
export async function rememberAsLastCheckin(activity: EmpActivity) {
  const nothing: [null, 'string'] = [null, 'string']
  await service('MobileStorage')
    .setMulti({
      CheckinActivityID: [String(activity.EmployeeActivityID), 'string'],
      CheckinActivity: [activity, 'obj'],
      CheckinLatitude: nothing,
      CheckinLongitude: nothing,
      CheckinAccuracy: nothing,
      CheckinStarttime: [String(Date.now()), 'string'],
      CheckinAction: nothing,
      CheckinDuration: nothing,
    })
    // The storage has reported it; the activity is on record all the same.
    .catch(() => {})
}
