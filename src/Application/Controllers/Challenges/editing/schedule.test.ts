/*
 * Tests the date rules of the editor together with the template filters and launch checks of the
 * wizard. Dates are wall clock strings, mostly at midnight. The first test also sets a time zone,
 * which is put back after each test so that the others don't run in it.
 */
import { afterEach, expect, test, vi } from 'vitest'
import type { ChallengeTemplate, EditedChallenge } from '#contract/ChallengeEditing'
import { launchFaults } from '../wizard/launch'
import { durationFilterOptions, durationOf, passes } from '../wizard/templates'
import { EndDateGeneralChange, inUnits, StartDateGeneralChange } from './schedule'

const midnight = (day: string) => `${day} 00:00:00`
afterEach(() => void vi.unstubAllEnvs())

// The start moves from March 1 to March 8, so each date moves by 604,800 seconds. March 10 becomes
// March 17 across the clock change of March 14; seconds added in local time would end at 1:00
// instead of midnight.
test('periods moved across a clock change keep to midnight, and an emptied date moves nothing', () => {
  vi.stubEnv('TZ', 'America/Chicago')
  const ChallengePlans = [
    { StartDate: midnight('2027-03-01'), EndDate: midnight('2027-03-10') },
    { StartDate: midnight('2027-03-10'), EndDate: null },
  ]
  StartDateGeneralChange({ StartDateGeneral: midnight('2027-03-08'), ChallengePlans })
  StartDateGeneralChange({ StartDateGeneral: null, ChallengePlans })
  // The slice holds the same period object, so an end that was wrongly emptied would show in the
  // expectation below.
  EndDateGeneralChange({ EndDateGeneral: null, ChallengePlans: ChallengePlans.slice(0, 1) })
  expect(ChallengePlans).toEqual([
    { StartDate: midnight('2027-03-08'), EndDate: midnight('2027-03-17') },
    { StartDate: midnight('2027-03-17'), EndDate: null },
  ])
})

// Minus one means unlimited only where that is allowed; otherwise it is a plain count of minutes.
// Zero divides by 1440 and so counts as zero days, while 90 fits neither days nor hours whole and
// stays in minutes.
test.each([
  [-1, true, -1, 1],
  [-1, false, 1, -1],
  [0, true, 1440, 0],
  [90, true, 1, 90],
  [120, true, 60, 2],
])('%i minutes in their largest unit', (minutes, mayBeUnlimited, Choice, Value) =>
  expect(inUnits(minutes, mayBeUnlimited)).toEqual({ Choice, Value }),
)

test('templates pass by contained themes and by durations that include their bounds', () => {
  const until = (EndDate?: string) => {
    const dates = { StartDate: midnight('2027-01-01'), EndDate }
    return { ...dates, Challenge: dates, ChallengeTags: [{ Name: 'Walking' }] } as ChallengeTemplate
  }
  const passed = (template: ChallengeTemplate) =>
    durationFilterOptions
      .filter((option) => passes(template, { searchTerm: '', themes: ['walk'], durations: [option] }))
      .map(({ text }) => text)
  // January 1 to January 8 is exactly seven days and passes both filters; one second more leaves
  // only the second, and a template without an end passes none.
  expect([midnight('2027-01-08'), '2027-01-08 00:00:01', undefined].map(until).map(passed)).toEqual([
    ['Less than one week', '1-3 weeks'],
    ['1-3 weeks'],
    [],
  ])
  expect([midnight('2027-01-15'), midnight('2027-01-31')].map(until).map(durationOf)).toEqual(['14 days', 'One month'])
})

test('a launch names each wrong period, and only then a missing date', () => {
  // Only the first 22 characters are compared, so the rest of each message can change freely.
  const faults = (...ChallengePlans: object[]) => launchFaults({ ChallengePlans } as EditedChallenge).map((fault) => fault.slice(0, 22))
  // The far years keep one period ahead of today and the other behind it, whenever the test runs.
  const reversed = { StartDate: midnight('2999-02-01'), EndDate: midnight('2999-01-01') }
  const past = { StartDate: midnight('2001-01-01'), EndDate: midnight('2001-02-01') }
  expect(faults(reversed, past)).toEqual(['Your end date must be ', 'You cannot create a ch'])
  // A past start without an end is no wrong period, so the check gets as far as the missing date.
  expect(faults({ ...past, EndDate: null })).toEqual(['You must specify an In'])
})
