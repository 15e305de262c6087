import {
  defineComponent,
  h,
  inject,
  KeepAlive,
  markRaw,
  onActivated,
  onErrorCaptured,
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
const level: InjectionKey<Pick<Screen, 'state' | 'key'>> = Symbol('level')

/** The screen in each state's `<state-view>`; the main page's own view has the empty name. */
const shown = shallowReactive(new Map<string, Screen>())
const kept = new Map<string, Screen>()
const alive = shallowRef<string[]>([])
const code = new Map<ViewRecord, { template: Component; controller?: Controller }>()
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

export function showScreens(chain: State[], params: Params, { reload = false, animated = true }) {
  const leaf = chain.at(-1)!
  // Where several states of the chain fill one place, the innermost shows.
  const places = new Map(chain.filter((state) => viewOf(state.record)).map((state) => [placeOf(state, chain), state]))

  for (const [place, state] of places) {
    const { name, record } = state
    const own = state === leaf ? params : addressed(state, params)
    const before = shown.get(place)
    const staysAround = before?.state === name && (state !== leaf || shownLeaf.startsWith(`${name}.`))
    const slot = slotOf(state, own)
    const candidate = staysAround ? before : kept.get(slot)
    // Around another screen only its address counts, or a kept wizard would go with the list that was entered with more.
    const isAround = staysAround || state !== leaf
    const usable = candidate && (isAround ? same(addressed(state, candidate.params), addressed(state, own)) : same(candidate.params, own))
    const screen = usable && (!reload || record.abstract) ? candidate : createScreen(state, own, animated)
    kept.delete(slot)
    if (screen.kept) kept.set(slot, screen)
    shown.set(place, screen)
  }
  // Also in a frame that waits: else its last page would wake with it, whichever page is entered next.
  for (const place of shown.keys()) if (!places.has(place)) shown.delete(place)
  shownLeaf = leaf.name

  const hidden = [...kept.values()].filter((screen) => ![...shown.values()].includes(screen))
  for (const { slot } of hidden.slice(0, -mostKept)) kept.delete(slot)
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

/** Drops every kept screen; those in view end when they are left. */
export function forgetScreens() {
  for (const screen of kept.values()) {
    if (screen.frame) continue
    screen.kept = false
    kept.delete(screen.slot)
  }
  refreshAlive()
}

function refreshAlive() {
  alive.value = [...new Set([...kept.values(), ...shown.values()])].map((screen) => screen.key)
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
