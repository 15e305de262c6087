import dayjs from 'dayjs'
import { seriesByID, type StoredOccurrence, type StoredSeries } from '../data/events'
import { addNotices, outcome } from '../shares/notices'
import { records } from '../tables/records'
import { moment } from '../tools/dates'
import { asMarkup } from '../tools/escapeHtml'
import { bookersOf, isOver } from './view'

/** A time that somebody had booked and an event manager has removed, by itself or with its event. */
interface CanceledBooking {
  CanceledBookingID: number
  EmployeeID: number
  EventSeriesID: number
  Name: string
  StartDate: string
  /** The only time that is left, if they have a place in it. */
  OtherDate?: string
  DateAdded: string
}

const canceledBookings = records('CanceledBookingID', (): CanceledBooking[] => [])

/** Tells those who had booked a time to come of which the series had `before`, and has no longer. */
export function tellOfCanceled({ EventSeriesID, Name, EventOccurrences: now }: StoredSeries, before: StoredOccurrence[]) {
  const isGone = (time: StoredOccurrence) => !now.some((each) => each.EventOccurrenceID === time.EventOccurrenceID)
  const [only, ...others] = now
  for (const time of before.filter((each) => isGone(each) && !isOver(each)))
    for (const EmployeeID of bookersOf(time)) {
      const OtherDate = !others.length && only && !isOver(only) && only.answers.get(EmployeeID) ? only.StartDate : undefined
      canceledBookings.add({ EmployeeID, EventSeriesID, Name, StartDate: time.StartDate, OtherDate, DateAdded: moment(0) })
    }
}

const inWords = (date: string) => dayjs(date).format('dddd, MMMM D [at] h:mm A')

addNotices('Events', (member) =>
  canceledBookings.current
    .filter((each) => each.EmployeeID === member.EmployeeID)
    .map(({ CanceledBookingID, EventSeriesID, Name, StartDate, OtherDate, DateAdded }) => {
      const other = OtherDate ? ` You have a place on ${inWords(OtherDate)}.` : ''
      const text = `<strong>${asMarkup(Name)}</strong> on ${inWords(StartDate)} will not take place.${other}`
      const series = seriesByID(EventSeriesID)
      const LinkedURL = series && `/events/${series.EventSeriesIDLong}`
      return outcome(600_000 + CanceledBookingID, 'Your booking was canceled', text, DateAdded, { LinkedURL })
    }),
)
