import { nextTick } from 'vue'
import { offerSettings } from '#app/Services/MobileServices/switchToSettings'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { barcodeScanner } from '#platform/barcode-scanner'

/** What a screen says when there is nothing to scan with. */
interface Words {
  noScanner: string
  noPermission: string
}

let scanning = false

/** From the tap on, also while the camera is still asked for. */
export const isScanning = () => scanning

/** Scans one QR code under the overlay. Nothing when the member cancels, or after being told why there is none. */
export async function scanQRCode(words: Words) {
  if (scanning) return undefined
  scanning = true
  return askAndScan(words).finally(() => (scanning = false))
}

async function askAndScan({ noScanner, noPermission }: Words): Promise<string | undefined> {
  const ui = service('UI')
  if (!(await barcodeScanner.isAvailable())) return void ui.ShowAlert(noScanner)
  if (!['granted', 'limited'].includes(await barcodeScanner.requestPermission())) {
    return void (await offerSettings(noPermission))
  }
  try {
    const code = await scan()
    if (!code) return
    if (code.format !== 'QR_CODE') ui.ShowAlert('Looks like you tried to scan the wrong code. Please try again.')
    else if (!code.content) ui.ShowAlert('There was an error scanning your code. Please try again.')
    else return code.content
  } catch (error) {
    const reason = error instanceof Error ? error.message : String(error)
    ui.ShowAlert(`There was a problem scanning, please try again: ${reason}. If this problem continues please close and re-open the app.`)
  }
}

async function scan() {
  root.Scan!.isRunning = true
  try {
    await nextTick()
    return await barcodeScanner.scan(document.getElementById('barcodeScannerOverlay')!)
  } finally {
    root.Scan!.isRunning = false
  }
}
