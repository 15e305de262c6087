import {
  defineComponent,
  getCurrentInstance,
  h,
  inject,
  KeepAlive,
  markRaw,
  onActivated,
  onErrorCaptured,
  onScopeDispose,
  provide,
  shallowReactive,
  shallowRef,
  type Component,
  type InjectionKey,
} from 'vue'
import { broadcast } from './events'
import { findController, type Controller } from './modules'
import type { Params, State, StateRecord, ViewRecord } from './states'

/** One drawn screen: lives from its first entry until it is left, or is kept while others show. */
interface Screen {
  key: string
  /** Under which it is kept. */
  slot: string
  state: string
  params: Params
  /** Holds other screens and has no place of its own in the history. */
  frame: boolean
  kept: boolean
  component: Component
}

interface ScreenContext {
  state: string
  params: Params
  screen: object
}

const mostKept = 10
const context: InjectionKey<ScreenContext> = Symbol('screen')
const keysAround: InjectionKey<string[]> = Symbol('keys of the screens around')
const level: InjectionKey<Pick<Screen, 'state' | 'key'>> = Symbol('level')

/** The screen in each state's `<state-view>`; the main page's own view has the empty name. */
const shown = shallowReactive(new Map<string, Screen>())
/** The one shown last stands last. */
const kept = new Set<Screen>()
const alive = shallowRef<string[]>([])
const code = new Map<ViewRecord, { template: Component; controller?: Controller }>()
/** What tells of entries in a screen or in a part of it. `around` are the keys of the screens that would take them along. */
const holders = new Map<() => boolean, { state?: string; around: string[] }>()
let shownLeaf = ''
let count = 0

/** What stands in a screen's place while it isn't known whether the person may enter, where they may not, and where it can't be drawn. */
export const standIns: { waiting?: Component; refused?: Component; failed?: Component } = {}

/** Vue's words for where an error of drawing arose, and the numbers that its production build gives in their place. */
const whileDrawing = /^(setup function|render function|component update)$|#runtime-(0|1|15)$/

/** Values and operations of the screen that this template belongs to. */
export function useScreen<T extends object>(): T {
  return inject(context)!.screen as T
}

/** The parameters with which the screen was entered. */
export function stateParams<T extends object = Params>(): Partial<T> {
  return (inject(context, undefined)?.params ?? {}) as Partial<T>
}

/**
 * In the set-up of a screen or of a part: tells later whether something stands there that was typed and isn't saved. What is
 * `passedOn` to the next screen doesn't go with this one.
 */
export function holdEntries(hasEntries: () => boolean, { passedOn = false } = {}) {
  if (!getCurrentInstance()) return
  holders.set(hasEntries, { state: inject(context, undefined)?.state, around: passedOn ? [] : inject(keysAround, []) })
  onScopeDispose(() => holders.delete(hasEntries))
}

/** In a screen's set-up; what it gives ends the screen while another one shows, also one with entries. */
export function useEnd() {
  const key = inject(keysAround, undefined)?.at(-1)
  return () => {
    for (const screen of kept) if (screen.key === key) kept.delete(screen)
    refreshAlive()
  }
}

/** Whether any screen, shown or kept, holds entries. */
export const someScreenHoldsEntries = () => statesWithEntries().length > 0

/** The states of the screens that hold entries. */
export const statesWithEntries = () => [...holders].flatMap(([hasEntries, { state }]) => (hasEntries() ? [state] : []))

const holdsEntries = ({ key }: Screen) => [...holders].some(([hasEntries, { around }]) => around.includes(key) && hasEntries())

/** Whether a screen with entries would end if these states were shown now. */
export function wouldLoseEntries(chain: State[], params: Params, reload: boolean) {
  const next = screensFor(chain, params, reload)
  const stays = (screen: Screen) => kept.has(screen) || next.some((each) => each.screen === screen)
  const isOutdated = (screen: Screen) => next.some((each) => each.outdated === screen)
  return [...kept, ...shown.values()].some((screen) => (isOutdated(screen) || !stays(screen)) && holdsEntries(screen))
}

const viewOf = (record: StateRecord): [name: string, view: ViewRecord] | undefined =>
  record.templateUrl ? ['@', record as ViewRecord] : Object.entries(record.views ?? {})[0]

/** The state in whose template the view of the chain's state is drawn. */
function placeOf(state: State, chain: State[]) {
  const name = viewOf(state.record)![0]
  if (name === 'menuContent') return chain[0]!.name
  return name.includes('@') ? name.slice(name.indexOf('@') + 1) : (chain[chain.indexOf(state) - 1]?.name ?? '')
}

/** Loads the code of all that the states show, so that a screen appears whole or not at all. */
export async function loadScreens(chain: State[]) {
  await Promise.all(chain.map((state) => loadScreen(state.record)))
}

async function loadScreen(record: StateRecord) {
  const view = viewOf(record)?.[1]
  if (!view || code.has(view)) return
  const controllerCode = view.controller ? findController(view.controller) : undefined
  if (view.controller && !controllerCode) throw new Error(`controller ${view.controller} is not registered`)
  const [template, controller] = await Promise.all([view.template!(), controllerCode?.()])
  code.set(view, { template: markRaw(template.default), controller: controller?.default })
}

