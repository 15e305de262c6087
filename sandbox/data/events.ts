/*
 * Keeps a table of event series, filled from samples, and builds the series and times that are
 * added later. A sample gives each time as a distance in days from today and lists who has taken
 * it; stored turns this into ids, a map of answers for each time and one set of registered members
 * for the series. addSeries puts its series into the same table, whereas newOccurrence only builds
 * a time, which the caller has to place in a series. Long ids are derived from the numeric ones,
 * so the number has to exist first, unless a sample brings its own long id.
 */
import type { EventOccurrence, EventSeries, EventType, ReservationState } from '#contract/Events'
import { activityImageUrl } from '../server/content'
import { day, moment } from '../tools/dates'
import { opaqueID } from '../tools/ids'
import { remembered } from '../server/state'
import { records } from '../tables/records'

export interface StoredOccurrence extends EventOccurrence {
  /** By EmployeeID. */
  answers: Map<number, ReservationState>
}

/** A series without what depends on who asks, and when. */
export interface StoredSeries extends Omit<
  EventSeries,
  'Registrants' | 'Registered' | 'Registerable' | 'Completed' | 'Invited' | 'ServerDate'
> {
  EventSeriesID: number
  EmployerID: number
  EventOccurrences: StoredOccurrence[]
  /**
   * EmployeeIDs over the whole series, where answers holds them for a single time. stored fills
   * both from the same takenBy lists.
   */
  registered: Set<number>
}

const type = (
  EventTypeID: number,
  Title: string,
  ImageUrl: string,
  OccurrenceNounPlural: string,
  ReservationGerund: string,
): EventType => ({
  EventTypeID,
  Title,
  ImageUrl,
  OccurrenceNounPlural,
  ReservationGerund,
})
const course = type(1, 'Class', activityImageUrl('self_improvement', '6a3fb5'), 'classes', 'attending')
const screening = type(2, 'Health screening', activityImageUrl('stethoscope', '12689a'), 'appointments', 'booked')
const outing = type(3, 'Outing', activityImageUrl('hiking', '47780f'), 'outings', 'going')
const talk = type(4, 'Talk', '', 'talks', 'attending')
export const eventTypes = [course, screening, outing, talk]

/**
 * takenBy exists only in samples: stored takes it out and turns it into answers.
 */
type Time = Partial<EventOccurrence> & { StartDate: string; takenBy?: number[] }
/**
 * Leaves out the two fields that stored works out from times, so that a sample can't contradict
 * its own list.
 */
type Sample = Partial<Omit<StoredSeries, 'EventOccurrences' | 'registered'>> & Pick<StoredSeries, 'Name' | 'EventType'> & { times: Time[] }

/**
 * Zero is today and negative days lie in the past: at(-21, '12:00') is noon three weeks ago.
 * Fields in `more` come last and win.
 */
const at = (days: number, time: string, more: Partial<Time> = {}): Time => ({ StartDate: `${day(days)} ${time}:00`, ...more })
/**
 * Earliest first, because the chair massage cuts this list from its end: its first 20 days offer
 * all seven hours, the last 10 drop 16:00, which makes 200 times in all.
 */
const hours = ['09:00', '10:00', '11:00', '13:00', '14:00', '15:00', '16:00']
const studio = { LocationDescription: 'Riverside Gym, studio 2', Address: '40 River Road', City: 'Portland', State: 'OR', ZipCode: '97201' }

/**
 * A function rather than a constant, so that the dates are counted from the day on which the table
 * is filled, not fixed when the module loads.
 */
