/*
 * Checks what happens to bookings, registrations, notices and triggers when event series are
 * saved, canceled, duplicated or deleted. Requests go through ask as different people, and the
 * state they share is reset before each test. The usual course is to read a series as one person,
 * send an altered copy back and read again as another. Where time has to pass, a test changes the
 * start of a stored time directly. The expected numbers rest on the sample data: "Lunchtime yoga"
 * starts with three times that have 2, 3 and 1 bookings.
 */
import dayjs from 'dayjs'
import { beforeEach, expect, test } from 'vitest'
import type { CyberFilter } from '#contract/Audiences'
import type { EventOccurrence, EventSeries } from '#contract/Events'
import { audienceOf, groupKey } from '../data/audiences'
import { eventSeries } from '../data/events'
import { personByEmail, personByID } from '../data/people'
import { withTimesOf } from '../events/save'
import { reservedCount } from '../events/view'
import { eventRows } from '../reports/lists'
import type { Call } from '../server/answers'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'
import { noticesOf } from '../shares/notices'
import { day, inZone, moment } from '../tools/dates'

const yoga = { eventSeriesIDLong: 'lunchtime-yoga' }
const staff = () => callOf('staff', 'member')
const read = async (who: string | Call = 'admin', params = yoga) => (await ask(who, 'Events\\EventSingle', params)).payload!
/**
 * Saves are forced unless a test passes false, so that questions back to the manager don't get in
 * the way of other checks.
 */
const save = (who: string | Call, eventSeries: EventSeries, forceSave = true) =>
  ask(who, 'Events\\EventSeriesSave', { eventSeries, forceSave })
/**
 * One count per time, in the order of the series, so a removed time also shows as a shorter list.
 */
const bookings = (series: EventSeries) => series.EventOccurrences.map((time) => time.ReservedCount)
/**
 * The cast allows a filter with just the two fields that a save needs here.
 */
const forOffices = [{ AudienceID: groupKey(1, 'Offices'), deleteThis: false } as CyberFilter]

// The tests change the sample data in place, so without this their results would depend on their
// order.
beforeEach(resetAll)

test.each(['member', 'large'])('%s manages no event of this organisation', async (who) => {
  // The series is read as admin, so the first refusal is about who saves and not about what is
  // sent.
  const replies = [
    await save(who, await read()),
    await ask(who, 'Events\\EventSeriesDelete', yoga),
    await ask(who, 'Events\\EventCommunicationList', yoga),
  ]
  expect(replies.map((reply) => reply.success)).toEqual([false, false, false])
})

test('billing, audience, duplicates and trigger runs count from staff alone', async () => {
  const sent = { ...(await read()), IsFree: true, cyberFilters: forOffices }
  // Tries all four as one person and gives true for each that took effect.
  const outcome = async (who: string | Call) => [
    !!(await save(who, sent)).payload!.IsFree,
    !!audienceOf('EventSeries', sent.EventSeriesID!).size,
    (await ask(who, 'Events\\EventSeriesDuplicate', yoga)).success,
    (await ask(who, 'Events\\AdminTriggersEventSeries', yoga)).success,
  ]
  // The admin has to come first: the save by staff leaves an audience behind, which would make the
  // second value true for the admin too.
  expect(await outcome('admin')).toEqual([false, false, false, false])
  expect(await outcome(staff())).toEqual([true, true, true, true])
  // The same content without IDs makes a new series, and that one is not free even though staff
  // asked for it.
  const again = await save(staff(), { ...sent, EventSeriesID: null, EventSeriesIDLong: '' })
  expect(again.payload!.IsFree).toBe(false)
})

