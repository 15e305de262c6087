/*
 * Checks how raw Apple and Samsung health data become the lists of an upload: which source a day
 * takes, which samples are joined, and what is left out. The inputs are small and made by hand, so
 * that each expected value can be worked out from them.
 */
import { expect, test } from 'vitest'
import { dayjs } from '#framework/dates'
import { appleLists, bestSource, joined } from './appleDays'
import { samsungLists, stepsPerDay } from './samsungDays'

// In the first case "a" has 10 + 20 = 30 minutes, or 1800 seconds, and beats the 25 of "b". In the
// second the zero of "a" is skipped, so "b" is seen first and wins the tie at 20.
test.each([
  [
    [
      ['a', 10],
      ['b', 25],
      ['a', 20],
    ],
    ['a', 1800],
  ],
  [
    [
      ['a', 0],
      ['b', 20],
      ['a', 20],
    ],
    ['b', 1200],
  ],
  [[['a', 0]], [undefined, undefined]],
] as const)('of the minutes %j the day takes %j', (minutes, best) => {
  const row = bestSource({
    startDate: '',
    exercise: minutes.map(([sourceBundleId, quantity]) => ({ startDate: '', sourceBundleId, quantity })),
  })
  expect([row?.sourceBundleId, row?.duration]).toEqual(best)
})

test('a ride in pieces and a night that two sources have recorded are one each', () => {
  const sample = (sourceBundleId: string, from: string, until: string, quantity?: number) => ({
    ...{ sourceBundleId, startDate: `2026-03-01T${from}:00.000Z`, endDate: `2026-03-01T${until}:00.000Z` },
    ...(quantity && { quantity }),
  })
  // The watch's three pieces make 9300, more than the app's 9000, so 9300 counts and not the sum
  // of both. The start comes from the watch and the end from the app.
  const ride = [
    sample('app', '08:01', '08:40', 9000),
    ...['08:00', '08:10', '08:20'].map((at) => sample('watch', at, `${at.slice(0, 4)}9`, 3100)),
  ]
  const spans = (samples: ReturnType<typeof sample>[]) =>
    joined(samples).map(({ startDate, endDate, quantity }) => [startDate.slice(11, 16), endDate?.slice(11, 16), quantity])
  expect(spans([sample('watch', '17:30', '18:00', 7000), ...ride])).toEqual([
    ['08:00', '08:40', 9300],
    ['17:30', '18:00', 7000],
  ])
  // The night ends at 07:30 with the longest sample, not at 07:10 with the last one to begin.
  expect(spans([sample('phone', '00:30', '07:30'), sample('watch', '00:45', '03:00'), sample('watch', '03:20', '07:10')])).toEqual([
    ['00:30', '07:30', undefined],
  ])
})

test('a day of Apple Health is one row or none, and workouts count for 120 whole days', () => {
  // Part days are cut off: 120 days and 22 hours count as 120 and stay, 121 days and 2 hours as
  // 121 and go. The two hours of margin keep a clock change from tipping either.
  const workouts = [120 * 24 + 22, 121 * 24 + 2].map((hours) => ({ startDate: dayjs().subtract(hours, 'hour').toISOString() }))
  const days = [
    { startDate: 'a', steps: 5 },
    { startDate: 'b', distance: 7 },
    { startDate: 'c', steps: 0 },
    { startDate: 'd', steps: 1, distance: 2 },
  ]
  const lists = appleLists({ workouts, days })!
  // Days with a distance come first, then those with steps alone; "c" has neither and drops out.
  expect(JSON.parse(lists.steps).map(Object.values)).toEqual([
    ['b', 0, 7, 0],
    ['d', 1, 2, 0],
    ['a', 5, 0, 0],
  ])
  expect(JSON.parse(lists.workouts)).toEqual([workouts[0]])
  expect(appleLists({ workouts: [workouts[1]!], days: [days[2]!] })).toBeUndefined()
})

// Each pair is a source type and its count, all on one day. Source -2 is kept over higher counts,
// and 0 over a higher 9. Between 8 and 9 the tie goes to the first, and both rows of one source
// stay.
test.each([
  [
    [
      [9, 9000],
      [0, 7000],
      [-2, 8000],
    ],
    [-2],
  ],
  [
    [
      [8, 5000],
      [9, 9000],
      [0, 7000],
    ],
    [0],
  ],
  [
    [
      [7, 5000],
      [8, 9000],
      [9, 9000],
    ],
    [8],
  ],
  [
    [
      [-2, 1],
      [-2, 2],
    ],
    [-2, -2],
  ],
])('of the steps %j Samsung Health sends the sources %j', (counts, sources) => {
  const kept = stepsPerDay(counts.map(([source_type, count]) => ({ day_time: 1, source_type: source_type!, count: count! })))
  expect(kept.map(({ source_type }) => source_type)).toEqual(sources)
})

test('what lies on the cutoff stays behind', () => {
  // The cutoff is exclusive for all three lists: 5 is dropped, 6 is kept. Once one list has
  // something, the empty ones are sent as "[]".
  expect(samsungLists([{ startTime: 5 }], [{ startTime: 5 }], [{ day_time: 5, source_type: 0, count: 1 }], 5)).toBeUndefined()
  expect(samsungLists([{ startTime: 6 }], [], [], 5)).toEqual({ workouts: '[]', sleep: '[{"startTime":6}]', steps: '[]' })
})
