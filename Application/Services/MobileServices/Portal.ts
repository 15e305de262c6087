import { service } from '#framework/modules'

/** The phone's stand-in for the console's portal. */
export interface Portal {
  empty: false
  clearElevatedPermissionCookies(): void
  /** Tells where to get the app (console). */
  ShowAppDownloadDialog?(text?: string): void
}

declare module '#framework/modules' {
  interface Services {
    Portal: Portal
  }
}

export const createPortal = (): Portal => ({
  empty: false,
  clearElevatedPermissionCookies() {
    // The storage reports a failure.
    service('MobileStorage').removeMulti(['kvsuperadmin', 'ai', 'ao', 'ap'], true).catch(() => {})
  },
})
