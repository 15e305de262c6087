import dayjs from 'dayjs'
import type { EventOccurrence, EventSeries } from '#contract/Events'
import { eventTypes, newOccurrence, type StoredOccurrence, type StoredSeries } from '../data/events'
import { personByID } from '../data/people'
import { isMoment } from '../tools/dates'
import { isOver, isTaken, reservedCount } from './view'

const seriesTexts = ['DateDescription', 'DescriptionHTML', 'RulesHTML', 'TermsHTML', 'TermsURL', 'LocationDescription', 'Contact'] as const
const timeTexts = ['Title', 'LocationDescription', 'Address', 'Neighborhood', 'City', 'State', 'ZipCode', 'Country'] as const

const textsOf = <Name extends string>(sent: Partial<Record<Name, unknown>>, names: readonly Name[]) =>
  Object.fromEntries(names.map((name) => [name, String(sent[name] ?? '').trim()])) as Record<Name, string>

const isLimit = (limit?: number | null) => Number.isInteger(limit ?? 0) && (limit ?? 0) >= 0
const typeOf = ({ EventType }: EventSeries) => eventTypes.find(({ EventTypeID }) => EventTypeID === EventType?.EventTypeID)

/** What somebody else has just removed from a stored series doesn't come back. */
function keptTimes({ EventOccurrences = [] }: EventSeries, stored?: StoredSeries) {
  const isThere = ({ EventOccurrenceID: id }: EventOccurrence) =>
    !stored || !id || stored.EventOccurrences.some((each) => each.EventOccurrenceID === id)
  return EventOccurrences.filter((each) => !each.IsDeleted && isThere(each))
}
const sentAs = (time: EventOccurrence, sent: EventSeries) =>
  sent.EventOccurrences.find(({ EventOccurrenceID }) => EventOccurrenceID === time.EventOccurrenceID)

/** What no save gets past, forced or not. */
export function complaintAbout(sent: EventSeries, stored?: StoredSeries) {
  const times = keptTimes(sent, stored)
  if (!sent.Name?.trim()) return 'Please give the event a name.'
  if (!typeOf(sent)) return 'Please choose an event type.'
  if (!times.length && sent.EventOccurrences?.length) return 'An event needs at least one time. Somebody else has removed the other.'
  if (!times.length || times.some((time) => !isMoment(time.StartDate) || typeof time.Duration !== 'number'))
    return 'Please give every occurrence a start and an end.'
  if (times.some((time) => time.Duration! < 0)) return 'End date must be after start date.'
  if (!isMoment(sent.InviteDate)) return 'Please give an invitation date.'
  if (![sent.MaxOccurrencesPerEmployee, ...times.map((time) => time.MaxMembers)].every(isLimit))
    return 'A limit must be a whole number, and not below 0.'
}

/** Somebody has booked a time that was to be removed since the question, or nobody was asked. */
export function lostBooking(sent: EventSeries, stored: StoredSeries, canceled: number[]) {
  const isLost = (time: StoredOccurrence) => sentAs(time, sent)?.IsDeleted && !canceled.includes(time.EventOccurrenceID!)
  const booked = stored.EventOccurrences.find((time) => isLost(time) && reservedCount(time))
  return (
    booked && `Somebody has just booked ${dayjs(booked.StartDate).format('MMM D, YYYY h:mm a')}. To cancel it all the same, save again.`
  )
}

/** A stored time keeps its bookings, and stays unless it is sent as removed. Any other id makes a new time. */
function timesAfter(sent: EventSeries, stored?: StoredSeries) {
  const before = stored?.EventOccurrences ?? []
  const times = keptTimes(sent, stored).map((time) => {
    const entered = { ...textsOf(time, timeTexts), StartDate: time.StartDate, Duration: time.Duration, MaxMembers: time.MaxMembers ?? null }
    const known = before.find((each) => sentAs(each, sent) === time)
    return known ? { ...known, ...entered } : newOccurrence(entered)
  })
  return [...times, ...before.filter((time) => !sentAs(time, sent))].sort((one, other) => one.StartDate.localeCompare(other.StartDate))
}

/** What an event manager decides about a series. */
export const entriesOf = (sent: EventSeries, EmployerID: number, stored?: StoredSeries) => ({
  ...textsOf(sent, seriesTexts),
  EmployerID,
  Name: sent.Name.trim(),
  EventType: typeOf(sent)!,
  InviteDate: sent.InviteDate,
  InviteOnly: !!sent.InviteOnly,
  InviteeIDs: (sent.InviteeIDs ?? stored?.InviteeIDs ?? []).filter((id) => personByID(id)?.EmployerID === EmployerID),
  MaxOccurrencesPerEmployee: sent.MaxOccurrencesPerEmployee ?? null,
  EventOccurrences: timesAfter(sent, stored),
})

/**
 * Whoever has registered for an event of one time has that time. Who had said no to it, or finds it full or over, is no longer
 * registered. It is over by their own clock, unless a registration was let in by its caller's.
 */
export function bookOnlyTime({ EventOccurrences: [time, ...others], registered }: StoredSeries, timeZone?: string) {
  if (!time || others.length) return
  for (const id of registered) {
    if (!time.answers.has(id) && !isTaken(time) && !isOver(time, timeZone ?? personByID(id)?.TimeZone)) time.answers.set(id, 1)
    if (time.answers.get(id)) continue
    registered.delete(id)
    time.answers.delete(id)
  }
}

/** Entries that were changed after a lost reply: their new times take the place of those that the first try has made. */
export function withTimesOf(first: EventSeries, sent: EventSeries): EventSeries {
  const made = first.EventOccurrences.filter((time) => !sentAs(time, sent))
  const times = sent.EventOccurrences.map((time) =>
    time.EventOccurrenceID || time.IsDeleted ? time : { ...time, EventOccurrenceID: made.shift()?.EventOccurrenceID ?? null },
  )
  return { ...sent, EventOccurrences: [...times, ...made.map((time) => ({ ...time, IsDeleted: true }))] }
}
