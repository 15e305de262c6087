import type { TandrelApp, TandrelService } from '#contract/Devices'
import { utility } from '#app/Utility'
import { httpAddress } from '#app/Utility/addresses'
import { appLauncher } from '#platform/app-launcher'
import { openInBrowser } from '#platform/system-browser'
import type { Platform } from './groups'

/** A phone that hasn't said yet what it is counts as an iPhone. */
export const currentPlatform = (): Platform => (Environment.purpose !== 'mobile' ? 'Web' : utility.IsAndroid() ? 'Android' : 'iOS')

/** The launcher's latest answers, by address. They are the phone's, whoever is signed in. */
const lastAnswers = new Map<string, boolean>()

/** Only a bare package or scheme, so that the catalogue can't have the launcher open anything else. */
function launcherAddress({ AndroidAppID, iOSUrlScheme }: TandrelApp) {
  const name = utility.IsAndroid() ? AndroidAppID : iOSUrlScheme
  if (!name || !/^[\w.+-]+$/.test(name)) return undefined
  return utility.IsAndroid() ? name : `${name}://`
}

const isBuiltIn = (app: TandrelApp) => app.name === 'Apple Health' && !utility.IsAndroid()

export async function IsAppInstalled(app: TandrelApp) {
  const address = launcherAddress(app)
  const installed = isBuiltIn(app) || (!!address && !!(await appLauncher.canOpen(address).catch(() => false)))
  if (address) lastAnswers.set(address, installed)
  return installed
}

/** What `IsAppInstalled` last answered in this run. */
export const wasAppInstalled = (app: TandrelApp) => !!lastAnswers.get(launcherAddress(app) ?? '')

export function OpenApp({ apps = [] }: TandrelService) {
  const app = apps.findLast(({ installed }) => installed)
  const address = app && (utility.IsAndroid() || app.iOSAppID) && launcherAddress(app)
  if (address) appLauncher.open(address).catch(() => {})
}

export function DownloadApp({ apps = [] }: TandrelService) {
  const address = httpAddress(apps.at(-1)?.[utility.IsAndroid() ? 'PlayStoreLink' : 'iOSAppID'])
  if (address) openInBrowser(address)
}
