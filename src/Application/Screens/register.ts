import { may } from '#app/Utility/may'
import type { Permission } from '#contract/access'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { RoutingStateBuilder, type StateRecord } from '#framework/states'

/** One screen's place: the class file of its feature fills it. */
export interface Screen {
  /** Below the address of the state above it; with "^" before it, whole. */
  url: string
  title: string
  /** The view it fills; named like the screen if not given. With "@app" behind it, it takes the place of the screen above it. */
  view?: string
  /** The state above it, where its name doesn't say so. */
  parent?: string
  /** True keeps it while others show, false builds it anew on each entry; else its class file decides. */
  sticky?: boolean
  /** Who may enter. The server asks again for whatever the screen loads and saves. */
  permission?: Permission
}

export type Screens = Record<string, Screen>

/** Hands the pooled states to the router, with what the tables say of them: the frames first, then the screens as the tables list them. */
export function registerScreens(screens: Screens, first = ['app', 'workstation', ...Object.keys(screens)]) {
  new RoutingStateBuilder().registerStates(
    { state: (name, record) => navigation.state(name, completed(name, record, screens[name])) },
    first,
  )
}

function completed(name: string, record: StateRecord, screen?: Screen): StateRecord {
  if (!screen) return record
  const { url, title, view, parent, sticky, permission } = screen
  const named = { ...record, url: record.url ?? url, pageTitle: record.pageTitle ?? `Kestrova - ${title}` }
  if (Environment.purpose === 'mobile') return named

  const last = name.lastIndexOf('.')
  const place = view?.includes('@') ? view : `${view ?? name.slice(last + 1)}@${parent ?? name.slice(0, last)}`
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
const holds = (permission: Permission) => may('actedFor', permission) || may('signedIn', permission)
