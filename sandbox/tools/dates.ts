import dayjs from 'dayjs'

/** How far the caller's clock is ahead of ours. A simulated phone lets hours pass, and its server goes along. */
let ahead = 0

export const followClock = (seconds: number) => void (ahead = Math.max(0, seconds * 1000 - Date.now()))

const now = () => dayjs().add(ahead, 'ms')

/** A day relative to today, as in "2026-03-01". */
export const day = (fromToday: number) => now().add(fromToday, 'day').format('YYYY-MM-DD')

/** A moment relative to now, as in "2026-03-01 17:30:00". */
export const moment = (amount: number, unit: dayjs.ManipulateType = 'day') => now().add(amount, unit).format('YYYY-MM-DD HH:mm:ss')

/** Moves a copy's dates by as many whole weeks as bring `start` at least a week ahead, so that it can be changed first. */
export function aheadFrom(start: string) {
  const weeks = Math.max(0, Math.ceil(dayjs(moment(7)).diff(start, 'week', true)))
  return (date: string) => dayjs(date).add(weeks, 'week').format('YYYY-MM-DD HH:mm:ss')
}

const clocks = new Map<string | undefined, Intl.DateTimeFormat>()

/** One of our moments as the clocks of a time zone show it. Sweden writes its dates as the server does. */
export function inZone(moment: string | number, timeZone: string | undefined) {
  // Reports read thousands of moments, and to make a clock takes far longer than to read it.
  const clock = clocks.get(timeZone) ?? new Intl.DateTimeFormat('sv-SE', { timeZone, dateStyle: 'short', timeStyle: 'medium' })
  clocks.set(timeZone, clock)
  return clock.format(dayjs(moment).toDate())
}

/** The moment of ours at which the clocks of a time zone show this one. */
export const fromZone = (moment: string, timeZone: string | undefined) =>
  dayjs(moment)
    .add(dayjs(moment).diff(inZone(moment, timeZone)), 'ms')
    .format('YYYY-MM-DD HH:mm:ss')

/** The day that it is in a time zone. */
export const todayIn = (timeZone: string | undefined) => inZone(moment(0), timeZone).slice(0, 10)

/** The zone that a caller names. Some browsers name one that nobody knows, such as "Etc/Unknown". */
export function zoneOf(name: string) {
  try {
    new Intl.DateTimeFormat('en', { timeZone: name })
    return name
  } catch {
    return 'UTC'
  }
}

/** The last day of what ends at this moment, which itself no longer counts. */
export const lastDayOf = (end: string) => dayjs(end).subtract(1, 'second').format('YYYY-MM-DD')

/** Whether it is a day as the server writes them. */
export const isDay = (text: unknown): text is string =>
  typeof text === 'string' && dayjs(text).isValid() && dayjs(text).format('YYYY-MM-DD') === text

/** Whether it is a moment as the server writes them. */
export const isMoment = (text: unknown) => typeof text === 'string' && dayjs(text).format('YYYY-MM-DD HH:mm:ss') === text
