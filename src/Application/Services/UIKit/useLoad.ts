import { nextTick, onScopeDispose, shallowReactive } from 'vue'
import type { EndpointName, ParamsOf, PayloadOf } from '#contract/endpoints'
import { useInView } from '#framework/lifetime'
import { noteContext } from '../MobileUnifyAPI/context'
import { maskedCall, type CallOptions } from './maskedCall'

export interface LoadOptions<Name extends EndpointName> extends Omit<CallOptions, 'changes' | 'isWanted'> {
  /** Worked out at each load. */
  params?: () => ParamsOf<Name>
  show(payload: PayloadOf<Name>): void
}

export interface Load {
  loading: boolean
  /** The latest load was refused or got no reply: the place for `load_failed`, whose "Try Again" calls `load`. */
  failed: boolean
  /** Whether its payload was shown. */
  load(): Promise<boolean>
}

/** What a screen loads: the newest request wins, and nothing shows or alerts once the screen or its member has gone. */
export function useLoad<Name extends EndpointName>(endpoint: Name, { params, show, ...options }: LoadOptions<Name>): Load {
  const state = shallowReactive({ loading: false, failed: false, load })
  const isInView = useInView()
  let latest = 0
  onScopeDispose(() => latest++)
  return state

  async function load() {
    const run = ++latest
    const lasts = noteContext()
    state.loading = true
    // During the set-up the element is not drawn yet.
    if (options.mask) await nextTick()
    const reply = await maskedCall(endpoint, params?.() ?? ({} as ParamsOf<Name>), {
      ...options,
      isWanted: () => run === latest && lasts() && isInView(),
    })
    if (run !== latest) return false
    state.loading = false
    if (!lasts()) return false
    state.failed = !reply?.success
    if (reply?.success) show(reply.payload as PayloadOf<Name>)
    return !state.failed
  }
}
