import { mayEndScreens } from '#app/Services/Forms/keepEntries'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { beginContext, noteContext } from '#app/Services/MobileUnifyAPI/context'
import { unanswered } from '#app/Services/UIKit/maskedCall'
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

async function logOut(afterFailure?: () => void) {
  if (!(await mayEndScreens())) return afterFailure?.()
  const lasts = noteContext()
  const reply = await service('UI').masked(async () => {
    const reply = await requestAside('Auth\\AuthLogout', {})
    if (reply?.success) await leave()
    return reply
  })
  if (!reply?.success && lasts()) service('UI').ShowAlert(reply ? reply.message : unanswered(), undefined, afterFailure)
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
  /** `afterFailure` follows the word on why somebody may still be signed in, or their own "No". */
  LogOut: (afterFailure?: () => void) => void logOut(afterFailure),

  filterArrayForTagsAutoComplete: (texts: string[], query: string) =>
    texts.filter((text) => text.toLowerCase().includes(query.toLowerCase())),
}
