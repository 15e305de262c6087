/*
 * Puts the browser's callback-style geolocation behind a promise and hands `facility` a native
 * counterpart for it.
 */
import type { Coordinates } from '#contract/deviceLocation'
import { facility } from './facility'

export interface Position {
  /** Fails with a `code`: 1 permission denied, 2 position unavailable, 3 timed out, 0 anything else. */
  current(options: PositionOptions): Promise<Coordinates>
}

const browser: Position = {
  async current(options) {
    // A failure rejects with the browser's own error, whose codes 1 to 3 are already those of the
    // interface.
    const { coords } = await new Promise<GeolocationPosition>((resolve, reject) =>
      navigator.geolocation.getCurrentPosition(resolve, reject, options),
    )
    return { latitude: coords.latitude, longitude: coords.longitude, accuracy: coords.accuracy }
  },
}

export const position = facility(browser, () => import('./native/position'))
