import type { StateName } from '#contract/states'
import { nextTick, shallowReactive } from 'vue'
import {
  createRouter,
  createWebHistory,
  isNavigationFailure,
  NavigationFailureType,
  type RouteLocationNormalized,
  type RouteLocationRaw,
} from 'vue-router'
import { broadcast } from './events'
import { HttpFailure } from './http'
import { forgetScreens, loadScreens, showScreens, wouldLoseEntries } from './screens'
import { chainOf, defineState, routePattern, states, takesRest, type Params, type State, type StateRecord } from './states'

export type { Params }

export interface GoOptions {
  /** Builds the screen anew, also when it is the current one. */
  reload?: boolean
  /** Takes the place of the current entry in the history. */
  replace?: boolean
  /** Back reaches nothing before the screen, and no earlier one is kept. */
  startsAnew?: boolean
  /** The screen in view ends with all that was typed, also a kept one, and without a question. */
  endsScreen?: boolean
  /** The screen in view waits until it is entered again, also one that isn't kept. */
  keepsScreen?: boolean
}

export interface NextViewOptions {
  disableBack?: boolean
  disableAnimate?: boolean
}

/** A guard lets a state pass with true, refuses it with false, or names the path to go to instead. */
export type Guard = (state: State, params: Params) => boolean | string

/** What an entry of the browser's history remembers beside its address. */
interface Entry {
  position?: number
  /** The position of the first entry that Back may reach. */
  first?: number
  /** The parameters that the address doesn't hold. */
  params?: Params
}

interface Move extends GoOptions {
  params?: Params
}

/**
 * The one road between screens: states have names and addresses, and nothing else in the app touches the router
 * or the page's location.
 */
class Navigation {
  /** The state shown now. */
  readonly current = shallowReactive({
    name: '' as StateName | '',
    params: {} as Params,
    path: '',
    fragment: '',
    canGoBack: false,
    cameBack: false,
  })
  /** Asks before a screen with entries ends. */
  mayLoseEntries = async () => true
  /** Whether the browser is to ask before its tab closes or loads anew. */
  holdsPage = () => false
  /** The app itself goes, and has asked what there was to ask. */
  private isLeaving = false
  private readonly router = createRouter({ history: this.createHistory(), routes: [] })
  private readonly guards: Guard[] = []
  /** The position in the history while a leave is in question; nothing at other times. */
  private heldAt?: number
  private asking?: Promise<boolean>
  /** Nothing more is asked until the next screen is there. */
  private mayLeave = false
  private position = 0
  private nextView: NextViewOptions = {}
  /** What the address of the move under way doesn't tell; nothing for one through the history. */
  private moving?: Move
  /** The states entered in this run, by their position in the history. */
  private readonly entered: string[] = []

  constructor() {
    window.addEventListener('beforeunload', (event) => {
      if (!this.isLeaving && this.holdsPage()) event.returnValue = true
    })
    // The browser would also ask where a link starts a mail or a call.
    const startsProgram = ({ target }: Event) => {
      const link = target instanceof Element && target.closest<HTMLAnchorElement>('a[href]')
      if (link && !link.protocol.startsWith('http')) this.leave(() => {})
    }
    window.addEventListener('click', startsProgram, true)
    this.router.beforeEach((to) => {
      for (const guard of this.guards) {
        const answer = guard(states.get(String(to.name))!, addressedBy(to))
        if (answer !== true) return answer
      }
      return this.mayLeave || !this.losesEntries(to) || this.ask()
    })
    this.router.beforeResolve((to) =>
      loadScreens(chainOf(String(to.name))).catch((error: unknown) => {
        // After an error the router calls no `afterEach`.
        Object.assign(this, { mayLeave: false, moving: undefined })
        return stayWithoutCode(error, to.fullPath)
      }),
    )
    this.router.afterEach((to, from, failure) => {
      // Another one is on its way.
      if (isNavigationFailure(failure, NavigationFailureType.cancelled)) return
      const { moving } = this
      Object.assign(this, { mayLeave: false, moving: undefined })
      if (failure) this.nextView = {}
      else this.arrive(to, from.path, moving)
    })
  }

  state(name: string, record: StateRecord) {
    const state = defineState(name, record)
    if (!record.abstract && record.url !== undefined) {
      const path = routePattern(state)
      // An empty last segment ranks above a parameter: so "/events" is the list, and not "/events/:id" without its id.
      const alias = state.pathNames.length || path.endsWith('/') ? [] : [`${path}/`]
      this.router.addRoute({ name, path, alias, component: { render: () => null } })
    }
    return this
  }

