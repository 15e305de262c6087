/*
 * Puts all queries of one pass to Apple Health and gathers the answers into a single record. Each
 * query waits in a map under its series and the start of its window. Its answer comes from the
 * query's own promise or from outside through `take`, and whichever is first settles it.
 */
import { appleTypes, type HealthSample } from '#contract/HealthData'
import { serverDate, startOfDay, type Dayjs } from '#framework/dates'
import { appleHealth } from '#platform/apple-health'
import type { AppleAnswers } from './appleDays'
import type { Handler } from './HealthStores'
import { Days } from './uploader'

export type Series = Handler | 'WorkoutsComplete'

/** Asks Apple Health all that one pass needs, at once. `answers` completes when the last query has answered, and fails with the first that fails. */
export function askAppleHealth() {
  const waiting = new Map<string, (value: unknown) => void>()

  /** An answer counts once, and only for a query of this pass. `start` is its window's, as local text. */
  const take = (series: Series, start: string, value: unknown) => waiting.get(`${series} ${start}`)?.(value)

  function expect<Value>(series: Series, start: string, query: Promise<Value>) {
    return new Promise<Value>((resolve, reject) => {
      // Must be in the map before an answer comes, since `take` finds the promise only there.
      // Entries stay after use: a second answer calls `resolve` again, which a settled promise
      // ignores.
      waiting.set(`${series} ${start}`, resolve as (value: unknown) => void)
      query.then((value) => take(series, start, value), reject)
    })
  }

  const over = (first: Dayjs, last: Dayjs, sampleType: string, unit: string) => ({
    startDate: first.toISOString(),
    endDate: last.endOf('day').toISOString(),
    sampleType,
    unit,
  })

  async function askDay(day: Dayjs) {
    const start = serverDate(day)
    const [exercise, steps, distance] = await Promise.all([
      expect('ExerciseTimeComplete', start, appleHealth.samples(over(day, day, appleTypes.exerciseTime, 'min'))),
      expect('StepsComplete', start, appleHealth.sum(over(day, day, appleTypes.steps, 'count'))),
      expect('WalkRunComplete', start, appleHealth.sum(over(day, day, appleTypes.walkRun, 'm'))),
    ])
    return { startDate: day.toISOString(), exercise, steps, distance }
  }

  async function askAll(): Promise<AppleAnswers> {
    const today = startOfDay()
    // Today comes first and the oldest day last, with one more day than `Days`: 120 gives 121
    // days, so 363 queries by day and three for the whole pass.
    const window = Array.from({ length: Days + 1 }, (_, daysAgo) => startOfDay(today.subtract(daysAgo, 'day')))
    const first = window.at(-1)!
    const samples = (series: Series, type: string): Promise<HealthSample[] | undefined> =>
      expect(series, serverDate(first), appleHealth.samples(over(first, today, type, 'm')))
    const [workouts, cycle, sleep, days] = await Promise.all([
      expect('WorkoutsComplete', '', appleHealth.workouts()),
      samples('CycleComplete', appleTypes.cycle),
      samples('SleepComplete', appleTypes.sleep),
      Promise.all(window.map(askDay)),
    ])
    return { workouts, cycle, sleep, days }
  }

  return { take, answers: askAll() }
}