// Each row holds changes to the series, changes to its second time and a part of the expected
// message.
test.each([
  [{ Name: ' ' }, {}, /name/],
  [{ EventType: undefined }, {}, /type/],
  [{ InviteDate: undefined }, {}, /invitation date/],
  [{ EventOccurrences: [] }, {}, /start and an end/],
  [{ EventOccurrences: [{ IsDeleted: true }] }, {}, /Somebody else has removed the other/],
  [{}, { Duration: undefined }, /start and an end/],
  [{}, { Duration: -60 }, /must be after/],
  [{}, { MaxMembers: -1 }, /limit/],
])('not even a forced save takes %j with a time of %j', async (ofSeries, ofTime, message) => {
  const series = await read()
  // The time is changed first. A row that brings its own EventOccurrences then replaces the whole
  // list.
  Object.assign(series.EventOccurrences[1]!, ofTime)
  // Uses staff and a forced save, the most permissive combination, so these checks can't be
  // skipped by either.
  expect((await save(staff(), Object.assign(series, ofSeries))).message).toMatch(message)
})

test('a save keeps a booking made meanwhile, and the event for whoever has registered', async () => {
  const opened = await read()
  // The member books the third time after the admin has opened the series, so the copy saved below
  // still has the old count.
  const eventOccurrenceIDLong = opened.EventOccurrences[2]!.EventOccurrenceIDLong
  await ask('member', 'Events\\EventOccurrenceReserve', { eventOccurrenceIDLong, reservationState: 1 })
  await save('admin', { ...opened, InviteOnly: true, InviteeIDs: [102, 110], InviteDate: moment(5) }, false)

  // The third time went from 1 to 2 and stays there. The member can still read the event although
  // it is now by invitation, but isn't shown who is invited. Of the two IDs sent, only 102 is
  // kept.
  expect(bookings(await read('member'))).toEqual([2, 3, 2])
  expect((await read('member')).InviteeIDs).toBeUndefined()
  expect((await read('admin')).InviteeIDs).toEqual([102])
})

test('a booked time goes once its manager was asked, and those who had booked it are told, once', async () => {
  const series = await read()
  const [first, second] = series.EventOccurrences
  // Compares by identity, so the time must be one of the objects in series. Times already marked
  // as deleted stay marked.
  const without = (time: EventOccurrence) => ({
    ...series,
    EventOccurrences: series.EventOccurrences.map((each) => ({ ...each, IsDeleted: each === time || each.IsDeleted })),
  })
  // The manager's confirmation travels in canceledIDs, the times whose bookings they agreed to
  // cancel. The save is not forced, so a missing confirmation stops it.
  const cancel = (time: EventOccurrence, canceledIDs: number[]) =>
    ask('admin', 'Events\\EventSeriesSave', { eventSeries: without(time), forceSave: false, canceledIDs })
  const told = (id: number) => noticesOf(personByID(id)!, false).filter(({ Title }) => Title === 'Your booking was canceled')
  const reported = () => eventRows(1).find(({ Name }) => Name === 'Lunchtime yoga')

  // Removes the first time but confirms the second. The save is refused, and the next line shows
  // that no count changed and nobody was told.
  expect((await cancel(first!, [second!.EventOccurrenceID!])).message).toContain('just booked')
  expect([bookings(await read()), told(101)]).toEqual([[2, 3, 1], []])
  // Sending the same cancellation twice succeeds both times, yet the notices below are counted
  // once.
  for (let twice = 0; twice < 2; twice++) expect((await cancel(first!, [first!.EventOccurrenceID!])).success).toBe(true)
  // The times with 3 and 1 bookings are left, which the report sums up as 4 reservations in 2
  // times.
  expect([bookings(await read()), reported()!.Reservations, reported()!.OccurrenceCount]).toEqual([[3, 1], 4, 2])
  expect([101, 201, 202].map((id) => told(id).length)).toEqual([1, 1, 0])

  // A colleague who had read the series before doesn't bring the first back. Who is left with the only other time learns of that.
  await cancel(second!, [second!.EventOccurrenceID!])
  // Only the third time is left, and it now holds all four who are registered, not just the one
  // who had booked it.
  expect(bookings(await read())).toEqual([4])
  expect(told(203)[0]!.Description).toContain('You have a place on')
  // The repeated delete adds no notice. Person 101 has heard of the first time and of the series,
  // which makes 2; person 201 had booked the second time as well, which makes 3.
  for (let twice = 0; twice < 2; twice++) await ask('admin', 'Events\\EventSeriesDelete', yoga)
  expect([101, 201, 202, 203].map((id) => told(id).length)).toEqual([2, 3, 2, 2])
})

