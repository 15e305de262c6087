import type { HealthQuery, HealthSample } from '#contract/HealthData'
import { askPlugin } from './plugins'

/** The iPhone's health store. */
export const appleHealth = {
  isAvailable: () => askPlugin<boolean>('HealthKit', 'available'),
  /** The store never tells what the member allowed: what is withheld reads as empty. */
  authorize: (readTypes: string[]) => askPlugin('HealthKit', 'requestAuthorization', { readTypes, writeTypes: [] }),
  samples: (query: HealthQuery) => askPlugin<HealthSample[] | undefined>('HealthKit', 'querySamples', query),
  sum: (query: HealthQuery) => askPlugin<number | undefined>('HealthKit', 'querySum', query),
  workouts: () => askPlugin<HealthSample[] | undefined>('HealthKit', 'queryWorkouts'),
}
