import { onScopeDispose, type EffectScope } from 'vue'
import { broadcast, on, type Events } from '#framework/events'

/** Root-level events, for code that stands outside the screen it listens for. */
export interface EmitService {
  /** Listens until the screen ends. */
  subscribe<E extends keyof Events>(screen: EffectScope, event: E, callback: (...args: Events[E]) => void): void
  notify<E extends keyof Events>(event: E, ...args: Events[E]): void
}

declare module '#framework/modules' {
  interface Services {
    EmitService: EmitService
  }
}

export const createEmitService = (): EmitService => ({
  subscribe(screen, event, callback) {
    const stop = on(event, callback)
    screen.run(() => onScopeDispose(stop))
  },
  notify: broadcast,
})
