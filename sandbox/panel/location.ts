/*
 * Replaces the browser's `getCurrentPosition` and gives the simulator its location permissions and
 * background service. They share one `state` object, the one in `simulator.answers`, which
 * `change` alters in place and stores. The panel's changes arrive as `locationChanges` events, the
 * app's requests through `permissions`, and both hold from the next call on.
 */
import type { Coordinates, LocationPermissions, PermissionStatus, SimulatedLocation } from '#contract/deviceLocation'
import type { Simulator } from '#contract/simulator'
import { simulateBackgroundLocation } from './location-service'
import { memory } from './simulator'

export const atRiversideGym: Coordinates = { latitude: 45.5232, longitude: -122.6703, accuracy: 15 }

/** Gives the phone a place, location permissions and a background service. */
export function simulateLocation(simulator: Simulator) {
  const state = (simulator.answers.location ??= {})
  const change = (changes: SimulatedLocation) => {
    Object.assign(state, changes)
    memory.write(simulator.answers)
  }
  // Has to be registered before the background service, since listeners run in order of
  // registration: the service then records the new place, not the one before.
  simulator.on('locationChanges', change)

  const { geolocation } = navigator
  // Kept before it is replaced, and bound because the native method throws without its
  // `geolocation` object.
  const askBrowser = geolocation.getCurrentPosition.bind(geolocation)
  geolocation.getCurrentPosition = (found, failed, options) => {
    // The permission is checked first, so a phone with neither permission nor signal fails with
    // code 1, not 2. These are the standard codes for a denied permission and an unavailable
    // position.
    const { place = atRiversideGym } = state
    const fail = (code: number, message: string) => failed?.({ code, message } as GeolocationPositionError)
    if (!isGranted(state)) fail(1, 'The simulated phone has no permission.')
    else if (place === 'noSignal' || state.servicesOff) fail(2, 'The simulated phone has no signal.')
    else if (place === 'browser') askBrowser(found, failed, options)
    else found({ coords: place, timestamp: Date.now() } as GeolocationPosition)
  }

  simulator.locationPermissions = permissions(state, change)
  simulator.backgroundLocation = simulateBackgroundLocation(simulator)
}

/**
 * Covers 'granted' and 'grantedWhenInUse'; a status that was never set counts as not granted.
 */
const isGranted = ({ status }: SimulatedLocation) => !!status?.startsWith('granted')

function permissions(state: SimulatedLocation, change: (changes: SimulatedLocation) => void): LocationPermissions {
  const answering =
    <Asked extends unknown[], Answer>(name: keyof LocationPermissions, answer: (...asked: Asked) => Answer) =>
    async (...asked: Asked) => {
      // Thrown inside an async function, so the app gets a rejected promise. The name must equal
      // the method's key for the panel's choice to take effect.
      if (state.fails === name) throw new Error(`The simulated phone fails at ${name}.`)
      return answer(...asked)
    }
  // Stores the outcome of a request, so that the status agrees with it afterwards: asking for
  // 'always' with no answer chosen stores 'granted', and `status` then reports that.
  const keep = (name: 'status' | 'preciseStatus', answer: PermissionStatus) => {
    change({ [name]: answer })
    return answer
  }
  return {
    isAvailable: answering('isAvailable', () => isGranted(state) && !state.servicesOff),
    status: answering('status', () => state.status ?? 'notRequested'),
    request: answering('request', (mode) => keep('status', state[mode] ?? (mode === 'always' ? 'granted' : 'grantedWhenInUse'))),
    preciseStatus: answering('preciseStatus', () => state.preciseStatus ?? 'notRequested'),
    requestPrecise: answering('requestPrecise', () => keep('preciseStatus', state.precise ?? 'granted')),
    servicesAreOn: answering('servicesAreOn', () => !state.servicesOff),
    wifiIsOn: answering('wifiIsOn', () => !state.wifiOff),
    openSettings: answering('openSettings', () => {
      change({ settingsOpened: (state.settingsOpened ?? 0) + 1 })
      // The panel is this phone's Settings app.
      const panel = document.querySelector('device-simulator')?.shadowRoot
      // The selector matches only a closed panel, as a click on the handle of an open one would
      // close it. The click comes before the scrolling because a hidden section has no place to
      // scroll to.
      panel?.querySelector<HTMLElement>('.handle[aria-expanded=false]')?.click()
      panel?.querySelector('#location')?.scrollIntoView()
    }),
  }
}
