/**
 * Describes the two health store services and adds them to the typed service registry, with a
 * factory for each.
 */
export type PullCallback = (success: boolean, updated: boolean) => void

/** Uploads from Apple Health. */
export interface HealthKit {
  Pull(callback: PullCallback, promptForConnection?: boolean, skipTimeChecks?: boolean, inBackground?: boolean): void
  IsErroredOut(): boolean
}

/** Uploads from Samsung Health. */
export interface SHealth {
  /**
   * The fourth argument is `firstTime` here but `inBackground` in `HealthKit`, so positional calls
   * cannot be swapped between the two.
   */
  Pull(callback: PullCallback, promptForConnection?: boolean, skipTimeChecks?: boolean, firstTime?: boolean, inBackground?: boolean): void
  IsErroredOut(): boolean
}

declare module '#framework/modules' {
  interface Services {
    HealthKit: HealthKit
    SHealth: SHealth
  }
}

export const createHealthKit = (): HealthKit => ({ Pull() {}, IsErroredOut: () => false })
export const createSHealth = (): SHealth => ({ Pull() {}, IsErroredOut: () => false })
