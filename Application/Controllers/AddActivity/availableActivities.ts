import type { IPAT } from '#contract/AddActivity'
import { uniqueBy } from '#app/Utility/lists'
import { service } from '#framework/modules'

/** What the member may report now. Every screen asks with the same parameters, so that one reply serves them all. */
export const requestAvailableActivities = () => service('UnifyAPI').Request('AddActivity\\AvailableActivityTypes', {}, 600)

/** The first entry of each activity type; a type may count for several entries of the plan. */
export const uniqueTypes = (ipats: IPAT[]) => uniqueBy(ipats, ({ ActivityTypeID }) => ActivityTypeID)

/** The shortest stay, in seconds, that earns credit for an activity; 0 where any does. */
export const minimumStay = (ipats: IPAT[]) => Math.max(0, ...ipats.map(({ MinimumSeconds }) => MinimumSeconds ?? 0))
