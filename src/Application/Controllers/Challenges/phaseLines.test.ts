/*
 * Checks the line that a completed goal or requirement gets in a list, with a fixed time passed in
 * as now.
 */
import { afterAll, expect, test, vi } from 'vitest'
import type { Challenge } from '#contract/Challenges'
import { phaseLines } from './phaseLines'

// This zone has a clock change on March 10, 2024, which the one-day case relies on.
vi.stubEnv('TZ', 'America/New_York')
afterAll(() => void vi.unstubAllEnvs())

/**
 * Noon on June 1 lies within the 1,440 minutes after an end at midnight that day, so those results
 * are still awaited unless the conversion is achieved.
 */
const now = '2024-06-01 12:00:00'

// When start and end share a time of day, the day before the end is the last one named; a start at
// 8:00 with an end at midnight names the end's own day.
test.each([
  ['2024-01-05 00:00:00', '2024-02-04 00:00:00', {}, 'Jan 5, 2024 to Feb 3, 2024'],
  ['2024-01-05 08:00:00', '2024-02-04 00:00:00', {}, 'Jan 5, 2024 to Feb 4, 2024'],
  // March 10 has 23 hours.
  ['2024-03-10 00:00:00', '2024-03-11 00:00:00', {}, 'Mar 10, 2024 for one day'],
  ['2024-03-01 00:00:00', '2024-03-11 00:00:00', {}, 'Mar 1, 2024 to Mar 10, 2024'],
  ['2024-05-01 00:00:00', '2024-06-01 00:00:00', { AfterChallengeSyncMinutes: 1440 }, 'Waiting for final results'],
  [
    '2024-05-01 00:00:00',
    '2024-06-01 00:00:00',
    { AfterChallengeSyncMinutes: 1440, ConversionAchieved: true },
    'May 1, 2024 to May 31, 2024',
  ],
  ['2024-01-05 00:00:00', null, {}, 'Waiting for final results'],
  ['2024-01-05 00:00:00', null, { ConversionAchieved: true }, 'started Jan 5, 2024'],
])('completed, from %s to %s, %o: %s', (StartDate, EndDate, more, line) => {
  expect(phaseLines.completed({ StartDate, EndDate, ...more } as Challenge, now)).toBe(line)
})
