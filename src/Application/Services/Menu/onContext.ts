import { on } from '#framework/events'
import { root } from '#framework/root'

/** Runs a screen's start now if somebody is signed in, and again whenever the signed-in context has been loaded. */
export function onContext(start: () => void) {
  on('rootDataReady', start)
  if (root.RootData?.Individual) start()
}
