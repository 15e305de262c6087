import type { EventOccurrence, EventSeries } from '#contract/Events'
import { dayjs, formatDate, serverDate } from '#framework/dates'
import { hasEnded, liveOccurrences, loadedSeries, readEnd, type LoadedSeries } from './series'

/** What the server gives a record, and a copy must not take along. */
const ofStoredTime = ['EventOccurrenceIDLong', 'ReservedCount', 'ReservationState'] as const
const ofStoredSeries = [
  'EventSeriesIDLong',
  'IsFree',
  'DateDescription',
  'ServerDate',
  'NextEventOccurrence',
  'Completed',
  'Invited',
  'Registerable',
  'Registered',
  'Registrants',
  'RegisteredCount',
  'EventSeriesRegistrants',
] as const

const without = <Row extends object>(row: Row, names: readonly (keyof Row)[]) =>
  Object.fromEntries(Object.entries(row).filter(([name]) => !names.includes(name as keyof Row))) as Row

const copyOf = (time: EventOccurrence): EventOccurrence => ({ ...without(time, ofStoredTime), EventOccurrenceID: null })

/** The panels always have a time to show. */
export function ensureOccurrence(series: LoadedSeries) {
  if (liveOccurrences(series).length) return series
  series.EventOccurrences.push({ IsDeleted: false } as EventOccurrence)
  series.NumActiveOccurrences = 1
  return series
}

/** What the wizard starts from: nothing, or a series to run again. */
export function newSeries(model?: EventSeries | null) {
  const entries = { InviteeIDs: [], ...(model && without(model, ofStoredSeries)), EventSeriesID: null }
  return ensureOccurrence(loadedSeries({ ...entries, EventOccurrences: model ? liveOccurrences(model).map(copyOf) : [] } as EventSeries))
}

const firstDayOf = (series: EventSeries) =>
  dayjs(
    liveOccurrences(series)
      .map((each) => each.StartDate)
      .sort()[0],
  ).startOf('day')

/** When the invitations to a series go out that runs again: as many days before its first time as for `model`. */
export const invitationLike = (model: EventSeries, series: EventSeries) =>
  serverDate(dayjs(model.InviteDate).add(firstDayOf(series).diff(firstDayOf(model), 'day'), 'day'))

export const getFirstActiveOccurrence = (series: EventSeries) => liveOccurrences(series)[0]

export function createNewOccurrence(series: LoadedSeries) {
  series.EventOccurrences.push(copyOf(liveOccurrences(series).at(-1)!))
  series.NumActiveOccurrences++
}

/** It stays in the list, so that the save can tell the server. */
export function deleteEventOccurrence(series: LoadedSeries, occurrence: EventOccurrence) {
  occurrence.IsDeleted = true
  series.NumActiveOccurrences--
}

export const bookedAmongRemoved = (series: EventSeries) => series.EventOccurrences.filter((each) => each.IsDeleted && each.ReservedCount)

export function questionAbout(canceled: EventOccurrence[]) {
  const bookings = canceled.map(
    ({ ReservedCount, StartDate }) =>
      `${ReservedCount} ${ReservedCount === 1 ? 'person has' : 'people have'} booked ${formatDate(StartDate, 'MMM D, YYYY h:mm a')}.`,
  )
  const consequence = canceled.every(hasEnded) ? '' : ' They will find a notice on their dashboard.'
  return `${bookings.join(' ')} Do you want to cancel ${canceled.length === 1 ? 'it' : 'these times'} all the same?${consequence}`
}

export function questionAboutDeletion(series: EventSeries) {
  const bookings = series.EventOccurrences.reduce((sum, each) => sum + (hasEnded(each) ? 0 : (each.ReservedCount ?? 0)), 0)
  const consequence = ` It has ${bookings} ${bookings === 1 ? 'booking' : 'bookings'}. Whoever has booked will find a notice on their dashboard.`
  return `Are you sure you want to delete this event?${bookings ? consequence : ''}`
}

export function bringBack(series: LoadedSeries, times: EventOccurrence[]) {
  const ids = times.map((each) => each.EventOccurrenceID)
  for (const each of series.EventOccurrences.filter((each) => each.IsDeleted && ids.includes(each.EventOccurrenceID))) {
    each.IsDeleted = false
    series.NumActiveOccurrences++
  }
}

export const endsBeforeStart = ({ StartDate, EndDate }: EventOccurrence) => !!StartDate && !!EndDate && readEnd(EndDate).isBefore(StartDate)

/** All its times have ended. */
export const isOver = (series: EventSeries) => liveOccurrences(series).every(hasEnded)

/** It was `before`, or has only lost its last times to come. */
export function wasOver(before: EventSeries, series: EventSeries) {
  const ended = before.EventOccurrences.filter(hasEnded).map((each) => each.EventOccurrenceID)
  return isOver(before) || liveOccurrences(series).every((each) => ended.includes(each.EventOccurrenceID))
}
