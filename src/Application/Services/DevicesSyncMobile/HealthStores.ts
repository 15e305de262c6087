export type PullCallback = (success: boolean, updated: boolean) => void
type ConnectCallback = (success: boolean) => void
type DaySum = (start: string, end: string, value: unknown) => void

/** Uploads from Apple Health. */
export interface HealthKit {
  Connect(callback: ConnectCallback): void
  Pull(callback: PullCallback, promptForConnection?: boolean, skipTimeChecks?: boolean, inBackground?: boolean): void
  IsErroredOut(): boolean
  /** The store's answers to the queries of a pull. */
  WorkoutsComplete(value: unknown): void
  CycleComplete: DaySum
  ExerciseTimeComplete: DaySum
  WalkRunComplete: DaySum
  SleepComplete: DaySum
  StepsComplete: DaySum
}

/** Uploads from Samsung Health. */
export interface SHealth {
  Connect(callback: ConnectCallback): void
  Pull(callback: PullCallback, promptForConnection?: boolean, skipTimeChecks?: boolean, firstTime?: boolean, inBackground?: boolean): void
  IsErroredOut(): boolean
}

declare module '#framework/modules' {
  interface Services {
    HealthKit: HealthKit
    SHealth: SHealth
  }
}

export const createHealthKit = (): HealthKit => ({
  Connect() {},
  Pull() {},
  IsErroredOut: () => false,
  WorkoutsComplete() {},
  CycleComplete() {},
  ExerciseTimeComplete() {},
  WalkRunComplete() {},
  SleepComplete() {},
  StepsComplete() {},
})
export const createSHealth = (): SHealth => ({ Connect() {}, Pull() {}, IsErroredOut: () => false })
