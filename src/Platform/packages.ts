import { facility } from './facility'

/** Versions of the app beside the one that the phone's shell was built with. */
export interface Packages {
  /** Leaves none but the one that runs. */
  clear(): Promise<void>
  write(version: string, file: string, content: Blob): Promise<void>
  /** Starts the app afresh from this version, now and each time until the shell itself is a newer one. */
  run(version: string): Promise<void>
}

/** A browser gets the newest version from its server with every page. */
const browser: Packages = {
  clear: async () => {},
  write: async () => {},
  run: async () => {},
}

export const packages = facility(browser, () => import('./native/packages'))
