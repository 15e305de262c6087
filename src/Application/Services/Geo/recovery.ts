import type { EmpActivity } from '#contract/AddActivity'
import { availableActivitiesAside, minimumStay } from '#app/Controllers/AddActivity/availableActivities'
import { utility } from '#app/Utility'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { askCheckin, endQRCheckin, endsAreTold, sendGeoUpdate, tellEnd, type EndReply } from './checkinCalls'
import {
  checkinID,
  checkinState,
  isOpen,
  isRunning,
  isSettled,
  isUnconfirmed,
  noEnd,
  startOf,
  type Checkin,
  type CheckinState,
} from './checkinState'

interface Run {
  /** The screen from which the member may be taken to the done screen. */
  redirectsFrom?: string
  over?: Promise<void>
}

let run: Run | undefined

/** Compares the device's check-in with the server's, and finishes, updates or reopens it. Only one does so at a time. */
export function fixOpenCheckin(redirect: boolean): Promise<void> {
  const own = (run ??= {})
  if (redirect) own.redirectsFrom = navigation.current.name
  own.over ??= repair(own)
    // The storage reports its own failures.
    .catch(() => {})
    .finally(() => (run = undefined))
  return own.over
}

async function repair(run: Run): Promise<void> {
  const checkin = checkinState()
  await endsAreTold()
  const before = await checkin.read()
  const id = checkinID(before)
  if (!id || isSettled(before, id)) return

  const reply = await askCheckin(id)
  await endsAreTold()
  const stored = await checkin.read()
  // Meanwhile somebody else may have signed in, another check-in may have begun, or this one ended.
  if (reply === undefined || !checkin.isCurrent() || checkinID(stored) !== id || isSettled(stored, id)) return

  // Who has gone on to another screen stays there.
  const redirects = run.redirectsFrom === navigation.current.name
  if (!reply?.success) {
    if (redirects && isOpen(stored)) await openDone()
    return
  }
  // The background service outlives the app, and would go on posting where the member is.
  if (!isRunning(reply.payload) || isUnconfirmed(stored)) stopFollowing()
  if (!reply.payload) {
    // Nobody will ever confirm the end of what the server does not know, and the next check-in would wait for it.
    if (isUnconfirmed(stored)) await checkin.write({ ...noEnd, CheckinActivity: null })
    return
  }
  if (isUnconfirmed(stored)) await finish(checkin, stored, reply.payload)
  else if (isRunning(reply.payload)) {
    await checkin.write({ CheckinActivity: reply.payload })
    if (redirects) await openDone()
    // The done screen looks after the time itself.
    else if (navigation.current.name !== 'app.addactivitydone') await endAtCap(checkin, stored, reply.payload)
  } else if (reply.payload.IsGeoLocated && isRunning(stored.CheckinActivity) && navigation.current.name !== 'app.addactivitydone') {
    // The posts of the background service have ended it.
    await settle(checkin, reply.payload)
    if (redirects) await openDone()
  }
  service('PageServ').CheckinHeaderIcon()
}

const stopFollowing = () => void service('GeoTracker').Stop()

const openDone = () => navigation.go('app.addactivitydone', {}, { reload: true })

/** The server has not confirmed the end that the device knows of. */
async function finish(checkin: CheckinState, stored: Checkin, activity: EmpActivity) {
  const employeeActivityID = activity.EmployeeActivityID
  const duration = Math.min(Number(stored.CheckinDuration), service('GeoTracker').maxDurationSeconds)
  if (activity.IsCompleted) return settle(checkin, activity)
  if (activity.IsGeoLocated)
    return settle(checkin, (await sendGeoUpdate({ employeeActivityID, duration, completed: '1', doneclicked: '1' }))?.payload)
  if (!activity.IsQRCoded) return utility.Error('Unable to complete check-in! Invalid serverActivity.', { employeeActivityID })
  // Ends from before the code was kept have none.
  const reply = await endQRCheckin(checkin, activity, duration, stored.CheckinCode ?? 'AppFixingNoCode')
  await settle(checkin, reply?.payload)
  tellRefusal(reply)
}

async function settle(checkin: CheckinState, activity: EmpActivity | undefined) {
  if (!activity?.IsCompleted) return
  service('MiniCache').Flush()
  await checkin.write({ ...noEnd, CheckinDuration: activity.TotalDuration, CheckinActivity: activity, CheckinActivityAfterDone: activity })
}

const tellRefusal = (reply: EndReply) => reply && !reply.success && service('UI').ShowAlert(reply.message)

/** A refusal would come again with every screen. */
const endedAtCap = new Set<number>()

/** Nobody was on the done screen when the time ran out: the check-in ends as it would have there. */
async function endAtCap(checkin: CheckinState, stored: Checkin, activity: EmpActivity) {
  const { maxDurationSeconds: duration } = service('GeoTracker')
  const { EmployeeActivityID: employeeActivityID, ActivityTypeID } = activity
  if (Date.now() - startOf(stored, activity) < duration * 1000 || endedAtCap.has(employeeActivityID)) return
  stopFollowing()
  const types = await availableActivitiesAside()
  if (!minimumStay((types?.payload?.ipats ?? []).filter((each) => each.ActivityTypeID === ActivityTypeID))) return
  endedAtCap.add(employeeActivityID)
  const reply = activity.IsGeoLocated
    ? await tellEnd(checkin, { CheckinAction: 'timerdone', CheckinDuration: duration }, () =>
        sendGeoUpdate({ employeeActivityID, duration, completed: '1', doneclicked: '1', status: 'inarea' }),
      )
    : await endQRCheckin(checkin, activity, 0, 'timedOutNoCredit')
  await settle(checkin, reply?.payload)
  tellRefusal(reply)
}
