/** The camera as a reader of QR codes. */
export interface BarcodeScanner {
  /** The pending scan ends without content. */
  stop(): void
  toggleTorch(): void
}

/** Nothing where there is no scanner. */
export const barcodeScanner = (): BarcodeScanner | undefined => undefined
