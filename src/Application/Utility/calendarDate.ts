import { readDate, startOfDay } from '#framework/dates'

/** A server's day or moment in words if it is less than a week away, as "Tomorrow at 9:00 AM"; any other in the pattern given. */
export function calendarDate(text: string | null | undefined, otherDays = 'MMM D, YYYY') {
  const date = readDate(text)
  if (!date) return ''
  const days = Math.round(startOfDay(date).diff(startOfDay(), 'day', true))
  if (Math.abs(days) > 6) return date.format(otherDays)
  const day = ['Yesterday', 'Today', 'Tomorrow'][days + 1] ?? date.format(days < 0 ? '[Last] dddd' : 'dddd')
  return text!.length > 10 ? `${day} at ${date.format('h:mm A')}` : day
}
