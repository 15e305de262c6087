import dayjs from 'dayjs'
import type { EventOccurrence, EventSeries, EventSummary } from '#contract/Events'
import type { Individual } from '#contract/Menu'
import { ok, refuse, type Answers } from '../server/answers'
import { isFor, owners } from '../data/audiences'
import { eventSeries, eventTypes, type StoredOccurrence, type StoredSeries } from '../data/events'
import { moment } from '../tools/dates'
import { memberListUses } from '../shares/memberLists'
import { shareOfMenu } from '../shares/menuShares'
import { individual, may } from '../server/who'

const notAvailable = 'This event is not available.'

const seriesByID = (id: unknown) => eventSeries.current.find((each) => each.EventSeriesIDLong === id || each.EventSeriesID === id)
const isOver = ({ StartDate, Duration = 0 }: EventOccurrence) => dayjs(StartDate).add(Duration, 'second').isBefore(moment(0))
const reservedCount = ({ answers }: StoredOccurrence) => [...answers.values()].filter(Boolean).length
const bookingsOf = (series: StoredSeries, { EmployeeID }: Individual) =>
  series.EventOccurrences.filter(({ answers }) => answers.get(EmployeeID))

const isInvited = (series: StoredSeries, member: Individual) =>
  series.InviteDate <= moment(0) &&
  (!series.InviteOnly || !!series.InviteeIDs?.includes(member.EmployeeID)) &&
  isFor(member, 'EventSeries', series.EventSeriesID)

const seriesFor = (member: Individual) =>
  eventSeries.current.filter(
    (each) => each.EmployerID === member.EmployerID && (isInvited(each, member) || may(member, 'event-management')),
  )

function occurrenceAsSeen(stored: StoredOccurrence, member: Individual): EventOccurrence {
  const { answers, ...occurrence } = stored
  return { ...occurrence, ReservedCount: reservedCount(stored), ReservationState: answers.get(member.EmployeeID) ?? null }
}

function summary(series: StoredSeries, member: Individual): EventSummary {
  const { EventSeriesIDLong, Name, EventType, DateDescription, registered } = series
  const next = series.EventOccurrences.find((each) => !isOver(each))
  const Registered = registered.has(member.EmployeeID)
  const Registerable = !!next && !Registered && isInvited(series, member)
  const NextEventOccurrence = next && occurrenceAsSeen(next, member)
  return {
    EventSeriesIDLong,
    Name,
    EventType,
    DateDescription,
    NextEventOccurrence,
    Registrants: registered.size,
    Registered,
    Registerable,
    Completed: !next,
  }
}

/** Who else is invited is for those who manage it. */
function whole(stored: StoredSeries, member: Individual): EventSeries {
  const { registered, InviteeIDs, ...series } = stored
  return {
    ...series,
    ...summary(stored, member),
    ...(may(member, 'event-management') && { InviteeIDs, RegisteredCount: registered.size }),
    ServerDate: moment(0),
    Invited: isInvited(stored, member),
    EventSeriesRegistrants: bookingsOf(stored, member).map(() => ({ EmployeeID: member.EmployeeID })),
    EventOccurrences: stored.EventOccurrences.map((each) => occurrenceAsSeen(each, member)),
  }
}

/** Why the member can't have a place that they don't have yet. */
function obstacle(series: StoredSeries, occurrence: StoredOccurrence, member: Individual) {
  const limit = series.MaxOccurrencesPerEmployee ?? 0
  if (!series.registered.has(member.EmployeeID)) return 'Please register for this event first.'
  if (isOver(occurrence)) return 'This time has passed.'
  if (occurrence.MaxMembers && reservedCount(occurrence) >= occurrence.MaxMembers)
    return 'Sorry, this time has just been taken. Please pick another one.'
  if (limit > 1 && bookingsOf(series, member).length >= limit) return `You may book ${limit} times. Please cancel one of yours first.`
}

shareOfMenu('Events', () => ({ EventTypes: eventTypes }))
owners.EventSeries = (id) => seriesByID(id)?.EmployerID
memberListUses.set('browse-event', {
  permission: 'event-management',
  lock: { flag: 'Registered', members: ({ eventSeriesIDLong }) => [...(seriesByID(eventSeriesIDLong)?.registered ?? [])] },
})

export const answers: Answers = {
  'Events\\EventList'(_, call) {
    const member = individual(call)!
    return ok(seriesFor(member).map((each) => summary(each, member)))
  },

  'Events\\EventSingle'({ eventSeriesIDLong }, call) {
    const member = individual(call)!
    const series = seriesFor(member).find((each) => each.EventSeriesIDLong === eventSeriesIDLong)
    return series ? ok(whole(series, member)) : refuse(notAvailable)
  },

  'Events\\EventSeriesRegister'({ eventSeriesIDLong }, call) {
    const member = individual(call)!
    const series = seriesFor(member).find((each) => each.EventSeriesIDLong === eventSeriesIDLong)
    if (!series) return refuse(notAvailable)
    // Whoever tries again after a lost reply is told yes again.
    const { Registered, Registerable } = summary(series, member)
    if (!Registered && !Registerable) return refuse('You cannot register for this event.')
    series.registered.add(member.EmployeeID)
    return ok(whole(series, member))
  },

  'Events\\EventOccurrenceReserve'({ eventOccurrenceIDLong, reservationState }, call) {
    const member = individual(call)!
    const isMeant = (each: EventOccurrence) => each.EventOccurrenceIDLong === eventOccurrenceIDLong
    const series = seriesFor(member).find((each) => each.EventOccurrences.some(isMeant))
    if (!series || ![0, 1].includes(reservationState)) return refuse(notAvailable)
    const occurrence = series.EventOccurrences.find(isMeant)!
    if (reservationState && !occurrence.answers.get(member.EmployeeID)) {
      const complaint = obstacle(series, occurrence, member)
      if (complaint) return refuse(complaint)
      // A single booking moves.
      if (series.MaxOccurrencesPerEmployee === 1) for (const { answers } of bookingsOf(series, member)) answers.delete(member.EmployeeID)
    }
    occurrence.answers.set(member.EmployeeID, reservationState)
    return ok(whole(series, member))
  },
}
