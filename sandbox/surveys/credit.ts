import type { ActivityType } from '#contract/AddActivity'
import type { Individual } from '#contract/Menu'
import { activityTypeByID, activityTypes, entriesOf } from '../data/activities'
import { entriesIn } from '../data/plans'
import type { StoredSurvey } from '../data/surveys'
import { units } from '../data/units'
import { addRecord } from '../plans/reckoning'

/**
 * The activities that a survey can stand for: the server may report them, also by a plan of the organisation, and they
 * are counted in times. What belongs to no organisation may stand for any.
 */
export function creditTypes(EmployerID?: number) {
  const entries = EmployerID ? entriesIn(EmployerID) : undefined
  const isPaid = ({ ActivityTypeID }: ActivityType) =>
    !entries || entries.some((each) => each.AllowSystemReportedActivity && each.ActivityTypeID === ActivityTypeID)
  return activityTypes.current
    .filter((type) => type.CanSystemReportActivity && type.ActionUnitID && isPaid(type))
    .map(({ ActivityTypeID, Type }) => ({ ActivityTypeID, Type }))
}

/** Where a member's plan pays for the survey's activity, the server reports it itself. A quiz has to be passed. */
export function creditCompletion(member: Individual, survey: StoredSurvey, score: number | null, when: string) {
  const entry = entriesOf(member).find(
    (each) => each.ActivityTypeID === survey.SystemEventActivityTypeID && each.AllowSystemReportedActivity,
  )
  const hasFailed = score !== null && Math.round(score * 100) < (survey.SystemEventsThreshold ?? 0)
  if (!entry || hasFailed) return
  addRecord(member, activityTypeByID(entry.ActivityTypeID)!, when, [{ BaseUnitID: units.time, Value: 1, Title: null }], {
    HandedIn: when,
    IsSelfReported: false,
    Deletable: false,
  })
}
