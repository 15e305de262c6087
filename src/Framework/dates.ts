/**
 * Every date of the app goes through here, with the plugins loaded once.
 *
 * Dates from the server are local text without a zone: "2026-03-01" is that calendar day everywhere. So read them
 * with `readDate`, show them with `formatDate`, send them with `serverDate` or `serverDay`, and never write
 * `new Date('2026-03-01')`, which is midnight in Greenwich.
 */
import dayjs, { type ConfigType, type Dayjs } from 'dayjs'
import advancedFormat from 'dayjs/plugin/advancedFormat.js'
import customParseFormat from 'dayjs/plugin/customParseFormat.js'
import duration, { type DurationUnitType } from 'dayjs/plugin/duration.js'
import relativeTime from 'dayjs/plugin/relativeTime.js'
import timezone from 'dayjs/plugin/timezone.js'
import utc from 'dayjs/plugin/utc.js'

export type { ConfigType, Dayjs }
export { dayjs }

// How far each unit counts before the next larger one names the time: 58 seconds, then a minute.
const thresholds = [
  { l: 's', r: 58, d: 'second' },
  { l: 'm', r: 1 },
  { l: 'mm', r: 58, d: 'minute' },
  { l: 'h', r: 1 },
  { l: 'hh', r: 22, d: 'hour' },
  { l: 'd', r: 1 },
  { l: 'dd', r: 27, d: 'day' },
  { l: 'M', r: 1 },
  { l: 'MM', r: 11, d: 'month' },
  { l: 'y', r: 1 },
  { l: 'yy', d: 'year' },
] as const

dayjs.extend(utc)
dayjs.extend(timezone)
dayjs.extend(duration)
dayjs.extend(customParseFormat)
dayjs.extend(advancedFormat)
dayjs.extend(relativeTime, { thresholds: [...thresholds] })

/** The moment that a server's text names; null for no text and for one that is no date. */
export function readDate(text: string | null | undefined): Dayjs | null {
  const date = text ? dayjs(text) : null
  return date?.isValid() ? date : null
}

/** A server's date as people read it; the empty text for none. */
export const formatDate = (text: string | null | undefined, pattern = 'M/D/YYYY') => readDate(text)?.format(pattern) ?? ''

/** A moment as the server reads it. */
export const serverDate = (date?: ConfigType) => dayjs(date).format('YYYY-MM-DD HH:mm:ss')

/** A calendar day as the server reads it. */
export const serverDay = (date?: ConfigType) => dayjs(date).format('YYYY-MM-DD')

/** The first moment of a day; of today when none is given. */
export const startOfDay = (date?: ConfigType) => dayjs(date).startOf('day')

/** The date functions under the name by which templates call them. */
export const dateOf = Object.assign((input?: ConfigType) => dayjs(input), {
  duration: (input: number, unit?: DurationUnitType) => dayjs.duration(input, unit),
  utc: (input?: ConfigType) => dayjs.utc(input),
})
