import type { EmpActivity } from '#contract/AddActivity'
import { checkinState, isRunning, isUnconfirmed, type Checkin, type CheckinState } from '#app/Services/Geo/checkinState'
import { service } from '#framework/modules'
import { navigation, type Params } from '#framework/navigation'

const longestRepair = 10_000
/** What the server has not confirmed in a day, it never will. */
const longestClaim = 24 * 3600_000

const begun = (activity: EmpActivity) => ({
  CheckinActivityID: activity.EmployeeActivityID,
  CheckinActivity: activity,
  CheckinLatitude: null,
  CheckinLongitude: null,
  CheckinAccuracy: null,
  CheckinStarttime: Date.now(),
  CheckinAction: null,
  CheckinDuration: null,
})

/** A check-in takes the place of the one before. */
export const rememberCheckin = (checkin: CheckinState, activity: EmpActivity, place?: Partial<Checkin>) =>
  checkin.write({ ...begun(activity), ...place, CheckinActivityAfterDone: null })

/**
 * Hands a reported activity to the done screen: as the last check-in, or, where a check-in runs or waits for its
 * credit, as what the navigation brings along.
 */
export async function forDoneScreen(activity: EmpActivity): Promise<{ activity?: EmpActivity }> {
  try {
    const checkin = checkinState()
    const stored = await checkin.read()
    if (isRunning(stored.CheckinActivity) || isUnconfirmed(stored)) return { activity }
    await checkin.write(begun(activity))
    return {}
  } catch {
    // The storage has reported it.
    return { activity }
  }
}

export const notSettled = 'We could not finish your last check-in yet. Please check your connection and try again.'

/** A new check-in would take the place of an end that the server has not confirmed. False: it still has not. */
export async function settleLastEnd(checkin: CheckinState) {
  if (!isUnconfirmed(await checkin.read())) return true
  await Promise.race([service('GeoTrackerVexel').FixOpenCheckin(false), new Promise((resolve) => setTimeout(resolve, longestRepair))])
  const stored = await checkin.read()
  return !isUnconfirmed(stored) || Date.now() - Number(stored.CheckinStarttime) > longestClaim
}

/** Back must not come through the form again, which would be empty, nor through the start of a check-in, which leads here while that runs. */
export const openDone = (params?: Params) => navigation.go('app.addactivitydone', params, { reload: true, replace: true })
