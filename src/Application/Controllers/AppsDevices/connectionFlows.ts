/*
 * Connects a service to the member and disconnects it again, by the way that the platform and the
 * service call for. On a phone, Google Fit, Apple Health and Samsung Health have their own routes,
 * while other services log in through the in-app browser; elsewhere the page is left for the
 * service's address. Both flows note the visit at their start and check it after waiting, before
 * they navigate. `isBrowsing` is shared by the log-in and the cleanup, so that a log-in browser is
 * closed once.
 */
import { onScopeDispose } from 'vue'
import type { TandrelService } from '#contract/Devices'
import { alertOnFailure } from '#app/Services/DevicesSyncMobile/HealthStores'
import { maskedForAWhile, within } from '#app/Services/DevicesSyncMobile/patience'
import { openPageAnew } from '#app/Services/Forms/keepEntries'
import { asText } from '#app/Services/UIKit/asText'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { inAppBrowser } from '#platform/in-app-browser'
import { openInBrowser } from '#platform/system-browser'
import { GoogleFitLogin } from './googleFit'
import { endOfLogIn, endsDisconnection, isAggregators, syncAddress, unsyncAddress, windowAddress, type Result } from './syncAddresses'
import { useVisit } from './visit'

const isPhone = Environment.purpose === 'mobile'
const disconnectWait = 20_000

const member = () => root.RootData!.Individual!

