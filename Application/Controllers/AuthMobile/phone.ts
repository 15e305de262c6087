/*
 * Supplies the phone's ways for the shared log-in box. After a sign-in, `comeIn` begins a new
 * context, shows the mask and has the menu set up, whose callback runs `openFirstScreen`. That
 * lets the member in or shows an error.
 */
import { beginContext } from '#app/Services/MobileUnifyAPI/context'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { after } from '#framework/timers'
import { openInBrowser } from '#platform/system-browser'
import type { Box } from './box'
import { signOnByPhone } from './phoneSignOn'
import type { Ways } from './ways'

/** The app's own box: providers' pages open over the app, and the member's first screen follows the sign-in. */
export const phone: Ways = {
  signOnByBrand: () => false,
  offerApp: () => {},
  openApp: () => {},
  staysHere: () => false,
  signOn: (box, identified) => signOnByPhone(box, identified, comeIn),
  openPage: openInBrowser,
  routeIn: comeIn,
}

function comeIn(box: Box, firsttime: boolean) {
  beginContext()
  service('UI').ShowMask()
  after(100, () => service('MobileUX').SetupDynamicMenuItems(() => void openFirstScreen(box, firsttime)))
}

async function openFirstScreen(box: Box, firsttime: boolean) {
  // Without a member the log-in box stays in use, so the mask must go for the message to be read.
  if (root.RootData?.Individual) await service('MobileUX').CheckIndividualCanComeIn(firsttime)
  else {
    service('UI').HideMask()
    box.values.errorMsg = 'We could not load your account. Please try again.'
  }
  // Runs after either branch; with a member, only once the awaited check has finished.
  box.release()
}
