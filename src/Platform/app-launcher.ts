import { facility } from './facility'

/** Other apps on the phone. An address is an Android package, or an iOS scheme followed by "://". */
export interface AppLauncher {
  canOpen(address: string): Promise<boolean>
  open(address: string): Promise<void>
}

const browser: AppLauncher = {
  canOpen: async (address) => !!window.simulator?.answers.installedApps?.includes(address),
  open: async (address) => window.simulator?.send('appLaunched', { address }),
}

export const appLauncher = facility(browser, () => import('./native/app-launcher'))
