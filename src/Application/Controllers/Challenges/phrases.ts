import { dateUtilities } from '#app/Services/DateUtilities/DateUtilities'
import { calendarDate } from '#app/Utility/calendarDate'
import type { ChallengePlan } from '#contract/Challenges'
import { dateOf, serverDay, type ConfigType } from '#framework/dates'

type Period = Pick<ChallengePlan, 'StartDate' | 'EndDate'>

const { secondsOfDay } = dateUtilities
const asDay = (date?: ConfigType) => dateOf(date).format('MMM D, YYYY')
const asMoment = (date: string) => dateOf(date).format('MMM D, YYYY h:mm a')
const dayBefore = (date: string) => serverDay(dateOf(date).subtract(1, 'day')) + date.slice(10)
const lastsOneDay = (start: string, end: string) => dateOf(dayBefore(end)).isSame(start)
const lastsWholeDays = (start: string, end: string) => !secondsOfDay(start) && !secondsOfDay(end)

/** The last day as members read it: an end at midnight belongs to the day before. */
export const lastDayOf = (end: string) => (secondsOfDay(end) ? end : dayBefore(end))

/** When something ran, for a list. */
export function periodPhrase({ StartDate, EndDate }: Period) {
  const inWords = (date: string) => calendarDate(secondsOfDay(date) ? date : date.slice(0, 10))
  const start = inWords(StartDate)
  if (!EndDate) return `started ${start}`
  if (lastsOneDay(StartDate, EndDate)) return `${start} for one day`
  return `${start} to ${secondsOfDay(StartDate) === secondsOfDay(EndDate) ? inWords(dayBefore(EndDate)) : calendarDate(EndDate)}`
}

/** When the rules of a period hold. */
export function periodLine({ StartDate, EndDate }: Period, hasStarted: boolean) {
  const start = secondsOfDay(StartDate) ? asMoment(StartDate) : asDay(StartDate)
  if (!EndDate) return `${hasStarted ? 'started' : 'starts'} ${start}`
  if (lastsOneDay(StartDate, EndDate)) return `${start} for one day`
  return lastsWholeDays(StartDate, EndDate) ? `${start} through ${asDay(dayBefore(EndDate))}` : `${start} to ${asMoment(EndDate)}`
}

/** A period in a menu; one without an end runs until today. */
export const PlanDateRange = ({ StartDate, EndDate }: Period) =>
  EndDate && lastsWholeDays(StartDate, EndDate)
    ? `${asDay(StartDate)} through ${asDay(dayBefore(EndDate))}`
    : `${asDay(StartDate)} - ${asDay(EndDate || undefined)}`