  /** Where an address leads that no state has. */
  otherwise(path: string) {
    // Not a guard's answer: that comes later, and would overtake whatever has been opened meanwhile.
    const redirect = (to: { path: string }) => {
      broadcast('pathChange', to.path)
      return { path, query: {}, hash: '' }
    }
    this.router.addRoute({ path: '/:unknown(.*)*', redirect })
  }

  guard(guard: Guard) {
    this.guards.push(guard)
  }

  /** Opens the state that the page's address names. */
  start() {
    const { pathname, search, hash } = window.location
    this.current.path = pathname
    return this.router.replace(pathname + search + hash)
  }

  /**
   * Opens a state; parameters that its address has no place for travel beside it, as plain JSON. A name that no state
   * has leads where such an address does.
   */
  async go(name: StateName, params: Params = {}, options: GoOptions = {}) {
    const state = states.get(name)
    if (!state) return this.goToPath(`/${name}`, options)
    const addressed = [...state.pathNames, ...state.queryNames]
    const beside = Object.fromEntries(Object.entries(params).filter(([key]) => !addressed.includes(key)))
    await this.move(locationOf(state, params), JSON.parse(JSON.stringify(beside)) as Params, options)
  }

  /** Opens an address of the app. */
  async goToPath(address: string, options: GoOptions = {}) {
    const { path, query, hash } = this.router.resolve(address)
    await this.move({ path, query, hash }, {}, options)
  }

  /** Shows the current state afresh. */
  reload() {
    return this.go(this.current.name as StateName, this.current.params, { reload: true })
  }

  href(name: StateName | '', params: Params = {}) {
    const state = states.get(name)
    return state && this.router.resolve(locationOf(state, params)).href
  }

  /** Whether an address belongs to a state. */
  knows(path: string) {
    return states.has(String(this.router.resolve(path).name))
  }

  /** The current state and those that Back can reach, newest first. */
  trail(): (string | undefined)[] {
    const { position = 0, first = position } = this.entry()
    return Array.from({ length: position - first + 1 }, (_, steps) => this.entered[position - steps])
  }

  /** Goes back; false when there is nothing to go back to. */
  back(steps = 1) {
    if (!this.current.canGoBack) return false
    this.router.go(-steps)
    return true
  }

  /** Makes the current screen the first one that Back can reach. */
  clearHistory() {
    this.writeEntry({ first: this.entry().position })
    this.current.canGoBack = false
  }

  /** Forgets the kept screens; the one in view ends when it is left. */
  clearCache() {
    forgetScreens()
  }

  /** Holds for the next screen alone. */
  nextViewOptions(options: NextViewOptions) {
    this.nextView = { ...this.nextView, ...options }
  }

  /** Makes the next screen the first one: Back reaches nothing before it, and no earlier screen is kept. */
  startAnew(options: NextViewOptions = {}) {
    this.nextViewOptions({ disableBack: true, ...options })
    this.clearCache()
    this.clearHistory()
  }

  /** The name is the current state's or that of one above it. */
  includes(name: StateName | '') {
    return chainOf(this.current.name).some((state) => state.name === name)
  }

  /** Loads a page afresh: the app's own to restart it, or another one on our hosts. */
  openPage(address: string, frame: Window = window) {
    this.leave(() => frame.location.assign(address))
  }

  /** Loads a page in the place of this one, to which Back then doesn't lead. */
  replacePage(address: string) {
    this.leave(() => window.location.replace(address))
  }

  /** Goes to another page without the browser's question. */
  leave(go: () => void) {
    this.isLeaving = true
    go()
    // The address of a mail or of another app leaves the page where it is.
    setTimeout(() => (this.isLeaving = false), 1000)
  }

  private losesEntries(to: RouteLocationNormalized) {
    const { params, reload = false, keepsScreen }: Move = this.moving ?? this.entry()
    return !keepsScreen && wouldLoseEntries(chainOf(String(to.name)), this.paramsOf(to, params), reload)
  }

  /** Whoever presses Back while the question is open is not asked twice. */
  private ask() {
    this.asking ??= this.askOnce().finally(() => (this.asking = undefined))
    return this.asking
  }

  private createHistory() {
    // The browser tells the window's listeners in the order in which they came, and the router must not hear of each Back.
    window.addEventListener('popstate', (event) => this.holdPlace(event))
    return createWebHistory()
  }

  /** Another Back while the question is open has no effect: the router would undo each by itself, and build the screen anew. */
  private holdPlace(event: PopStateEvent) {
    const { position = 0 } = this.entry()
    if (this.heldAt === undefined) {
      // Not where the router only comes back to the screen in view.
      if (position !== this.position) this.moving = undefined
      return
    }
    event.stopImmediatePropagation()
    if (position !== this.heldAt) window.history.go(this.heldAt - position)
  }

