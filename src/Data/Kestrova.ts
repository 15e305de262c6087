import { KeyManager } from './KeyManager'
import { LocalStorage } from './LocalStorage'

/** What the whole run shares: the app-wide store and the device's key. */
export class KestrovaApp {
  readonly isMobileApp = Environment.isMobile
  readonly isMobile = Environment.isMobile
  readonly purpose = Environment.purpose
  LocalStorage!: LocalStorage
  KeyManager!: KeyManager

  constructor() {
    this.init()
  }

  init() {
    this.LocalStorage = new LocalStorage({ type: this.purpose })
    this.KeyManager = new KeyManager(this.LocalStorage)
  }
}