test('those who booked a time that is moved read the last new one, and which they had booked', async () => {
  const series = await read()
  const [first] = series.EventOccurrences
  const told = (id: number) => noticesOf(personByID(id)!, false).filter(({ Title }) => Title?.startsWith('Your booking was'))
  // Moves the time to day 30, then to day 40, then sends day 40 again. Each save starts from the
  // series as first read.
  for (const StartDate of [moment(30), moment(40), moment(40)]) {
    await save('admin', {
      ...series,
      EventOccurrences: series.EventOccurrences.map((each) => (each === first ? { ...each, StartDate } : each)),
    })
  }
  // One notice must name the original day and day 40. The stop at day 30 is not mentioned.
  const [booked, last] = [first!.StartDate, day(40)].map((date) => dayjs(date).format('MMMM D'))
  const Description = expect.stringMatching(`booked for .*${booked} .*take place on .*${last} `)
  // The array has to match in length too, so a second notice about the move would fail here.
  expect(told(101)).toMatchObject([{ Title: 'Your booking was moved', Description }])
  // Person 202 had not booked this time and hears nothing.
  expect(told(202)).toEqual([])
})

test('a one-time event takes no more people than it has places, and offers them no registration', async () => {
  const model = await read()
  // A single time with a single place, which makes the new series a one-time event.
  const EventOccurrences = [{ ...model.EventOccurrences[0]!, MaxMembers: 1 }]
  const created = (await save('admin', { ...model, EventSeriesID: null, EventSeriesIDLong: '', EventOccurrences })).payload!
  const { EventSeriesIDLong: eventSeriesIDLong } = created
  const register = async (who: string) => (await ask(who, 'Events\\EventSeriesRegister', { eventSeriesIDLong })).message ?? 'in'
  // The calls run one after the other. The member takes the only place, the admin is turned away,
  // and the member asking again is still in and not told that the event is full.
  expect([await register('member'), await register('admin'), await register('member')]).toEqual(['in', 'Sorry, this event is full.', 'in'])
  expect((await read('admin', { eventSeriesIDLong })).Registerable).toBe(false)
})

test('who has registered for a one-time event keeps the place when a second time is added', async () => {
  const { EventSeriesIDLong: eventSeriesIDLong } = eventSeries.current.find(({ Name }) => Name === 'Hike to Eagle Falls')!
  const hike = { eventSeriesIDLong }
  await ask('member', 'Events\\EventSeriesRegister', hike)
  const series = await read('admin', hike)
  // The ID is null, so the save takes it for a new time, although the rest is copied from the
  // first.
  const second = { ...series.EventOccurrences[0]!, EventOccurrenceID: null, StartDate: moment(30) }
  // All 5 stay at the time they registered for, and the added one starts empty.
  expect(bookings((await save('admin', { ...series, EventOccurrences: [...series.EventOccurrences, second] })).payload!)).toEqual([5, 0])
  // With two times to choose from, the member's registration has become a booking of the first.
  expect((await read('member', hike)).EventOccurrences[0]!.ReservationState).toBe(1)
})

