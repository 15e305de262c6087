import type { EndpointName } from '#contract/endpoints'
import type { CookieBundle } from '#contract/envelope'
import { broadcast, on } from '#framework/events'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { beginContext } from '#app/Services/MobileUnifyAPI/context'

declare module '#framework/events' {
  interface Events {
    /** The staff's own controls may have come or gone. */
    showAdminToolsUpdated: []
  }
}

/** The menu that the server is asked for. */
export const menuKey = () => (root.isWorkstation ? 'workstation' : 'kestrova')

/** Loads the context that the cookies name, and builds every screen anew for it. False when it doesn't come. */
export async function loadContext() {
  const before = root.RootData
  await service('Menu').get(menuKey())
  if (root.RootData === before) return false
  navigation.clearCache()
  await navigation.reload()
  broadcast('showAdminToolsUpdated')
  return true
}

const actedAs = ({ ai = '', ao = '', ap = '' }: CookieBundle) => [ai, ao, ap].join()
let asked = ''
let loaded = ''

/**
 * The pages of the console in one browser share their cookies. A call that would go out for somebody else than this
 * page shows is not sent; the page goes over to the new context instead.
 */
export function followOtherPages() {
  on('rootDataReady', () => (loaded = asked))
  let following: Promise<unknown> | undefined

  return (endpoint: EndpointName, cookies: CookieBundle) => {
    if (endpoint === 'Menu') asked = actedAs(cookies)
    if (endpoint === 'Menu' || endpoint === 'Spoof' || endpoint.startsWith('Auth\\') || !root.RootData) return true
    if (actedAs(cookies) === loaded) return true
    following ??= service('UI')
      .masked(async () => {
        beginContext()
        service('MiniCache').Flush()
        await loadContext()
      })
      .finally(() => (following = undefined))
    return false
  }
}
