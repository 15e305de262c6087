import { navigation } from '#framework/navigation'
import { openInBrowser } from '#platform/system-browser'
import { settings } from '#settings'

/** The app's own path that an address names, if it does. */
function ownPath(address: string) {
  const { origin, pathname, search, hash } = new URL(address, document.baseURI)
  const own = origin === new URL(document.baseURI).origin && navigation.knows(pathname)
  return own ? pathname + search + hash : undefined
}

/** Follows a link of a server text: in the app to its own screens, anything else outside it. */
export function followLink(event: MouseEvent) {
  const link = (event.target as Element).closest('a[href]')
  if (!link || event.defaultPrevented || event.ctrlKey || event.metaKey || event.shiftKey) return
  const address = link.getAttribute('href')!
  event.preventDefault()
  if (!URL.canParse(address, document.baseURI)) return
  if (address.startsWith('#')) return document.getElementById(address.slice(1))?.scrollIntoView({ behavior: 'smooth' })

  const path = ownPath(address)
  if (path) return void navigation.goToPath(path)
  openInBrowser(new URL(address, settings.apiOrigin).href)
}
