import { dayjs, startOfDay } from '#framework/dates'

/** A moment of the days around today in words, any other as its date. */
export function calendarDate(text: string) {
  const date = dayjs(text)
  const days = Math.round(startOfDay(date).diff(startOfDay(), 'day', true))
  if (Math.abs(days) > 6) return date.format('MMM D, YYYY')
  const day = ['Yesterday', 'Today', 'Tomorrow'][days + 1] ?? date.format(days < 0 ? '[Last] dddd' : 'dddd')
  return `${day} at ${date.format('h:mm A')}`
}
