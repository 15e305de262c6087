import dayjs from 'dayjs'
import { places, serves, type StoredPlace } from '../data/places'
import type { Call } from '../server/answers'
import { individual } from '../server/who'
import { inZone, moment } from '../tools/dates'
import { metresBetween, pointOf, type Point } from '../tools/ground'

const nearbyMetres = 1600

/** The nearest first. */
export function placesNear(here: Point) {
  const away = (place: StoredPlace) => metresBetween(here, pointOf(place))
  return places.current.filter((each) => away(each) <= nearbyMetres).sort((one, other) => away(one) - away(other))
}

/** Hours that pass midnight belong to the day on which they begin. */
export function isOpenAt({ DateFrom, DateTo, StartTime, EndTime, DaysOfWeek }: StoredPlace, when: string) {
  const time = when.slice(11, 16)
  const [hasOpened, hasClosed] = [!StartTime || time >= StartTime, !!EndTime && time >= EndTime]
  const passesMidnight = !!StartTime && !!EndTime && EndTime <= StartTime
  const date = dayjs(when).subtract(passesMidnight && !hasClosed ? 1 : 0, 'day')
  const day = date.format('YYYY-MM-DD')
  return (
    (passesMidnight ? hasOpened || !hasClosed : hasOpened && !hasClosed) &&
    (!DateFrom || day >= DateFrom) &&
    (!DateTo || day <= DateTo) &&
    (!DaysOfWeek.includes('1') || DaysOfWeek.at(date.day() - 1) === '1')
  )
}

/** Where a member may check in from here. They stand at the place, so its clock is theirs. */
export const offeredNear = (here: Point, typeID: number, call: Call) =>
  placesNear(here).filter((each) => serves(each, individual(call)!, typeID) && isOpenAt(each, inZone(moment(0), call.tz)))
