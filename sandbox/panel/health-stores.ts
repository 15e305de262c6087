/*
 * Two simulated health stores answer from the same sample days, each in its own plugin's shape.
 * `spans` turns days into timed activities, and a reader per query shapes them as Apple samples or
 * Samsung entries. The data queries pass through `answer`, which delays, fails or empties them
 * according to `answers.health`, read anew at each call. On the Samsung side
 * `connectHealthDataStore` has to come before `isPermissionAcquired`, and a granted permission is
 * kept in the shared answers.
 */
import { appleTypes, type HealthQuery, type HealthSample, type SamsungStepEntry } from '#contract/HealthData'
import type { SimulatedPlugin } from '#contract/plugins'
import type { SimulatedAnswers } from '#contract/simulator'
import { sampleDays, type SampleDay } from '../data/healthSamples'
import { memory } from './simulator'

const minute = 60_000
/** In UTC; in America that is about midnight, noon and the evening. */
const hours = { sleep: 6.25, run: 18, ride: 23 }
/**
 * Multiplied by the minutes of an activity: a run of 30 minutes covers 5100 meters. Sleep has 0,
 * so that one formula serves all three kinds.
 */
const metersPerMinute = { sleep: 0, run: 170, ride: 330 }

/** The nights, runs or rides of these days that are over. */
const spans = (days: SampleDay[], kind: keyof typeof hours) =>
  days
    .filter((day) => day[kind])
    .map((day) => {
      // The fraction of an hour survives because the sum is in milliseconds: 6.25 puts a night's
      // start 6 hours and 15 minutes after `day.date`.
      const startTime = day.date + hours[kind] * 60 * minute
      return { startTime, endTime: startTime + day[kind] * minute, distance: day[kind] * metersPerMinute[kind] }
    })
    .filter(({ endTime }) => endTime <= Date.now())

/**
 * Cuts a sample into `count` adjoining ones of equal length and shares its quantity out evenly, so
 * the pieces add up to the whole. The sample needs an `endDate`; without one the dates are invalid
 * and `toISOString` throws.
 */
function inPieces({ startDate, endDate, quantity, ...source }: HealthSample, count: number): HealthSample[] {
  const start = Date.parse(startDate)
  const length = (Date.parse(endDate!) - start) / count
  // Piece `count` is the end of the whole sample, so each piece ends exactly where the next one
  // starts.
  const at = (piece: number) => new Date(start + piece * length).toISOString()
  return Array.from({ length: count }, (_, piece) => ({
    ...{ startDate: at(piece), endDate: at(piece + 1), ...source },
    ...(quantity && { quantity: quantity / count }),
  }))
}

/** Answers a query in the store's mood, and never in the order of asking. */
async function answer<Value>({ health }: SimulatedAnswers, read: (days: SampleDay[]) => Value, failure: unknown) {
  // A silent store never calls `resolve`, so its caller waits forever. A late one takes 1 to 5
  // seconds, the others less than 60 ms. The random delay lets queries asked together finish in
  // any order.
  await new Promise(
    (resolve) => health !== 'silent' && setTimeout(resolve, health === 'late' ? 1000 + Math.random() * 4000 : Math.random() * 60),
  )
  // Thrown after the delay, and as it is given: a plain string for Apple, an object with a message
  // for Samsung.
  if (health === 'failing') throw failure
  // An empty store still runs the reader, over no days, so the answer keeps its shape: a sum is 0
  // and a list is empty.
  return read(health === 'empty' ? [] : sampleDays())
}

