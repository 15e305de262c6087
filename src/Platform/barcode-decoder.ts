import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill'
import address from 'zxing-wasm/reader/zxing_reader.wasm?url'

// Left alone, the library would fetch its machine code from another host.
prepareZXingModule({ overrides: { locateFile: () => address } })

const detector = new BarcodeDetector({ formats: ['qr_code'] })

export async function readQRCode(picture: HTMLVideoElement) {
  const [code] = await detector.detect(picture)
  return code?.rawValue
}
