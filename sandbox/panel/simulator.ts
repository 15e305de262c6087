/*
 * Passes events between the panel, the simulated parts and the app, and keeps the phone's answers
 * in the session storage. Changing `answers` stores nothing by itself; that takes a call of
 * `memory.write`.
 */
import type { SimulatedAnswers, SimulatedEvents, Simulator } from '#contract/simulator'

type Event = keyof SimulatedEvents
/**
 * With `never` as its parameter, a listener for any event's detail fits into the one map.
 */
type Listener = (detail: never) => void

const key = 'simulator'

/** Lasts as long as the browser's tab, so that an app that starts afresh finds the same phone. */
export const memory = {
  read: () => JSON.parse(sessionStorage.getItem(key) ?? '{}') as SimulatedAnswers,
  write: (answers: SimulatedAnswers) => sessionStorage.setItem(key, JSON.stringify(answers)),
}

export function createSimulator(): Simulator {
  const listeners = new Map<Event, Listener[]>()
  const waiting = new Map<Event, unknown[]>()
  return {
    answers: memory.read(),
    send(event, ...[detail]) {
      // An event that nobody listens to yet is queued, not lost.
      const listening = listeners.get(event)
      if (listening) listening.forEach((listener) => listener(detail as never))
      else waiting.set(event, [...(waiting.get(event) ?? []), detail])
    },
    on(event, listener) {
      listeners.set(event, [...(listeners.get(event) ?? []), listener])
      // The first listener gets the queued events in the order they were sent. The queue is then
      // deleted, so later listeners get only new ones.
      waiting.get(event)?.forEach((detail) => listener(detail as never))
      waiting.delete(event)
    },
  }
}
