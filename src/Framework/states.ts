import type { StateName } from '#contract/states'
import type { Component } from 'vue'
import type { Lazy } from './modules'

export interface ViewRecord {
  templateUrl: string
  controller?: string
  /** True: part of the first bundle, since the screen must also show when nothing can be fetched. */
  first?: true
  /** Written beside `templateUrl` by the build. */
  template?: Lazy<Component>
}

/** A frame names its template here, other states name theirs in `views`. */
export interface StateRecord extends Partial<ViewRecord> {
  /** The address; parameters stand in braces or behind a colon, those behind "?" travel in the query. "{name:any}" takes the rest of the path. */
  url?: string
  /** A frame for the states below it; never shown by itself. */
  abstract?: boolean
  /** False: the screen is built anew on every entry (phone). */
  cache?: boolean
  /** True: the screen is kept while others show (console and api pages). 'each': one for all that it is entered with. */
  sticky?: boolean | 'each'
  /** True: the screen in view stays when staff act as somebody else, and loads what is theirs by itself. */
  followsMember?: boolean
  /** View name, or view name and "@" and the state whose template holds it. */
  views?: Record<string, ViewRecord>
  params?: Record<string, unknown>
  /** Parameters that leave the address, the history and all that reads them once the screen has them. */
  secret?: string[]
  pageTitle?: string
  /** The state above it, where its name doesn't say so. */
  parent?: string
  /** Whether the signed-in person may enter with these parameters; nothing while that isn't known yet. */
  allowed?: (params: Params) => boolean | undefined
}

export type Params = Record<string, unknown>

/** A state as the router knows it. */
export interface State {
  name: StateName
  record: StateRecord
  /** The address pattern, with those of the states above it. */
  url: string
  pathNames: string[]
  queryNames: string[]
}

const nameAbove = (name: string, record?: StateRecord) => record?.parent ?? name.slice(0, Math.max(0, name.lastIndexOf('.')))

const parameter = /\{(\w+)(?::[^}]+)?\}|:(\w+)/g

/** The defined states, in the order of their definition. */
export const states = new Map<string, State>()

/** For names that come from outside: whether this build has a state of that name. */
export const isState = (name: string): name is StateName => states.has(name)

/** Defines a state; a name can't be defined twice. */
export function defineState(name: string, record: StateRecord): State {
  if (states.has(name)) throw new Error(`state ${name} is already defined`)
  const parent = states.get(nameAbove(name, record))
  const [path = '', query = ''] = (record.url ?? '').split('?')
  const url = path.startsWith('^') ? path.slice(1) : (parent?.url ?? '') + path
  const state: State = {
    name: name as StateName,
    record,
    url,
    pathNames: [...url.matchAll(parameter)].map((match) => match[1] ?? match[2]!),
    queryNames: [...(parent?.queryNames ?? []), ...query.split('&').filter(Boolean)],
  }
  states.set(name, state)
  return state
}

/** The address pattern for the router: every parameter may be missing, as in "/login//". */
export const routePattern = (state: State) =>
  state.url.replace(parameter, (_, brace?: string, colon?: string) =>
    brace && takesRest(state, brace) ? `:${brace}(.*)*` : `:${brace ?? colon}([^/]*)?`,
  )

/** The parameter is the rest of the path, slashes included. */
export const takesRest = ({ url }: State, name: string) => url.includes(`{${name}:any}`)

/** The state and those above it, outermost first. */
export function chainOf(name: string): State[] {
  const state = states.get(name)
  const above = nameAbove(name, state?.record)
  return [...(above ? chainOf(above) : []), ...(state ? [state] : [])]
}

const available = new Map<string, StateRecord>()

export function poolState(name: string, record: StateRecord) {
  const firstView = record.views && Object.values(record.views)[0]
  const phoneOnly = Environment.purpose === 'mobile' && firstView && !record.views?.menuContent
  available.set(name, phoneOnly ? { ...record, views: { menuContent: firstView } } : record)
}

export interface StateRegistrar {
  state(name: string, record: StateRecord): unknown
}

/** Hands the pooled states to the router: those of `first`, then the others in the order in which their names were first pooled. */
export class RoutingStateBuilder {
  registerStates(router: StateRegistrar, first: string[] = []) {
    for (const name of new Set([...first, ...available.keys()])) {
      const record = available.get(name)
      if (record) router.state(name, record)
    }
  }
}
