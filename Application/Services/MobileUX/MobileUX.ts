import type { BrandRecord } from '#contract/Branding'

/** Sets up each page of the phone app, and lets a member in after the sign-in. */
export interface MobileUX {
  SetupUX(): void
  SetupFAB(): void
  SetupDynamicMenuItems(callback?: () => void): void
  SetupMenuItems(): void
  SetupMenu(): void
  loadExternalJS(): void
  /** Completes when the member's next screen is on its way. */
  CheckIndividualCanComeIn(firsttime?: boolean): Promise<void>
  VerifyIndividual(callback: (mayComeIn: boolean) => void): void
  OpenExternal(url: string): void
}

declare module '#framework/root' {
  interface Root {
    /** The brand's record, as soon as one is at hand. */
    branding?: BrandRecord
  }
}

declare module '#framework/modules' {
  interface Services {
    MobileUX: MobileUX
  }
}
