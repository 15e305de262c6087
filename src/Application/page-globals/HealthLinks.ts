/*
 * Forwards calls made on two global objects to the services `HealthKit` and `SHealth`. Each
 * function looks its service up when it is called, so loading this module doesn't need the
 * services yet.
 */
import type { HealthKit, SHealth } from '#app/Services/DevicesSyncMobile/HealthStores'
import { service } from '#framework/modules'

/**
 * `IsErroredOut` and `Stop` aren't forwarded. Any other required member added to the service's
 * type must be added to the link too, or the type check fails.
 */
type HealthKitLink = Omit<HealthKit, 'IsErroredOut' | 'Stop'>
type SHealthLink = Omit<SHealth, 'IsErroredOut' | 'Stop'>

/** The health store's queries name their result handlers by a global path: this is where it ends. */
export const HealthKitLink: HealthKitLink = {
  Connect: (callback) => service('HealthKit').Connect(callback),
  Pull: (callback, promptForConnection, skipTimeChecks) => service('HealthKit').Pull(callback, promptForConnection, skipTimeChecks),
  WorkoutsComplete: (value) => service('HealthKit').WorkoutsComplete(value),
  CycleComplete: (start, end, value) => service('HealthKit').CycleComplete(start, end, value),
  ExerciseTimeComplete: (start, end, value) => service('HealthKit').ExerciseTimeComplete(start, end, value),
  WalkRunComplete: (start, end, value) => service('HealthKit').WalkRunComplete(start, end, value),
  SleepComplete: (start, end, value) => service('HealthKit').SleepComplete(start, end, value),
  StepsComplete: (start, end, value) => service('HealthKit').StepsComplete(start, end, value),
}

/**
 * Has no handlers for single queries, unlike the link above: its type asks for these two alone.
 */
export const SHealthLink: SHealthLink = {
  Connect: (callback) => service('SHealth').Connect(callback),
  Pull: (callback, promptForConnection, skipTimeChecks) => service('SHealth').Pull(callback, promptForConnection, skipTimeChecks),
}
