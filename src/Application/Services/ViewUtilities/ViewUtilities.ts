import { beginContext } from '#app/Services/MobileUnifyAPI/context'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { resourceAddress } from '#app/Utility/page'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { openInBrowser } from '#platform/system-browser'

declare module '#framework/modules' {
  interface Services {
    ViewUtilities: typeof viewUtilities
  }
}

const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

async function logOut(afterRefusal?: () => void) {
  const reply = await service('UI').masked(async () => {
    const reply = await maskedCall('Auth\\AuthLogout', {}, { mask: false, quiet: true })
    if (reply?.success) await leave()
    return reply
  })
  if (reply && !reply.success) service('UI').ShowAlert(reply.message, undefined, afterRefusal)
}

async function leave() {
  // What the member's screens have asked for is late from now on, even the first word on who is signed in.
  beginContext()
  if (Environment.purpose === 'mobile') {
    await wait(500)
    service('MobileTransitions').LogOutComplete()
    return
  }
  service('Portal').clearElevatedPermissionCookies()
  service('KvCookies').remove('ilgdin')
  navigation.openPage('/')
}

export const viewUtilities = {
  openInNewTab: openInBrowser,
  /** The address for a frame that shows a document; none where it would run a script. */
  trustSrc: resourceAddress,
  LogOut: (afterRefusal?: () => void) => void logOut(afterRefusal),

  filterArrayForTagsAutoComplete: (texts: string[], query: string) =>
    texts.filter((text) => text.toLowerCase().includes(query.toLowerCase())),
}