/** What the connect page's buttons do. A flow whose page or member has gone leads nowhere. `load` shows the service as it is now. */
export function useConnectionFlows(deviceid: string | undefined, load: () => unknown) {
  const ui = service('UI')
  const visit = useVisit()
  const pageAddress = new URL(navigation.href('app.deviceconnect', { deviceid })!, document.baseURI).href
  const baseurl = pageAddress.slice(0, pageAddress.indexOf('deviceconnect'))
  let isBrowsing = false
  onScopeDispose(closeBrowser)
  // One function for the whole setup: adding it twice registers it once, and the same reference
  // removes it.
  const loadAtReturn = () => document.visibilityState === 'visible' && void load()
  onScopeDispose(() => document.removeEventListener('visibilitychange', loadAtReturn))
  return { DirectConnect, RemoveConnection }

  function leaveFor(address: string) {
    if (Environment.purpose !== 'api') return void openPageAnew(address)
    // Other sites frame these pages, and log-in pages refuse to be framed.
    openInBrowser(address)
    document.addEventListener('visibilitychange', loadAtReturn)
  }

  async function DirectConnect(device: TandrelService) {
    const lasts = visit.note()
    if ((await ui.Confirm(`Do you want to connect directly to ${asText(device.name)}?`, 'Connect directly')) && lasts())
      await AddConnection(device, lasts)
  }

  async function AddConnection(device: TandrelService, lasts: () => boolean) {
    const ProcessStatusChange = async (result: Result, errormsg?: string) => {
      // The routes report their results through here, so this one check keeps a late result from
      // pulling the member back.
      if (lasts())
        await navigation.go(
          'app.deviceconnectconfirmation',
          { result, devicename: device.name, errormsg: errormsg || undefined },
          { reload: true },
        )
    }

    if (isPhone && device.name === 'Google Fit') {
      const outcome = await ui.masked(() => GoogleFitLogin(lasts))
      if (outcome) await ProcessStatusChange(outcome.result, outcome.errormsg)
    } else if (isPhone && device.name === 'Apple Health') {
      if (!(await maskedForAWhile(connectAppleHealth(), 'Connecting...'))) return
      await ProcessStatusChange('success')
      // The pull comes after the result page, so the member needn't wait for it to see the
      // success.
      await service('HealthKit').Pull(alertOnFailure('Apple Health'), false, true, false)
    } else if (isPhone && device.name === 'Samsung Health') {
      if (await maskedForAWhile(connectSamsungHealth(), 'Connecting...')) await ProcessStatusChange('success')
    } else {
      GoToAppSync(device, ProcessStatusChange)
    }
  }

  function GoToAppSync(device: TandrelService, handOver: (result: Result, errormsg?: string) => Promise<void>) {
    const address = syncAddress(device, member().DeviceUserToken)
    if (!address) return ui.ShowAlert(`${asText(device.name)} cannot be connected from here.`)
    if (!isPhone) return leaveFor(windowAddress(device.name, address, baseurl))

    const end = (result: Result | undefined, errormsg?: string) => {
      // Pages on the way give no result and are passed over. Once a result has come,
      // `closeBrowser` clears `isBrowsing`, so a load error after it can't report a second one.
      if (!result || !isBrowsing) return
      closeBrowser()
      void ui.masked(() => handOver(result, errormsg), 'Connecting...')
    }
    // Set before opening, as `end` ignores whatever arrives while this is false.
    isBrowsing = true
    inAppBrowser.open(address, {
      onStart: (page) => end(endOfLogIn(page)),
      onError: () => end('fail', 'The log-in page could not be loaded.'),
    })
  }

  async function RemoveConnection(device: TandrelService) {
    const lasts = visit.note()
    if (!(await ui.Confirm('Are you sure you want to stop auto syncing?', asText(device.name))) || !lasts()) return
    const address = unsyncAddress(device, member().EmployeeID, pageAddress)
    if (!address) return
    if (!isPhone) return leaveFor(address)

    const isDone = await ui.masked(async () => {
      // Uploads stop before the address is visited; for names other than the two health apps
      // `stopUploads` does nothing.
      if (!isAggregators(address)) await stopUploads(device.name)
      return visitUnseen(address)
    })
    if (!lasts()) return
    if (!isDone) ui.ShowAlert(`We could not stop auto syncing with ${device.name}. Please try again.`)
    else if (!navigation.back()) await navigation.go('app.devices', {}, { replace: true })
  }

  /** Whether the disconnection came to its end. */
  async function visitUnseen(address: string) {
    // Settles on whichever comes first: this page's address starting, a page that ends the
    // disconnection, or a load error. Later events change nothing, so the error that follows when
    // the shell's own address can't be loaded doesn't undo a success.
    const ended = new Promise<void>((resolve, onError) => {
      // In the shell this page's address is one that no other browser can load.
      const onStart = (page: string) => page.startsWith(pageAddress) && resolve()
      const onPage = (page: string) => endsDisconnection(page, address) && resolve()
      inAppBrowser.open(address, { onStart, onPage, onError }, { hidden: true })
    })
    try {
      await within(disconnectWait, ended)
      return true
    } catch {
      return false
    } finally {
      // Runs after success, error and timeout alike; otherwise the hidden browser would stay open.
      inAppBrowser.close()
    }
  }

  function closeBrowser() {
    // The hidden visit of `visitUnseen` doesn't set the flag, so this leaves it alone.
    if (isBrowsing) inAppBrowser.close()
    isBrowsing = false
  }
}

async function connectAppleHealth() {
  // Stays false when `Connect` finishes without calling back.
  let isConnected = false
  await service('HealthKit').Connect((success) => (isConnected = success))
  return isConnected
}

async function connectSamsungHealth() {
  // Undefined until `Pull` calls back: no answer ends quietly here, while an explicit false also
  // shows the alert.
  let isAllowed: boolean | undefined
  await service('SHealth').Pull((allHeld) => (isAllowed = allHeld), true, true, true, false)
  if (isAllowed === false)
    service('UI').ShowAlert('There was an error syncing Samsung Health. Please enable all permissions inside the Samsung Health App.')
  if (!isAllowed) return false
  const reply = await maskedCall('Devices\\ConnectSamsungHealth', { connected: true }, { mask: false })
  // Changed only after the server has accepted, so that the held member agrees with it.
  if (reply?.success) member().IsSamsungHealthConnected = true
  return !!reply?.success
}

async function stopUploads(name: string) {
  if (name === 'Apple Health') await service('HealthKit').Stop()
  if (name === 'Samsung Health') await service('SHealth').Stop()
}
