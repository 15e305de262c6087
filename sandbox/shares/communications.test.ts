/*
 * Checks the window that `triggerTimes` works out, with each row changing a few fields of one
 * usual trigger.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import type { Trigger } from '#contract/Triggers'
import { newTrigger } from '../data/triggers'
import { triggerTimes } from './communications'

/**
 * `InviteDate` has a time and so is a moment, which "End" leaves at 09:30; the others are whole
 * days.
 */
const dates = { InviteDate: '2026-01-01 09:30:00', StartDate: '2026-01-10', EndDate: '2026-01-19', JoinByDate: null }
const usual = { ObjectStartDateProperty: 'StartDate', StartPoint: 'Start', ObjectEndDateProperty: 'EndDate', EndPoint: 'End' }

// 20 percent of the way from the 10th 00:00 to the 19th 23:59:59 rounds to the 12th 00:00.
// 'constructor' shows that an inherited property is no date.
test.each<[Partial<Trigger>, string | null, string | null]>([
  [{}, '10 00:00', '19 23:59'],
  [{ StartPointModifierSeconds: -3600, EndPoint: 'Start', EndPointModifierSeconds: 60 }, '09 23:00', '19 00:01'],
  [{ ObjectStartDateProperty: 'InviteDate', StartPoint: 'End', ObjectEndDateProperty: 'JoinByDate' }, '01 09:30', null],
  [{ StartPoint: 'Percent', StartPointValue: '20' }, '12 00:00', '19 23:59'],
  [{ ObjectStartDateProperty: 'constructor', ObjectEndDateProperty: '' }, null, null],
])('the window of %j', (given, ...expected) => {
  const times = triggerTimes(newTrigger({ ObjectName: 'Challenge', ObjectID: 1, ...usual, ...given }), dates)
  expect(Object.values(times).map((time) => time && dayjs.unix(time).format('DD HH:mm'))).toEqual(expected)
})
