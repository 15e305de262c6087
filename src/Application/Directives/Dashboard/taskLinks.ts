import { consoleTasks, type Task } from '#contract/Dashboard'
import { followLink } from '#app/Directives/ServerHtml/links'
import { pageAddress } from '#app/Utility/outsideLinks'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'

/** Work that only the website can do, by the title of its task; the phone says so at these addresses. */
const onWebsite: Record<string, string> = { [consoleTasks.challenge]: '/chapprove/', [consoleTasks.activityFile]: '/reviewactivityfile/' }

export const linkedForBuild = (task: Task): Task =>
  Environment.purpose === 'mobile' ? { ...task, LinkedURL: onWebsite[task.Title ?? ''] ?? task.LinkedURL } : task

/** Follows the link of a task. */
export function followTask(event: MouseEvent) {
  const address = (event.currentTarget as Element).getAttribute('href') ?? ''
  if (!Object.values(onWebsite).includes(address)) return followLink(event)
  event.preventDefault()
  void navigation.goToPath(address)
}

/** The address at which a stored document is shown, and not downloaded. */
export function shownAddress(CloudPath: string) {
  const page = pageAddress(CloudPath)
  if (!page) return undefined
  const address = new URL(page)
  address.searchParams.set('download', '0')
  return address.href
}

/** Shows a stored document in a window of its own. */
export function viewDocument({ CloudPath }: { CloudPath: string }) {
  const address = shownAddress(CloudPath)
  if (address) service('ViewUtilities').openInNewTab(address)
}

/** Opens the page on which our staff review something. */
export const viewWorkload = (list: string, id: number | undefined) => {
  if (id) service('ViewUtilities').openInNewTab(`/workstation/${list}/${id}`)
}
