/*
 * Turns a list of activities into the totals, monthly charts and facility rankings of the
 * activities report. Check-ins and the chart of activity types are taken from the whole list,
 * while steps and miles come through the caller's filter function, once for each of the two. The
 * facility rankings start from the same check-ins as the total.
 */
import type { ActivitiesReportData } from '#contract/Reports'
import { activityTypeByID } from '../data/activities'
import type { ActivityRecord } from '../data/activityRecords'
import { places } from '../data/places'
import { plainly, sum } from '../plans/amounts'
import { groupBy } from '../tools/groupBy'
import { countMembers, type DayRange } from './filter'
import { periodsIn, seriesOf } from './periods'

const month = '%Y-%m'
const topLength = 10

const isCheckIn = ({ IsGeoLocated, IsQRCoded, ActivityTypeID }: ActivityRecord) =>
  IsGeoLocated || IsQRCoded || !!activityTypeByID(ActivityTypeID)?.AttendanceUnitID

/** What somebody walks is told only of enough people together: `shown` gives none where fewer have recorded any. */
export function activityFigures(
  activities: ActivityRecord[],
  range: DayRange,
  shown: (has: (activity: ActivityRecord) => boolean) => ActivityRecord[],
): ActivitiesReportData {
  const Categories = periodsIn(range, month)
  const checkIns = activities.filter(isCheckIn)
  const withSteps = shown((each) => !!each.TotalSteps)
  const steps = sum(withSteps, (each) => each.TotalSteps)
  const withMiles = shown((each) => !!each.TotalMiles)
  const miles = sum(withMiles, (each) => each.TotalMiles)

  // Without entries the chart is left undefined. Otherwise each activity becomes one dated entry,
  // whose name decides its series and whose amount is what it adds there.
  function chartOf(counted: ActivityRecord[], entryOf: (activity: ActivityRecord) => { name: string; amount: number }) {
    const entries = counted.map((each) => ({ date: each.ActivityDate, ...entryOf(each) }))
    return entries.length ? { Categories, Series: seriesOf(entries, Categories, month) } : undefined
  }

  // The average is per member over the whole range, not per day: 30,000 steps by 6 members give
  // 5,000. With no steps, the check before the division keeps 0 from being divided by 0. Miles are
  // rounded to one decimal, so 12.34 becomes 12.3.
  return {
    totalCheckins: plainly(checkIns.length),
    averageSteps: plainly(steps && Math.round(steps / countMembers(withSteps))),
    totalSteps: plainly(steps),
    totalDistance: plainly(Math.round(miles * 10) / 10),
    ActivityCount: chartOf(activities, (each) => ({ name: each.ActivityTypeName, amount: 1 })),
    StepCount: chartOf(withSteps, (each) => ({ name: 'Steps', amount: each.TotalSteps! })),
    ...facilitiesOf(checkIns),
  }
}

/** A visit that was reported by hand knows its place by the title alone. A place that a member typed in may be a home, and isn't named. */
const facilityOf = ({ ActivityWhitelistID, Title }: ActivityRecord) =>
  places.find(ActivityWhitelistID) ?? places.current.find((each) => each.Title === Title)

/**
 * Sorts a copy of the entries; groups of equal size stay in the order in which they first
 * occurred.
 */
const mostFrequent = <Item>(groups: Map<string, Item[]>) =>
  [...groups].sort(([, one], [, other]) => other.length - one.length).slice(0, topLength)

function facilitiesOf(checkIns: ActivityRecord[]): Pick<ActivitiesReportData, 'topFacilities' | 'topCategories'> {
  // A check-in without a known place, or at a place that belongs to a member, yields no visit here
  // but still counts in the total of check-ins.
  const visits = checkIns.flatMap((checkIn) => {
    const place = facilityOf(checkIn)
    if (!place || place.EmployeeID) return []
    return { EmployeeID: checkIn.EmployeeID, Title: place.Title, type: place.PrimaryCategory?.Category ?? 'Other' }
  })
  if (!visits.length) return {}
  const topFacilities = mostFrequent(groupBy(visits, (each) => each.Title)).map(([Title, own]) => {
    return { Title, NumVisitors: countMembers(own), NumVisits: own.length }
  })
  // Facilities are told apart by title: two gyms with 3 and 4 visits give their type 2 facilities
  // and 7 visits.
  const types = mostFrequent(groupBy(visits, (each) => each.type)).map(([type, own]) => {
    return [type, { Facilities: new Set(own.map((each) => each.Title)).size, Visits: own.length }] as const
  })
  return { topFacilities, topCategories: Object.fromEntries(types) }
}
