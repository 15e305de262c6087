import { beginContext } from '#app/Services/MobileUnifyAPI/context'
import type { RootData } from '#contract/Menu'
import { hasService, service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'

/** The device's side of a log-out. */
export interface MobileTransitions {
  LogOutComplete(): void
}

declare module '#framework/modules' {
  interface Services {
    MobileTransitions: MobileTransitions
  }
}

declare module '#framework/root' {
  interface Root {
    /** The signed-in context; an empty record after a log-out, so test for its `Individual`. */
    RootData?: Partial<RootData>
  }
}

export const createMobileTransitions = (): MobileTransitions => ({ LogOutComplete: logOutComplete })

/** Forgets all that belongs to the member, and opens the log-in screen. */
function logOutComplete() {
  if (root.RootData?.Individual) beginContext()
  navigation.startAnew()
  service('MiniCache').Flush()
  if (hasService('Branding')) {
    service('Branding').RemoveBrandingCSSs()
    service('Branding').RemoveBrandingScripts()
  }
  if (root.RootData) root.RootData = {}
  if (!navigation.current.path.includes('/login')) void navigation.go('app.login', {}, { reload: true })
}
