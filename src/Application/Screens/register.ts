import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { availableRouteStates, poolState, states, type StateRecord } from '#framework/states'

/** One screen of the console or the workstation. The class file of its feature fills it; until then it says that it is to come. */
export interface Screen {
  /** Below the address of the state above it; with "^" before it, whole. */
  url: string
  title: string
  /** The view it fills; named like the screen if not given. */
  view?: string
  /** The state above it, where its name doesn't say so. */
  parent?: string
  /** True keeps it while others show, false builds it anew on each entry; else its class file decides. */
  sticky?: boolean
  /** Who may enter. The server asks again for whatever the screen loads and saves. */
  permission?: string
}

export type Screens = Record<string, Screen>

/** Pools a placeholder for each screen, which the class files that register later replace. */
export function poolScreens(screens: Screens) {
  for (const [name, { url, view, parent }] of Object.entries(screens)) {
    const last = name.lastIndexOf('.')
    const place = `${view ?? name.slice(last + 1)}@${parent ?? name.slice(0, last)}`
    poolState(name, { url, parent, views: { [place]: { templateUrl: 'Templates/to-come' } } })
  }
}

/** Hands the pooled states to the router, with what the tables say of them. */
export function registerScreens(screens: Screens = {}) {
  availableRouteStates()?.forEach((record, name) => navigation.state(name, completed(record, screens[name])))
}

function completed(record: StateRecord, { title, parent, sticky, permission }: Partial<Screen> = {}): StateRecord {
  const allowed = record.allowed ?? (permission ? () => holds(permission) : undefined)
  return {
    pageTitle: title && `Kestrova - ${title}`,
    ...record,
    parent: parent ?? record.parent,
    sticky: sticky ?? record.sticky,
    allowed: allowed && ((params) => (root.RootData?.Individual ? allowed(params) : undefined)),
  }
}

/** Whoever is signed in keeps their rights while they act as somebody else. */
const holds = (permission: string) =>
  [root.RootData?.Individual, root.RootData?.RealIndividual].some((person) => person?.EmployeePermissionList?.includes(permission))

/** For a build that has no frame of its own for the tables: states that nobody has defined yet. */
export function defineMissing(screens: Screens) {
  for (const [name, { url, title }] of Object.entries(screens)) {
    if (states.has(name)) continue
    navigation.state(name, { url, pageTitle: title, views: { menuContent: { templateUrl: 'Templates/to-come' } } })
  }
}
