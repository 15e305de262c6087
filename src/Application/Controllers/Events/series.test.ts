/*
 * Checks how a series is grouped, described, merged and saved, and which answers its times still
 * allow. The helpers build small records for January 2026 and pass them through loadedSeries, so
 * that the derived ends, groups and flags exist before a test edits anything. Saving works in
 * place, which is why several tests call it twice on the same series: the second pass depends on
 * what the first one remembered.
 */
import { expect, test, vi } from 'vitest'
import { createBase } from '#app/Services/Forms/base'
import { calendarDate } from '#app/Utility/calendarDate'
import type { EventOccurrence, EventSeries } from '#contract/Events'
import {
  entriesOf,
  formatEventSeriesForSave,
  hasToPick,
  isFull,
  isSoldOut,
  loadedSeries,
  moveEnds,
  occurrenceControls,
  startPattern,
} from './series'

/**
 * Takes day and time as one text: '05 14:00' becomes 2026-01-05 14:00:00, and the time lasts one
 * hour unless `more` says otherwise.
 */
const at = (start: string, more: Partial<EventOccurrence> = {}) =>
  ({ StartDate: `2026-01-${start}:00`, Duration: 3600, IsDeleted: false, ...more }) as EventOccurrence
const seriesOf = (EventOccurrences: EventOccurrence[], more = {}) =>
  loadedSeries({ Name: 'Yoga', LocationDescription: 'Roof', EventOccurrences, ...more } as EventSeries)

test('days and times stand in the order in which they first occur, without the deleted', () => {
  // The time on the 5th comes first, so 2:00 pm stands before 9:00 am. The deleted one would add a
  // third day and a third time of day, and leaves 4 active of 5.
  const series = seriesOf([at('05 14:00'), at('06 09:00'), at('06 14:00'), at('06 14:00'), at('07 08:00', { IsDeleted: true })], {
    Unknown: 7,
  })
  expect(Object.keys(series.EventOccurrencesGroupedByDay)).toEqual(['Monday Jan 5, 2026', 'Tuesday Jan 6, 2026'])
  expect(Object.keys(series.EventOccurrencesGroupedByTime)).toEqual(['2:00 pm', '9:00 am'])
  expect(series.EventOccurrencesGroupedByDayTime['Tuesday Jan 6, 2026']).toMatchObject({
    '9:00 am': { length: 1 },
    '2:00 pm': { length: 2 },
  })
  expect(series).toMatchObject({ NumActiveOccurrences: 4, Unknown: 7 })
  // The end is worked out on loading: 14:00 plus 3600 seconds.
  expect(series.EventOccurrences[0]!.EndDate).toBe('Jan 5, 2026 3:00:00 pm')
})

// The times needn't be sorted: with the 8th before the 5th, the words still run from the earliest
// start to the latest end, 13:30 on the 8th plus an hour.
test.each([
  ['one day', [at('05 13:30')], {}, '1/5/2026 1:30 pm-2:30 pm'],
  [
    'several days, without the removed one',
    [at('08 13:30'), at('09 13:30', { IsDeleted: true }), at('05 13:30')],
    {},
    '1/5/2026 1:30 pm - 1/8/2026 2:30 pm',
  ],
  ['its own words', [at('05 13:30')], { DateDescription: 'Mondays' }, 'Mondays'],
  ['no times', [], {}, undefined],
])('a series is saved with its dates in words: %s', (_, occurrences, more, words) => {
  expect(formatEventSeriesForSave(seriesOf(occurrences, more)).DateDescription).toBe(words)
})

// The first text equals what the times give, and the second is empty, so both follow the times;
// the third is somebody's own and stays. Only the start moves, so the end remains 2:30 pm. By the
// second change the text no longer matches the one on loading, so the flag on the series has to
// carry over.
test.each([
  ['1/5/2026 1:30 pm-2:30 pm', '1/5/2026 11:00 am-2:30 pm'],
  [undefined, '1/5/2026 11:00 am-2:30 pm'],
  ['1/5/2026, after lunch', '1/5/2026, after lunch'],
])('after two changes of its time, the words "%s" read "%s"', (DateDescription, words) => {
  const series = seriesOf([at('05 13:30')], { DateDescription })
  for (const hour of [12, 11]) {
    series.EventOccurrences[0]!.StartDate = `2026-01-05 ${hour}:00:00`
    formatEventSeriesForSave(series)
  }
  expect(series.DateDescription).toBe(words)
})

test.each<[string, ...[string, number][]]>([
  ['moves it, and I let it last longer', ['04 08:00', 3600], ['05 09:00', 5400], ['04 08:00', 5400]],
  ['moves it within the day, and I let it last longer', ['05 14:00', 3600], ['05 09:00', 5400], ['05 14:00', 5400]],
  ['sets its start, and I its end', ['05 08:00', 7200], ['05 09:00', 5400], ['05 08:00', 9000]],
  ['sets its end, and I its start', ['05 09:00', 5400], ['05 08:30', 5400], ['05 08:30', 7200]],
])('two people correct a time from 9 to 10: a colleague %s', (_, ...times) => {
  // All states share the ID 7, by which moveEnds finds the same time in each of them.
  const entries = ([start, Duration]: [string, number]) => entriesOf(seriesOf([at(start, { EventOccurrenceID: 7, Duration })]))
  const [before, theirs, mine, both] = [['05 09:00', 3600] as [string, number], ...times].map(entries)
  const base = createBase<EventSeries>()
  base.open(before)
  // moveEnds has to run before the save formatting, which works out Duration from StartDate and
  // EndDate and would otherwise use an end that belongs to another start.
  const sent = formatEventSeriesForSave(moveEnds(base.toSend(theirs!, mine!), before!, theirs!, mine!))
  const [{ StartDate, Duration }] = both!.EventOccurrences as [EventOccurrence]
  expect(sent.EventOccurrences).toMatchObject([{ StartDate, Duration }])
})

