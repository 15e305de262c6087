import { facility } from './facility'

/** Versions of the app beside the one that the phone's shell was built with. */
export interface Packages {
  write(version: string, file: string, content: Blob): Promise<void>
  /** Starts the app afresh from this version, now and each time until the shell itself is a newer one. */
  run(version: string): Promise<void>
}

/** A browser gets the newest version from its server with every page. */
const browser: Packages = {
  write: async () => {},
  run: async () => {},
}

export const packages = facility(browser, () => import('./native/packages'))
