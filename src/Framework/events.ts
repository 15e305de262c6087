import type { HttpFailure } from './http'
import { bindToScreen } from './lifetime'

/** Root-level events and what they carry. A feature adds its own with `declare module '#framework/events'`. */
export interface Events {
  /** A screen is being entered. */
  viewEnter: [state: string]
  /** The entered screen is up. */
  viewAfterEnter: [state: string]
  /** The address path changed. */
  pathChange: [path: string]
  /** The screen at an address could not open, since its code didn't arrive. */
  screenMissing: [failure: HttpFailure, path: string]
  /** A screen could not be drawn, and offers to start anew. */
  drawingFailed: [error: unknown]
}

type Listener<E extends keyof Events> = (...args: Events[E]) => void
const listeners = new Map<keyof Events, Set<never>>()

export function broadcast<E extends keyof Events>(event: E, ...args: Events[E]) {
  for (const listener of [...(listeners.get(event) ?? [])] as Listener<E>[]) listener(...args)
}

/**
 * Listens until the returned function is called, and in a screen at the longest until the screen ends.
 * A hidden screen gets the latest of what it missed when it shows again.
 */
export function on<E extends keyof Events>(event: E, listener: Listener<E>) {
  let hidden = false
  let missed: Events[E] | undefined
  const receive = (...args: Events[E]) => {
    if (hidden) missed = args
    else listener(...args)
  }
  const ofEvent = (listeners.get(event) ?? new Set()) as Set<Listener<E>>
  listeners.set(event, ofEvent as Set<never>)
  ofEvent.add(receive)
  const off = () => void ofEvent.delete(receive)

  bindToScreen({
    shown() {
      hidden = false
      const args = missed
      missed = undefined
      if (args) listener(...args)
    },
    hidden: () => (hidden = true),
    ended: off,
  })
  return off
}
