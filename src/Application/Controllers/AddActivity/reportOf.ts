import type { HistoryActivity } from '#contract/Timeline'
import { doubtsOf, isUnderWay } from '#app/Services/UIKit/underWay'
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

/**
 * Before a list of the member's activities is loaded: gives what to call once they see it. Whoever finds a new one there and then
 * reports the same means another one. Until a report is answered, nobody is in doubt about it.
 */
export function doubtsOfReports() {
  const at = Date.now()
  const answered = (root.RootData?.ActivityTypes ?? []).filter(({ ActivityTypeID }) => !isUnderWay(reportOf(ActivityTypeID)))
  const ends = new Map(answered.map(({ ActivityTypeID, Type }) => [Type, doubtsOf([reportOf(ActivityTypeID)])]))
  return (activities: HistoryActivity[]) => {
    for (const activity of activities) {
      const end = ends.get(activity.ActivityTypeName)
      if (!end || seen.has(activity.EmployeeActivityID)) continue
      seen.set(activity.EmployeeActivityID, { activity, at })
      end()
    }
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
