import { utility, type Utility as UtilityClass } from './Utility'

declare global {
  var Utility: UtilityClass
}

/** What pages around the app may call. One that exists already stays. */
export function installGlobals() {
  globalThis.Utility ??= utility
}
