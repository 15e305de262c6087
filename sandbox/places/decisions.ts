/*
 * Decides on a manual check-in: credits it to a whitelist place, rejects it with a code, or takes
 * either decision back. Each decision changes the stored review and its activity in place, and
 * returns a sentence when it refuses or nothing when it went through. The refusals all come before
 * the first write, so a refused decision leaves both objects as they were. accept and reject first
 * set the activity's credit flag, title and place, then have it judged, and fill in the review
 * last.
 */
import { mailedRejections, sameVisitSeconds, silentRejections, type ActivityBeside } from '#contract/ManualActivities'
import { minimumOf } from '../activities/checkins'
import { entriesOf } from '../data/activities'
import { recordsOf, type ActivityRecord } from '../data/activityRecords'
import { manualActivities, type StoredManualActivity } from '../data/manualActivities'
import { personByID } from '../data/people'
import { atPlace, places } from '../data/places'
import { isInService } from '../data/statuses'
import { judge } from '../plans/reckoning'
import type { Call } from '../server/answers'
import { realIndividual } from '../server/who'
import { sendMail } from '../shares/mails'

const paidOut = 'The reward for this check-in has been paid out, so the decision stands.'
/**
 * Sixty days in seconds, 5,184,000. It reaches both ways from the check-in, because secondsBetween
 * drops the sign.
 */
const historySeconds = 60 * 86_400

/**
 * Typed by the keys of mailedRejections, so a code added there doesn't compile until it has a
 * wording here. Each text continues a sentence after "because": lower case, no full stop.
 */
const explanations: Record<keyof typeof mailedRejections, string> = {
  'ManualActivityRejected-NotAtLocation': 'your phone was not at that facility',
  'ManualActivityRejected-Residential': 'your plan does not count facilities at home',
  'ManualActivityRejected-Cardio': 'a walk, run or ride is not a visit to a facility',
  'ManualActivityRejected-Public': 'a public place does not count as a facility',
  'ManualActivityRejected-NotAFacility': 'that place is not a fitness facility',
  'ManualActivityRejected-NotVerifiable': 'we could not verify that facility',
}

/**
 * A date that can't be parsed gives NaN, and every comparison with NaN is false: historyOf leaves
 * such an activity out and reject refuses it as a double.
 */
const secondsBetween = (one: string, other: string) => Math.abs(Date.parse(one) - Date.parse(other)) / 1000

/** The member's other activities around a check-in, the latest first. */
export const historyOf = ({ activity }: StoredManualActivity): ActivityBeside[] =>
  recordsOf(activity)
    .filter((each) => each !== activity && secondsBetween(each.ActivityDate, activity.ActivityDate) <= historySeconds)
    .map(({ EmployeeActivityID, Title, ActivityDate, TotalDuration, ManualActivityID }) => ({
      EmployeeActivityID,
      Title,
      ActivityDate,
      TotalDuration,
      ManualActivityID,
      absSecsFromManualActivity: secondsBetween(ActivityDate, activity.ActivityDate),
    }))
    .reverse()

/** Of a check-in that is still running its end tells. */
function hasStayed({ EmployeeID, ActivityTypeID, IsGeoLocated, IsCompleted, TotalDuration }: ActivityRecord) {
  // Without a geolocation the minimum is 0, so any duration will do.
  const minimum = IsGeoLocated ? minimumOf(ActivityTypeID, entriesOf(personByID(EmployeeID)!)) : 0
  // A completed stay without a duration counts as 0. With a minimum of 1800, 1799 fails and 1800
  // passes.
  return !IsCompleted || (TotalDuration ?? 0) >= minimum
}

function markReviewed({ activity, Title }: StoredManualActivity, by?: Call) {
  // Without a call, as from unwork, the activity becomes manual again and names nobody who worked
  // it.
  activity.IsManualActivity = !by
  activity.ManualActivity = { Title, WorkedByEmployeeID: by && realIndividual(by)!.EmployeeID }
}

export function accept(review: StoredManualActivity, { ActivityWhitelistID }: { ActivityWhitelistID: number }, call: Call) {
  const { activity } = review
  const place = places.find(ActivityWhitelistID)
  if (!place) return 'There is no whitelist place with this ID.'
  if (!place.Active) return 'This place is not active, so no check-in can be credited there.'
  Object.assign(activity, { Title: place.Title, IsUncredited: false }, atPlace(place))
  // The approval doesn't hang on this result: a stay that was too short is judged with false, and
  // the review is still marked Approved.
  judge(activity, hasStayed(activity))
  Object.assign(review, { Approved: true, Notes: null, credited: activity })
  markReviewed(review, call)
}

export function reject(
  review: StoredManualActivity,
  { code, EmployeeActivityID }: { code: string; EmployeeActivityID?: number },
  call: Call,
) {
  const { activity, Title } = review
  const isMailed = Object.hasOwn(mailedRejections, code)
  if (!activity.Unpaid) return paidOut
  if (!isMailed && !Object.values(silentRejections).includes(code)) return 'This reason is not known.'
  const isDouble = code === silentRejections.alreadyCredited
  // Stays undefined for each other code, which skips the check for mutual rejection and stores
  // null as credited.
  const other = recordsOf(activity).find((each) => isDouble && each !== activity && each.EmployeeActivityID === EmployeeActivityID)
  if (isDouble && !(other && secondsBetween(other.ActivityDate, activity.ActivityDate) < sameVisitSeconds))
    return 'Only another activity of this member within two hours can credit the check-in.'
  // Two check-ins that close each other would leave the member with neither.
  if (other?.IsUncredited && manualActivities.find(other.ManualActivityID)?.Approved === false)
    return 'That activity has been rejected itself, so it can not credit the check-in.'

  // Empty for a silent code, so the note ends after "this visit". A mailed code adds its reason to
  // both the note and the mail.
  const why = isMailed ? `because ${explanations[code as keyof typeof explanations]}` : ''
  const note = isDouble ? 'This visit is on record already.' : `We could not credit this visit${why && `, ${why}`}.`
  // The title goes back to that of the review, since accept may have replaced it with the place's.
  Object.assign(activity, { Title, IsUncredited: true, ActivityWhitelist: undefined, ActivityWhitelistID: undefined })
  judge(activity, false, note)
  Object.assign(review, { Approved: false, Notes: code, credited: other ?? null })
  markReviewed(review, call)

  // It is about their money, and so no news that one can switch off.
  const { Email, EmployerID } = personByID(activity.EmployeeID)!
  // The rejection is complete by now; this return only leaves out the mail.
  if (!isMailed || !Email || !isInService(EmployerID)) return
  sendMail({ to: Email, subject: 'About your check-in', text: `We could not credit your visit to ${Title}, ${why}.` })
}

/** The member keeps what was credited until the next decision replaces it. */
export function unwork(review: StoredManualActivity) {
  // A payout holds only an approval in place. A rejection can be taken back whether or not the
  // activity is unpaid.
  if (review.Approved && !review.activity.Unpaid) return paidOut
  Object.assign(review, { Approved: null, Notes: null, credited: null })
  markReviewed(review)
}
