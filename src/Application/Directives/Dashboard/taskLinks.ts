import { followLink } from '#app/Directives/ServerHtml/links'
import { webAddress } from '#app/Utility/addresses'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { settings } from '#settings'

/** Work that only the website can do, by the title of its task; the phone says so at these addresses. */
export const onWebsite: Record<string, string> = { 'Challenge Approval': '/chapprove/', 'Review Activity File': '/reviewactivityfile/' }

/** Follows the link of a task. */
export function followTask(event: MouseEvent) {
  const address = (event.currentTarget as Element).getAttribute('href') ?? ''
  if (!Object.values(onWebsite).includes(address)) return followLink(event)
  event.preventDefault()
  void navigation.goToPath(address)
}

/** Shows a stored document in a window of its own. */
export function viewDocument({ CloudPath }: { CloudPath: string }) {
  const address = webAddress(`${CloudPath}&download=0`)
  if (address) service('ViewUtilities').openInNewTab(new URL(address, root.APIServerDomain ?? settings.apiOrigin).href)
}

/** Opens the page on which our staff review something. */
export const viewWorkload = (list: string, id: number | undefined) => {
  if (id) service('ViewUtilities').openInNewTab(`/workstation/${list}/${id}`)
}
