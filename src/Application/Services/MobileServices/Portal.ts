import { service } from '#framework/modules'

/** The console's portal. The phone has a stand-in that only clears the cookies. */
export interface Portal {
  /** The phone's stand-in. */
  empty?: false
  clearElevatedPermissionCookies(): void
  ShowAppDownloadDialog?(intro?: string): void
  SendAppLinkText?(employerID?: number): Promise<void>
  showAdminTools?(): boolean
  toggleShowAdminTools?(): void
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
    service('MobileStorage')
      .removeMulti(['kvsuperadmin', 'ai', 'ao', 'ap'], true)
      .catch(() => {})
  },
})
