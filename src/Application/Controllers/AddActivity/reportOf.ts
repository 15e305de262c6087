import type { HistoryActivity } from '#contract/Timeline'
import { doubtsOf } from '#app/Services/UIKit/underWay'
import { on } from '#framework/events'
import { forTheRun } from '#framework/lifetime'
import { root } from '#framework/root'
import type { ReportableBaseUnit } from './reportableBaseUnits'

/** The name by which the member's own reports of an activity type are under way. */
export const reportOf = (activityTypeID: string | number | undefined) => `report of ${activityTypeID}`

/** What the member has seen on record, by EmployeeActivityID, and since when. */
const seen = forTheRun(() => {
  const seen = new Map<number, { activity: HistoryActivity; at: number }>()
  on('contextBegins', () => seen.clear())
  return seen
})

/** Before a list of the member's activities is loaded: gives what to call once they see it. Whoever then reports the same means another one. */
export function doubtsOfReports() {
  const at = Date.now()
  const types = (root.RootData?.ActivityTypes ?? []).map(({ ActivityTypeID, Type }) => ({
    Type,
    end: doubtsOf([reportOf(ActivityTypeID)]),
  }))
  return (activities: HistoryActivity[]) => {
    for (const activity of activities) if (!seen.has(activity.EmployeeActivityID)) seen.set(activity.EmployeeActivityID, { activity, at })
    const names = new Set(activities.map((each) => each.ActivityTypeName))
    for (const { Type, end } of types) if (names.has(Type)) end()
  }
}

type Row = Pick<ReportableBaseUnit, 'BaseUnitID' | 'BaseUnitIDChosen' | 'Value' | 'Title'>

/** Whether such an activity has come on record since then, and the member has seen it. */
export const hasSeen = (type: string | undefined, day: string, rows: Row[], since: number) =>
  [...seen.values()].some(
    ({ activity, at }) =>
      at >= since &&
      activity.ActivityTypeName === type &&
      activity.ActivityDate.startsWith(day) &&
      rows.every((row) => isNamed(row, activity.Title)),
  )

function isNamed({ BaseUnitID, BaseUnitIDChosen = BaseUnitID, Value, Title: place }: Row, title: string) {
  if (place) return title.includes(place)
  const amounts = title.match(/\d[\d,.]*/g) ?? []
  return (
    !root.RootData?.BaseUnits?.[BaseUnitIDChosen]?.Dimension ||
    amounts.some((each) => parseFloat(each.replaceAll(',', '')) === (Value || 1))
  )
}
