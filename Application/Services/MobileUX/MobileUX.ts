/** Sets up each page of the phone app, and lets a member in after the sign-in. */
export interface MobileUX {
  SetupUX(): void
  SetupFAB(): void
  SetupDynamicMenuItems(callback?: () => void): void
  SetupMenuItems(): void
  SetupMenu(): void
  loadExternalJS(): void
  CheckIndividualCanComeIn(firsttime?: boolean): void
  VerifyIndividual(callback: (mayComeIn: boolean) => void): void
  OpenExternal(url: string): void
}

declare module '#framework/modules' {
  interface Services {
    MobileUX: MobileUX
  }
}
