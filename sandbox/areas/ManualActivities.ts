/*
 * Gives staff the reviews of manual activities, as a table and as a work queue, and tells members
 * when a check-in stayed uncredited. The table and the single view start from the same facts,
 * joined from the review, its activity and the person who did it. Accepting, rejecting and undoing
 * come from the places decisions and are handed to the queue. A separate answer supplies what
 * surrounds a review: the person's searches around that time and the organization's locations.
 */
import { memberTables } from '#contract/DeviceData'
import type { ManualActivity, ManualActivityRow } from '#contract/ManualActivities'
import { recordsOf } from '../data/activityRecords'
import { activitySearches, manualActivities, orgLocations, type StoredManualActivity } from '../data/manualActivities'
import { personByID } from '../data/people'
import '../data/placeSamples'
import { accept, historyOf, reject, unwork } from '../places/decisions'
import { ok, refuse, type Answers } from '../server/answers'
import { isStaff } from '../server/who'
import { addNotices, outcome } from '../shares/notices'
import { noAccess, table } from '../tables/table'
import { asMarkup } from '../tools/escapeHtml'
import { gone } from '../workstation/editor'
import { nameOf, queue } from '../workstation/queue'

// A member is told only of a refusal that left the activity uncredited. Approved must be exactly
// false, because null means that nobody has decided yet.
addNotices('ManualActivities', (member) =>
  manualActivities.current
    .filter(({ activity, Approved }) => Approved === false && activity.IsUncredited && recordsOf(member).includes(activity))
    .map(({ ManualActivityID, activity, DateModified }) => {
      // The text carries its own strong tag, so title and note pass through asMarkup first.
      // Without a note it ends after the colon.
      const text = `<strong>${asMarkup(activity.Title)}</strong>: ${asMarkup(activity.NoEarningsNote ?? '')}`
      return outcome(500_000 + ManualActivityID, 'Your check-in was not credited', text, DateModified)
    }),
)

/**
 * Three hours in milliseconds, the unit that Date.parse differences come in.
 */
const searchesWithin = 3 * 3_600_000

/**
 * The activity must belong to a known person, since the lookup is destructured without a check.
 */
function factsOf(review: StoredManualActivity) {
  const { ManualActivityID, Title, Approved, Notes, IsDeleted, WorkedByEmployeeID, TimeTaken = null, DateAdded, DateModified } = review
  const { EmployeeID, ActivityDate, TotalDuration, IsCompleted, EmployeeActivityLocations } = review.activity
  // Only the first location counts. An activity without one gets null for both coordinates, while
  // a coordinate of 0 is kept.
  const { Latitude = null, Longitude = null } = EmployeeActivityLocations?.[0] ?? {}
  const { FullName: EmployeeName, EmployerID, EmployerName } = personByID(EmployeeID)!
  return {
    ...{ ManualActivityID, Title, Approved, Notes, IsDeleted, WorkedByEmployeeID, TimeTaken, DateAdded, DateModified },
    ...{ EmployeeID, EmployeeName, EmployerID, EmployerName, ActivityDate, TotalDuration, IsCompleted, Latitude, Longitude },
  }
}

const view = (review: StoredManualActivity): ManualActivity => ({
  ...factsOf(review),
  AssignedToEmployeeID: review.AssignedToEmployeeID,
  ExceptionsHelpPlacements: review.ExceptionsHelpPlacements,
  AllowHomeGyms: !!personByID(review.activity.EmployeeID)!.CurrentUserAllowHomeGyms,
  CreditedEmployeeActivity: review.credited,
  EmployeeActivities: historyOf(review),
})

/**
 * The order decides: a withdrawn review reads Withdrawn even if it was approved, and one with
 * Approved false but a credited activity reads Already Credited, not Rejected.
 */
const statusOf = ({ IsDeleted, Approved, credited }: StoredManualActivity) =>
  IsDeleted ? 'Withdrawn' : Approved === null ? 'Waiting' : Approved ? 'Credited' : credited ? 'Already Credited' : 'Rejected'

const rowOf = (review: StoredManualActivity): ManualActivityRow => ({
  ...factsOf(review),
  Status: statusOf(review),
  AssignedTo: nameOf(review.AssignedToEmployeeID),
  WorkedBy: nameOf(review.WorkedByEmployeeID),
})

const columns = [...memberTables['CRUD\\ManualActivities'], 'EmployeeID', 'EmployerName', 'Status']

export const answers: Answers = {
  ...table('CRUD\\ManualActivities', {
    // Rows are built anew on each request, so a decision shows in Status at once.
    rows: () => manualActivities.current.map(rowOf),
    columns: {
      ...Object.fromEntries(columns.map((column) => [column, 'shown'])),
      EmployeeName: 'name',
      AssignedTo: 'name',
      WorkedBy: 'name',
    },
    mayRead: isStaff,
  }),

  ...queue('ManualActivity', {
    list: 'manual_activities',
    permission: 'kestrova-workstation-whitelist',
    stored: manualActivities,
    isDecided: ({ Approved }) => Approved !== null,
    view,
    accept,
    reject,
    unwork,
  }),

  'Workstation\\ManualActivitySurroundings'({ id }, call) {
    if (!isStaff(call)) return refuse(noAccess)
    const review = manualActivities.find(id)
    if (!review) return refuse(gone)
    const { EmployeeID, EmployerID } = personByID(review.activity.EmployeeID)!
    // Searches count up to three hours before or after the review was added, both limits included:
    // for 12:00, from 9:00 to 15:00.
    return ok({
      employeeActivitySearches: activitySearches.current.filter(
        (each) => each.EmployeeID === EmployeeID && Math.abs(Date.parse(each.DateAdded) - Date.parse(review.DateAdded)) <= searchesWithin,
      ),
      orgLocations: orgLocations.current.get(EmployerID) ?? [],
    })
  },
}
