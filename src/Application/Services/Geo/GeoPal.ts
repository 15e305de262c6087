import type { Coordinates } from '#contract/deviceLocation'
import { utility } from '#app/Utility'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { position } from '#platform/position'

export type Provider = 'fused' | 'gps'
type Found = (latitude: number, longitude: number, accuracy: number, provider: Provider) => void
type Failed = (inaccurate: boolean, coords: Coordinates | undefined) => void

interface Search {
  found: Found
  failed: Failed
  /** Metres. */
  threshold: number
  highAccuracy: boolean
  showsMasks: boolean
  masks: number
  attempts: number
  last?: Coordinates
  limit?: ReturnType<typeof setTimeout>
  retry?: ReturnType<typeof setTimeout>
}

const overallLimit = 80_000
const attemptLimit = 30
const permissionDenied = 1

let search: Search | undefined
const waiting: (() => void)[] = []

/** Finds the position once. There is one search at a time: a new one takes the place of the one before, which never calls back. */
export const GeoPal = {
  /** Only with `inBackground` false the search shows masks of its own. */
  Start(found: Found, failed: Failed, useAccuracy: boolean, inBackground?: boolean, highAccuracy = true) {
    if (search) release(search)
    search = {
      found,
      failed,
      threshold: useAccuracy ? 200 : 999_999,
      highAccuracy,
      showsMasks: inBackground === false,
      masks: 0,
      attempts: 0,
    }
    search.limit = setTimeout(TimedOut, overallLimit)
    CheckPosition(search)
  },

  /** For a search that must not take another one's place. */
  whenIdle(start: () => void) {
    if (search) waiting.push(start)
    else start()
  },
}

function CheckPosition(own: Search) {
  if (own.attempts) mask(own, `Finding your location... retrying ${own.attempts}`)
  const { highAccuracy } = own
  // A request with no time at all is refused, which would cost the search its high accuracy.
  const timeout = 20_000 * Math.max(1, own.attempts++)
  position.current({ maximumAge: 0, timeout, enableHighAccuracy: highAccuracy }).then(
    (coords) => search && onLocationSuccess(search, coords, highAccuracy ? 'fused' : 'gps'),
    (error: { code?: number; message?: string }) => search && onLocationBad(search, error),
  )
}

function onLocationSuccess(own: Search, coords: Coordinates, provider: Provider) {
  own.last = coords
  if (coords.accuracy <= own.threshold) return CompletedLocation(own, coords, provider)
  if (root.RootData?.Individual?.IsKestrovaAdmin) mask(own, `Finding your location... ${Math.trunc(coords.accuracy)} meters`)
  tryAgain(own, true)
}

function onLocationBad(own: Search, { code, message }: { code?: number; message?: string }) {
  utility.Error(`No position: ${message}`, { code })
  if (code === permissionDenied && !own.highAccuracy) return FailedLocation(own, false)
  own.highAccuracy = false
  tryAgain(own, false)
}

function tryAgain(own: Search, inaccurate: boolean) {
  if (own.attempts > attemptLimit) return FailedLocation(own, inaccurate)
  // The answer may be one that the search before has asked for.
  clearTimeout(own.retry)
  own.retry = setTimeout(() => CheckPosition(own), 2000 + 1000 * own.attempts)
}

const TimedOut = () => search && FailedLocation(search, false)
const CompletedLocation = (own: Search, at: Coordinates, provider: Provider) =>
  end(own, () => own.found(at.latitude, at.longitude, at.accuracy, provider))
const FailedLocation = (own: Search, inaccurate: boolean) => end(own, () => own.failed(inaccurate, own.last))

function end(own: Search, callBack: () => void) {
  release(own)
  search = undefined
  callBack()
  waiting.splice(0).forEach(GeoPal.whenIdle)
}

function mask(own: Search, message: string) {
  if (!own.showsMasks) return
  own.masks++
  service('UI').ShowMask(message)
}

function release(own: Search) {
  clearTimeout(own.limit)
  clearTimeout(own.retry)
  for (; own.masks; own.masks--) service('UI').HideMask()
}
