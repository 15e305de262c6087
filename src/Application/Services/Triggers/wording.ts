/*
 * Puts a trigger's timestamps and settings into words: its schedule and progress as sentences, and
 * its definition in a compact notation for staff.
 */
import type { ListedTrigger } from '#contract/Triggers'
import { dayjs } from '#framework/dates'

/**
 * Timestamps are in seconds and may come as text, hence the conversion.
 */
export const sendingTime = (seconds: number | string) => dayjs.unix(Number(seconds)).format('MMM D, YYYY h:mm A')

/** Nothing for a window that has no end. */
export const endOf = ({ EndPointTimestamp }: ListedTrigger) => Number(EndPointTimestamp) || undefined

export function scheduleOf(trigger: ListedTrigger) {
  const [start, end] = [sendingTime(trigger.StartPointTimestamp), endOf(trigger)]
  // A trigger without a Timespan tells its start alone, even if it has an end.
  return trigger.Timespan ? `${trigger.Schedule ?? ''} from ${start}${end ? ` to ${sendingTime(end)}` : ''}` : start
}

/** How far the sending has come. */
export function progressOf(trigger: ListedTrigger, now = dayjs().unix()) {
  const { StartPointTimestamp: start, TriggerFires, Timespan } = trigger
  // The starting second itself no longer counts as waiting.
  if (now < Number(start)) return { phase: 'waiting', text: `We'll start sending these on ${sendingTime(start)}.` } as const
  const end = endOf(trigger)
  const sent = `${TriggerFires} have been sent.`
  // With an end, sending is over from that very second on. Without one, a trigger with no Timespan
  // is done as soon as it has started, and one with a Timespan goes on.
  if (end ? now >= end : !Timespan) return { phase: 'done', text: `${sent} No more will be sent out.` } as const
  const until = end ? ` up until ${sendingTime(end)}` : ''
  return { phase: 'sending', text: `${sent} We'll keep sending to any additional/new people${until}.` } as const
}

/** For staff: how the start or the end of the window is defined. */
export function definitionOf(trigger: ListedTrigger, side: 'Start' | 'End') {
  // Missing values become empty text, so the notation keeps its shape with gaps.
  const text = (field: keyof ListedTrigger) => String(trigger[field] ?? '')
  const people = `${text('TriggerObjectName')}s[${text('TriggerObjectPropertyCheck')}]`
  // The side completes the field names: 'Start' reads ObjectStartDateProperty, StartPointValue and
  // StartPoint. A value of 3 and a point of 'Day' would give '[3Day]' after the property.
  const point = `${text(`Object${side}DateProperty`)}[${text(`${side}PointValue`)}${text(`${side}Point`)}]`
  return `${text('ObjectName')}(${text('ObjectID')})->${people}->${point} + ${text(`${side}PointModifierSeconds`)}`
}
