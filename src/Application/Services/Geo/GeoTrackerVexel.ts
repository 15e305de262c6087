/*
 * Passes reports of a check-in by place from the tracker to the server, and keeps the check-in
 * stored on the device in step with them. `Start` reads the stored check-in and gives the tracker
 * two handlers bound to it, one for reports from inside the area and one for an end outside it. An
 * end goes through `tellEnd`, which stores it before sending; a report that the member is still
 * there is only sent.
 */
import type { GeoActivityUpdate } from '#contract/AddActivity'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { sendGeoUpdate, tellEnd, type EndReply } from './checkinCalls'
import { checkinState, type CheckinState } from './checkinState'
import type { TrackerHandler } from './GeoTracker'
import { fixOpenCheckin } from './recovery'

/** Joins the tracker of a check-in by place, the server and what the device knows of the check-in. */
export interface GeoTrackerVexel {
  /** Has the stored check-in followed. */
  Start(): Promise<void>
  /** Reports the stored check-in as one in its area, or as ended there. */
  TrackerInArea(
    duration: number,
    completed: boolean,
    doneClicked: boolean,
    latitude: number | undefined,
    longitude: number | undefined,
    callback: (reply: EndReply) => void,
  ): Promise<void>
  /**
   * Only sends: nothing is stored on the device, so an end reported this way is not kept for
   * another try if no reply comes.
   */
  UpdateGeoActivity(
    activityID: number,
    duration: number,
    completed: boolean,
    doneClicked: boolean,
    latitude: number | undefined,
    longitude: number | undefined,
    status: GeoActivityUpdate['status'],
    callback: (reply: EndReply) => void,
  ): void
  /** Repairs an open or interrupted check-in against the server. Only with `redirect` it may open the done screen. */
  FixOpenCheckin(redirect: boolean): Promise<void>
}

declare module '#framework/modules' {
  interface Services {
    GeoTrackerVexel: GeoTrackerVexel
  }
}

const flag = (set: boolean) => (set ? '1' : '0')

export const createGeoTrackerVexel = (): GeoTrackerVexel => ({
  async Start() {
    // Taken before the read, because it remembers the member of this moment; `isCurrent` can then
    // tell whether somebody else has signed in meanwhile.
    const checkin = checkinState()
    const { CheckinActivity: activity, CheckinLatitude, CheckinLongitude, CheckinStarttime } = await checkin.read()
    if (!activity || !checkin.isCurrent()) return
    const tracker = service('GeoTracker')
    const place = [Number(CheckinLatitude), Number(CheckinLongitude)] as const
    tracker.Start(activity.EmployeeActivityID, inArea(checkin), outOfArea(checkin), ...place, Number(CheckinStarttime), activity)
  },

  async TrackerInArea(...report) {
    const checkin = checkinState()
    const { CheckinActivity } = await checkin.read()
    // With no stored activity nothing is sent, and the callback is never called.
    if (CheckinActivity) inArea(checkin)(CheckinActivity.EmployeeActivityID, ...report)
  },

  UpdateGeoActivity(activityID, duration, completed, doneClicked, latitude, longitude, status, callback) {
    void send(activityID, duration, completed, doneClicked, latitude, longitude, status).then(callback)
  },

  FixOpenCheckin: fixOpenCheckin,
})

const send = (
  employeeActivityID: number,
  duration: number,
  completed: boolean,
  doneClicked: boolean,
  latitude?: number,
  longitude?: number,
  status?: GeoActivityUpdate['status'],
) =>
  sendGeoUpdate({ employeeActivityID, duration, completed: flag(completed), doneclicked: flag(doneClicked), latitude, longitude, status })

const inArea =
  (checkin: CheckinState): TrackerHandler =>
  async (activityID, duration, completed, doneClicked, latitude, longitude, callback) => {
    // A function and not a promise, so that `tellEnd` can write the end to the device before the
    // request goes out.
    const report = () => send(activityID, duration, completed, doneClicked, latitude, longitude, 'inarea')
    if (completed) return callback(await tellEnd(checkin, { CheckinAction: 'timerdone', CheckinDuration: duration }, report))
    // When this reply says completed, `Complete` makes the tracker end the check-in as out of
    // area, with the server's total as its duration.
    const reply = await report()
    // The server has ended it: the member is no longer there.
    if (reply?.payload?.IsCompleted) service('GeoTracker').Complete(reply.payload.TotalDuration, false)
    callback(reply)
  }

/**
 * Being outside is always an end, so `true` is sent whatever the tracker passed as completed.
 */
const outOfArea =
  (checkin: CheckinState): TrackerHandler =>
  async (activityID, duration, _completed, doneClicked, latitude, longitude, callback) => {
    const end = { CheckinAction: 'outofarea', CheckinDuration: duration, CheckinActivityID: activityID } as const
    const reply = await tellEnd(checkin, end, () => send(activityID, duration, true, doneClicked, latitude, longitude, 'outofbounds'))
    callback(reply)
    // The request may outlast the member's session. `write` checks this for itself, but the
    // navigation doesn't, and would move the next member to the done screen.
    if (!checkin.isCurrent()) return
    // The server's total replaces the device's count: with 615 s counted here and 600 in the
    // reply, 600 is stored. Without a reply the 615 stays, marked as unconfirmed, and the done
    // screen opens all the same.
    if (reply?.success) await checkin.write({ CheckinDuration: reply.payload?.TotalDuration ?? duration })
    navigation.startAnew({ disableAnimate: true })
    await navigation.go('app.addactivitydone', {}, { reload: true })
  }
