/*
 * Reads health data through one interface with two implementations: in the native shell the module
 * loaded with the first call, elsewhere `askPlugin`, to which each method hands its query
 * unchanged.
 */
import type { HealthQuery, HealthSample } from '#contract/HealthData'
import { facility } from './facility'
import { askPlugin } from './plugins'

/** The iPhone's health store. */
export interface AppleHealth {
  isAvailable(): Promise<boolean>
  /** The store never tells what the member allowed: what is withheld reads as empty. */
  authorize(readTypes: string[]): Promise<void>
  samples(query: HealthQuery): Promise<HealthSample[] | undefined>
  sum(query: HealthQuery): Promise<number | undefined>
  workouts(): Promise<HealthSample[] | undefined>
}

const simulated: AppleHealth = {
  isAvailable: () => askPlugin('HealthKit', 'available'),
  // The empty `writeTypes` asks for reading alone.
  authorize: (readTypes) => askPlugin('HealthKit', 'requestAuthorization', { readTypes, writeTypes: [] }),
  samples: (query) => askPlugin('HealthKit', 'querySamples', query),
  sum: (query) => askPlugin('HealthKit', 'querySum', query),
  workouts: () => askPlugin('HealthKit', 'queryWorkouts'),
}

/**
 * In the shell, `facility` offers just the methods named in `simulated`, so a new one must be
 * added there too.
 */
export const appleHealth = facility(simulated, () => import('./native/apple-health'))
