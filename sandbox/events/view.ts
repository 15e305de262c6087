import dayjs from 'dayjs'
import type { EventOccurrence, EventSeries, EventSummary } from '#contract/Events'
import type { Individual } from '#contract/Menu'
import { has } from '../accounts/products'
import { isFor } from '../data/audiences'
import { eventSeries, seriesByID, type StoredOccurrence, type StoredSeries } from '../data/events'
import { personByID } from '../data/people'
import { isActive } from '../data/person'
import type { Call } from '../server/answers'
import { actingEmployerID, individual, may, mayManage } from '../server/who'
import { inZone, moment } from '../tools/dates'

export const notAvailable = 'This event is not available.'

/** By the clock of whoever reads of it. */
export const isOver = ({ StartDate, Duration = 0 }: EventOccurrence, timeZone: string | undefined) =>
  dayjs(StartDate)
    .add(Duration, 'second')
    .isBefore(inZone(moment(0), timeZone))

/** Who has left leaves their place to others. What is over keeps those who had one then. */
const thereAt = (time: EventOccurrence | undefined, ids: number[]) =>
  ids.filter((id) => {
    const person = personByID(id)
    return person && (isActive(person) || (time && isOver(time, person.TimeZone) && isActive(person, time.StartDate.slice(0, 10))))
  })
const registrantsOf = ({ EventOccurrences, registered }: StoredSeries) => thereAt(EventOccurrences.at(-1), [...registered])
export const registeredCount = (series: StoredSeries) => registrantsOf(series).length
export const bookersOf = (time: StoredOccurrence) =>
  thereAt(
    time,
    [...time.answers].flatMap(([id, answer]) => (answer ? id : [])),
  )
export const reservedCount = (time: StoredOccurrence) => bookersOf(time).length
export const bookingsOf = (series: StoredSeries, { EmployeeID }: Individual) =>
  series.EventOccurrences.filter(({ answers }) => answers.get(EmployeeID))

export const isTaken = (stored: StoredOccurrence) => !!stored.MaxMembers && reservedCount(stored) >= stored.MaxMembers

/** Whoever has registered stays invited, whatever is changed later. */
export const isInvited = (series: StoredSeries, member: Individual) =>
  series.registered.has(member.EmployeeID) ||
  (series.InviteDate <= moment(0) &&
    (!series.InviteOnly || !!series.InviteeIDs?.includes(member.EmployeeID)) &&
    isFor(member, 'EventSeries', series.EventSeriesID))

export const managesEvents = (call: Call) => mayManage(call, actingEmployerID(call), 'event-management')

/** A series of the organisation acted for, if the person signed in manages its events. */
export function managedSeries(call: Call, id: unknown) {
  const series = seriesByID(id)
  return series?.EmployerID === actingEmployerID(call) && managesEvents(call) ? series : undefined
}

export const seriesFor = (member: Individual) =>
  eventSeries.current.filter(
    (each) =>
      has(member, 'AllowEvents') && each.EmployerID === member.EmployerID && (isInvited(each, member) || may(member, 'event-management')),
  )

function occurrenceAsSeen(stored: StoredOccurrence, member: Individual): EventOccurrence {
  const { answers, ...occurrence } = stored
  return { ...occurrence, ReservedCount: reservedCount(stored), ReservationState: answers.get(member.EmployeeID) ?? null }
}

/** A series of one time takes no more people than that has places. */
export function isFull(series: StoredSeries) {
  const [time, ...others] = series.EventOccurrences
  return !!time?.MaxMembers && !others.length && registeredCount(series) >= time.MaxMembers
}

/** Not so who has said no to a time, and yes to none. */
function isAttending({ EventOccurrences }: StoredSeries, id: number) {
  const given = EventOccurrences.map(({ answers }) => answers.get(id))
  return given.includes(1) || !given.includes(0)
}

/** Where each time is answered for itself: the last one that the member has answered, if that was a no. */
function declinedBy({ EmployeeID }: Individual, { EventOccurrences, MaxOccurrencesPerEmployee }: StoredSeries) {
  const last = EventOccurrences.findLast(({ answers }) => answers.has(EmployeeID))
  return !MaxOccurrencesPerEmployee && last?.answers.get(EmployeeID) === 0 ? last : undefined
}

/** The member's own next time, else the one that they declined or have yet to answer; the last one of who has had all theirs. */
function nextTimeFor(member: Individual, series: StoredSeries, timeZone: string | undefined) {
  const booked = bookingsOf(series, member)
  const hasAll = !!series.MaxOccurrencesPerEmployee && booked.length >= series.MaxOccurrencesPerEmployee
  const coming = series.EventOccurrences.filter((each) => !isOver(each, timeZone))
  const open = coming.find((each) => !each.answers.has(member.EmployeeID) && !isTaken(each)) ?? coming[0]
  return booked.find((each) => !isOver(each, timeZone)) ?? (hasAll ? booked.at(-1) : (declinedBy(member, series) ?? open))
}

export function summary(series: StoredSeries, member: Individual, timeZone: string | undefined): EventSummary {
  const { EventSeriesIDLong, Name, EventType, DateDescription, MaxOccurrencesPerEmployee, registered } = series
  const isComing = series.EventOccurrences.some((each) => !isOver(each, timeZone))
  const Registered = registered.has(member.EmployeeID)
  const Registerable = isComing && !Registered && !isFull(series) && isInvited(series, member)
  const next = isComing ? nextTimeFor(member, series, timeZone) : undefined
  return {
    EventSeriesIDLong,
    Name,
    EventType,
    DateDescription,
    NextEventOccurrence: next && occurrenceAsSeen(next, member),
    MaxOccurrencesPerEmployee,
    Registrants: registrantsOf(series).filter((id) => isAttending(series, id)).length,
    Registered,
    Registerable,
    Completed: !isComing,
  }
}

/** Who else is invited is for those who manage it. */
export function whole(stored: StoredSeries, call: Call): EventSeries {
  const member = individual(call)!
  // eslint-disable-next-line @typescript-eslint/no-unused-vars -- who has registered stays on the server
  const { registered, InviteeIDs, ...series } = stored
  return {
    ...series,
    ...summary(stored, member, call.tz),
    ...((managesEvents(call) || may(member, 'event-management')) && { InviteeIDs, RegisteredCount: registeredCount(stored) }),
    ServerDate: moment(0),
    Invited: isInvited(stored, member),
    EventSeriesRegistrants: bookingsOf(stored, member).map(() => ({ EmployeeID: member.EmployeeID })),
    EventOccurrences: stored.EventOccurrences.map((each) => occurrenceAsSeen(each, member)),
  }
}
