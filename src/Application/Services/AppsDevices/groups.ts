/*
 * Sorts the catalogue into the groups of the list. Each service goes through a row of tests in
 * which the first match decides, and one that matches none stays in `fsservices` only.
 */
import type { TandrelService } from '#contract/Devices'

export type Platform = 'Android' | 'iOS' | 'Web'

/** The catalogue, and the groups in which the list shows it. A service is in one group at most. */
export interface TandrelLists {
  fsservices: TandrelService[]
  syncedservices: TandrelService[]
  installedservices: TandrelService[]
  moreservicesfirst: TandrelService[]
  moreservicesadditional: TandrelService[]
}

type Group = Exclude<keyof TandrelLists, 'fsservices'>

/**
 * Only the word "none" rules a service out, so a missing setting passes.
 */
export const isOkForOS = (service: TandrelService, platform: Platform) =>
  platform === 'Web' || service[`DefaultIntegration${platform}`] !== 'none'

/**
 * The order of the tests matters: an installed aggregator on `validic` that isn't synced is told
 * as `moreservicesfirst`, not as installed, and an installed app is shown even where its platform
 * says "none".
 */
export function groupOf(service: TandrelService, platform: Platform): Group | undefined {
  const { synced, ActiveDataAggregator } = service
  if (service.CyberFilteredOut) return synced || ActiveDataAggregator ? 'syncedservices' : undefined
  if (ActiveDataAggregator && service.ActiveDataChannel === 'validic') return synced ? 'syncedservices' : 'moreservicesfirst'
  if (synced || ActiveDataAggregator) return 'syncedservices'
  if (service.installed) return 'installedservices'
  if (!isOkForOS(service, platform)) return undefined
  // A rank of null counts as 0, a missing one comes last.
  return Number(service.SortOrderGroup) < 50 ? 'moreservicesfirst' : 'moreservicesadditional'
}

export function sortIntoGroups(fsservices: TandrelService[], platform: Platform): TandrelLists {
  const lists: TandrelLists = { fsservices, syncedservices: [], installedservices: [], moreservicesfirst: [], moreservicesadditional: [] }
  for (const [position, service] of fsservices.entries()) {
    // The position counts the whole catalogue, including services without a group.
    service.i = position
    const group = groupOf(service, platform)
    if (group) lists[group].push(service)
  }
  return lists
}
