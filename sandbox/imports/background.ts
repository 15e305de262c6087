import { remembered } from '../server/state'

const delay = 2000

/** A reset forgets what was still to do. */
const waiting = remembered(() => new Set<() => void>())

/** Work that a real server hands to a queue: here it is done a moment after the reply. */
export function inBackground(work: () => void) {
  waiting.current.add(work)
  setTimeout(() => waiting.current.delete(work) && work(), delay).unref()
}

/** For unit tests, which don't wait. */
export function finishBackgroundWork() {
  for (const work of waiting.current) if (waiting.current.delete(work)) work()
}
