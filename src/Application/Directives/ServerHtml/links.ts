import { safeAddress } from '#app/Utility/addresses'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { openInBrowser } from '#platform/system-browser'
import { settings } from '#settings'

/** What the server keeps beside the app's own addresses. */
const isDocument = (path: string) => /^\/file-streamer|\.\w+$/.test(path)

/** With its slashes, since a browser reads "https:/logout" as a path of the page's own site. */
export const isWholeAddress = (address: string) => /^(https?:\/\/|mailto:|tel:)/i.test(address)

/** The address of the link that was clicked, which the browser then leaves to us. */
function takeOver(event: MouseEvent) {
  const link = (event.target as Element).closest('a[href]')
  if (!link || event.defaultPrevented || event.ctrlKey || event.metaKey || event.shiftKey) return undefined
  event.preventDefault()
  return link.getAttribute('href')!
}

/** Follows a link that a member wrote: it never steers the reader's app. */
export function followOutside(event: MouseEvent) {
  const address = takeOver(event)
  if (address) openInBrowser(address)
}

/** Follows a link of a server text: in the app to its own screens, outside it to anything else. */
export function followLink(event: MouseEvent) {
  const address = takeOver(event)
  if (!address) return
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
