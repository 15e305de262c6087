import { ErrorScreen } from '#app/Controllers/MobileApp/ErrorScreen'
import { provideCustomEvent } from './customEvent'
import { HealthKitLink, SHealthLink } from './HealthLinks'
import { Login } from './Login'
import { watchConnection } from './offlineNotice'
import { Page } from './Page'
import { Settings } from './Settings'

declare global {
  interface Window {
    Mobile?: object
  }
}

class MobileGlobals {
  run() {
    Object.assign(window, { Page, Settings, Login, HealthKitLink, SHealthLink, ErrorScreen })
  }
}

class Mobile {
  constructor() {
    new MobileGlobals().run()
  }
}

/** What code outside the app's screens reaches by name, and what runs beside them. Code loaded twice changes nothing. */
export function installPageGlobals() {
  provideCustomEvent()
  if (window.Mobile) return
  window.Mobile = new Mobile()
  watchConnection()
}
