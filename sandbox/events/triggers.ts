/*
 * Defines the messages that go with an event series, as triggers put together from small parts:
 * what is said, when it starts and when it ends. `usual` goes to each series passed to
 * `addUsualTriggers`, while the longer `ofEachKind` goes to the yoga sample.
 * `communicationsOfSeries` supplies the dates and head counts with which a series' triggers are
 * worked out.
 */
import dayjs from 'dayjs'
import type { Trigger } from '#contract/Triggers'
import { seriesByID, type StoredSeries } from '../data/events'
import { membersOf } from '../data/people'
import { addSampleTriggers, newTrigger, triggers } from '../data/triggers'
import { communicationsOf } from '../shares/communications'
import { fromZone } from '../tools/dates'
import { isInvited, registeredCount } from './view'

/**
 * Links a trigger to its series. Adding and reading both go through it, so they agree on the key.
 */
export const ownerOf = ({ EventSeriesID }: StoredSeries) => ({ ObjectName: 'EventSeries', ObjectID: EventSeriesID })

/**
 * In seconds, the unit of the modifiers below.
 */
const oneDay = 86_400
/**
 * A negative modifier starts before the date: `from('StartDate', -oneDay)` is a day ahead of the
 * event.
 */
const from = (ObjectStartDateProperty: string, StartPointModifierSeconds = 0) => ({
  ObjectStartDateProperty,
  StartPoint: 'Start',
  StartPointModifierSeconds,
})
/**
 * Triggers that leave this out carry no end fields at all.
 */
const until = (ObjectEndDateProperty: string, EndPointModifierSeconds = 0) => ({
  ObjectEndDateProperty,
  EndPoint: 'End',
  EndPointModifierSeconds,
})
const says = (TriggerFunction: string, TriggerObjectName: string, TriggerTitle: string, TriggerMessage: string) => ({
  TriggerFunction,
  TriggerObjectName,
  TriggerTitle,
  TriggerMessage,
})
const notRegistered = { TriggerObjectPropertyCheck: 'IsNotRegisteredAndEventSeriesReady' }

const usual: Partial<Trigger>[] = [
  { ...says('Email', 'EventSeriesInvitee', 'You are invited', 'Register in Kestrova.'), ...from('InviteDate'), ...until('EndDate') },
  { ...says('Notification', 'EventSeriesRegistrant', 'Tomorrow', 'Your event begins tomorrow.'), ...from('StartDate', -oneDay) },
]

/**
 * With an invitation on June 1, 'Places left' runs from June 2 to June 8.
 */
const ofEachKind: Partial<Trigger>[] = [
  ...usual,
  {
    ...says('Task', 'EventSeriesInvitee', 'Places left', 'There is still a mat for you.'),
    ...notRegistered,
    ...from('InviteDate', oneDay),
    ...until('InviteDate', 7 * oneDay),
  },
  { ...says('TaskWithEmail', 'EventSeriesInvitee', '', ''), ...notRegistered, ...from('InviteDate', 14 * oneDay), Timespan: 'month' },
  { ...says('TaskWithNotification', 'EventSeriesRegistrant', '', ''), ...from('StartDate'), ...until('EndDate'), Timespan: 'week' },
  { ...says('TaskWithEmailWithNotification', 'EventSeriesRegistrant', '', ''), ...from('EndDate', oneDay) },
  {
    ...says('Notification', 'EventOccurrenceMemberWithEventSeriesRegistrant', 'Were you there?', 'Report your class with one tap.'),
    ...from('EndDate'),
    TriggerTemplate: 'TriggerAddActivityNotification',
  },
]

// The series is looked up when the callback runs, and without it there are no sample triggers.
addSampleTriggers(() => {
  const yoga = seriesByID('lunchtime-yoga')
  return yoga ? ofEachKind.map((trigger) => ({ ...trigger, ...ownerOf(yoga) })) : []
})

/** Every new series gets an invitation and a reminder. */
export function addUsualTriggers(series: StoredSeries) {
  // Spreading makes a new object for each series, so the owner is never written into the shared
  // `usual`.
  for (const trigger of usual) triggers.add(newTrigger({ ...trigger, ...ownerOf(series) }))
}

/** Its times are those of its reader's clock, and a trigger's times are moments of ours. */
export function communicationsOfSeries(series: StoredSeries, timeZone: string | undefined) {
  const { Name, InviteDate, EventOccurrences: times, registered } = series
  // Adds the seconds on the event's own clock first and converts the result from the reader's zone
  // after that.
  const hereAfter = (date: string, seconds = 0) => fromZone(dayjs(date).add(seconds, 'second').format('YYYY-MM-DD HH:mm:ss'), timeZone)
  // The latest end is picked by sorting, since a long early time can end after a later one.
  // Without times, both start and end are undefined.
  const ends = times.map(({ StartDate, Duration }) => hereAfter(StartDate, Duration))
  const invited = membersOf(series.EmployerID).filter((member) => member.IsActive && isInvited(series, member))
  return communicationsOf(ownerOf(series), {
    Name,
    dates: { InviteDate, StartDate: times[0] && hereAfter(times[0].StartDate), EndDate: ends.sort().at(-1) },
    // With 30 invited, 12 of them registered, an invitee trigger reaches 30 without a property
    // check and 18 with one. Whatever the check says, its presence alone leaves out the
    // registered. Other triggers count the registrants.
    reached: ({ TriggerObjectName, TriggerObjectPropertyCheck }) =>
      TriggerObjectName === 'EventSeriesInvitee'
        ? invited.filter(({ EmployeeID }) => !TriggerObjectPropertyCheck || !registered.has(EmployeeID)).length
        : registeredCount(series),
  })
}
