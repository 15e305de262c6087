import { safeAddress } from '#app/Utility/addresses'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { openInBrowser } from '#platform/system-browser'
import { settings } from '#settings'

/** What the server keeps beside the app's own addresses. */
const isDocument = (path: string) => /^\/file-streamer|\.\w+$/.test(path)

/** Follows a link of a server text: in the app to its own screens, outside it to anything else. */
export function followLink(event: MouseEvent) {
  const link = (event.target as Element).closest('a[href]')
  if (!link || event.defaultPrevented || event.ctrlKey || event.metaKey || event.shiftKey) return
  event.preventDefault()
  const address = link.getAttribute('href')!
  if (address.startsWith('#')) return document.getElementById(address.slice(1))?.scrollIntoView({ behavior: 'smooth' })
  if (safeAddress(address)) open(address)
}

function open(address: string) {
  const url = new URL(address, document.baseURI)
  const isOwn = url.origin === new URL(document.baseURI).origin || url.host === settings.webAppHost
  const path = url.pathname + url.search + url.hash
  if (isOwn && navigation.knows(url.pathname)) void navigation.goToPath(path)
  // The phone has some screens at other addresses than the console; its deep links know both.
  else if (isOwn && root.deepLink && !isDocument(url.pathname)) root.deepLink({ url: settings.webAppHost + path })
  else openInBrowser(new URL(address, root.APIServerDomain ?? settings.apiOrigin).href)
}
