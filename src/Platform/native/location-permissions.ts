/*
 * Asks the Cordova diagnostic plugin about location access and turns its callbacks into promises.
 * Yes-or-no questions go through isSo and permission questions through statusOf, which brings both
 * platforms' words to one set; both rest on ask.
 */
import type { LocationPermissions, PermissionStatus } from '#contract/deviceLocation'
import appSettings from './app-settings'

type Operation =
  | 'isLocationAvailable'
  | 'isLocationEnabled'
  | 'isWifiEnabled'
  | 'getLocationAuthorizationStatus'
  | 'requestLocationAuthorization'
  | 'getPermissionAuthorizationStatus'
  | 'requestRuntimePermission'
type Plugin = Record<Operation, (success: (answer: never) => void, failure: (error: unknown) => void, argument?: string) => void>

/** Android's words and those of iOS, in lower case. */
const statuses: Record<string, PermissionStatus> = {
  granted: 'granted',
  authorized: 'granted',
  authorized_when_in_use: 'grantedWhenInUse',
  denied: 'denied',
  denied_once: 'deniedOnce',
  denied_always: 'deniedAlways',
  not_requested: 'notRequested',
  not_determined: 'notRequested',
  restricted: 'restricted',
}

/**
 * `cordova` is read at the call and not on import. If it is absent, the access within the executor
 * throws, which rejects the promise instead of throwing at the caller.
 */
function ask<Answer>(operation: Operation, argument?: string) {
  const { cordova } = window as unknown as { cordova: { plugins: { diagnostic: Plugin } } }
  return new Promise<Answer>((resolve, reject) => cordova.plugins.diagnostic[operation](resolve, reject, argument))
}

const isSo = async (operation: Operation) => !!(await ask(operation))
/**
 * "AUTHORIZED_WHEN_IN_USE" is lowered first and so found as 'grantedWhenInUse'; a word that the
 * table lacks becomes 'other'.
 */
const statusOf = async (operation: Operation, argument?: string) =>
  statuses[(await ask<string>(operation, argument)).toLowerCase()] ?? 'other'

const locationPermissions: LocationPermissions = {
  isAvailable: () => isSo('isLocationAvailable'),
  status: () => statusOf('getLocationAuthorizationStatus'),
  // A mode other than 'always' asks for the narrower access.
  request: (mode) => statusOf('requestLocationAuthorization', mode === 'always' ? 'always' : 'when_in_use'),
  preciseStatus: () => statusOf('getPermissionAuthorizationStatus', 'ACCESS_FINE_LOCATION'),
  requestPrecise: () => statusOf('requestRuntimePermission', 'ACCESS_FINE_LOCATION'),
  servicesAreOn: () => isSo('isLocationEnabled'),
  wifiIsOn: () => isSo('isWifiEnabled'),
  openSettings: appSettings.open,
}
export default locationPermissions
