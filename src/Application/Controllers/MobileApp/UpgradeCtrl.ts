import { onActivated } from 'vue'
import { openInBrowser } from '#platform/system-browser'
import { utility } from '#app/Utility'
import { safeAddress } from '#app/Utility/addresses'
import { service } from '#framework/modules'
import { root } from '#framework/root'

const storeSchemes = ['market:', 'itms:', 'itms-apps:', 'itms-appss:']

export function UpgradeCtrl() {
  onActivated(() => service('UI').HideMask())
  return { GoToAppStore }
}

async function GoToAppStore() {
  // The server may ask for a newer app before it has told whose brand this is: then the last one known counts.
  const brand = root.RootData?.Branding ?? (await service('Branding').Load())
  if (!brand) return
  const store = utility.IsAndroid() ? brand.GooglePlayUrl?.replace(/^.*?\/store\/apps\//, 'market://') : brand.ITunesUrl
  const address = safeAddress(store, storeSchemes)
  if (address) openInBrowser(address)
}
