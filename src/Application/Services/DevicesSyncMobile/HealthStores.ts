import type { Individual } from '#contract/Menu'
import { utility } from '#app/Utility'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { hasPlugin } from '#platform/plugins'
import { settings } from '#settings'

export type PullCallback = (success: boolean, updated?: boolean) => void
export type ConnectCallback = (success: boolean) => void
export type Handler = 'CycleComplete' | 'ExerciseTimeComplete' | 'WalkRunComplete' | 'SleepComplete' | 'StepsComplete'

/** False at once where this phone or this viewing may not; else it completes when the attempt is over, also one that never calls back. */
type Attempt = false | Promise<void>

interface HealthStore {
  Connect(callback: ConnectCallback): Attempt
  /** Notes that the member has disconnected, and ends what is under way. Completes when no connection is on its way to the server. */
  Stop(): Promise<void>
  IsErroredOut(): boolean
}

/** Uploads from Apple Health. The handlers take the store's answers to the queries of a pass. */
export interface HealthKit extends HealthStore, Record<Handler, (start: string, end: string, value: unknown) => void> {
  Pull(callback: PullCallback, promptForConnection?: boolean, skipTimeChecks?: boolean, inBackground?: boolean): Attempt
  WorkoutsComplete(value: unknown): void
}

/** Uploads from Samsung Health. A `firstTime` pass only settles the permissions, and answers whether all are held. */
export interface SHealth extends HealthStore {
  Pull(
    callback: PullCallback,
    promptForConnection?: boolean,
    skipTimeChecks?: boolean,
    firstTime?: boolean,
    inBackground?: boolean,
  ): Attempt
}

declare module '#framework/modules' {
  interface Services {
    HealthKit: HealthKit
    SHealth: SHealth
  }
}

export const alertOnFailure = (store: string) => (success: boolean) => {
  const advice = `We recommend disconnecting from ${store}, and reconnecting it again. Please let us know if this problem persists.`
  if (!success) service('UI').ShowAlert(`There was an error syncing ${store}. ${advice}`)
}

export const member = (): Partial<Individual> => root.RootData?.Individual ?? {}

/** The phone's data are its owner's: they go to the person signed in, or to the member account that one of our staff has of their own. */
function isOwnRecord() {
  const { EmployeeID, FirstName, LastName, EmployerID } = member()
  const real = root.RootData?.RealIndividual
  return (
    !!real &&
    (EmployeeID === real.EmployeeID ||
      (FirstName === real.FirstName && LastName === real.LastName && EmployerID === settings.staffEmployerID))
  )
}

/** A store's code is loaded for those who use it. Whether they may is asked again once it is there. */
function lazily<Sync>(load: () => Promise<() => Sync>, mayRun: () => boolean) {
  const store = {
    sync: undefined as Sync | undefined,
    run: (work: (sync: Sync) => Promise<void>): Attempt =>
      mayRun() &&
      load()
        .then((create) => (mayRun() ? work((store.sync ??= create())) : undefined))
        .catch(utility.Error),
  }
  return store
}

export function createHealthKit(): HealthKit {
  const store = lazily(
    async () => (await import('./appleSync')).createAppleSync,
    () => !utility.IsAndroid() && hasPlugin('HealthKit') && isOwnRecord(),
  )
  const handler = (name: Handler) => (start: string, _end: string, value: unknown) => store.sync?.take(name, start, value)
  return {
    Connect: (callback) => !!member().CanSyncDeviceData && store.run((sync) => sync.Connect(callback)),
    Pull: (...pass) => !!member().IsAppleHealthConnected && store.run((sync) => sync.Pull(...pass)),
    async Stop() {
      member().IsAppleHealthConnected = false
      await store.sync?.stop()
    },
    WorkoutsComplete: (value) => store.sync?.take('WorkoutsComplete', '', value),
    CycleComplete: handler('CycleComplete'),
    ExerciseTimeComplete: handler('ExerciseTimeComplete'),
    WalkRunComplete: handler('WalkRunComplete'),
    SleepComplete: handler('SleepComplete'),
    StepsComplete: handler('StepsComplete'),
    IsErroredOut: () => !!store.sync?.isErroredOut(),
  }
}

export function createSHealth(): SHealth {
  const store = lazily(
    async () => (await import('./samsungSync')).createSamsungSync,
    () => utility.IsAndroid() && hasPlugin('HealthPlugin') && isOwnRecord(),
  )
  return {
    Connect: (callback) => !!member().CanSyncDeviceData && store.run((sync) => sync.Connect(callback)),
    Pull: (callback, prompt, skipTimeChecks, firstTime, inBackground) =>
      !!(firstTime || member().IsSamsungHealthConnected) &&
      store.run((sync) => sync.Pull(callback, prompt, skipTimeChecks, firstTime, inBackground)),
    async Stop() {
      member().IsSamsungHealthConnected = false
      store.sync?.stop()
    },
    IsErroredOut: () => !!store.sync?.isErroredOut(),
  }
}
