/*
 * Checks the sentences about a trigger's schedule and progress at fixed moments, by passing in the
 * present time instead of reading the clock.
 */
import { expect, test } from 'vitest'
import type { ListedTrigger } from '#contract/Triggers'
import { dayjs } from '#framework/dates'
import { progressOf, scheduleOf } from './wording'

/**
 * Takes days of one digit only, because the zero before it is fixed.
 */
const march = (day: number) => dayjs(`2026-03-0${day} 09:00:00`).unix()
/**
 * The start is text and the end a number or null, so both forms pass through the conversion.
 */
const trigger = (EndPointTimestamp: number | null, Timespan: string) =>
  ({ StartPointTimestamp: String(march(5)), EndPointTimestamp, Timespan, Schedule: 'Every day', TriggerFires: 4 }) as ListedTrigger

// The same end on March 7 reads differently on the 4th, 5th and 8th. Without an end, the period
// alone decides whether sending goes on.
test.each([
  [4, march(7), '', "We'll start sending these on Mar 5, 2026 9:00 AM."],
  [5, march(7), '', "4 have been sent. We'll keep sending to any additional/new people up until Mar 7, 2026 9:00 AM."],
  [8, march(7), 'day', '4 have been sent. No more will be sent out.'],
  [6, null, '', '4 have been sent. No more will be sent out.'],
  [6, null, 'day', "4 have been sent. We'll keep sending to any additional/new people."],
])('on March %i, with the end %s and the period "%s": %s', (today, end, period, text) => {
  expect(progressOf(trigger(end, period), march(today)).text).toBe(text)
})

test('only what repeats tells its end', () => {
  expect([trigger(march(7), ''), trigger(march(7), 'day'), trigger(null, 'day')].map(scheduleOf)).toEqual([
    'Mar 5, 2026 9:00 AM',
    'Every day from Mar 5, 2026 9:00 AM to Mar 7, 2026 9:00 AM',
    'Every day from Mar 5, 2026 9:00 AM',
  ])
})
