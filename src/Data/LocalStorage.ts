import { browserPreferences, devicePreferences, type Preferences } from '#platform/preferences'

export interface LocalStorageConfig {
  /** The build's purpose; "mobile" selects the device's store, any other the browser's. */
  type: string
  ready?: () => void
}

/** The app-wide store: texts by name, kept across runs, log-outs and members. */
export class LocalStorage {
  readonly config: Required<LocalStorageConfig>
  private readonly store: Preferences

  constructor(config: LocalStorageConfig) {
    this.config = { ready: () => {}, ...config }
    this.store = config.type === 'mobile' ? devicePreferences : browserPreferences
  }

  getItem(key: string) {
    return this.store.get(key)
  }

  /** Null leaves nothing under the key. */
  setItem(key: string, value: string | number | null) {
    return value === null ? this.store.remove(key) : this.store.set(key, String(value))
  }

  removeItem(key: string) {
    return this.store.remove(key)
  }

  keys() {
    return this.store.keys()
  }
}
