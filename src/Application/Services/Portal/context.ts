import { writes } from '#contract/effects'
import type { EndpointName } from '#contract/endpoints'
import type { CookieBundle } from '#contract/envelope'
import { broadcast, on } from '#framework/events'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { someScreenHoldsEntries } from '#framework/screens'
import { states } from '#framework/states'
import { beginContext } from '#app/Services/MobileUnifyAPI/context'
import { readsToSave } from '#app/Services/MobileUnifyAPI/saving'
import { escapeHTML } from '#app/Utility/texts'

declare module '#framework/events' {
  interface Events {
    /** The staff's own controls may have come or gone. */
    showAdminToolsUpdated: []
  }
}

/** The menu that the server is asked for. */
export const menuKey = () => (root.isWorkstation ? 'workstation' : 'kestrova')

let entering: Promise<boolean> | undefined

/**
 * Goes over to the context that the cookies name: whatever was asked for the one before is late from now on, and every
 * screen is built anew that doesn't follow by itself. False when the new context doesn't come.
 */
export function enterContext() {
  entering ??= enter().finally(() => (entering = undefined))
  return entering
}

async function enter() {
  beginContext()
  service('MiniCache').Flush()
  const before = root.RootData
  await service('Menu').get(menuKey())
  if (root.RootData === before) return false
  navigation.clearCache()
  if (!states.get(navigation.current.name)?.record.followsMember) await navigation.reload()
  broadcast('showAdminToolsUpdated')
  return true
}

/** Whom the cookies name; nobody also for who has returned to themselves. */
const actedAs = ({ ai = '', ao = '', ap = '' }: CookieBundle) =>
  !ai || ai === root.RootData?.RealIndividual?.EncryptedEmployeeID ? '' : [ai, ao, ap].join()

/**
 * The pages of the console in one browser share their cookies. A call that would go out for somebody else than this
 * page shows is not sent; the page goes over to the new context instead.
 */
export function followOtherPages() {
  let asked: CookieBundle = {}
  let loaded: CookieBundle = {}
  let stays = false
  on('rootDataReady', () => (loaded = asked))

  /** A write may send what was typed in a screen that holds no entries. Repeated, it must look as it did the first time. */
  function isShown(cookies: CookieBundle, isWrite = false) {
    // A sign-in forgets for whom its person acted. Until it is left, a page with something typed goes on for whom it shows.
    if (!entering && !actedAs(cookies) && (stays ||= isWrite || readsToSave() || someScreenHoldsEntries())) Object.assign(cookies, loaded)
    return actedAs(cookies) === actedAs(loaded)
  }

  // The server's own pages, in frames and as documents, know the browser's cookies alone, and open without a call.
  on('viewEnter', () => {
    stays = false
    if (root.RootData && !entering && !isShown(service('KvCookies').getAll())) void follow(someScreenHoldsEntries())
  })

  return (endpoint: EndpointName, cookies: CookieBundle) => {
    const entersContext = !root.RootData || (entering && endpoint === 'Menu')
    const choosesContext = endpoint === 'Spoof' || endpoint.startsWith('Auth\\')
    const belongs = choosesContext || entersContext || isShown(cookies, writes(endpoint, {}))
    if (!belongs && !entering) void follow(true)
    if (belongs && endpoint === 'Menu') asked = { ai: cookies.ai, ao: cookies.ao, ap: cookies.ap }
    return belongs
  }
}

async function follow(losesEntries: boolean) {
  if (!(await service('UI').masked(enterContext))) return
  const name = escapeHTML(root.RootData?.Individual?.FullName ?? '')
  const loss = losesEntries ? ' What you were about to save here was not saved.' : ''
  service('UI').ShowAlert(`This page now works for ${name}, as chosen in another window.${loss}`)
}