  private async askOnce() {
    const { position = 0 } = this.entry()
    this.heldAt = position
    this.mayLeave = await this.mayLoseEntries()
    // The router goes on from where it stood: a Back that had no effect must be undone by then.
    const isBack = () => (this.entry().position ?? 0) === position
    for (let look = 0; look < 50 && !isBack(); look++) await new Promise((resolve) => setTimeout(resolve, 20))
    this.heldAt = undefined
    return this.mayLeave
  }

  private async move(location: RouteLocationRaw & object, params: Params, options: GoOptions) {
    // The same address again makes no second entry, but may bring other parameters.
    const same = this.router.resolve(location).fullPath === this.router.currentRoute.value.fullPath
    const { position, first = position } = this.entry()
    const state = { params, first } as never
    const { replace = false, endsScreen = false } = options
    // Whoever goes elsewhere while the next screen still loads finds the one in view as that move would have left it.
    this.moving = { keepsScreen: this.moving?.keepsScreen, params, ...options }
    this.mayLeave ||= endsScreen
    await this.router.push({ ...location, state, replace: replace || same, force: same })
  }

  private paramsOf(to: RouteLocationNormalized, beside?: Params): Params {
    const defaults: Params[] = chainOf(String(to.name)).map((state) => defaultParams(state.record))
    return Object.assign({}, ...defaults, beside, addressedBy(to)) as Params
  }

  private arrive(to: RouteLocationNormalized, from: string, options?: GoOptions) {
    const name = String(to.name)
    let { path } = to
    const { disableBack = options?.startsAnew, disableAnimate } = this.nextView
    this.nextView = {}
    if (disableBack) this.writeEntry({ first: this.entry().position })
    if (states.get(name)!.record.secret) path = this.hideSecrets(name, addressedBy(to))

    const { position = 0, first = position, params: beside } = this.entry()
    this.entered[position] = name
    const params = this.paramsOf(to, beside)
    if (options?.startsAnew) forgetScreens()
    showScreens(chainOf(name), params, { ...options, animated: !disableAnimate })
    Object.assign(this.current, {
      name,
      params,
      path,
      fragment: to.hash.slice(1),
      canGoBack: position > first,
      cameBack: position < this.position,
    })
    this.position = position

    if (path !== from) broadcast('pathChange', path)
    broadcast('viewEnter', name)
    void nextTick(() => broadcast('viewAfterEnter', name))
  }

  /** Takes the secret parameters out of the page's address, and out of what the history notes of it now and later. */
  private hideSecrets(name: string, addressed: Params) {
    const state = states.get(name)!
    const shown = Object.entries(addressed).filter(([key]) => !state.record.secret!.includes(key))
    const { fullPath, path } = this.router.resolve(locationOf(state, Object.fromEntries(shown)))
    this.router.options.history.replace(fullPath)
    return path
  }

  private entry() {
    return (window.history.state ?? {}) as Entry
  }

  private writeEntry(change: Pick<Entry, 'first'>) {
    // The browser takes its time over each, and Safari counts them.
    if (this.entry().first === change.first) return
    window.history.replaceState({ ...window.history.state, ...change }, '')
  }
}

/** The parameters that an address holds, whether in its path or behind it. */
function addressedBy({ query, params }: RouteLocationNormalized): Params {
  const inPath = Object.entries(params).map(([name, value]) => [name, Array.isArray(value) ? value.join('/') : value])
  return Object.fromEntries([...Object.entries(query), ...inPath].filter(([, value]) => value !== '' && value !== undefined))
}

function locationOf(state: State, params: Params) {
  const written = (key: string) => (takesRest(state, key) ? String(params[key]).split('/') : String(params[key]))
  const pick = (names: string[]) => Object.fromEntries(names.filter((key) => params[key] != null).map((key) => [key, written(key)]))
  return { name: state.name, params: pick(state.pathNames), query: pick(state.queryNames) }
}

function defaultParams(record: StateRecord): Params {
  const valueOf = (given: unknown) => (typeof given === 'object' && given && 'value' in given ? given.value : given)
  return Object.fromEntries(Object.entries(record.params ?? {}).map(([name, given]) => [name, valueOf(given)]))
}

function stayWithoutCode(error: unknown, path: string) {
  if (!(error instanceof HttpFailure)) throw error
  broadcast('screenMissing', error, path)
  return false
}

export const navigation = new Navigation()
