import '#framework/environment'
import { local } from '#app/Apps/Local'
import { KestrovaApp } from '#data/Kestrova'
import { inShell } from '#platform/facility'
import { devicePreferences } from '#platform/preferences'
import { settings } from '#settings'

/** Brings the app into the main page, and newer versions of it onto the phone. */
export interface Loader {
  load(): Promise<void>
  /** The host from which to take an update, perhaps with a folder behind it. */
  hostname: string
  /** True: takes any other version, not only a newer one. */
  forceManifest: boolean
  /** Fetches the host's version; what it resolves to is for a log. */
  validateAndRetrieve(): Promise<string>
}

declare global {
  interface Window {
    Loader: Loader
  }
}

window.Loader = {
  async load() {
    if (inShell() && (await (await updates()).startRetrieved())) return
    prepareCalls()
    await app()
    if (inShell()) await lookForUpdate()
  },
  hostname: settings.defaultUpdateHost,
  forceManifest: false,
  async validateAndRetrieve() {
    const { retrieveUpdate } = await updates()
    return retrieveUpdate(this.hostname, this.forceManifest ? undefined : local.CurrentVersion)
  },
}

const updates = () => import('./Loader/updates')

function app() {
  if (Environment.purpose === 'web') return import('./web')
  if (Environment.purpose === 'api') return import('./api')
  return import('./mobile')
}

/** What the first call needs and takes long: done while the bundle arrives. */
function prepareCalls() {
  // Reads the device's key, or makes it at the very first start.
  globalThis.Kestrova ??= new KestrovaApp()
  // The browser loads its time zones at the first question. The key goes first: it is made beside the page's own work.
  if (!('Temporal' in globalThis)) setTimeout(() => Intl.DateTimeFormat())
}

/** Staff may have chosen another host for this phone. */
async function lookForUpdate() {
  const loader = window.Loader
  loader.hostname = (await devicePreferences.get('ManifestHostname')) ?? loader.hostname
  loader.forceManifest = (await devicePreferences.get('ForceManifest')) === 'true'
  if (loader.hostname) await loader.validateAndRetrieve()
}
