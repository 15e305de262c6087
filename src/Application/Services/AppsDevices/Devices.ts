import type { TandrelApp, TandrelService } from '#contract/Devices'
import { on } from '#framework/events'
import { noteMember } from '../Menu/noteMember'
import { requestAside } from '../MobileUnifyAPI/aside'
import { sortIntoGroups } from './groups'
import { currentPlatform, IsAppInstalled, wasAppInstalled } from './phoneApps'

const catalogue = 'Devices\\TandrelServiceList'
const nothing = () => ({ list: [] as TandrelService[], isOwn: () => true })

/** The last catalogue received. The screens read the very same records, so that a position names a service to all of them. */
let held = nothing()
on('contextBegins', () => (held = nothing()))

function GetTandrelServicesCached() {
  if (!held.isOwn()) held = nothing()
  return held.list
}

/** Fails with "fail", or with "empty" where there is nothing to check. With `returnCached` the fetch only renews the held list. */
async function GetTandrelServices(checkinstall = false, returnCached = false) {
  if (!returnCached) return fetchList(checkinstall)
  const list = GetTandrelServicesCached()
  fetchList(checkinstall).catch(() => {})
  return list
}

async function fetchList(checkinstall: boolean): Promise<TandrelService[]> {
  const isOwn = noteMember()
  held = nothing()
  const reply = await requestAside(catalogue)
  if (!reply?.success || !isOwn()) return Promise.reject('fail')
  const list = reply.payload ?? []
  held = { list, isOwn }
  if (checkinstall && !list.length) return Promise.reject('empty')
  // Without a check the last one holds, or an app would read "not installed" after each visit to the result page.
  await markInstalled(list, checkinstall ? IsAppInstalled : wasAppInstalled)
  return isOwn() ? list : Promise.reject('fail')
}

async function markInstalled(list: TandrelService[], isInstalled: (app: TandrelApp) => boolean | Promise<boolean>) {
  const apps = list.flatMap((entry) => (entry.apps ??= []).map((app) => ({ entry, app })))
  const answers = await Promise.all(apps.map(({ app }) => isInstalled(app)))
  for (const [index, { entry, app }] of apps.entries()) {
    app.installed = answers[index]
    entry.installed ||= app.installed
  }
}

async function GenerateTandrelLists() {
  const platform = currentPlatform()
  return sortIntoGroups(await GetTandrelServices(platform !== 'Web'), platform)
}

async function GetFitbitProfile() {
  const reply = await requestAside('Devices\\FitbitProfile', {})
  return reply?.success ? reply.payload : Promise.reject('error')
}

/** The catalogue of what a member can connect. */
export const Devices = {
  GetTandrelServices,
  GenerateTandrelLists,
  GetTandrelServicesCached,
  ResyncValidicListFromAPI: () => requestAside('Devices\\ResyncValidicDevicesFromAPI'),
  IsAppInstalled,
  GetFitbitProfile,
}
