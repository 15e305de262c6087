/*
 * Answers what members do with events: list them, open one, register and book a time. On loading,
 * it also adds events to the menu, the audience owners and the member lists. Registering and
 * booking look only among the series that seriesFor gives the member, while opening one also
 * accepts a series that the caller manages. Registrations are kept in series.registered and
 * bookings in the answers of each occurrence, both by EmployeeID. A member has to register before
 * booking, and both steps run bookOnlyTime before they answer with the whole series.
 */
import type { EventOccurrence } from '#contract/Events'
import type { Individual } from '#contract/Menu'
import { mayUse, notOffered } from '../accounts/products'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { owners } from '../data/audiences'
import { eventTypes, seriesByID, type StoredOccurrence, type StoredSeries } from '../data/events'
import { bookOnlyTime } from '../events/save'
import { bookingsOf, isFull, isOver, isTaken, managedSeries, notAvailable, seriesFor, summary, whole } from '../events/view'
import { memberListUses } from '../shares/memberLists'
import { shareOfMenu } from '../shares/menuShares'
import { individual } from '../server/who'

const hasPassed = 'This time has passed.'

/** Where one booking is allowed, the next takes the place of one that is still to come. */
const movedBy = (series: StoredSeries, member: Individual, { tz }: Call) =>
  series.MaxOccurrencesPerEmployee === 1 ? bookingsOf(series, member).filter((each) => !isOver(each, tz)) : []

/** Why the member can't have a place that they don't have yet. */
function obstacle(series: StoredSeries, occurrence: StoredOccurrence, member: Individual, call: Call) {
  // A limit of zero or none means that any number of times may be booked.
  const [limit, booked] = [series.MaxOccurrencesPerEmployee, bookingsOf(series, member)]
  if (!series.registered.has(member.EmployeeID)) return 'Please register for this event first.'
  if (isOver(occurrence, call.tz)) return hasPassed
  if (isTaken(occurrence)) return 'Sorry, this time has just been taken. Please pick another one.'
  // With a limit of 1 and a booking still to come, movedBy returns that booking, so the new one is
  // allowed and replaces it. With a limit of 2 and two bookings movedBy is empty, and one of the
  // messages below follows.
  if (!limit || booked.length < limit || movedBy(series, member, call).length) return undefined
  // If all booked times are over, the member can only cancel one that they missed; otherwise they
  // can also give up one that is still to come.
  return booked.every((each) => isOver(each, call.tz))
    ? 'You have had all the times that you may book here. If you missed one, please cancel it first.'
    : `You may book ${limit} times. Please cancel one of yours first.`
}

shareOfMenu('Events', () => ({ EventTypes: eventTypes }))
owners.EventSeries = (id) => seriesByID(id)?.EmployerID
// The members under the lock are those registered for the series in question; an ID that finds no
// series gives an empty list.
memberListUses.set('browse-event', {
  permission: 'event-management',
  lock: { flag: 'Registered', members: ({ eventSeriesIDLong }) => [...(seriesByID(eventSeriesIDLong)?.registered ?? [])] },
})

export const answers: Answers = {
  'Events\\EventList'(_, call) {
    if (!mayUse(call, 'AllowEvents')) return refuse(notOffered)
    const member = individual(call)!
    return ok(seriesFor(member).map((each) => summary(each, member, call.tz)))
  },

  'Events\\EventSingle'({ eventSeriesIDLong }, call) {
    // Whoever manages the series can open it even if it is not offered to them as a member.
    const series =
      managedSeries(call, eventSeriesIDLong) ?? seriesFor(individual(call)!).find((each) => each.EventSeriesIDLong === eventSeriesIDLong)
    return series ? ok(whole(series, call)) : refuse(notAvailable)
  },

  'Events\\EventSeriesRegister'({ eventSeriesIDLong }, call) {
    const member = individual(call)!
    const series = seriesFor(member).find((each) => each.EventSeriesIDLong === eventSeriesIDLong)
    if (!series) return refuse(notAvailable)
    // Whoever tries again after a lost reply is told yes again.
    const { Registered, Registerable } = summary(series, member, call.tz)
    // Checked before Registerable, so that a full event gets its own message. Neither check
    // applies to someone already registered.
    if (!Registered && isFull(series)) return refuse('Sorry, this event is full.')
    if (!Registered && !Registerable) return refuse('You cannot register for this event.')
    series.registered.add(member.EmployeeID)
    bookOnlyTime(series, call.tz)
    return ok(whole(series, call))
  },

  'Events\\EventOccurrenceReserve'({ eventOccurrenceIDLong, reservationState }, call) {
    const member = individual(call)!
    const isMeant = (each: EventOccurrence) => each.EventOccurrenceIDLong === eventOccurrenceIDLong
    const series = seriesFor(member).find((each) => each.EventOccurrences.some(isMeant))
    // The state is stored as it was sent, so anything but 0 and 1 is refused here.
    if (!series || ![0, 1].includes(reservationState)) return refuse('This time is no longer offered.')
    const occurrence = series.EventOccurrences.find(isMeant)!
    // A stored 0 and no answer at all both count as not booked.
    const isBooked = !!occurrence.answers.get(member.EmployeeID)
    // Under a limit, whoever has missed their time gives it back for another.
    if (isBooked && !reservationState && !series.MaxOccurrencesPerEmployee && isOver(occurrence, call.tz)) return refuse(hasPassed)
    // Only a new yes has to pass the checks. Repeating a yes does not, or members would be told
    // that the time they hold themselves has been taken.
    if (reservationState && !isBooked) {
      const complaint = obstacle(series, occurrence, member, call)
      if (complaint) return refuse(complaint)
      // The earlier booking goes only after the checks have passed, so a refusal leaves the member
      // with the time they had.
      for (const { answers } of movedBy(series, member, call)) answers.delete(member.EmployeeID)
    }
    // A no is kept as 0, while a booking that was moved away above loses its entry altogether.
    occurrence.answers.set(member.EmployeeID, reservationState)
    // A page may still offer a no to what has become the only time.
    bookOnlyTime(series)
    return ok(whole(series, call))
  },
}
