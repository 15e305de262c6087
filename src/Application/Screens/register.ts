import { may } from '#app/Utility/may'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { poolState, RoutingStateBuilder, states, type StateRecord } from '#framework/states'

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

const toCome = { views: { menuContent: { templateUrl: 'Templates/to-come' } } }

/** Pools a placeholder for each screen, which the class files that register later replace. */
export function poolScreens(screens: Screens) {
  for (const name of Object.keys(screens)) poolState(name, toCome)
}

/** Hands the pooled states to the router, with what the tables say of them. */
export function registerScreens(screens: Screens, first?: string[]) {
  new RoutingStateBuilder().registerStates(
    { state: (name, record) => navigation.state(name, completed(name, record, screens[name])) },
    first,
  )
}

/** For the phone, whose deep links search the built screens first: the states that nobody has defined. */
export function defineMissing(screens: Screens) {
  for (const [name, screen] of Object.entries(screens)) if (!states.has(name)) navigation.state(name, completed(name, toCome, screen))
}

function completed(name: string, record: StateRecord, screen?: Screen): StateRecord {
  if (!screen) return record
  const { url, title, view, parent, sticky, permission } = screen
  const named = { ...record, url: record.url ?? url, pageTitle: record.pageTitle ?? `Kestrova - ${title}` }
  if (Environment.purpose === 'mobile') return named

  const last = name.lastIndexOf('.')
  const place = `${view ?? name.slice(last + 1)}@${parent ?? name.slice(0, last)}`
  const allowed = record.allowed ?? (permission ? () => holds(permission) : undefined)
  return {
    ...named,
    views: { [place]: Object.values(record.views!)[0]! },
    parent,
    sticky: sticky ?? record.sticky,
    allowed: allowed && ((params) => (root.RootData?.Individual ? allowed(params) : undefined)),
  }
}

/** Whoever is signed in keeps their rights while they act as somebody else. */
const holds = (permission: string) => may('actedFor', permission) || may('signedIn', permission)