test('an edited end becomes the duration, and what is empty comes from the series', () => {
  const series = seriesOf([at('05 13:30', { Title: 'First' }), at('06 11:45')])
  // From 13:30 to 13:45 is 900 seconds, which replaces the loaded 3600. The text has a date
  // field's format, not the one worked out on loading, and readEnd takes both.
  series.EventOccurrences[0]!.EndDate = '2026-01-05 13:45:00'
  expect(formatEventSeriesForSave(series).EventOccurrences).toMatchObject([
    { Duration: 900, Title: 'First', LocationDescription: 'Roof' },
    { Duration: 3600, Title: 'Yoga' },
  ])
})

test('a time with the name and the place of its series follows them, again and again', () => {
  // The first title equals the series' name and the missing one is filled with it, so both follow.
  // Garden differs from Roof and counts as the time's own place.
  const series = seriesOf([
    at('05 13:30', { Title: 'Yoga', LocationDescription: 'Garden' }),
    at('06 11:45', { LocationDescription: 'Roof' }),
  ])
  // The second pass compares with Hall, not with Roof, so each save must remember what it gave to
  // the times.
  for (const place of ['Hall', 'Cellar']) {
    Object.assign(series, { Name: `Yoga, ${place}`, LocationDescription: place })
    formatEventSeriesForSave(series)
  }
  expect(series.EventOccurrences).toMatchObject([
    { Title: 'Yoga, Cellar', LocationDescription: 'Garden' },
    { Title: 'Yoga, Cellar', LocationDescription: 'Cellar' },
  ])
})

test('only a maximum above 0 fills a time, and never for whoever has it', () => {
  // Two places are taken in each case. A maximum of 0 or none means no limit, and the last case
  // holds one of the two places itself.
  const cases: Partial<EventOccurrence>[] = [
    { MaxMembers: 2 },
    { MaxMembers: 3 },
    { MaxMembers: 0 },
    {},
    { MaxMembers: 2, ReservationState: 1 },
  ]
  expect(cases.map((more) => isFull(at('05 09:00', { ReservedCount: 2, ...more })))).toEqual([true, false, false, false, false])
})

test('a one-time event without places left is full for others, until it is over', () => {
  // Two registrants meet two places; each later case changes one thing that lifts the limit.
  const cases: Partial<EventSeries>[] = [{}, { Registrants: 1 }, { Registered: true }, { Completed: true }]
  expect(cases.map((more) => isSoldOut(seriesOf([at('05 09:00', { MaxMembers: 2 })], { Registrants: 2, ...more })))).toEqual([
    true,
    false,
    false,
    false,
  ])
})

// A single time needs no controls, whatever the limit. With several, no limit gives the list, and
// a limit gives the table once the member is registered.
test.each([
  [1, 0, true, undefined],
  [2, 0, false, 'list'],
  [2, 1, false, undefined],
  [2, 1, true, 'table'],
])('%i times, a limit of %i, registered %s: %s', (count, MaxOccurrencesPerEmployee, Registered, controls) => {
  expect(occurrenceControls(seriesOf([at('05 09:00'), at('06 09:00')].slice(0, count), { MaxOccurrencesPerEmployee, Registered }))).toBe(
    controls,
  )
})

// Without a limit, 0 is an answer and null is none. With a limit, anything but a reservation,
// state 1, leaves the choice open.
test.each([
  [0, null, true],
  [0, 0, false],
  [1, 0, true],
  [1, 1, false],
] as const)('with a limit of %i, the answer %j leaves a time to pick: %s', (MaxOccurrencesPerEmployee, ReservationState, isOpen) => {
  const NextEventOccurrence = at('05 09:00', { ReservationState })
  expect(hasToPick(seriesOf([], { Registered: true, MaxOccurrencesPerEmployee, NextEventOccurrence }))).toBe(isOpen)
})

test('a start reads in words while it is less than a week away', () => {
  // This is Thursday, January 8, at 23:00. The 9th is ten hours off and still reads as tomorrow,
  // since calendar days count; the 14th is six days away, and the 15th, at seven, gets the full
  // pattern.
  vi.useFakeTimers({ now: new Date(2026, 0, 8, 23, 0) })
  const texts = ['05', '09', '14', '15'].map((day) => calendarDate(`2026-01-${day} 09:00:00`, startPattern))
  // Real timers return before the check, so a failed expectation can't leave the clock faked.
  vi.useRealTimers()
  expect(texts).toEqual(['Last Monday at 9:00 AM', 'Tomorrow at 9:00 AM', 'Wednesday at 9:00 AM', '9:00am Thursday Jan 15th 2026'])
})
