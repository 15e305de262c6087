/** The name by which the member's own reports of an activity type are under way. */
export const reportOf = (activityTypeID: string | number | undefined) => `report of ${activityTypeID}`
