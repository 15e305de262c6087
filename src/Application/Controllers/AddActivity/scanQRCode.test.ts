/*
 * Checks that `scanQRCode` runs one scan at a time: of two taps in the same moment the second
 * gives undefined, and a tap after the end of the first scan works again.
 */
import { expect, test, vi } from 'vitest'
import { provideService } from '#framework/modules'
import { root } from '#framework/root'
import { barcodeScanner } from '#platform/barcode-scanner'
import { scanQRCode } from './scanQRCode'

test('a second tap while the camera is asked for starts no second scan', async () => {
  provideService('UI', {} as never)
  root.Scan = { isRunning: false } as never
  vi.spyOn(barcodeScanner, 'isAvailable').mockResolvedValue(true)
  const ask = vi.spyOn(barcodeScanner, 'requestPermission').mockResolvedValue('granted')
  vi.spyOn(barcodeScanner, 'scan').mockResolvedValue({ format: 'QR_CODE', content: 'code' })
  const tap = () => scanQRCode({ noScanner: '', noPermission: '' })
  expect(await Promise.all([tap(), tap()])).toEqual(['code', undefined])
  // Counted before the third tap, which may ask again.
  expect(ask).toHaveBeenCalledOnce()
  expect(await tap()).toBe('code')
})
