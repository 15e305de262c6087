/*
 * Lets staff list, edit and merge the places where members check in, and look up those near a
 * position. A place waits for review while it has problems noted or has no review date, and
 * `reviewOf` decides this for both the queue and the table. A save passes through `complaint` and
 * then counts as the review, which takes the place off the queue. The history of a place is not
 * stored with it but gathered from the activity records at each view.
 */
import { cornersOf, outlineOf } from '#contract/Places'
import { isReserved, neededOfPlace, type WhitelistItem } from '#contract/Whitelist'
import { activityTypeByID } from '../data/activities'
import { allRecords } from '../data/activityRecords'
import { organizationOf } from '../data/organizations'
import { personByID } from '../data/people'
import { activityGroups, blankPlace, placeCategories, places, type StoredPlace } from '../data/places'
import { merge } from '../places/merge'
import { placesNear } from '../places/offers'
import { ok, refuse, type Answers } from '../server/answers'
import { isStaff, realIndividual } from '../server/who'
import { shareOfMenu } from '../shares/menuShares'
import { noAccess, table } from '../tables/table'
import { isDay, moment } from '../tools/dates'
import { pointIn } from '../tools/ground'
import { editor, gone } from '../workstation/editor'
import { waitingIn } from '../workstation/queue'

/**
 * Noted problems outweigh a review date. The empty string means that nothing is due, and being
 * falsy it also drops the place from the filter of the queue below.
 */
const reviewOf = ({ WhitelistProblems, DateReviewed }: StoredPlace) => (WhitelistProblems ? 'Problems' : DateReviewed ? '' : 'Not reviewed')

waitingIn.whitelist = () => places.current.filter(reviewOf).map(({ ActivityWhitelistID: id, DateAdded }) => ({ id, DateAdded }))
shareOfMenu('Whitelist', (call) => (isStaff(call) ? { Categories: placeCategories } : {}))

/**
 * The text has to come back unchanged after being read and written again, so leftovers that the
 * reader skips, or another spelling of the same corners, are refused as well.
 */
const isOutline = (text: string) => cornersOf(text).length >= 3 && outlineOf(cornersOf(text)) === text

/**
 * Gives the first complaint it finds, or undefined if the place can be saved. The checks of
 * references run only where an ID is set.
 */
function complaint(place: StoredPlace) {
  const { Latitude, Longitude, TextBoundingBox, EmployeeID, EmployerID, ActivityTypeID, ActivityGroupID, DateFrom, DateTo } = place
  if (!neededOfPlace.every((field) => place[field]?.trim())) return 'A place needs its title and its whole address.'
  // One given coordinate is enough for the check, and 0 counts as given. Only a place with neither
  // is let through without a position.
  if ((Latitude ?? Longitude) !== undefined && !pointIn(Latitude, Longitude)) return 'This is no position.'
  if (TextBoundingBox && !isOutline(TextBoundingBox)) return 'An outline needs at least three corners.'
  if (EmployeeID && EmployerID) return 'A place is reserved for a member or for an employer, not for both.'
  if (EmployeeID && !personByID(EmployeeID)) return 'There is no member with this Employee ID.'
  if (EmployerID && !organizationOf(EmployerID)) return 'There is no organization with this Employer ID.'
  if (ActivityTypeID && !activityTypeByID(ActivityTypeID)) return 'There is no such activity type.'
  if (ActivityGroupID && !activityGroups.find(ActivityGroupID)) return 'There is no such activity group.'
  if (![DateFrom, DateTo].every((date) => !date || isDay(date))) return 'One of the dates is not valid.'
  // This compares text, which gives the order of time only for dates written year first with
  // padded numbers. It therefore follows the check of both dates.
  if (DateFrom && DateTo && DateTo < DateFrom) return 'The end date lies before the start date.'
  // Hours need two digits: "06:00" passes, "6:00" and "24:00" do not. An end before the start is
  // no mistake, since 20:00 to 02:00 runs over midnight.
  if (![place.StartTime, place.EndTime].every((time) => !time || /^([01]\d|2[0-3]):[0-5]\d$/.test(time)))
    return 'One of the times is not valid.'
  // Either empty or exactly seven digits of 0 and 1.
  if (!/^([01]{7})?$/.test(place.DaysOfWeek)) return 'The days of the week are not valid.'
}

/**
 * Goes through all activity records for each place it shows. The dates are sorted as text, and a
 * place without check-ins has an empty history.
 */
const view = (place: StoredPlace): WhitelistItem => ({
  ...place,
  ActivityType: activityTypeByID(place.ActivityTypeID ?? 0) ?? null,
  History: allRecords()
    .filter(({ ActivityWhitelistID }) => ActivityWhitelistID === place.ActivityWhitelistID)
    .map(({ ActivityDate }) => ActivityDate)
    .sort(),
})

export const answers: Answers = {
  ...table('CRUD\\ActivityWhitelists', {
    stored: places,
    columns: {
      ActivityWhitelistID: 'key',
      Title: 'text',
      Address: 'text',
      City: 'text',
      State: 'text',
      Active: 'flag',
      Review: 'shown',
      DateReviewed: 'stamp',
    },
    derived: (place) => ({ Review: reviewOf(place) }),
    mayRead: isStaff,
  }),

  ...editor('ActivityWhitelist', {
    stored: places,
    // prettier-ignore
    fields: [
      ...neededOfPlace, 'Latitude', 'Longitude', 'TextBoundingBox', 'Url', 'GoogleID', 'YelpID',
      'ActivityGroupID', 'PrimaryCategory', 'SecondaryCategories', 'Active', 'IgnoreGreylist', 'EmployeeID', 'EmployerID',
      'ActivityTypeID', 'DateFrom', 'DateTo', 'StartTime', 'EndTime', 'DaysOfWeek',
    ],
    blank: blankPlace,
    complaint,
    afterSave(place, _, call) {
      // It would stay set unseen, and pass everybody's check-ins.
      place.IgnoreGreylist &&= isReserved(place)
      // The date and the cleared problems together make `reviewOf` return an empty string, which
      // ends the wait in the queue.
      Object.assign(place, { DateReviewed: moment(0), WorkedByEmployeeID: realIndividual(call)!.EmployeeID, WhitelistProblems: '' })
    },
    view,
  }),

  'Workstation\\MergeActivityWhitelist'({ id, dupWhitelistID }, call) {
    if (!isStaff(call)) return refuse(noAccess)
    const [place, duplicate] = [places.find(id), places.find(dupWhitelistID)]
    if (!place || !duplicate) return refuse(gone)
    // The duplicate is gone after a merge, so a place merged into itself would be lost.
    if (place === duplicate) return refuse('A place can not be merged into itself.')
    // The order of the arguments matters: the first place is given up, the second stays.
    merge(duplicate, place)
    return ok()
  },

  'Workstation\\WhitelistInVicinity'({ lat, lng }, call) {
    if (!isStaff(call)) return refuse(noAccess)
    const here = pointIn(lat, lng)
    return here ? ok(placesNear(here)) : refuse('This is no position.')
  },
}
