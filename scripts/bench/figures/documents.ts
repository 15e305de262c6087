import type { Page } from 'playwright-core'
import { signIn } from '../../../tests/sign-in'
import type { Figure } from '../figure'

/** Noise, so that each photo stays as large as a real one. */
async function samplePhoto(page: Page) {
  const base64 = await page.evaluate(() => {
    const pixels = new ImageData(Uint8ClampedArray.from({ length: 4 * 1000 * 1000 }, () => Math.random() * 256), 1000)
    const canvas = document.createElement('canvas')
    canvas.width = canvas.height = 1000
    canvas.getContext('2d')!.putImageData(pixels, 0, 0)
    return canvas.toDataURL('image/jpeg').split(',')[1]!
  })
  return { name: 'photo.jpg', mimeType: 'image/jpeg', buffer: Buffer.from(base64, 'base64') }
}

async function addPhotosAndSubmit(page: Page) {
  const tap = (name: string | RegExp) => page.getByRole('button', { name }).click()
  await page.evaluate(() => globalThis.kestrovastate!.go('app.addactivitydocupload', { activitytypeid: 8 }))
  for (let count = 1; count <= 20; count++) {
    await tap(/^Add (a|Another) Photo/)
    await page.getByAltText(`Photo ${count}`, { exact: true }).waitFor()
  }
  await tap('Next Step')
  await page.getByLabel('Yes').check()
  await tap('Next Step')
  await page.getByLabel('Which date').fill(new Date().toLocaleDateString('en-CA'))
  await tap(/^Submit/)
  await page.getByText('have been submitted').waitFor()
  await tap(/^OK$/)
  await page.getByText('Your submission is under review').first().waitFor()
}

async function leftByPhotos(page: Page) {
  await signIn(page, 'member@example.com')
  await page.goto('/dashboard/')
  await page.waitForFunction(() => globalThis.kestrovastate)
  const photo = await samplePhoto(page)
  page.on('filechooser', (chooser) => void chooser.setFiles(photo))
  const devtools = await page.context().newCDPSession(page)
  const used: number[] = []
  while (used.length < 3) {
    await addPhotosAndSubmit(page)
    await devtools.send('HeapProfiler.collectGarbage')
    // Long texts stand beside the heap.
    const { usedSize, backingStorageSize } = await devtools.send('Runtime.getHeapUsage')
    used.push(usedSize + backingStorageSize)
  }
  return used.map((bytes) => `${(bytes / 1e6).toFixed(0)} MB`).join(', ')
}

export const figures: Figure[] = [['Memory in use after each of three submissions of twenty photos', async ({ phone }) => leftByPhotos(await phone()), 'no growth']]
