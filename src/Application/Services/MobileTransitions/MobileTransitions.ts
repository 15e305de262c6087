import { beginContext } from '#app/Services/MobileUnifyAPI/context'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { emptyDataLayer } from '#platform/tag-manager'

/** The device's side of a log-out. */
export interface MobileTransitions {
  LogOutComplete(): void
}

declare module '#framework/modules' {
  interface Services {
    MobileTransitions: MobileTransitions
  }
}

export const createMobileTransitions = (): MobileTransitions => ({ LogOutComplete: logOutComplete })

/** Forgets all that belongs to the member, and opens the log-in screen. */
function logOutComplete() {
  if (root.RootData?.Individual) beginContext()
  navigation.startAnew()
  service('MiniCache').Flush()
  service('Branding').RemoveBrandingCSSs()
  service('Branding').RemoveBrandingScripts()
  service('Menu').forget()
  emptyDataLayer()
  // The next member's device is registered anew.
  root.employeeMobileDeviceID = undefined
  root.activityInProgress = false
  if (!navigation.current.path.includes('/login')) void navigation.go('app.login', {}, { reload: true })
}
