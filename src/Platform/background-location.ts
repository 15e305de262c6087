/** Follows where the device is, also while the app is in the background. */
export interface BackgroundLocation {
  stop(): void
}

/** Nothing where there is no such service. */
export const backgroundLocation = (): BackgroundLocation | undefined => undefined