const samples = (): Sample[] => [
  { Name: 'Spring fun run', EventType: outing, DateDescription: 'Two months ago', times: [at(-60, '09:00', { takenBy: [101, 201, 202] })] },
  { Name: 'Sleep better', EventType: talk, DateDescription: 'Three weeks ago', times: [at(-21, '12:00', { takenBy: [203] })] },
  {
    EventSeriesIDLong: 'lunchtime-yoga',
    Name: 'Lunchtime yoga',
    EventType: course,
    DateDescription: 'Once a week, at noon',
    DescriptionHTML:
      '<p>Forty-five quiet minutes in the middle of the day. <strong>Beginners are welcome</strong>, and we have mats to lend.</p>',
    LocationDescription: 'Riverside Gym',
    Contact: 'Priya Nair',
    times: [
      at(1, '12:00', { ...studio, MaxMembers: 12, takenBy: [101, 201] }),
      at(8, '12:00', { ...studio, MaxMembers: 3, takenBy: [201, 202, 203] }),
      at(15, '12:00', { ...studio, MaxMembers: 0, takenBy: [202] }),
    ],
  },
  {
    Name: 'Flu shots',
    EventType: screening,
    DateDescription: 'Three days in the first-aid room',
    DescriptionHTML: '<p>It takes five minutes and costs you nothing, {{RootData.Individual.FirstName}}.</p>',
    RulesHTML: '<ul><li>Bring your badge.</li><li>Stay at home if you have a fever.</li></ul>',
    TermsHTML:
      '<p>I take part in “{{eventSeries.Name}}” of my own free will. The nurse may ask about allergies; my employer learns none of my answers.</p>',
    LocationDescription: 'First-aid room',
    Contact: 'Andre Okafor',
    MaxOccurrencesPerEmployee: 1,
    times: [3, 4, 5].flatMap((days) =>
      ['09:00', '09:30', '10:00'].map((time) => at(days, time, { MaxMembers: 1, takenBy: days === 3 && time === '09:30' ? [204] : [] })),
    ),
  },
  {
    Name: 'Chair massage',
    EventType: screening,
    DateDescription: 'Every day for a month',
    DescriptionHTML: '<p>Twenty minutes for neck and shoulders. You may book two.</p>',
    LocationDescription: 'Quiet room',
    MaxOccurrencesPerEmployee: 2,
    times: Array.from({ length: 30 }, (_, index) =>
      hours.slice(0, index < 20 ? 7 : 6).map((time) => at(index + 2, time, { MaxMembers: 2 })),
    ).flat(),
  },
  {
    Name: 'Hike to Eagle Falls',
    EventType: outing,
    DateDescription: 'A whole day, in three weeks',
    DescriptionHTML: '<p>Seven miles, one waterfall, and a picnic on us.</p>',
    TermsURL: '/content/terms-hike.html',
    LocationDescription: 'Main gate',
    Contact: 'Henrik Dahl',
    times: [at(21, '08:00', { takenBy: [205, 206, 207, 208] })],
  },
  { Name: 'Cooking on a budget', EventType: talk, DateDescription: 'Next month', InviteDate: moment(10), times: [at(30, '17:00')] },
  {
    Name: 'First-aid refresher',
    EventType: course,
    DateDescription: 'In twelve days',
    InviteOnly: true,
    InviteeIDs: [201, 202],
    times: [at(12, '14:00')],
  },
  {
    EmployerID: 2,
    Name: 'Harbor walk',
    EventType: outing,
    DateDescription: 'In five days',
    LocationDescription: 'Pier 3',
    times: [at(5, '17:30')],
  },
  {
    Name: 'Back school',
    EventType: course,
    DateDescription: 'Three mornings, four months ago',
    DescriptionHTML: '<p>Sit, lift and carry without pain.</p>',
    LocationDescription: 'Training room',
    Contact: 'Priya Nair',
    InviteDate: moment(-150),
    times: [201, 202, 203].map((member, week) => at(week * 7 - 130, '10:00', { MaxMembers: 8, takenBy: [member] })),
  },
]

/**
 * Used directly as the callback of map, so the index is the sample's place in the list. Moving a
 * sample changes its ids and those of its times; new ones belong at the end.
 */
function stored({ times, ...sample }: Sample, index: number): StoredSeries {
  const EventSeriesID = index + 1
  // The order of the spread matters: what stands before it is a default that a sample may replace,
  // as the harbor walk does with EmployerID 2 and the yoga with its own long id. What follows it
  // is derived and can't be replaced. The set counts a member once however many times were taken:
  // the yoga lists six bookings but registers four members.
  return {
    EventSeriesID,
    EventSeriesIDLong: opaqueID('event', EventSeriesID),
    EmployerID: 1,
    InviteDate: moment(-90),
    InviteOnly: false,
    ...sample,
    registered: new Set(times.flatMap((time) => time.takenBy ?? [])),
    EventOccurrences: times.map(({ takenBy = [], ...time }, index) => {
      // Here index is the time's place within its series, not that of the series. The third series
      // gets 3000, 3001 and 3002. The ids stay unique as long as no sample has more than 1000
      // times.
      const EventOccurrenceID = EventSeriesID * 1000 + index
      // Each member listed for the time starts with the same answer, 1; a time without takenBy
      // gets an empty map.
      const answers = new Map(takenBy.map((member) => [member, 1 as const]))
      return {
        EventOccurrenceID,
        EventOccurrenceIDLong: opaqueID('occurrence', EventOccurrenceID),
        Title: sample.Name,
        Duration: 1800,
        IsDeleted: false,
        ...time,
        answers,
      }
    }),
  }
}

export const eventSeries = records('EventSeriesID', () => samples().map(stored))

/**
 * Takes either form of id, but compares strictly: the number 3 finds the third series, the string
 * '3' does not. Gives undefined when nothing matches.
 */
export const seriesByID = (id: unknown) => eventSeries.current.find((each) => each.EventSeriesIDLong === id || each.EventSeriesID === id)

export function addSeries(series: Omit<StoredSeries, 'EventSeriesID' | 'EventSeriesIDLong' | 'registered'>) {
  // A new series starts with nobody registered. Its long id can't be known yet, since the table
  // gives out the number that it is made from.
  const added = eventSeries.add({ ...series, EventSeriesIDLong: '', registered: new Set() })
  // Writes the long id into the row that add returned and hands back that same object.
  return Object.assign(added, { EventSeriesIDLong: opaqueID('event', added.EventSeriesID) })
}

/**
 * One counter for the times of all series, begun far above the ids that the samples use, so the
 * first new time is 1000001.
 */
const lastOccurrence = remembered(() => ({ id: 1_000_000 }))

/** A time with ids of its own, that nobody has booked. */
export function newOccurrence(time: Omit<EventOccurrence, 'EventOccurrenceID' | 'EventOccurrenceIDLong' | 'IsDeleted'>): StoredOccurrence {
  const id = ++lastOccurrence.current.id
  // The ids and the empty map come after the spread, so that a time copied from another can't
  // bring along its ids or its bookings.
  return { ...time, EventOccurrenceID: id, EventOccurrenceIDLong: opaqueID('occurrence', id), IsDeleted: false, answers: new Map() }
}
