import type { AvailableActivities, IPAT } from '#contract/AddActivity'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { uniqueBy } from '#app/Utility/lists'
import { service } from '#framework/modules'
import { methodsFor } from './methods'

/** What the member may report now. Every screen asks with the same parameters, so that one reply serves them all. */
export const requestAvailableActivities = () => service('UnifyAPI').Request('AddActivity\\AvailableActivityTypes', {}, 600)

/** The same for what runs beside any screen. */
export const availableActivitiesAside = () => requestAside('AddActivity\\AvailableActivityTypes', {}, { cacheSeconds: 600 })

/** A refusal is kept like any other reply. */
export const forgetAvailableActivities = () => service('UnifyAPI').ClearCachedData('AddActivity\\AvailableActivityTypes', {})

/** What invites to do something leaves out what only a former plan had. */
export const ofToday = (ipats: IPAT[]) => ipats.filter(({ LastDay }) => !LastDay)

/** The first entry of each activity type that can be reported here; a type may count for several entries of the plan. */
export function reportableTypes(ipats: IPAT[]) {
  const types = new Set(ipats.filter((ipat) => methodsFor([ipat]).length).map(({ ActivityTypeID }) => ActivityTypeID))
  return uniqueBy(ipats, ({ ActivityTypeID }) => ActivityTypeID).filter(({ ActivityTypeID }) => types.has(ActivityTypeID))
}

/** The shortest stay, in seconds, that earns credit for an activity; 0 where any does. */
export const minimumStay = (ipats: IPAT[]) => Math.max(0, ...ipats.map(({ MinimumSeconds }) => MinimumSeconds ?? 0))

/**
 * For a screen that begins with what the member may report now: asks for it, and says where that failed. The error screen
 * would take away what has been entered, if the screen holds anything already.
 */
export const useAvailableActivities = (show: (available: AvailableActivities) => void, { errorScreen = true } = {}) =>
  useLoad('AddActivity\\AvailableActivityTypes', { errorScreen, cacheSeconds: 600, show: (available) => show(available ?? {}) })
