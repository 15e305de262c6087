import { writtenDay } from '#contract/writtenDays'
import { dayjs, type Dayjs } from '#framework/dates'

const timeForm = /^(?:,? (?:at )?|t)(\d\d?)(?::([0-5]\d)(?::([0-5]\d))?)? ?(?:([ap])\.?(?:m\.?)?)?$/

/**
 * The moment that somebody typed, the month before the day: "1/5/27", "01052027", "Jan 5 2027", "2027-01-05", each also with a
 * time. Null for what names none. `defaultTime` is for a day without a time, as "HH:mm". With `dayjs.utc` to `read` it, no change of the clocks here moves it.
 */
export function typedDate(
  typed: string,
  defaultTime = '00:00',
  read: (text: string, format: string, strict: boolean) => Dayjs = dayjs,
): Dayjs | null {
  const written = writtenDay(typed)
  const time = written && timeOf(written.rest || ` ${defaultTime}`)
  return time ? read(written.day, 'YYYY-MM-DD', true).hour(time.hour).minute(time.minute).second(time.second) : null
}

/**
 * For a field that writes the year first: two digits that can't be a month are then a year, as in "27-01-05". Where they could
 * as well be the day of a year to come, as in "13-05-27", the text names no day, unless the year is this one or a later one.
 */
export const typedYearFirst: typeof typedDate = (typed, ...rest) => {
  const [, year, others, last] = /^(00|1[3-9]|[2-9]\d)-(\d\d?-(\d\d?))$/.exec(typed.trim()) ?? []
  if (!year) return typedDate(typed, ...rest)
  const thisYear = dayjs().year() % 100
  return Number(year) <= 31 && Number(year) < thisYear && Number(last) >= thisYear ? null : typedDate(`${others}-${year}`, ...rest)
}

/** Names a day, and is also on the way to another: "1/5/20" to "1/5/2027", "2027-01-1" to "2027-01-15". */
export const mayGoOn = (typed: string) => /\D(19|20)$|^\d{4}\D\d\d?\D[1-3]$/.test(typed) && !/^\d{4}\D\d\d?\D\d\d$/.test(typed)

function timeOf(text: string) {
  const [, hours, minutes, seconds, half] = timeForm.exec(text) ?? []
  const hour = Number(hours)
  if (half ? hour < 1 || hour > 12 : !minutes || hour > 23) return null
  return { hour: half ? (hour % 12) + (half === 'p' ? 12 : 0) : hour, minute: Number(minutes ?? 0), second: Number(seconds ?? 0) }
}
