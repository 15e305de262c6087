import { canonicalize as canonicalText } from '#contract/canonicalize'
import { KestrovaApp } from '#data/Kestrova'
import { KeyManager as KeyManagerClass } from '#data/KeyManager'
import { DataSource } from './Services/Grid/Grid/DataSource'
import { utility, type Utility as UtilityClass } from './Utility'

declare global {
  var Utility: UtilityClass
  var canonicalize: typeof canonicalText
  var KeyManager: typeof KeyManagerClass
  var Kestrova: KestrovaApp
  /** The rows of a server table, for a grid. */
  var KestrovaDataSource: typeof DataSource
}

/** What pages around the app may call. One that exists already stays. */
export function installGlobals() {
  globalThis.Utility ??= utility
  globalThis.KestrovaDataSource ??= DataSource
  globalThis.canonicalize ??= canonicalText
  globalThis.KeyManager ??= KeyManagerClass
  globalThis.Kestrova ??= new KestrovaApp()
}
