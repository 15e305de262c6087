/*
 * Turns the panel's pause, resume, offline and online into what a page would notice in a real
 * browser. Each change sets the properties first and sends the event after, so that listeners read
 * the new state.
 */
import type { Simulator } from '#contract/simulator'

/** A browser knows these states itself, so the panel changes what the browser says. */
export function simulateBrowserState({ on }: Simulator) {
  const setHidden = (hidden: boolean) => {
    override(document, 'hidden', hidden)
    override(document, 'visibilityState', hidden ? 'hidden' : 'visible')
    document.dispatchEvent(new Event('visibilitychange'))
  }
  on('pause', () => setHidden(true))
  on('resume', () => setHidden(false))

  // Kept from before any change, so that going online can put the real fetch back.
  const connectedFetch = window.fetch
  const setOnline = (online: boolean) => {
    override(navigator, 'onLine', online)
    window.fetch = online ? connectedFetch : () => Promise.reject(new TypeError('The simulated phone is offline.'))
    window.dispatchEvent(new Event(online ? 'online' : 'offline'))
  }
  on('offline', () => setOnline(false))
  on('online', () => setOnline(true))
}

/**
 * Defined on the object itself, this hides the browser's own getter. Without `configurable`, the
 * second change of the same property would throw.
 */
const override = (target: object, name: string, value: unknown) => Object.defineProperty(target, name, { value, configurable: true })
