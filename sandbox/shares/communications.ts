import dayjs from 'dayjs'
import { isActionable, type ListedTrigger, type Trigger } from '#contract/Triggers'
import { newTrigger, triggers, triggersOf, type TriggerOwner } from '../data/triggers'
import { moment } from '../tools/dates'
import { escapeHtml } from '../tools/escapeHtml'
import { sendMail } from './mails'

/** A record's dates, by the names that its triggers call them. */
export type RecordDates = Record<string, string | null | undefined>

export interface Subject {
  Name: string
  dates: RecordDates
  /** How many people a trigger has reached, once it has begun. */
  reached(trigger: Trigger): number
}

/**
 * A trigger's window in Unix seconds; a side whose date the record lacks is null. A calendar day has a "Start" and an "End",
 * a moment is both. "Percent" is so much of the way from the trigger's first date to its second.
 */
export function triggerTimes(trigger: Trigger, dates: RecordDates) {
  const secondsOf = (property: string, atEnd: boolean) => {
    const text = Object.hasOwn(dates, property) && dates[property]
    if (!text) return null
    return (atEnd && !text.includes(':') ? dayjs(text).endOf('day') : dayjs(text)).unix()
  }
  const pointOf = (side: 'Start' | 'End') => {
    const point = trigger[`${side}Point`]
    if (point !== 'Percent') return secondsOf(trigger[`Object${side}DateProperty`], point === 'End')
    const [from, to] = [secondsOf(trigger.ObjectStartDateProperty, false), secondsOf(trigger.ObjectEndDateProperty, true)]
    return from && to && Math.round(from + ((to - from) * (Number(trigger[`${side}PointValue`]) || 0)) / 100)
  }
  const timeOf = (side: 'Start' | 'End') => {
    const point = pointOf(side)
    return point && point + (trigger[`${side}PointModifierSeconds`] ?? 0)
  }
  return { StartPointTimestamp: timeOf('Start'), EndPointTimestamp: timeOf('End') }
}

/** A mail's text is markup, as staff have written it. */
function mailOf({ TriggerTitle, TriggerMessage }: Trigger, name: string) {
  const text = TriggerMessage || `There is news about ${escapeHtml(name)}. Open Kestrova to read it.`
  return {
    EmailFrom: 'Kestrova <hello@kestrova.test>',
    EmailSubject: TriggerTitle ? `${TriggerTitle}: ${name}` : name,
    EmailHTML: `<body style="font: 16px/1.5 sans-serif; color: #1d2a20"><h2>${escapeHtml(name)}</h2><div>${text}</div></body>`,
  }
}

/** What a list of communications answers. A trigger that is deleted, or has no start, is not scheduled. Nothing is sent. */
export function communicationsOf(owner: TriggerOwner, { Name, dates, reached }: Subject) {
  return triggersOf(owner).flatMap((trigger): ListedTrigger[] => {
    const { StartPointTimestamp, EndPointTimestamp } = triggerTimes(trigger, dates)
    if (trigger.IsDeleted || StartPointTimestamp === null) return []
    return [
      {
        ...trigger,
        StartPointTimestamp,
        EndPointTimestamp,
        TriggerFires: StartPointTimestamp <= dayjs(moment(0)).unix() ? reached(trigger) : 0,
        ...(trigger.Timespan && { Schedule: `Every ${trigger.Timespan}` }),
        ...(isActionable(trigger) && { TriggerActions: ['Yes, I did', 'Not today'] }),
        ...(['Email', 'Task'].includes(trigger.TriggerFunction) && mailOf(trigger, Name)),
      },
    ]
  })
}

/** For a duplicate, which has sent nothing yet. */
export function copyTriggers(from: TriggerOwner, to: TriggerOwner) {
  for (const trigger of triggersOf(from).filter(({ IsDeleted }) => !IsDeleted))
    triggers.add(newTrigger({ ...trigger, ...to, IsCompleted: false, DateAdded: moment(0), DateModified: moment(0) }))
}

export const removeTriggers = (owner: TriggerOwner) => triggersOf(owner).forEach((trigger) => triggers.remove(trigger))

/** Whoever has asked for a run is told of its end; the members get nothing from the sandbox. */
export const reportTriggerRun = (to: string, name: string) =>
  sendMail({ to, subject: 'Your trigger run is done', text: `The triggers of ${name} have run.` })
