import type { EmployeeActivitySearch, OrgLocation } from '#contract/ManualActivities'
import type { Case } from '#contract/Workstation'
import { remembered } from '../server/state'
import { records } from '../tables/records'
import type { ActivityRecord } from './activityRecords'

export interface StoredManualActivity extends Case {
  ManualActivityID: number
  /** As the member typed it. */
  Title: string
  Approved: boolean | null
  Notes: string | null
  /** The check-in's own, which the case keeps also after a withdrawal. */
  activity: ActivityRecord
  credited: ActivityRecord | null
}

export const manualActivities = records('ManualActivityID', (): StoredManualActivity[] => [])

/** Our staff look whether there is such a place. */
export function openCase(activity: ActivityRecord) {
  const { Title, DateAdded } = activity
  const open = { Approved: null, Notes: null, credited: null, WorkedByEmployeeID: null, IsDeleted: false }
  const { ManualActivityID } = manualActivities.add({ ...open, Title, DateAdded, DateModified: DateAdded, activity })
  Object.assign(activity, { IsManualActivity: true, IsUncredited: true, ManualActivityID, ManualActivity: { Title } })
}

export const activitySearches = records('EmployeeActivitySearchID', (): (EmployeeActivitySearch & { EmployeeID: number })[] => [])

/** By EmployerID. */
export const orgLocations = remembered(() => new Map<number, OrgLocation[]>())
