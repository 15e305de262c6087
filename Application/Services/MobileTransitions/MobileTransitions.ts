/** The device's side of a log-out. */
export interface MobileTransitions {
  LogOutComplete(): void
}

declare module '#framework/modules' {
  interface Services {
    MobileTransitions: MobileTransitions
  }
}
