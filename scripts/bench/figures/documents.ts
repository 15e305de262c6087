/*
 * Checks whether photos stay in memory after they are submitted. One signed-in page goes through
 * three rounds of adding twenty photos, submitting them and cancelling the submission, and the
 * heap is read after each round. The result is the third reading less the first, so what the first
 * round loads once doesn't count as a leak.
 */
import type { Page } from 'playwright-core'
import { signIn } from '../../../tests/sign-in'
import type { Figure } from '../figure'
import { heapOf, type Heap } from '../heap'

const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).click()

/** Noise, so that each photo stays as large as a real one, and no two share their memory. */
async function samplePhoto(page: Page) {
  const base64 = await page.evaluate(() => {
    // Four bytes for each pixel and a width of 1000 give a height of 1000. The noise also falls on
    // the alpha bytes.
    const pixels = new ImageData(
      Uint8ClampedArray.from({ length: 4 * 1000 * 1000 }, () => Math.random() * 256),
      1000,
    )
    const canvas = document.createElement('canvas')
    canvas.width = canvas.height = 1000
    canvas.getContext('2d')!.putImageData(pixels, 0, 0)
    return canvas.toDataURL('image/jpeg').split(',')[1]!
  })
  return { name: 'photo.jpg', mimeType: 'image/jpeg', buffer: Buffer.from(base64, 'base64') }
}

async function addPhotos(page: Page) {
  await page.evaluate(() => globalThis.kestrovastate!.go('app.addactivitydocupload', { activitytypeid: 8 }))
  for (let count = 1; count <= 20; count++) {
    await tap(page, /^Add (a|Another) Photo/)
    // The next press waits until this photo is shown, which keeps the numbering and the file
    // choosers in step.
    await page.getByAltText(`Photo ${count}`, { exact: true }).waitFor()
  }
}

async function submit(page: Page) {
  await tap(page, 'Next Step')
  await page.getByLabel('Yes').check()
  await tap(page, 'Next Step')
  await page.getByLabel('Which date').fill(new Date().toLocaleDateString('en-CA'))
  await tap(page, /^Submit/)
  await page.getByText('have been submitted').waitFor()
  await tap(page, /^OK$/)
  // Its notice has a button for each photo, and the dashboard must be the same at each measurement.
  const notice = page.getByRole('listitem').filter({ hasText: 'Your submission is under review' })
  await notice.getByRole('button', { name: 'Cancel Submission' }).click()
  // The heap is read right after this, so the notice must be gone from the page first.
  await notice.waitFor({ state: 'detached' })
}

async function leftByPhotos(page: Page) {
  await signIn(page, 'member@example.com')
  await page.goto('/dashboard/')
  await page.waitForFunction(() => globalThis.kestrovastate)
  // Registered once for all rounds; each chooser that opens gets a newly made photo.
  page.on('filechooser', (chooser) => void samplePhoto(page).then((photo) => chooser.setFiles(photo)))
  const left: Heap[] = []
  let held = 0
  while (left.length < 3) {
    await addPhotos(page)
    // Read in the third round, while its twenty photos are still attached. Less the reading after
    // that submission, it shows how much a leaked round would weigh.
    if (left.length === 2) held = (await heapOf(page)).data
    await submit(page)
    left.push(await heapOf(page))
  }
  const more = (kind: keyof Heap) => (left[2]![kind] - left[0]![kind]).toFixed(2)
  return `${more('data')} MB, where one holds ${(held - left[2]!.data).toFixed(0)} MB; beside it ${more('code')} MB of compiled code, ${more('browser')} MB in the browser`
}

export const figures: Figure[] = [
  ['Memory that a third submission of twenty photos leaves above the first', async ({ phone }) => leftByPhotos(await phone()), 'none'],
]
