import type { EndpointName } from '#contract/endpoints'
import type { CookieBundle } from '#contract/envelope'
import type { MenuKey } from '#contract/Menu'
import { broadcast, on } from '#framework/events'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { someScreenHoldsEntries } from '#framework/screens'
import { states } from '#framework/states'
import { beginContext } from '#app/Services/MobileUnifyAPI/context'
import { readsToSave, savesEntries } from '#app/Services/MobileUnifyAPI/saving'
import { parsedAddress } from '#app/Utility/addresses'
import { escapeHTML } from '#app/Utility/texts'

declare module '#framework/events' {
  interface Events {
    /** The staff's own controls may have come or gone. */
    showAdminToolsUpdated: []
  }
}

/** The menu that the server is asked for. */
export const menuKey = (): MenuKey => (root.isWorkstation ? 'workstation' : 'kestrova')

let entering: Promise<boolean> | undefined
const followsMember = () => !!states.get(navigation.current.name)?.record.followsMember

/** Whether the screen in view is about to be built anew, for somebody else. */
export const givesWay = () => !!entering && !followsMember()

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
  if (!followsMember()) await navigation.reload()
  broadcast('showAdminToolsUpdated')
  return true
}

/** Whom the cookies name; nobody also for who has returned to themselves. */
const actedAs = ({ ai = '', ao = '', ap = '' }: CookieBundle) =>
  !ai || ai === root.RootData?.RealIndividual?.EncryptedEmployeeID ? '' : [ai, ao, ap].join()

/** Whom this page shows. */
let loaded: CookieBundle = {}
const isShown = (cookies: CookieBundle) => actedAs(cookies) === actedAs(loaded)

/**
 * The server's own pages, in frames and as documents, know their reader by the browser's cookies. Where these name somebody else
 * than this page shows, the address of such a page says for whom it is.
 */
export function asShown(address: string) {
  const url = parsedAddress(address, document.baseURI)
  if (!url?.href.startsWith(new URL('/', document.baseURI).href) || navigation.knows(url.pathname)) return address
  if (!root.RootData || isShown(service('KvCookies').getAll())) return address
  url.searchParams.set('ai', loaded.ai || root.RootData.RealIndividual?.EncryptedEmployeeID || '')
  return url.href
}

/**
 * The pages of the console in one browser share their cookies: another page may choose somebody else, and a sign-in forgets for
 * whom its person acted. No call goes out for anybody else than its page shows. A page with something typed goes on for them
 * until it is left, and any other one goes over to the new context.
 */
export function followOtherPages() {
  let asked: CookieBundle = {}
  let stays = false
  loaded = asked
  on('rootDataReady', () => (loaded = asked))

  /** Whether this page goes on, whoever the cookies name. A save may send what was typed in a screen that holds no entries. */
  const goesOn = (isSaving = readsToSave()) => !entering && (stays || isSaving || someScreenHoldsEntries())

  // A screen may show without a call.
  on('viewEnter', () => {
    stays = false
    if (root.RootData && !entering && !isShown(service('KvCookies').getAll()) && !goesOn()) void follow()
  })

  const followedLink = ({ target }: Event) => {
    const link = target instanceof Element && target.closest<HTMLAnchorElement>('a[href]')
    const address = link && asShown(link.href)
    if (!address || address === link.href) return
    const stored = link.getAttribute('href')!
    link.href = address
    // The page may go over to somebody else, and the link stay.
    setTimeout(() => link.setAttribute('href', stored))
  }
  // The middle button opens a link without a "click".
  for (const press of ['click', 'auxclick']) window.addEventListener(press, followedLink, true)

  return (endpoint: EndpointName, cookies: CookieBundle, given: object) => {
    const choosesContext = endpoint === 'Spoof' || endpoint.startsWith('Auth\\')
    const entersContext = !root.RootData || (entering && endpoint === 'Menu')
    if (!choosesContext && !entersContext) {
      if (!isShown(cookies)) {
        if (!goesOn(savesEntries(endpoint, given))) {
          if (!entering) void follow()
          return false
        }
        stays = true
      }
      // A repeated write must look as it did the first time, also after a return to oneself.
      Object.assign(cookies, loaded)
    }
    if (endpoint === 'Menu') asked = { ai: cookies.ai, ao: cookies.ao, ap: cookies.ap }
    return true
  }
}

async function follow() {
  if (!(await service('UI').masked(enterContext))) return
  const name = escapeHTML(root.RootData?.Individual?.FullName ?? '')
  service('UI').ShowAlert(`This page now works for ${name}, as chosen in another window.`)
}