test("the list names the member's own next time, or the last of who has had all", async () => {
  const series = eventSeries.current.find(({ Name }) => Name === 'Flu shots')!
  const reserve = (place: number, reservationState: 0 | 1 = 1) =>
    ask('member', 'Events\\EventOccurrenceReserve', {
      eventOccurrenceIDLong: series.EventOccurrences[place]!.EventOccurrenceIDLong,
      reservationState,
    })
  // Gives the position of the time the list names, and the member's answer to it.
  const shown = async () => {
    const { NextEventOccurrence: next } = (await ask('member', 'Events\\EventList', {})).payload!.find(({ Name }) => Name === 'Flu shots')!
    return [series.EventOccurrences.findIndex((each) => each.EventOccurrenceID === next!.EventOccurrenceID), next!.ReservationState]
  }
  await ask('member', 'Events\\EventSeriesRegister', { eventSeriesIDLong: series.EventSeriesIDLong })
  // Registered but without a booking: the first time is named, and null means no answer yet.
  expect(await shown()).toEqual([0, null])
  await reserve(7)
  // The member's own time is named although seven others come earlier.
  expect(await shown()).toEqual([7, 1])
  await reserve(2)
  // Puts the booked time a day into the past. It is still the one named, as the member has no
  // booking ahead.
  series.EventOccurrences[2]!.StartDate = moment(-1)
  expect(await shown()).toEqual([2, 1])
  await reserve(2, 0)
  // After withdrawing from it the member is back at the first time, with no answer.
  expect(await shown()).toEqual([0, null])
})

test('who says no to their class stays registered, but is not attending until they say yes to another', async () => {
  const { EventOccurrences, Registrants: before, RegisteredCount } = await read()
  const seen = async () => {
    // Counts registrants relative to the start, so the test doesn't depend on the sample number.
    const { NextEventOccurrence: next, Registrants } = await read('health')
    return [next!.ReservationState, Registrants - before]
  }
  const reserve = async (place: number, reservationState: 0 | 1) => {
    const { EventOccurrenceIDLong: eventOccurrenceIDLong } = EventOccurrences[place]!
    await ask('health', 'Events\\EventOccurrenceReserve', { eventOccurrenceIDLong, reservationState })
    return seen()
  }
  await ask('health', 'Events\\EventSeriesRegister', yoga)
  // The elements are awaited in order: registering counts the person in with no answer (null), yes
  // gives 1, and no gives 0 and takes them off the count.
  expect([await seen(), await reserve(0, 1), await reserve(0, 0)]).toEqual([
    [null, 1],
    [1, 1],
    [0, 0],
  ])
  // With the declined class over, the earlier no still counts, until a yes to the third time
  // brings the person back.
  eventSeries.current.find(({ Name }) => Name === 'Lunchtime yoga')!.EventOccurrences[0]!.StartDate = moment(-1)
  expect([await seen(), await reserve(2, 1), await reserve(2, 0)]).toEqual([
    [0, 0],
    [1, 1],
    [0, 0],
  ])
  // The registration itself has survived both refusals: RegisteredCount is up by one, although
  // Registrants is back where it began.
  expect((await read()).RegisteredCount).toBe(RegisteredCount! + 1)
})

test('a booking moves to another time, but not away from one that is over', async () => {
  const series = eventSeries.current.find(({ Name }) => Name === 'Flu shots')!
  await ask('member', 'Events\\EventSeriesRegister', { eventSeriesIDLong: series.EventSeriesIDLong })
  const reserve = async (place: number, reservationState: 0 | 1 = 1) => {
    const { EventOccurrenceIDLong: eventOccurrenceIDLong } = series.EventOccurrences[place]!
    await ask('member', 'Events\\EventOccurrenceReserve', { eventOccurrenceIDLong, reservationState })
    const { EventOccurrences } = await read('member', { eventSeriesIDLong: series.EventSeriesIDLong })
    // Positions of all times the member has booked, so a booking that was copied instead of moved
    // would show as two.
    return EventOccurrences.flatMap((each, index) => (each.ReservationState ? index : []))
  }
  // Booking the third time gives up the first.
  expect([await reserve(0), await reserve(2)]).toEqual([[0], [2]])
  series.EventOccurrences[2]!.StartDate = moment(-1)
  // Once the third time is over, booking the fourth changes nothing. Only after the member
  // withdraws from the third does the fourth go through.
  expect([await reserve(3), await reserve(2, 0), await reserve(3)]).toEqual([[2], [], [3]])
})

