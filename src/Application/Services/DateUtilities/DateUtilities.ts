import { dateOf, type ConfigType } from '#framework/dates'

declare module '#framework/modules' {
  interface Services {
    DateUtilities: typeof dateUtilities
  }
}

/** The element whose date comes before that of every other one; the first of equals. */
const first = (dates: string[], value: (date: string) => number) =>
  dates.length ? dates.reduce((pick, date) => (value(date) < value(pick) ? date : pick)) : undefined

export const dateUtilities = {
  EarliestDateInArray: (dates: string[]) => first(dates, (date) => dateOf(date).valueOf()),
  LatestDateInArray: (dates: string[]) => first(dates, (date) => -dateOf(date).valueOf()),

  /** The countdown on a card: "11 days", "3 hours". */
  dateTo(from: ConfigType, target: ConfigType) {
    const [start, end] = [dateOf(from), dateOf(target)]
    const days = end.diff(start, 'day') + 1
    if (days > 2) return `${days} days`
    if (Math.abs(end.diff(start, 'minute')) < 1) return 'less than a minute'
    return end.from(start, true).replace(/^an? /, '1 ')
  },

  /** Tells whether a plan begins or ends at midnight. By the server's text, since where clocks change at midnight a day may have none. */
  secondsOfDay(date: string) {
    const [hours = 0, minutes = 0, seconds = 0] = date.slice(11, 19).split(':').map(Number)
    return hours * 3600 + minutes * 60 + seconds
  },
}
