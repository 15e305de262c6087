/*
 * Tells whether the page may use the position, and gets leave for it. An answer from asking is
 * kept for as long as the page lives and goes before what the browser's permission query says.
 */
import type { LocationPermissions, PermissionStatus } from '#contract/deviceLocation'
import { appSettings } from './app-settings'
import { facility } from './facility'
import { position } from './position'

const statuses = { granted: 'granted', denied: 'deniedAlways', prompt: 'notRequested' } as const

/** Some browsers go on saying "prompt" after a yes. */
let answered: PermissionStatus | undefined

const status = async () => answered ?? statuses[(await navigator.permissions.query({ name: 'geolocation' })).state]

/** A browser asks when it is asked for a position. */
async function request() {
  // The wait of 0 is there for the question, not for a position: code 1 is a refusal, while a
  // timeout, code 3, still counts as granted.
  const refused = await position.current({ timeout: 0 }).then(
    () => false,
    ({ code }: { code: number }) => code === 1,
  )
  return (answered = refused ? 'deniedAlways' : 'granted')
}

const browser: LocationPermissions = {
  isAvailable: async () => (await status()) === 'granted',
  status,
  request,
  preciseStatus: status,
  requestPrecise: request,
  servicesAreOn: async () => 'geolocation' in navigator,
  wifiIsOn: async () => true,
  openSettings: () => appSettings.open(),
}

export const locationPermissions = facility(window.simulator?.locationPermissions ?? browser, () => import('./native/location-permissions'))
