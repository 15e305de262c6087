/*
 * Follows one check-in at a time and reports whether the member is still in its area. Positions
 * come from the background service's listeners and from a request each minute, and both end in
 * onLocationProcess, which reports a position inside and hands one outside to a timer. When that
 * timer runs out, or the stay exceeds its longest duration, Complete stops the run and calls a
 * handler for the last time. The variable run holds the state of the stay; asynchronous steps
 * compare it with the run they began with, so that late results of an ended run are dropped.
 */
import type { EmpActivity } from '#contract/AddActivity'
import type { Coordinates } from '#contract/deviceLocation'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { utility } from '#app/Utility'
import { service } from '#framework/modules'
import { backgroundLocation } from '#platform/background-location'
import { lifecycle } from '#platform/lifecycle'
import { limits, type GeoTracker, type TrackerHandler } from '../GeoTracker'
import { IsWithinDistanceOrBounds } from './area'
import { serviceSettings } from './serviceSettings'
import { createTimeBomb } from './timeBomb'

/** Metres. */
const accuracyLimit = 650
/**
 * Metres; a smaller change of distance soon after the last processed position is skipped.
 */
const throttleDistance = 10
const loopPeriod = 60_000
const secondStop = 500
/** Permission denied, region monitoring denied, region monitoring failure. */
const fatalCodes = [1, 4, 5]

type Place = Omit<Coordinates, 'accuracy'>

interface Run {
  activityID: number
  activity: EmpActivity
  inArea: TrackerHandler
  outOfArea: TrackerHandler
  anchor: Place
  startTime: number
  /**
   * The last position that passed the throttle; distance is in metres from the anchor.
   */
  processed: { time: number; distance: number }
  lastSeen?: Place
  timeBomb: ReturnType<typeof createTimeBomb>
  loop: ReturnType<typeof setInterval>
}

let run: Run | undefined
/** The member of the latest run is still the one whom the app acts for. */
let isOwn = () => false

lifecycle.onPause(onDevicePause)
lifecycle.onResume(onDeviceResume)
lifecycle.onBecameActive(onDeviceResume)

export const Start: GeoTracker['Start'] = (activityID, inArea, outOfArea, latitude, longitude, startTime, activity) => {
  // A start during a run is ignored, also one for another activity.
  if (run) return
  isOwn = noteContext()
  const own: Run = {
    activityID,
    activity,
    inArea,
    outOfArea,
    anchor: { latitude, longitude },
    startTime,
    processed: { time: startTime, distance: 0 },
    timeBomb: createTimeBomb(activityID, isOwn, (duration) => Complete(duration, false)),
    loop: setInterval(askForPosition, loopPeriod),
  }
  run = own
  onDeviceResume()
  follow(own).catch((error: unknown) => {
    utility.Error(error)
    // The next start tries again.
    if (run === own) leave()
  })
}

async function follow(own: Run) {
  // Before any position comes, or a new timer would take the place of the stored one.
  await own.timeBomb.RestoreTimeBomb()
  if (run !== own) return
  const listeners = { location: onbgGeoLocationSuccess, heartbeat: askForPosition, error: onbgGeoLocationBad }
  const { running } = await backgroundLocation.ready(serviceSettings(own.activityID), listeners)
  if (run === own && !running) await backgroundLocation.start()
}

export function Stop() {
  run?.timeBomb.disarm()
  leave()
  // Within the half second a new run may have begun, and its service must go on.
  const stopService = () => run || backgroundLocation.stop().catch(utility.Error)
  void stopService()
  // A service that was just starting doesn't hear the first one.
  setTimeout(stopService, secondStop)
}

function leave() {
  Clear()
  run?.timeBomb.rest()
  run = undefined
}

export const Clear = () => clearInterval(run?.loop)

export function Complete(duration: number, inArea: boolean) {
  // Stop clears run, so the handlers and the last position are kept here first. The handler is
  // called after the stop and can therefore start a new run.
  const own = run
  if (!own) return
  Stop()
  const handler = inArea ? own.inArea : own.outOfArea
  handler(own.activityID, duration, true, false, own.lastSeen?.latitude, own.lastSeen?.longitude, () => {})
}

function askForPosition() {
  const own = run
  if (!own || endIfOverdue(own)) return
  backgroundLocation.currentPosition().then(
    (coords) => run === own && onbgGeoLocationSuccess({ coords }),
    (error: { code?: number }) => run === own && onLocationBad(error),
  )
}

function endIfOverdue({ timeBomb }: Run) {
  const overdue = timeBomb.overdue()
  if (overdue) Complete(overdue.duration, false)
  return !!overdue
}

export function onLocationProcess(latitude: number, longitude: number, accuracy: number) {
  if (!run || endIfOverdue(run)) return
  const { activityID, activity, startTime, processed, timeBomb } = run
  const time = Date.now()
  const duration = Math.trunc((time - startTime) / 1000)
  const isAccurate = accuracy <= accuracyLimit
  run.lastSeen = { latitude, longitude }
  // In the first stretch each accurate position becomes the anchor, so its distance is 0.
  if (duration < limits.safeZoneSeconds && isAccurate) run.anchor = run.lastSeen
  const distance = Math.abs(utility.GetDistance(run.anchor.latitude, run.anchor.longitude, latitude, longitude, 'K') * 1000)

  // The cap is reported, not the real duration, and the distance alone decides which handler gets
  // it.
  if (duration > limits.maxDurationSeconds) return Complete(limits.maxDurationSeconds, distance <= limits.maxDistance)
  // Skipped only if it is both early and close to the last one: a change from 3 to 13 metres is
  // processed at once.
  if (time - processed.time < limits.waitTicks && Math.abs(distance - processed.distance) < throttleDistance) return
  run.processed = { time, distance }
  // An inaccurate position counts for the throttle and the cap, but neither arms nor disarms the
  // timer.
  if (!isAccurate) return

  if (!IsWithinDistanceOrBounds(distance, [latitude, longitude], activity.ActivityWhitelist?.TextBoundingBox))
    return timeBomb.seenOutside(duration)
  timeBomb.disarm()
  run.inArea(activityID, duration, false, false, latitude, longitude, () => {})
}

function onbgGeoLocationSuccess({ coords }: { coords?: Coordinates }) {
  if (coords) onLocationProcess(coords.latitude, coords.longitude, coords.accuracy)
}

const onLocationBad = ({ code = 0 }: { code?: number }) => onbgGeoLocationBad(code)

function onbgGeoLocationBad(code: number) {
  if (fatalCodes.includes(code)) Stop()
}

function onDevicePause() {
  notePause('1')
}

function onDeviceResume() {
  notePause('0')
}

/**
 * Before the first start isOwn gives false, so nothing is stored.
 */
function notePause(paused: '0' | '1') {
  // The storage reports its own failures.
  if (isOwn())
    service('MobileStorage')
      .set('GeoTrackerPause', paused)
      .catch(() => {})
}
