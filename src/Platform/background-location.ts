import type { BackgroundLocation } from '#contract/deviceLocation'
import { facility } from './facility'

/** A browser follows nobody by itself: there the tracker's own loop asks, while the page is open. */
const browser: BackgroundLocation = {
  ready: async () => ({ running: false }),
  start: async () => {},
  stop: async () => {},
  currentPosition: async () => (await import('./position')).position.current({ enableHighAccuracy: true, timeout: 30_000 }),
}

export const backgroundLocation = facility(window.simulator?.backgroundLocation ?? browser, () => import('./native/background-location'))
