/*
 * Supplies the phone's answers to the choices that the shared box leaves open. There is no
 * introduce here, so a link with a reset code is followed at once, without fetching the brand
 * first. Password sign-in and the provider's sign-on both get comeIn as their way into the app.
 */
import { beginContext } from '#app/Services/MobileUnifyAPI/context'
import { lacksDetails } from '#app/Services/MobileUX/holds'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { after } from '#framework/timers'
import { openInBrowser } from '#platform/system-browser'
import type { Box } from '../Auth/box'
import { signOnByPhone } from './phoneSignOn'
import type { Ways } from '../Auth/ways'

/** The app's own box: providers' pages open over the app, and the member's first screen follows the sign-in. */
export const phone: Ways = {
  signOnByBrand: () => false,
  offerApp: () => {},
  openApp: () => {},
  staysHere: () => false,
  // Missing details matter on the log-in screen alone; elsewhere nobody counts as unfinished.
  unfinished: () => (navigation.includes('app.login') && lacksDetails() ? root.RootData?.RealIndividual : undefined),
  signOn: (box, identified) => signOnByPhone(box, identified, comeIn),
  openPage: openInBrowser,
  routeIn: comeIn,
}

function comeIn(box: Box, firsttime: boolean) {
  beginContext()
  void service('UI')
    .masked(async () => {
      await loadContext()
      if (root.RootData?.Individual) await service('MobileUX').CheckIndividualCanComeIn(firsttime)
      else box.values.errorMsg = 'We could not load your account. Please try again.'
    })
    .finally(box.release)
}

const loadContext = () => new Promise<void>((resolve) => after(100, () => service('MobileUX').SetupDynamicMenuItems(resolve)))
