import type { RecordedPosition } from '#contract/Location'
import { metresBetween, type Point } from '../tools/ground'
import { moment } from '../tools/dates'
import { remembered } from '../server/state'

/** Metres. */
const area = 200
const accuracyLimit = 650
const safeZone = 100_000
const outOfAreaTime = 120_000

/** What the posts of the background service have told of each check-in by place. Times are milliseconds. */
const stays = remembered(
  () => new Map<number, { anchor: Point; startedAt: number; insideUntil?: number; outsideSince?: number; seenAt?: Point }>(),
)

export const beginStay = (activityID: number, anchor: Point, startedAt: number) => void stays.current.set(activityID, { anchor, startedAt })

export function followStay(position: RecordedPosition) {
  const stay = stays.current.get(position.activityid)
  if (!stay || position.accuracy > accuracyLimit) return
  if (position.time - stay.startedAt < safeZone) stay.anchor = position
  const isInside = metresBetween(stay.anchor, position) <= area || (!!stay.seenAt && metresBetween(stay.seenAt, position) < 1)
  if (isInside) {
    delete stay.outsideSince
    stay.insideUntil = Math.max(stay.insideUntil ?? 0, position.time)
  } else stay.outsideSince ??= position.time
}

/** The phone, which also knows the facility's ground, says that the member is there. Its post of the same place may come later. */
export function seenInArea(activityID: number, seenAt?: Point) {
  const stay = stays.current.get(activityID)
  if (stay) Object.assign(stay, { seenAt, outsideSince: undefined, insideUntil: Date.parse(moment(0)) })
}

/** How many seconds lie between the start and the last time that the member was seen there. */
export function secondsSeen(activityID: number) {
  const { startedAt = 0, insideUntil = startedAt } = stays.current.get(activityID) ?? {}
  return Math.trunc((insideUntil - startedAt) / 1000)
}

/** How many seconds the stay had lasted when the member was first seen outside, if they have been away long enough by `now`. */
export function leftAfter(activityID: number, now: number) {
  const { startedAt = 0, outsideSince } = stays.current.get(activityID) ?? {}
  return outsideSince && now - outsideSince >= outOfAreaTime ? Math.max(0, Math.trunc((outsideSince - startedAt) / 1000)) : undefined
}
