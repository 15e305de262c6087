import { webAddress } from '#app/Utility/addresses'
import { root } from '#framework/root'
import { openInBrowser } from '#platform/system-browser'
import { settings } from '#settings'

/** The whole address of a page that the server names, if it is one of the web. */
export function pageAddress(address: string | null | undefined) {
  const safe = webAddress(address)
  return safe && new URL(safe, root.APIServerDomain ?? settings.apiOrigin).href
}

/** Not every phone shows a PDF by itself. */
export function openUrl(address: string | null | undefined) {
  const page = pageAddress(address)
  if (page)
    openInBrowser(page.includes('.pdf') ? `${settings.documentViewerOrigin}/gview?embedded=true&url=${encodeURIComponent(page)}` : page)
}
