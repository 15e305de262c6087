import type { HistoryActivity } from '#contract/Timeline'
import { doubtsOf, isUnderWay } from '#app/Services/UIKit/underWay'
import { on } from '#framework/events'
import { forTheRun } from '#framework/lifetime'
import { root } from '#framework/root'
import type { ReportableBaseUnit } from './reportableBaseUnits'

/** The name by which the member's own reports of an activity type are under way. */
export const reportOf = (activityTypeID: string | number | undefined) => `report of ${activityTypeID}`

interface Listed {
  activity: HistoryActivity
  /** Since when it is known to be on record. */
  at: number
  /** The doubts of that moment end once the member sees it. */
  endDoubts?: () => void
}

/** What lists have held, by EmployeeActivityID. */
const listed = forTheRun(() => {
  const listed = new Map<number, Listed>()
  on('contextBegins', () => listed.clear())
  return listed
})

/**
 * Before a list of the member's activities is loaded: gives a function for the list, which gives what to call once they see that.
 * Whoever finds a new one there and then reports the same means another one. Until a report is answered, nobody is in doubt about it.
 */
export function doubtsOfReports() {
  const at = Date.now()
  const answered = (root.RootData?.ActivityTypes ?? []).filter(({ ActivityTypeID }) => !isUnderWay(reportOf(ActivityTypeID)))
  const ends = new Map(answered.map(({ ActivityTypeID, Type }) => [Type, doubtsOf([reportOf(ActivityTypeID)])]))
  return (activities: HistoryActivity[]) => {
    for (const activity of activities) {
      const endDoubts = ends.get(activity.ActivityTypeName)
      if (endDoubts && !listed.has(activity.EmployeeActivityID)) listed.set(activity.EmployeeActivityID, { activity, at, endDoubts })
    }
    return () => {
      for (const each of activities.flatMap(({ EmployeeActivityID }) => listed.get(EmployeeActivityID) ?? [])) {
        each.endDoubts?.()
        each.endDoubts = undefined
      }
    }
  }
}

type Row = Pick<ReportableBaseUnit, 'BaseUnitID' | 'BaseUnitIDChosen' | 'Value' | 'Title'>

/** Whether such an activity has come on record since then, and the member has seen it. */
export const hasSeen = (type: string | undefined, day: string, rows: Row[], since: number) =>
  [...listed.values()].some(
    ({ activity, at, endDoubts }) =>
      !endDoubts &&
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
