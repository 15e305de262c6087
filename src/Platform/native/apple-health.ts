import type { HealthQuery, HealthSample } from '#contract/HealthData'
import type { AppleHealth } from '../apple-health'
import type { Failure, Success } from '../plugins'

type Operation = 'requestAuthorization' | 'querySampleType' | 'sumQuantityType' | 'findWorkouts'
type Plugin = Record<Operation, (options: object, success: Success<never>, fail: Failure) => void> & {
  available(success: Success<boolean>, fail: Failure): void
}

const plugin = () => (window as unknown as { plugins: { healthkit: Plugin } }).plugins.healthkit

const ask = <Answer>(operation: Operation, options: object) =>
  new Promise<Answer>((resolve, reject) => plugin()[operation](options, resolve, reject))

/** The plugin rounds to seconds, so a day ends at the next midnight, which the store leaves out. */
const withDates = (query: HealthQuery) => ({ ...query, startDate: new Date(query.startDate), endDate: new Date(query.endDate) })

/** Without it the plugin gives the newest 1,000 samples. */
const noLimit = 0

const appleHealth: AppleHealth = {
  isAvailable: () => new Promise((resolve, reject) => plugin().available(resolve, reject)),
  authorize: (readTypes) => ask('requestAuthorization', { readTypes, writeTypes: [] }),
  samples: (query) => ask('querySampleType', { ...withDates(query), limit: noLimit, ascending: true }),
  sum: (query) => ask('sumQuantityType', withDates(query)),
  async workouts() {
    const workouts = await ask<HealthSample[]>('findWorkouts', { includeDistance: true })
    // The meters come as text.
    return workouts.map((workout) => ({ ...workout, distance: Number(workout.distance) }))
  },
}
export default appleHealth
