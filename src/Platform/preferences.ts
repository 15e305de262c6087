import { facility } from './facility'

/** A store of texts that outlives the run. */
export interface Preferences {
  get(key: string): Promise<string | null>
  set(key: string, value: string): Promise<void>
  remove(key: string): Promise<void>
  keys(): Promise<string[]>
}

export const browserPreferences: Preferences = {
  get: async (key) => localStorage.getItem(key),
  set: async (key, value) => localStorage.setItem(key, value),
  remove: async (key) => localStorage.removeItem(key),
  keys: async () => Object.keys(localStorage),
}

/** The phone's own store: unlike a web view's, the system doesn't empty it to gain room. */
export const devicePreferences = facility(browserPreferences, () => import('./native/preferences'))