/** What each place is to show: a screen that is there already, or else a new one, which takes the place of an outdated one. */
function screensFor(chain: State[], params: Params, reload: boolean) {
  const leaf = chain.at(-1)!
  // Where several states of the chain fill one place, the innermost shows.
  const places = new Map(chain.filter((state) => viewOf(state.record)).map((state) => [placeOf(state, chain), state]))

  return [...places].map(([place, state]) => {
    const own = state === leaf ? params : addressed(state, params)
    const before = shown.get(place)
    const staysAround = before?.state === state.name && (state !== leaf || shownLeaf.startsWith(`${state.name}.`))
    // Around another screen only its address counts, or a kept wizard would go with the list that was entered with more.
    const isAround = staysAround || state !== leaf
    const isUsable = (screen: Screen) =>
      isAround ? same(addressed(state, screen.params), addressed(state, own)) : same(screen.params, own)
    const slot = slotOf(state, own)
    const found = (staysAround ? [before] : [...kept].filter((screen) => screen.slot === slot)).findLast(isUsable)
    const isOutdated = reload && !state.record.abstract
    return { place, state, params: own, slot, screen: isOutdated ? undefined : found, outdated: isOutdated ? found : undefined }
  })
}

export function showScreens(chain: State[], params: Params, { reload = false, endsScreen = false, keepsScreen = false, animated = true }) {
  const left = [...shown.values()].find(({ state }) => state === shownLeaf)
  if (left && keepsScreen) kept.add(left)
  if (left && endsScreen) kept.delete(left)
  const next = screensFor(chain, params, reload)
  for (const { place, state, params, slot, outdated, screen = createScreen(state, params, animated) } of next) {
    // A slot keeps one screen, and those with entries.
    for (const other of kept) if (other === outdated || (other.slot === slot && !holdsEntries(other))) kept.delete(other)
    kept.delete(screen)
    if (screen.kept) kept.add(screen)
    shown.set(place, screen)
  }
  // Also in a frame that waits: else its last page would wake with it, whichever page is entered next.
  for (const place of shown.keys()) if (!next.some((each) => each.place === place)) shown.delete(place)
  shownLeaf = chain.at(-1)!.name

  const hidden = [...kept].filter((screen) => ![...shown.values()].includes(screen))
  for (const screen of hidden.slice(0, -mostKept)) if (!holdsEntries(screen)) kept.delete(screen)
  refreshAlive()
}

const addressed = ({ pathNames, queryNames }: State, params: Params) =>
  Object.fromEntries([...pathNames, ...queryNames].map((name) => [name, params[name]]))

/**
 * The console keeps one screen of a state; the phone one for each address, so that Back finds each as it was left. Editors
 * in the console have one for all that they were entered with: what was typed in one stays when another record is opened.
 */
function slotOf(state: State, params: Params) {
  const onPhone = Environment.purpose === 'mobile'
  if (state.record.abstract || (!onPhone && state.record.sticky !== 'each')) return state.name
  return JSON.stringify([state.name, ...Object.values(onPhone ? addressed(state, params) : params)])
}

const same = (one: Params, other: Params) =>
  [...new Set([...Object.keys(one), ...Object.keys(other)])].every(
    (key) => JSON.stringify(one[key] ?? null) === JSON.stringify(other[key] ?? null),
  )

/** Drops every kept screen without entries; those in view end when they are left. */
export function forgetScreens() {
  for (const screen of kept) {
    if (screen.frame || holdsEntries(screen)) continue
    screen.kept = false
    kept.delete(screen)
  }
  refreshAlive()
}

function refreshAlive() {
  alive.value = [...new Set([...kept, ...shown.values()])].map((screen) => screen.key)
}

function createScreen(of: State, params: Params, animated: boolean): Screen {
  const { name: state, record } = of
  const key = `${state}:${++count}`
  const frame = !!record.abstract
  const { template, controller } = code.get(viewOf(record)![1])!
  const keeps = Environment.purpose === 'mobile' ? record.cache !== false : !!record.sticky
  const ofScreen: ScreenContext = { state, params, screen: {} }

  const content = defineComponent({
    setup() {
      ofScreen.screen = controller?.() ?? {}
      return () => h(template)
    },
  })
  const component = defineComponent({
    name: key,
    setup() {
      provide(context, ofScreen)
      provide(level, { state, key })
      provide(keysAround, [...inject(keysAround, []), key])
      if (frame) return () => h(content)
      // An element taken out of the page loses its scroll position.
      const area = shallowRef<HTMLElement>()
      let scrolled = 0
      onActivated(() => area.value && (area.value.scrollTop = scrolled))
      const onScroll = () => (scrolled = area.value?.scrollTop ?? 0)
      const hasFailed = shallowRef(false)
      onErrorCaptured((error, _, where) => {
        // After an error in a handler the screen still stands, with all that was typed.
        if (!whileDrawing.test(where)) return
        hasFailed.value = true
        broadcast('drawingFailed', error)
        return false
      })
      const drawn = () => {
        if (hasFailed.value) return h(standIns.failed ?? 'div', { onRetry: () => (hasFailed.value = false) })
        const allowed = record.allowed ? record.allowed(params) : true
        return h((allowed ? content : allowed === false ? standIns.refused : standIns.waiting) ?? 'div')
      }
      return () =>
        h(
          'div',
          {
            ref: area,
            class: ['screen', { 'screen-animated': animated }],
            'data-state': state,
            tabindex: -1,
            onScrollPassive: onScroll,
          },
          drawn(),
        )
    },
  })
  return { key, slot: slotOf(of, params), state, params, frame, kept: frame || keeps, component: markRaw(component) }
}

/** Draws the screen of the state below the one whose template it stands in. */
export const StateView = defineComponent({
  name: 'StateView',
  setup() {
    const around = inject(level, undefined)
    return () => {
      // A screen that has given way to a newer one of its state is still there for a moment, and must not start that one's pages.
      const isCurrent = !around || [...shown.values()].some(({ key }) => key === around.key)
      const screen = isCurrent ? shown.get(around?.state ?? '') : undefined
      return h(KeepAlive, { include: alive.value }, () => (screen ? h(screen.component, { key: screen.key }) : undefined))
    }
  },
})
