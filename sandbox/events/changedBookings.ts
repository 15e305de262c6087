import dayjs from 'dayjs'
import { seriesByID, type StoredOccurrence, type StoredSeries } from '../data/events'
import { personByID } from '../data/people'
import { addNotices, outcome } from '../shares/notices'
import { records } from '../tables/records'
import { moment } from '../tools/dates'
import { asMarkup } from '../tools/escapeHtml'
import { bookersOf, isOver } from './view'

/** A time that somebody had booked, and that an event manager has moved or removed, by itself or with its event. */
interface ChangedBooking {
  ChangedBookingID: number
  EmployeeID: number
  EventSeriesID: number
  EventOccurrenceID: number
  Name: string
  /** As it was booked. Whoever has read of no move since knows only this one. */
  BookedDate: string
  StartDate: string
  /** To which it was moved. */
  NewDate?: string
  /** Of a canceled one: the only time that is left, if they have a place in it. */
  OtherDate?: string
  DateAdded: string
}

const changedBookings = records('ChangedBookingID', (): ChangedBooking[] => [])

/** Tells those who had booked a time to come which the series had `before`, and has on another day or hour now, or no longer. */
export function tellOfChanges({ EventSeriesID, Name, EventOccurrences: now }: StoredSeries, before: StoredOccurrence[]) {
  const [only, ...others] = now
  for (const time of before) {
    const EventOccurrenceID = time.EventOccurrenceID!
    const NewDate = now.find((each) => each.EventOccurrenceID === EventOccurrenceID)?.StartDate
    if (NewDate === time.StartDate) continue
    for (const EmployeeID of bookersOf(time)) {
      const { TimeZone } = personByID(EmployeeID)!
      if (isOver(time, TimeZone)) continue
      const isSame = (each: ChangedBooking) => each.EmployeeID === EmployeeID && each.EventOccurrenceID === EventOccurrenceID
      const earlier = changedBookings.current.filter(isSame)
      const BookedDate = earlier[0]?.BookedDate ?? time.StartDate
      // Only where it ends up is news.
      earlier.forEach(changedBookings.remove)
      const OtherDate =
        !NewDate && !others.length && only && !isOver(only, TimeZone) && only.answers.get(EmployeeID) ? only.StartDate : undefined
      const dates = { BookedDate, StartDate: time.StartDate, NewDate, OtherDate, DateAdded: moment(0) }
      changedBookings.add({ EmployeeID, EventSeriesID, EventOccurrenceID, Name, ...dates })
    }
  }
}

const inWords = (date: string) => dayjs(date).format('dddd, MMMM D [at] h:mm A')

addNotices('Events', (member) =>
  changedBookings.current
    .filter((each) => each.EmployeeID === member.EmployeeID)
    .map(({ ChangedBookingID, EventSeriesID, Name, BookedDate, StartDate, NewDate, OtherDate, DateAdded }) => {
      const title = NewDate ? 'Your booking was moved' : 'Your booking was canceled'
      const other = OtherDate ? ` You have a place on ${inWords(OtherDate)}.` : ''
      const news = NewDate ? `will take place on ${inWords(NewDate)} instead. Your place is kept.` : `will not take place.${other}`
      const series = seriesByID(EventSeriesID)
      const LinkedURL = series && `/events/${series.EventSeriesIDLong}`
      const booked = BookedDate === StartDate ? '' : `, which you booked for ${inWords(BookedDate)},`
      const text = `<strong>${asMarkup(Name)}</strong> on ${inWords(StartDate)}${booked} ${news}`
      return outcome(600_000 + ChangedBookingID, title, text, DateAdded, { LinkedURL })
    }),
)
