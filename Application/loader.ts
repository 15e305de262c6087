import { settings } from '#settings'

/** Brings the app into the main page, and newer versions of it onto the phone. */
export interface Loader {
  load(): void
  /** The host from which to take an update, perhaps with a folder behind it. */
  hostname: string
  /** True: takes the host's version even if it is the one that runs. */
  forceManifest: boolean
  /** Fetches the host's version and checks it; it runs from the next start on. */
  validateAndRetrieve(): Promise<string>
}

declare global {
  interface Window {
    Loader: Loader
  }
}

const entry = () => {
  if (Environment.purpose === 'web') return import('./web')
  if (Environment.purpose === 'api') return import('./api')
  return import('./mobile')
}

window.Loader = {
  load: () => void entry(),
  hostname: settings.updateHosts[0] ?? '',
  forceManifest: false,
  validateAndRetrieve: () => Promise.reject(new Error('to come')),
}
