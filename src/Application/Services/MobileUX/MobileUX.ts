import { safeAddress } from '#app/Utility/addresses'
import { openInBrowser } from '#platform/system-browser'
import { startTagManager } from '#platform/tag-manager'
import { SetupMenu, SetupMenuItems, SetupUX } from './pageSetup'
import { SetupDynamicMenuItems } from './rootData'
import { SetupFAB } from './SetupFAB'
import { CheckIndividualCanComeIn, VerifyIndividual } from './verification'

/** Sets up each page of the phone app, and lets a member in after the sign-in. */
export interface MobileUX {
  SetupUX(): void
  SetupFAB(): void
  /** Loads the signed-in context. */
  SetupDynamicMenuItems(callback?: () => void): void
  SetupMenuItems(): void
  SetupMenu(): void
  loadExternalJS(): void
  /** Completes when the member's next screen is on its way. */
  CheckIndividualCanComeIn(firsttime?: boolean): Promise<void>
  /** Leads a member who may not come in yet to the screen that says why. */
  VerifyIndividual(callback: (mayComeIn: boolean) => void): Promise<void>
  OpenExternal(url: string): void
}

declare module '#framework/modules' {
  interface Services {
    MobileUX: MobileUX
  }
}

export const createMobileUX = (): MobileUX => ({
  SetupUX,
  SetupFAB,
  SetupDynamicMenuItems,
  SetupMenuItems,
  SetupMenu,
  loadExternalJS: startTagManager,
  CheckIndividualCanComeIn,
  VerifyIndividual,
  OpenExternal(url) {
    if (safeAddress(url)) openInBrowser(url)
  },
})
