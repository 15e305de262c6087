import { nextTick, onScopeDispose, shallowReactive } from 'vue'
import type { EndpointName, ParamsOf, PayloadOf } from '#contract/endpoints'
import { useInView, useReturn } from '#framework/lifetime'
import { service } from '#framework/modules'
import { reportUncaught } from '#platform/monitoring'
import { noteContext } from '../MobileUnifyAPI/context'
import { maskedCall, type CallOptions } from './maskedCall'

export interface LoadOptions<Name extends EndpointName> extends Omit<CallOptions, 'changes' | 'isWanted' | 'draft' | 'findOut'> {
  /** Worked out at each load. */
  params?: () => ParamsOf<Name>
  show(payload: PayloadOf<Name>): void
  /** Said after a failure; without it `failed` alone tells. */
  onFailure?: string | false
  /** The screen's own load: until something shows, a failure opens the error screen. */
  errorScreen?: boolean
  /** Whether something shows, where that isn't always what this load has brought. */
  isShown?: () => boolean
  /** Shows also at a return that it loads, and that it failed: nobody is to read old figures as today's. */
  tellsAtReturn?: boolean
}

export interface Load {
  loading: boolean
  /** The latest load was refused, got no reply or couldn't be shown: the place for `load-failed`, whose "Try Again" calls `load`. */
  failed: boolean
  /** It failed because the server said no. */
  refused: boolean
  /** What the server said then. */
  message?: string
  /** What it says is about the choice on the screen: to ask again for the same is no use. */
  refusalsStand?: boolean
  /** Whether its payload was shown. */
  load(): Promise<boolean>
  /** Loads what is stored now, past the cache and without a mask. If that fails, what shows stays and nothing is said. */
  refresh(): Promise<boolean>
}

const unnoticed = { mask: false, quiet: true, onFailure: false, errorScreen: false } as const

/**
 * What a screen loads: the newest request wins, and nothing shows or alerts once the screen or its member has gone. At the
 * return to a kept screen, what shows already is loaded as quietly as with `refresh`, though the cache may answer.
 */
export function useLoad<Name extends EndpointName>(endpoint: Name, { params, show, ...options }: LoadOptions<Name>): Load {
  const state: Load = shallowReactive({ loading: false, failed: false, refused: false, load: () => load(false), refresh: () => load(true) })
  const isInView = useInView()
  const isReturning = useReturn()
  const isShown = options.isShown ?? (() => hasShown())
  let latest = 0
  /** For the present member. */
  let hasShown = () => false
  onScopeDispose(() => latest++)
  return state

  async function load(refreshes: boolean) {
    const run = ++latest
    const lasts = noteContext()
    const returns = isReturning()
    const quietly = refreshes || (returns && !options.tellsAtReturn && isShown())
    if (!quietly) state.loading = true
    // During the set-up the element is not drawn yet. At a return the facts that were missed may ask for the same load.
    if (options.mask || returns) await nextTick()
    if (run !== latest) return false
    const asked = params?.() ?? ({} as ParamsOf<Name>)
    if (refreshes) service('UnifyAPI').ClearCachedData(endpoint, asked)
    const reply = await maskedCall(endpoint, asked, {
      onFailure: false,
      ...options,
      errorScreen: options.errorScreen && !isShown(),
      ...(quietly && unnoticed),
      isWanted: () => run === latest && lasts() && isInView(),
    })
    if (run !== latest) return false
    state.loading = false
    if (!lasts() || (quietly && isShown() && !reply?.success)) return false
    state.failed = !reply?.success
    state.refused = reply?.success === false
    state.message = state.refused ? reply?.message : undefined
    if (reply?.success) showOrFail(reply.payload as PayloadOf<Name>, asked, !quietly && isInView())
    if (!state.failed) hasShown = lasts
    return !state.failed
  }

  function showOrFail(payload: PayloadOf<Name>, asked: ParamsOf<Name>, tells: boolean) {
    try {
      // Most screens would take it for a reply still to come, and stay blank.
      if (payload === null) throw new Error(`The payload of ${endpoint} is null.`)
      show(payload)
    } catch (error) {
      state.failed = true
      reportUncaught(error)
      if (tells && options.onFailure) service('UI').ShowAlert(options.onFailure)
    }
    if (state.failed) service('UnifyAPI').ClearCachedData(endpoint, asked)
  }
}