test('a stray tap takes nobody off a class that is over', async () => {
  const [time] = eventSeries.current.find(({ Name }) => Name === 'Lunchtime yoga')!.EventOccurrences
  time!.StartDate = moment(-1)
  const params = { eventOccurrenceIDLong: time!.EventOccurrenceIDLong, reservationState: 0 } as const
  expect(await ask('member', 'Events\\EventOccurrenceReserve', params)).toMatchObject({ message: 'This time has passed.' })
  // Both bookings of the class are still there after the refused answer.
  expect(bookings(await read())[0]).toBe(2)
})

test('the place of somebody who has left goes to the next, but not at what is over', async () => {
  const series = eventSeries.current.find(({ Name }) => Name === 'Flu shots')!
  const [time] = series.EventOccurrences
  // Changes the stored time itself, so that one booking fills it.
  Object.assign(time!, { MaxMembers: 1 })
  const book = async (who: string) => {
    await ask(who, 'Events\\EventSeriesRegister', { eventSeriesIDLong: series.EventSeriesIDLong })
    const reservation = { eventOccurrenceIDLong: time!.EventOccurrenceIDLong, reservationState: 1 } as const
    return (await ask(who, 'Events\\EventOccurrenceReserve', reservation)).success
  }
  expect([await book('ada.winter'), await book('member')]).toEqual([true, false])
  // Eligibility that ended yesterday makes ada.winter somebody who has left, which frees the
  // place.
  personByEmail('ada.winter@example.com')!.EligibilityEnd = day(-1)
  expect(await book('member')).toBe(true)
  // Counts the same two bookings as if the time were on another day.
  const countOn = (date: string) => reservedCount({ ...time!, StartDate: `${date} 08:00:00` })
  // Tomorrow only the member counts. Yesterday was ada.winter's last eligible day, so both count
  // then, and also two days before it.
  expect([day(1), day(-1), day(-3)].map(countOn)).toEqual([1, 2, 2])
})

test('who has registered has the only time that is left, while it has places', async () => {
  const { EventSeriesIDLong: eventSeriesIDLong } = eventSeries.current.find(({ Name }) => Name === 'Flu shots')!
  const people = ['member', 'ada.winter', 'admin']
  for (const who of people) await ask(who, 'Events\\EventSeriesRegister', { eventSeriesIDLong })
  const series = await read('admin', { eventSeriesIDLong })
  // One place fewer than there are registrants, so exactly one of them can't be kept.
  const MaxMembers = series.Registrants! - 1
  // Marks all but the second time as deleted, and sets the limit on each.
  const EventOccurrences = series.EventOccurrences.map((time, place) => ({ ...time, IsDeleted: place !== 1, MaxMembers }))
  await save('admin', { ...series, EventOccurrences })
  const seen = async () =>
    (await Promise.all(people.map((who) => read(who, { eventSeriesIDLong })))).map((each) => [
      each.Registered,
      each.EventOccurrences[0]!.ReservationState,
    ])
  // The admin registered last and is the one left without a place or a registration.
  expect(await seen()).toEqual([
    [true, 1],
    [true, 1],
    [false, null],
  ])

  // From a page that still has both times.
  const { EventOccurrenceIDLong: eventOccurrenceIDLong } = EventOccurrences[1]!
  // The member's no frees a place, and the admin, registering anew, gets it. With a single time
  // left, saying no also ends the registration.
  await ask('member', 'Events\\EventOccurrenceReserve', { eventOccurrenceIDLong, reservationState: 0 })
  await ask('admin', 'Events\\EventSeriesRegister', { eventSeriesIDLong })
  expect(await seen()).toEqual([
    [false, null],
    [true, 1],
    [true, 1],
  ])

  personByEmail('admin@example.com')!.EligibilityEnd = day(-1)
  // The admin's eligibility ended yesterday, so the full event counts one registrant fewer.
  expect(await read('member', { eventSeriesIDLong })).toMatchObject({ Registrants: MaxMembers - 1 })
})

