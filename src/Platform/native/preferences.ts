/*
 * Unwraps the plugin's result objects, so callers get the bare value or list; a key that was never
 * set reads as null.
 */
import { Preferences } from '@capacitor/preferences'
import type { Preferences as PreferencesFacility } from '../preferences'

const preferences: PreferencesFacility = {
  get: async (key) => (await Preferences.get({ key })).value,
  set: (key, value) => Preferences.set({ key, value }),
  remove: (key) => Preferences.remove({ key }),
  keys: async () => (await Preferences.keys()).keys,
}
export default preferences
