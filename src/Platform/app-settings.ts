import { facility } from './facility'

export interface AppSettings {
  /** Opens the app's own page of the system's settings, where permissions are given; fails where there is none. */
  open(): Promise<void>
}

const browser: AppSettings = {
  open: async () => {
    throw new Error('A browser has no settings page for the app.')
  },
}

export const appSettings = facility(browser, () => import('./native/app-settings'))
