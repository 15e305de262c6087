import { useLayer } from '#app/Services/UIKit/layers'
import { root } from '#framework/root'
import { barcodeScanner } from '#platform/barcode-scanner'

declare module '#framework/root' {
  interface Root {
    /** What the buttons over the barcode scanner do, and whether they show. */
    Scan?: { isRunning: boolean; cancelScan(): false; toggleFlashlight(): void }
  }
}

export function installScan() {
  root.Scan = {
    isRunning: false,
    cancelScan() {
      barcodeScanner.stop()
      return false
    },
    toggleFlashlight: () => barcodeScanner.toggleTorch(),
  }
  useLayer(() => !!root.Scan?.isRunning, root.Scan.cancelScan)
}
