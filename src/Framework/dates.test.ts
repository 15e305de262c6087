/*
 * Checks how server texts become dates and where a duration's wording moves on to the next unit.
 */
import { expect, test } from 'vitest'
import { dateOf, formatDate, readDate, serverDate, startOfDay } from './dates'

test("a server's date is that calendar day, whatever the zone", () => {
  // Number arguments make a local date with months counted from 0, so 2 is March and the match
  // holds in any zone.
  expect(readDate('2026-03-01')?.toDate()).toEqual(new Date(2026, 2, 1))
  expect(readDate('2026-03-01 23:59:58')?.toDate()).toEqual(new Date(2026, 2, 1, 23, 59, 58))
  expect(formatDate('2026-03-01', 'MMMM Do')).toBe('March 1st')
  expect(serverDate(startOfDay('2026-03-01 17:30:00'))).toBe('2026-03-01 00:00:00')
  expect([readDate(null), readDate(''), readDate('soon'), formatDate(undefined)]).toEqual([null, null, null, ''])
})

// Neighbouring rows straddle a limit: 58 seconds is still within 58, while 59 exceeds it and
// rounds to one minute.
test.each([
  [58, 'seconds', 'a few seconds'],
  [59, 'seconds', 'a minute'],
  [58, 'minutes', '58 minutes'],
  [59, 'minutes', 'an hour'],
  [22, 'hours', '22 hours'],
  [23, 'hours', 'a day'],
  [27, 'days', '27 days'],
  [28, 'days', 'a month'],
  [11, 'months', '11 months'],
  [12, 'months', 'a year'],
  [24, 'months', '2 years'],
] as const)('%i %s read as "%s"', (input, unit, text) => {
  expect(dateOf.duration(input, unit).humanize()).toBe(text)
})
