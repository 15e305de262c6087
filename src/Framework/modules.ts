import type { Component, Directive } from 'vue'
import { forTheRun } from './lifetime'

/** What a screen does: runs in the screen's set-up and returns the values and operations its template uses. */
export type Controller = () => object | void
export type Lazy<T> = () => Promise<{ default: T }>
/** A part of the first bundle, where others load when they are needed. */
export const bundled =
  <T>(part: T): Lazy<T> =>
  () =>
    Promise.resolve({ default: part })
/** An element: a component of Partials or Templates, loaded when it is first drawn. */
export interface Element {
  templateUrl: string
  /** True: part of the first bundle, since it must be there the moment it is needed. */
  first?: true
  /** Written beside `templateUrl` by the build. */
  template?: Lazy<Component>
}
export type Filter = (value: never, ...args: never[]) => unknown

/** The services by name. The file of a service adds its own line with `declare module '#framework/modules'`. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- filled by the services themselves
export interface Services {}

interface Parts {
  controller: Lazy<Controller>
  directive: Element
  attribute: Directive<HTMLElement>
  service: () => unknown
  filter: Filter
}
type Kind = keyof Parts
type Registration = { [K in Kind]: { kind: K; name: string; part: Parts[K] } }[Kind]

export class FrameworkModule {
  readonly registrations: Registration[] = []
  readonly configBlocks: (() => void)[] = []
  readonly runBlocks: (() => void)[] = []

  constructor(
    readonly name: string,
    public requires: string[],
  ) {}

  controller(name: string, load: Lazy<Controller>) {
    return this.add({ kind: 'controller', name, part: load })
  }

  /** An element that templates use under its name in kebab case. */
  directive(name: string, element: Element) {
    return this.add({ kind: 'directive', name, part: element })
  }

  /** What templates write on an element as "v-" and its name in kebab case. */
  attribute(name: string, directive: Directive<HTMLElement>) {
    return this.add({ kind: 'attribute', name, part: directive })
  }

  factory<K extends keyof Services & string>(name: K, make: () => Services[K]) {
    return this.add({ kind: 'service', name, part: make })
  }

  constant<K extends keyof Services & string>(name: K, value: Services[K]) {
    return this.factory(name, () => value)
  }

  filter(name: string, filter: Filter) {
    return this.add({ kind: 'filter', name, part: filter })
  }

  config(block: () => void) {
    this.configBlocks.push(block)
    return this
  }

  run(block: () => void) {
    this.runBlocks.push(block)
    return this
  }

  private add(registration: Registration) {
    this.registrations.push(registration)
    return this
  }
}

const modules = new Map<string, FrameworkModule>()
const parts: { [K in Kind]: Map<string, Parts[K]> } = {
  controller: new Map(),
  directive: new Map(),
  attribute: new Map(),
  service: new Map(),
  filter: new Map(),
}
const created = new Map<string, unknown>()

export function findModule(name: string) {
  return modules.get(name)
}

export function createModule(name: string, requires: string[] = []) {
  const module = new FrameworkModule(name, requires)
  modules.set(name, module)
  return module
}

/** Loads `name` and all that it requires, dependencies first, each once. */
export function loadModule(name: string, loaded = new Set<FrameworkModule>()) {
  const module = modules.get(name)
  if (!module) throw new Error(`module ${name} is not available`)
  if (loaded.has(module)) return loaded
  loaded.add(module)
  for (const required of module.requires) loadModule(required, loaded)
  for (const { kind, name, part } of module.registrations) (parts[kind] as Map<string, unknown>).set(name, part)
  // Re-inserting puts a module behind its dependencies: the blocks run in that order.
  loaded.delete(module)
  loaded.add(module)
  return loaded
}

/** Loads every module that the build has registered, the app's own last. */
export function loadModules(appModule: string) {
  const loaded = new Set<FrameworkModule>()
  for (const name of modules.keys()) if (name !== appModule) loadModule(name, loaded)
  return loadModule(appModule, loaded)
}

/** Finds a service by name; it is created on first use. */
export function service<K extends keyof Services & string>(name: K): Services[K] {
  if (!created.has(name)) {
    const make = parts.service.get(name)
    if (!make) throw new Error(`service ${name} is not registered`)
    created.set(name, forTheRun(make))
  }
  return created.get(name) as Services[K]
}

export function hasService(name: string) {
  return parts.service.has(name)
}

export const findController = (name: string) => parts.controller.get(name)
export const findFilter = (name: string) => parts.filter.get(name)
export const elements = () => parts.directive.entries()
export const attributes = () => parts.attribute.entries()

/** For tests: replaces a service, or forgets everything when called without one. */
export function provideService<K extends keyof Services & string>(name: K, value: Services[K]) {
  parts.service.set(name, () => value)
  created.set(name, value)
}

export function resetModules() {
  modules.clear()
  created.clear()
  for (const kind of Object.values(parts)) kind.clear()
}