test('who had said no to the only time that is left has no place there, and registers anew', async () => {
  const series = await read()
  const { EventOccurrenceIDLong: eventOccurrenceIDLong } = series.EventOccurrences[1]!
  // Both decline the second time, the one that is about to be the only one left.
  for (const who of ['ada.winter', 'ben.carver'])
    await ask(who, 'Events\\EventOccurrenceReserve', { eventOccurrenceIDLong, reservationState: 0 })
  await save(staff(), { ...series, EventOccurrences: series.EventOccurrences.map((time, place) => ({ ...time, IsDeleted: place !== 1 })) })
  const standing = async (who: string) => {
    const { Registered, Registerable } = await read(who)
    // Gives 'in', 'may register', or false for somebody who is neither in nor able to register.
    return Registered ? 'in' : Registerable && 'may register'
  }
  expect(await Promise.all(['member', 'ada.winter', 'health'].map(standing))).toEqual(['in', 'may register', 'may register'])
  await ask('ada.winter', 'Events\\EventSeriesRegister', yoga)
  // ada.winter's new registration brings the count to 3. After that health, who could register a
  // moment ago, no longer can.
  expect([bookings(await read()), await standing('ada.winter'), await standing('health')]).toEqual([[3], 'in', false])
})

test('who had booked only canceled classes is not entered at one that is over', async () => {
  // The first class is put into the past, and the save below removes the other two.
  eventSeries.current.find(({ Name }) => Name === 'Lunchtime yoga')!.EventOccurrences[0]!.StartDate = moment(-1)
  const series = await read()
  await save(staff(), { ...series, EventOccurrences: series.EventOccurrences.map((time, place) => ({ ...time, IsDeleted: place > 0 })) })
  // Just the 2 who had booked the first class remain. Others who were registered are not moved to
  // it, as it is already over.
  expect(bookings(await read())).toEqual([2])
  expect([(await read('member')).Registered, (await read('carla.mendes')).Registered]).toEqual([true, false])
})

test("staff register a member for what is over by the member's clock, but not by theirs", async () => {
  const hike = eventSeries.current.find(({ Name }) => Name === 'Hike to Eagle Falls')!
  const [west, east] = ['America/Los_Angeles', 'America/New_York']
  personByEmail('member@example.com')!.TimeZone = east
  // An hour ago in New York is two hours ahead in Los Angeles: at noon in the east the hike began
  // at 11:00, while western clocks show 9:00. The request comes with the western zone, so it
  // succeeds only if that clock decides and not the member's.
  hike.EventOccurrences[0]!.StartDate = inZone(moment(-1, 'hour'), east)
  const { payload } = await ask({ ...staff(), tz: west }, 'Events\\EventSeriesRegister', { eventSeriesIDLong: hike.EventSeriesIDLong })
  expect(payload!.Registered).toBe(true)
})

test('a class is over by the clock of whoever reads of it, books it or had booked it', async () => {
  // These zones are 25 hours apart, UTC+14 and UTC-11, so a time can be ahead in one and long past
  // in the other.
  const [east, west] = ['Pacific/Kiritimati', 'Pacific/Pago_Pago']
  const series = await read()
  const { EventOccurrenceIDLong: eventOccurrenceIDLong } = series.EventOccurrences[0]!
  const [time] = eventSeries.current.find(({ Name }) => Name === series.Name)!.EventOccurrences
  // Starts in an hour by the western clock, which is 24 hours ago by the eastern one.
  time!.StartDate = inZone(moment(1, 'hour'), west)
  // Collects four views from one zone: whether this is the member's next time, the reply to a
  // booking, the status in the report and whether the trigger at the start has fired.
  const seen = async (tz: string) => {
    const { NextEventOccurrence: next } = await read({ ...callOf('member'), tz })
    const params = { eventOccurrenceIDLong, reservationState: 1 } as const
    const { message } = await ask({ ...callOf('carla.mendes'), tz }, 'Events\\EventOccurrenceReserve', params)
    const { payload: sent } = await ask({ ...callOf('admin'), tz }, 'Events\\EventCommunicationList', yoga)
    const atStart = sent!.find((each) => each.ObjectStartDateProperty === 'StartDate' && !each.StartPointModifierSeconds)!
    return [
      next!.EventOccurrenceIDLong === eventOccurrenceIDLong,
      message,
      eventRows(1, tz).find(({ Name }) => Name === series.Name)!.Status,
      !!atStart.TriggerFires,
    ]
  }
  // East goes first and is refused, so it leaves no booking that could affect the western attempt.
  expect(await seen(east)).toEqual([false, 'This time has passed.', 'Running', true])
  expect(await seen(west)).toEqual([true, undefined, 'Upcoming', false])

  // Both had booked the class. When the series is deleted, only the member, for whom it is still
  // ahead, is told of it.
  const booked = { 'member@example.com': west, 'ada.winter@example.com': east }
  for (const [email, TimeZone] of Object.entries(booked)) personByEmail(email)!.TimeZone = TimeZone
  await ask('admin', 'Events\\EventSeriesDelete', yoga)
  const isTold = (email: string) =>
    JSON.stringify(noticesOf(personByEmail(email)!, false)).includes(dayjs(time!.StartDate).format('MMMM D [at] h:mm A'))
  expect(Object.keys(booked).map(isTold)).toEqual([true, false])
})

