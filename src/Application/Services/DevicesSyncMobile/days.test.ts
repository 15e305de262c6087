import { expect, test } from 'vitest'
import { dayjs } from '#framework/dates'
import { appleLists, bestSource } from './appleDays'
import { samsungLists, stepsPerDay } from './samsungDays'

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

test('a day of Apple Health is one row or none, and workouts count for 120 whole days', () => {
  const workouts = [120 * 24 + 22, 121 * 24 + 2].map((hours) => ({ startDate: dayjs().subtract(hours, 'hour').toISOString() }))
  const days = [
    { startDate: 'a', steps: 5 },
    { startDate: 'b', distance: 7 },
    { startDate: 'c', steps: 0 },
    { startDate: 'd', steps: 1, distance: 2 },
  ]
  const lists = appleLists({ workouts, days })!
  expect(JSON.parse(lists.steps).map(Object.values)).toEqual([
    ['b', 0, 7, 0],
    ['d', 1, 2, 0],
    ['a', 5, 0, 0],
  ])
  expect(JSON.parse(lists.workouts)).toEqual([workouts[0]])
  expect(appleLists({ workouts: [workouts[1]!], days: [days[2]!] })).toBeUndefined()
})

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
  expect(samsungLists([{ startTime: 5 }], [{ startTime: 5 }], [{ day_time: 5, source_type: 0, count: 1 }], 5)).toBeUndefined()
  expect(samsungLists([{ startTime: 6 }], [], [], 5)).toEqual({ workouts: '[]', sleep: '[{"startTime":6}]', steps: '[]' })
})
