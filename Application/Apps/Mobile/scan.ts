/*
 * Puts the handlers for the scanner's two buttons on the shared root; without a scanner, `?.`
 * makes either press do nothing.
 */
import { root } from '#framework/root'
import { barcodeScanner } from '#platform/barcode-scanner'

declare module '#framework/root' {
  interface Root {
    /** What the buttons over the barcode scanner do. */
    Scan?: { cancelScan(): false; toggleFlashlight(): void }
  }
}

export function installScan() {
  root.Scan = {
    cancelScan() {
      barcodeScanner()?.stop()
      return false
    },
    toggleFlashlight: () => barcodeScanner()?.toggleTorch(),
  }
}
