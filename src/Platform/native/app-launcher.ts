/*
 * Asks the system whether it can open an address, and opens it, without passing on the plugin's
 * result.
 */
import { AppLauncher as Plugin } from '@capacitor/app-launcher'
import type { AppLauncher } from '../app-launcher'

const appLauncher: AppLauncher = {
  canOpen: async (url) => (await Plugin.canOpenUrl({ url })).value,
  open: async (url) => void (await Plugin.openUrl({ url })),
}
export default appLauncher