export function appleHealth(answers: SimulatedAnswers): SimulatedPlugin {
  const watch = { sourceName: 'Watch', sourceBundleId: 'test.watch' }
  const phone = { sourceName: 'Phone', sourceBundleId: 'test.phone' }
  // What `more` returns is spread last, so it can add a quantity or, by passing `phone`, replace
  // the watch as the source.
  const samples = (days: SampleDay[], kind: keyof typeof hours, more: (distance: number, minutes: number) => Partial<HealthSample>) =>
    spans(days, kind).map(({ startTime, endTime, distance }) => ({
      startDate: new Date(startTime).toISOString(),
      endDate: new Date(endTime).toISOString(),
      ...watch,
      ...more(distance, (endTime - startTime) / minute),
    }))
  // Readers for `querySamples`, which can serve just the sample types that have an entry here.
  const byType: Record<string, (days: SampleDay[]) => HealthSample[]> = {
    // A night stands there as "in bed" and as "asleep", and a ride in pieces.
    [appleTypes.sleep]: (days) => samples(days, 'sleep', () => ({})).flatMap((night) => [{ ...night, ...phone }, ...inPieces(night, 3)]),
    // A ride of 60 minutes covers 19,800 meters and becomes twelve samples of 5 minutes and 1650
    // meters.
    [appleTypes.cycle]: (days) => samples(days, 'ride', (quantity) => ({ quantity })).flatMap((ride) => inPieces(ride, 12)),
    // The same run comes from both devices: 30 minutes appear as 25 from the phone and 30 from the
    // watch. Whoever adds them up without regard to the source counts the run twice.
    [appleTypes.exerciseTime]: (days) => [
      ...samples(days, 'run', (_, minutes) => ({ ...phone, quantity: minutes - 5 })),
      ...samples(days, 'run', (_, quantity) => ({ quantity })),
    ],
  }
  const ask = <Value>(read: (days: SampleDay[]) => Value) => answer(answers, read, 'Protected health data is inaccessible')
  // Both ends are included, and what counts is the day's `start`, not the times of its samples: a
  // run after `endDate` is still found if its day began in time.
  const within = (days: SampleDay[], { startDate, endDate }: HealthQuery) =>
    days.filter(({ start }) => start >= Date.parse(startDate) && start <= Date.parse(endDate))

  return {
    available: async () => answers.health !== 'missing',
    requestAuthorization: async () => (answers.health === 'refused' ? Promise.reject('Not authorized') : undefined),
    querySamples: (query: HealthQuery) => ask((days) => byType[query.sampleType]!(within(days, query))),
    querySum: (query: HealthQuery) =>
      ask((days) => within(days, query).reduce((sum, day) => sum + (query.sampleType === appleTypes.steps ? day.steps : day.meters), 0)),
    // Takes no range, so it gives the finished runs of all sample days.
    queryWorkouts: () => ask((days) => samples(days, 'run', (distance) => ({ activityType: 'running', distance }))),
  }
}

export function samsungHealth(answers: SimulatedAnswers): SimulatedPlugin {
  let isConnected = false
  // A refusal chosen in the panel outweighs a permission that was granted earlier.
  const isAllowed = () => !!answers.healthAllowed && answers.health !== 'refused'
  const entries = (read: (days: SampleDay[]) => object[]) => async () => {
    // Checked before `answer`, so a missing permission is reported at once, even by a late or
    // silent store.
    if (!isAllowed()) throw { message: 'Permission [READ] is not granted' }
    const items = await answer(answers, read, { message: 'The data store is busy' })
    return { item_count: items.length, items }
  }

  return {
    initializeHealthDataService: async () => undefined,
    async connectHealthDataStore() {
      isConnected = answers.health !== 'missing'
      return isConnected ? 'Connected' : Promise.reject(6)
    },
    async isPermissionAcquired() {
      if (!isConnected) throw 'Health data service is not connected'
      return { hasSleepReadPermission: true, hasExerciseReadPermission: isAllowed(), hasStepDailyTrendReadPermission: isAllowed() }
    },
    async requestPermissions() {
      // Resolves after a refusal too; the caller learns the outcome from `isPermissionAcquired`.
      answers.healthAllowed = answers.health !== 'refused'
      memory.write(answers)
    },
    getCurrentSleepEntry: entries((days) => spans(days, 'sleep')),
    getCurrentExerciseEntry: entries((days) => [
      ...spans(days, 'run').map((run) => ({ ...run, exerciseType: 'Running' })),
      ...spans(days, 'ride').map((ride) => ({ ...ride, exerciseType: 'Cycling' })),
    ]),
    getCurrentStepDailyTrendEntry: entries((days) => days.filter(({ steps }) => steps).flatMap(stepEntries)),
  }
}

/** A watch counts beside the phone, and not every day has a total. */
function stepEntries({ start: day_time, steps }: SampleDay): SamsungStepEntry[] {
  const ofWatch = { day_time, source_type: 10_001, count: steps + 300 }
  // With 6000 steps the counts are 6300, 5100 and 6000. With 6001, an odd number, they are 6301
  // and 6001, and the entry with `source_type` -2 is left out.
  if (steps % 2) return [ofWatch, { day_time, source_type: 0, count: steps }]
  return [ofWatch, { day_time, source_type: 0, count: steps - 900 }, { day_time, source_type: -2, count: steps }]
}
