/*
 * Records activities by position: it offers facilities nearby, checks a member in, follows the
 * positions that a phone reports and ends or prolongs the check-in accordingly. A check-in is an
 * ordinary activity record; where the activity demands a minimum stay, the record begins
 * unfinished and a stay is followed beside it. Positions come as a separate call that finds the
 * record by its ID. Device locations are merely logged, and a small page stands for the phone's
 * home screen.
 */
import type { ParamsOf } from '#contract/endpoints'
import { ok, refuse, type Answers } from '../server/answers'
import { endIfLeft, minimumOf, prolong, runningCheckin, told } from '../activities/checkins'
import { activityTypeByID, entriesOf } from '../data/activities'
import { recordsOf } from '../data/activityRecords'
import { devices } from '../data/devices'
import { atPlace } from '../data/places'
import { units } from '../data/units'
import { followClock, inZone, moment } from '../tools/dates'
import { pointIn } from '../tools/ground'
import { addPages } from '../pages/index'
import { offeredNear } from '../places/offers'
import { noteSearch } from '../places/searches'
import { addRecord } from '../plans/reckoning'
import { withPanel } from '../server/phone-panel'
import { remembered } from '../server/state'
import { beginStay, followStay } from '../activities/stays'
import { individual, realIndividual } from '../server/who'

/**
 * Kept in the state that tests reset, in the order in which the phone reported.
 */
const locationLog = remembered((): ParamsOf<'Location\\LogLocation'>[] => [])

export const answers: Answers = {
  'AddActivity\\GeoLocations'(search, call) {
    const here = pointIn(search.lat, search.lng)
    if (!here) return refuse('This is no position.')
    const offered = offeredNear(here, Number(search.activityTypeID), call)
    // The search is noted with what it offered, even when that is nothing.
    noteSearch(individual(call)!.EmployeeID, search, offered)
    return ok(
      offered.map(({ ActivityWhitelistID: id, Title: name, Address: address, interruptnote, blockattendance }) => ({
        id,
        name,
        address,
        interruptnote,
        blockattendance,
      })),
    )
  },

  'AddActivity\\AddGeoActivity'({ lat, lng, accuracy, activityWhitelistID, activityTypeID, isManualActivity, title }, call) {
    const member = individual(call)!
    const entries = entriesOf(member)
    const type = activityTypeByID(Number(activityTypeID))
    // pointIn gives nothing for an unusable position, which is refused below before anything is
    // looked up nearby.
    const here = pointIn(lat, lng)
    // The activity must exist, and at least one of the member's entries for it must allow
    // recording by location.
    if (!type || !entries.some((each) => each.ActivityTypeID === type.ActivityTypeID && each.AllowGeoLocateActivity)) {
      return refuse('This activity can not be recorded by location.')
    }
    if (!here) return refuse('This is no position.')
    // The facility is looked up again among those offered at this position, so an ID from a
    // distant place finds nothing. A manual check-in has no facility and goes by its title.
    const facility = isManualActivity
      ? undefined
      : offeredNear(here, type.ActivityTypeID, call).find((each) => each.ActivityWhitelistID === activityWhitelistID)
    if (!isManualActivity && (!facility || facility.blockattendance))
      return refuse('You can not check in at this facility from where you are.')
    const Title = facility?.Title ?? String(title ?? '').trim()
    // Counted after trimming for a typed title: 50 characters pass, 51 do not.
    if (!Title || Title.length > 50) return refuse('Please enter the name of your facility, with at most 50 characters.')

    // Checking in twice under the same title and activity returns the running check-in, so a
    // repeated tap creates no second record.
    const running = runningCheckin(
      member,
      (each) => !!each.IsGeoLocated && each.ActivityTypeID === type.ActivityTypeID && each.Title === Title,
    )
    const thanks = facility ? {} : { message: `Thank you! We will look at ${Title} and let you know.` }
    if (running) return ok(told(running), thanks)
    const when = inZone(moment(0), call.tz)
    // Without a minimum stay the visit counts as completed at once. With one it starts open, and
    // the reported positions decide the rest.
    const isTimed = minimumOf(type.ActivityTypeID, entries) > 0
    // The value is one visit. A facility adds its place to the record, while the position is
    // stored in either case.
    const record = addRecord(member, type, when, [{ BaseUnitID: units.visit, Value: 1, Title }], {
      HandedIn: when,
      IsCompleted: !isTimed,
      IsSelfReported: false,
      IsGeoLocated: true,
      ...(facility && atPlace(facility)),
      EmployeeActivityLocations: [{ Latitude: lat, Longitude: lng, Accuracy: Number(accuracy) || 0 }],
    })
    // The stay starts at the time stored in the record, so both measure from the same moment.
    if (isTimed) beginStay(record.EmployeeActivityID, here, Date.parse(record.DateAdded))
    return ok(told(record), thanks)
  },

  'AddActivity\\UpdateGeoActivityWithLocation'({ positions = [] }, call) {
    const member = individual(call)!
    // Positions are handled in the order sent, each moving the clock by its own time, which is
    // turned from milliseconds into seconds. A refusal ends the loop, with earlier positions
    // already taken into account.
    for (const position of positions) {
      // The post's own time is that of the check-in's start.
      followClock(Number(position.time) / 1000 || 0)
      // Searching the member's own records makes somebody else's check-in unknown.
      const record = recordsOf(member).find((each) => each.EmployeeActivityID === position.activityid)
      if (!record) return refuse('This check-in is not known.')
      if (!pointIn(position.latitude, position.longitude)) return refuse('This is no position.')
      // Who comes back too late has left all the same.
      endIfLeft(member, record, position.time)
      // The order counts: a departure is settled first, then the stay takes in the position, and
      // prolonging comes last.
      followStay(position)
      prolong(member, record)
    }
    return ok()
  },

  'Location\\LogLocation'({ employeeMobileDeviceID, time, tz, lat, long }, call) {
    const device = devices.current.find((each) => each.EmployeeMobileDeviceID === employeeMobileDeviceID)
    // A device known to belong to another person is refused, while an unknown one is logged. The
    // owner is compared with the real person, as the phone stays theirs while they act as somebody
    // else.
    if (device && device.EmployeeID !== realIndividual(call)!.EmployeeID) return refuse('This is not your device.')
    locationLog.current.push({ employeeMobileDeviceID, time, tz, lat, long })
    return ok()
  },
}

// Shows the phone with the app closed: the panel of the simulated phone stays usable, and the icon
// leads back into the app.
addPages({
  '/sandbox/closed': () => ({
    html: withPanel(`<!doctype html><html lang="en"><head><meta name="viewport" content="width=device-width"><title>Home screen</title></head>
      <body style="display: grid; place-content: center; gap: 24px; height: 90vh; background: #1d2a20; color: #fff; font: 16px system-ui; text-align: center">
      <a href="/" style="color: inherit"><img src="/icon.png" alt="" width="72" style="border-radius: 16px"><br>Open Kestrova</a>
      The app is closed.<br>The simulated phone goes on.</body></html>`),
  }),
})