test("a new series takes nothing from another one's times, also if it names them", async () => {
  const old = await read()
  // The series has no ID, but its times still carry those of the old one.
  const created = (await save('admin', { ...old, EventSeriesID: null, EventSeriesIDLong: '' })).payload!
  expect([created.Registrants, bookings(created)]).toEqual([0, [0, 0, 0]])
  expect(created.EventOccurrences[0]!.EventOccurrenceIDLong).not.toBe(old.EventOccurrences[0]!.EventOccurrenceIDLong)
  // The old series must be unchanged, or the new one would have taken over its times.
  expect((await read()).EventOccurrences).toEqual(old.EventOccurrences)
})

test('entries changed after a lost reply make no time twice', async () => {
  const series = await read()
  // Adds times without an ID to the series as first read, like a page that never got the reply to
  // its save.
  const withNew = (...days: number[]) => ({
    ...series,
    EventOccurrences: [
      ...series.EventOccurrences,
      ...days.map((day) => ({ ...series.EventOccurrences[0]!, EventOccurrenceID: null, StartDate: moment(day) })),
    ],
  })
  const first = (await save('admin', withNew(30, 31))).payload!
  // The page had sent days 30 and 31, and its entry now says 32. Saved as it is, that would make
  // six times; with withTimesOf matching it against the first reply there are four, three old and
  // one new.
  expect(bookings((await save('admin', withTimesOf(first, withNew(32)))).payload!)).toEqual([2, 3, 1, 0])
})

test('a duplicate takes audience and triggers along, and no registration', async () => {
  await save(staff(), { ...(await read()), cyberFilters: forOffices })
  // The payload is the long ID of the copy.
  const params = { eventSeriesIDLong: (await ask(staff(), 'Events\\EventSeriesDuplicate', yoga)).payload! }
  const titles = async (of: typeof yoga) =>
    (await ask('admin', 'Events\\EventCommunicationList', of)).payload!.map((each) => each.TriggerTitle)
  // Read before the original is deleted, because the copy is compared with it afterwards.
  const original = await titles(yoga)
  // Deleting the original shows that the copy depends on nothing of it.
  await ask('admin', 'Events\\EventSeriesDelete', yoga)

  const copy = await read('admin', params)
  expect([copy.Registrants, bookings(copy), [...audienceOf('EventSeries', copy.EventSeriesID!)]]).toEqual([
    0,
    [0, 0, 0],
    [forOffices[0]!.AudienceID],
  ])
  // Compares the two as strings; the copy's invitation has to be more than six days ahead.
  expect(copy.InviteDate! > moment(6)).toBe(true)
  // Makes sure the comparison below is not between two empty lists.
  expect(original).toContain('You are invited')
  expect(await titles(params)).toEqual(original)
})
