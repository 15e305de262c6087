/*
 * Plays check-ins at a gym by QR code: a first scan starts a dial, a second scan of the same code
 * ends the stay, and enough time in between earns credit. The phone fixture stands for the device:
 * it delivers codes, lets time pass, and pauses the app or cuts its connection. The helpers build
 * on each other, from a single scan to a running check-in and its end. Most of the cases concern
 * what survives a reload, a lost reply or a dead connection, so the order of phone events, routes
 * and clicks is what each test is about.
 */
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { Page } from '@playwright/test'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'
import { heldCall } from './waits'

const overlay = (page: Page) => page.getByRole('dialog', { name: 'Scan QR Code' })
const dial = (page: Page) => page.getByRole('timer')
const again = (page: Page) => page.getByRole('button', { name: 'Scan QR Code again to finish' })
const icon = (page: Page) => page.getByRole('banner').getByRole('link', { name: 'check in' })

/**
 * Takes the type of the phone fixture from test itself. Parameters reads the last overload, with
 * title, details and body, so index 2 is the body and its first parameter holds the fixtures.
 */
type Phone = Parameters<Parameters<typeof test>[2]>[0]['phone']

async function scan(page: Page, phone: Phone, content: string) {
  // The code is sent once the overlay is up, so that it does not arrive before the scanner has
  // been opened.
  await expect(overlay(page)).toBeVisible()
  await phone.send('barcode', { content })
}

/**
 * Starts with a navigation of its own, so it can be called again from any screen, as after a lost
 * reply.
 */
async function scanFirst(page: Page, phone: Phone) {
  await page.goto('/add-activity/qr/1')
  await page.getByRole('button', { name: 'Scan QR Code' }).click()
  await scan(page, phone, 'KV-RIVERSIDE')
}

async function checkIn(page: Page, phone: Phone) {
  await scanFirst(page, phone)
  // Under a minute on the dial means a fresh check-in; an older one that was picked up again would
  // show its minutes.
  await expect(dial(page)).toHaveText(/^00:\d\d$/)
}

/**
 * Returns as soon as the code is sent and leaves the outcome to the caller, because a wrong code,
 * a lost reply and a credit all begin this way.
 */
async function finish(page: Page, phone: Phone, content = 'KV-RIVERSIDE') {
  await again(page).click()
  await scan(page, phone, content)
}

/** How often the server has been told of an end since. */
function countEnds(page: Page) {
  // The listener goes on filling this array after the return. It misses requests made before the
  // call, so the place of the call decides what is counted, and later entries need a poll.
  const ends: unknown[] = []
  page.on('request', (request) => request.url().endsWith('QRActivityDone') && ends.push(request.postDataJSON().code))
  return ends
}

test.beforeEach(({ page }) => signIn(page, 'member@example.com'))

test('a check-in runs on over a restart and another code, and earns once', async ({ page, phone }) => {
  await checkIn(page, phone)
  await expect(page.getByText('To earn credit you must stay at this location for 20 minutes')).toBeVisible()
  await expect(again(page)).toBeEnabled()
  expect(await seriousFaults(page)).toEqual([])
  // 15 minutes are short of the required 20, and make a restored dial easy to tell from one that
  // started again at zero.
  await phone.send('timePasses', { minutes: 15 })
  await again(page).click()
  await expect(overlay(page)).toBeVisible()
  await phone.send('backButton')
  await expect(overlay(page)).toBeHidden()
  // A wrong code is answered with a message and must not end the check-in; the dial is looked at
  // again below.
  await finish(page, phone, 'KV-HARBOR')
  await expect(page.getByRole('alertdialog')).toContainText('This is not the code of Riverside Gym.')
  await page.getByRole('button', { name: 'OK' }).click()

  // A goto loads the whole app anew, so the 15 minutes on the dial afterwards have to come from
  // what outlived the page.
  await page.goto('/resources')
  await icon(page).click()
  await expect(dial(page)).toHaveText(/^15:\d\d$/)
  // The app starts with its dashboard.
  await page.goto('/dashboard/')
  await expect(page).toHaveURL('/add-activity/done')
  await phone.send('timePasses', { minutes: 45 })
  // 15 and 45 minutes make 60, where the dial changes from minutes and seconds to a form with
  // hours.
  await expect(dial(page)).toHaveText(/^01:00:\d\d$/)
  await finish(page, phone)
  await expect(page.getByRole('status').filter({ hasText: 'Way to go!' })).toContainText('You got credit')
  await expect(page.getByText('$2.50')).toBeVisible()
  await expect(icon(page)).toBeHidden()
  expect(await seriousFaults(page)).toEqual([])

  // Begun after the credit was given, so the end already sent is not in it. It must stay empty:
  // the reload may show the result again but not report a second end.
  const ends = countEnds(page)
  await page.reload()
  await expect(page.getByText('$2.50')).toBeVisible()
  await expect(page.getByRole('banner')).toContainText('Activity Added')
  expect(ends).toEqual([])
})

test.describe('far from the server', () => {
  // Applies to this group alone. The page then lives in a time zone far from the server's, and the
  // check-in must still count as running.
  test.use({ timezoneId: 'Pacific/Auckland' })

  test('a check-in shows in the bar and on the dashboard, which leads back to it', async ({ page, phone }) => {
    const openDashboard = async () => {
      await page.getByRole('button', { name: 'Menu' }).click()
      await page.getByRole('link', { name: 'Dashboard' }).click()
    }
    await checkIn(page, phone)
    await expect(icon(page)).toBeVisible()
    // The first dashboard of a run leads on to the check-in.
    await Promise.all([page.waitForURL(/dashboard/), openDashboard()])
    // The dashboard may be left at once, so the wait for its address has to run alongside the
    // click; started later, it could miss it.
    await expect(page).toHaveURL(/done/)
    // The second visit in the same run stays on the dashboard, which now offers the way back as a
    // button.
    await openDashboard()
    await page.getByRole('button', { name: 'See Activity' }).click()
    await expect(dial(page)).toBeVisible()
  })
})

test('no lost reply loses a check-in or its credit', async ({ page, phone, fault }) => {
  await fault({ service: 'AddActivity\\AddQRActivity', kind: 'lost' })
  await scanFirst(page, phone)
  await expect(page.getByRole('alertdialog')).toContainText('We could not tell whether that worked.')
  // Scans again after the lost reply. The member must end up with a running dial, whether or not
  // the first scan had reached the server.
  await checkIn(page, phone)

  await phone.send('timePasses', { minutes: 30 })
  await fault({ service: 'AddActivity\\QRActivityDone', kind: 'lost' })
  // Holds the question the app asks when the reply to the end is lost. Until it is let go the
  // screen may say that the visit is over, but not yet speak of credit.
  const asked = heldCall(page, '**/GetCheckin')
  await finish(page, phone)
  await expect(page.getByText("It looks like you're done!")).toBeVisible()
  await expect(page.getByText('credit')).toBeHidden()
  await (await asked).continue()
  await expect(page.getByText('$2.50')).toBeVisible()

  await page.getByRole('button', { name: 'Menu' }).click()
  // The label and the number beside it are read as one text, so "Timeline2" would fail here.
  await expect(page.getByRole('listitem').filter({ hasText: 'Timeline' })).toHaveText('Timeline1')
})

test("a scan whose reply was lost does not end the next day's visit", async ({ page, phone, fault }) => {
  await fault({ service: 'AddActivity\\AddQRActivity', kind: 'lost' })
  await scanFirst(page, phone)
  await page.getByRole('button', { name: 'OK' }).click()
  // 24 times 60 minutes is one full day. The next scan must then begin a visit at 00 minutes
  // instead of ending the one whose reply was lost.
  await phone.send('timePasses', { minutes: 24 * 60 })
  await page.getByRole('button', { name: 'Scan QR Code' }).click()
  await scan(page, phone, 'KV-RIVERSIDE')
  await expect(dial(page)).toHaveText(/^00:\d\d$/)
})

test('a code that the server has not heard counts once it has, and only if it is the right one', async ({ page, phone }) => {
  // Both calls are cut, the report of the end and the question about the check-in, so the app can
  // learn nothing from the server. unrouteAll undoes this, which is why it is called anew for the
  // second attempt.
  const cutOff = () => page.route(/QRActivityDone|GetCheckin/, (route) => route.abort())
  await checkIn(page, phone)
  await phone.send('timePasses', { minutes: 30 })
  await cutOff()
  await finish(page, phone, 'KV-HARBOR')
  await expect(page.getByText("It looks like you're done!")).toBeVisible()
  await page.unrouteAll()
  await page.goto('/resources')
  // The wrong code was accepted without a verdict while cut off. It is judged after the restart,
  // on another screen, and the check-in stays open.
  await expect(page.getByRole('alertdialog')).toContainText('This is not the code of Riverside Gym.')
  await page.getByRole('button', { name: 'OK' }).click()

  await icon(page).click()
  await expect(dial(page)).toBeVisible()
  await cutOff()
  await finish(page, phone)
  await expect(page.getByText("It looks like you're done!")).toBeVisible()
  await page.unrouteAll()
  // Nothing is clicked or reloaded after the connection returns: the app has to send the waiting
  // code on its own.
  await expect(page.getByText('$2.50')).toBeVisible()
})

test('who scans out of a gym without reception has the credit, also if the app is opened again only in the evening', async ({
  page,
  phone,
}) => {
  await checkIn(page, phone)
  // The app is paused before the connection goes and time passes, so it first finds out about both
  // when it resumes.
  await phone.send('pause')
  await phone.send('offline')
  await phone.send('timePasses', { minutes: 45 })
  await phone.send('resume')
  const notice = page.getByRole('dialog', { name: 'No Internet Connection' })
  await notice.getByRole('button', { name: 'Close' }).click()
  // Between two walls a phone loses its connection again and again.
  await phone.send('offline')
  // The notice was closed by hand, and another loss of connection must not put it back in the way
  // of the scanner.
  await expect(notice).toBeHidden()
  await finish(page, phone)
  await expect(page.getByText("It looks like you're done!")).toBeVisible()

  await phone.send('pause')
  // By the evening 345 minutes have gone by since the check-in, well past the 180 at which a visit
  // times out. The credit still comes, because the stay ended at 45 minutes with the scan.
  await phone.send('timePasses', { minutes: 5 * 60 })
  await phone.send('online')
  await phone.send('resume')
  await expect(page.getByText('$2.50')).toBeVisible()
})

test('without a second scan the time runs out, on the screen or away from it', async ({ page, phone }) => {
  const ends = countEnds(page)
  await checkIn(page, phone)
  await phone.send('timePasses', { minutes: 180 })
  await expect(page.getByText('Out of Time!')).toBeVisible()
  // The dial stops at exactly three hours and does not run on into further seconds.
  await expect(dial(page)).toHaveText('03:00:00')
  await expect(icon(page)).toBeHidden()

  await checkIn(page, phone)
  await page.goto('/resources')
  await expect(icon(page)).toBeVisible()
  // One minute past the limit, this time with the dial off the screen. The icon must go as well
  // once the member moves on through the menu.
  await phone.send('timePasses', { minutes: 181 })
  await page.getByRole('button', { name: 'Menu' }).click()
  await page.getByRole('link', { name: 'Add Activity' }).click()
  await expect(icon(page)).toBeHidden()
  // One end for each of the two check-ins, both without credit. A third entry would mean that a
  // timeout was reported twice.
  await expect.poll(() => ends).toEqual(['timedOutNoCredit', 'timedOutNoCredit'])
})

test('a report by hand leaves the running check-in alone', async ({ page, phone }) => {
  await checkIn(page, phone)
  await page.goto('/add-activity/self-report/6/true')
  await page.getByLabel('Duration').fill('20')
  await page.getByRole('button', { name: 'Add Activity', exact: true }).click()
  await expect(page.getByText('Meditation, 20 minutes')).toBeVisible()
  await expect(page.getByText('This activity just earned you points on')).toBeVisible()
  await icon(page).click()
  // The meditation has been saved and credited by now, so a dial that still opens shows that the
  // two activities are kept apart.
  await expect(dial(page)).toBeVisible()
})

test('the scanner says what it lacks, and Back leaves it', async ({ page, phone }) => {
  const start = page.getByRole('button', { name: 'Scan QR Code' })
  await page.goto('/add-activity/qr/1')
  await expect(page.getByText('Gym Visit')).toBeVisible()
  expect(await seriousFaults(page)).toEqual([])
  await start.click()
  await expect(overlay(page)).toBeVisible()
  await phone.send('backButton')
  await expect(overlay(page)).toBeHidden()
  // The keyboard goes on where it was.
  await page.keyboard.press('Enter')
  await expect(overlay(page)).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(overlay(page)).toBeHidden()
  // Leaving the scanner by Back or Escape is a choice and not a failure, so no message may follow.
  await expect(page.getByRole('alertdialog')).toBeHidden()

  for (const [camera, message] of [
    ['refused', 'Looks like we do not have permission to use your camera to scan barcodes.'],
    ['missing', 'We could not start the scanner, please restart or reinstall your Kestrova app.'],
  ] as const) {
    // The function runs in the browser and cannot see variables of the test, so the answer is
    // handed over as an argument.
    await page.evaluate((camera) => (window.simulator!.answers.camera = camera), camera)
    await start.click()
    await expect(page.getByRole('alertdialog')).toContainText(message)
    await page.getByRole('alertdialog').getByRole('button').first().click()
  }
})

test('the camera reads a code', async ({ page }) => {
  const file = createRequire(import.meta.url).resolve('zxing-wasm/writer/zxing_writer.wasm')
  // Giving the writer its binary from the installed package spares it from having to find and load
  // the file itself.
  prepareZXingModule({ overrides: { wasmBinary: readFileSync(file).buffer as ArrayBuffer } })
  const { svg } = await writeBarcode('KV-RIVERSIDE', { format: 'QRCode' })
  // Runs before the app's own scripts, so the app meets the replaced camera from the start. The
  // drawing is passed in because the script cannot reach the test's variables.
  await page.addInitScript((svg) => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 640, height: 480 })
    const picture = Object.assign(new Image(), { src: `data:image/svg+xml,${encodeURIComponent(svg)}` })
    const draw = () => {
      const context = canvas.getContext('2d')!
      context.fillStyle = '#ddd'
      context.fillRect(0, 0, 640, 480)
      // The code sits in the middle of the frame: 220 + 200 + 220 is 640 across and 140 + 200 +
      // 140 is 480 down.
      context.drawImage(picture, 220, 140, 200, 200)
    }
    Object.assign(navigator.mediaDevices, {
      enumerateDevices: async () => [{ kind: 'videoinput' }],
      getUserMedia: async () => {
        // Drawn again every 50 ms: the picture may not have loaded at the first stroke, and a
        // captured canvas gives new frames when it is painted.
        setInterval(draw, 50)
        return canvas.captureStream()
      },
    })
  }, svg)
  await page.goto('/add-activity/qr/1')
  await page.getByRole('button', { name: 'Scan QR Code' }).click()
  await expect(dial(page)).toBeVisible()
})

test('refused activity types can be asked for again before a check-in, and leave a running one in view', async ({ page, phone }) => {
  await checkIn(page, phone)
  await page.route('**/AvailableActivityTypes', (route) => route.fulfill({ json: { success: false, IsAuthenticated: true } }))
  // The wait is set up before the reload so the reply cannot slip past. Once it is in, the enabled
  // button shows that the refusal did not hide the running check-in.
  await Promise.all([page.waitForResponse(/AvailableActivityTypes/), page.reload()])
  await expect(again(page)).toBeEnabled()
  await page.goto('/add-activity/qr/1')
  await expect(page.getByText('This could not be loaded')).toBeVisible()
  await page.unrouteAll()
  await page.getByRole('button', { name: 'Try Again' }).click()
  // With the types loaded, the page for a new scan gives way to the check-in that is still
  // running.
  await expect(again(page)).toBeVisible()
})

test('the length of a stay is that at the arrival of the code, also when the dial has rested', async ({ page, phone }) => {
  await checkIn(page, phone)
  await again(page).click()
  await expect(overlay(page)).toBeVisible()
  // Started before the scan and awaited after it, since the request may leave before the evaluate
  // returns.
  const end = page.waitForRequest('**/QRActivityDone')
  await page.evaluate(() => {
    // Both events are sent in one go inside the page, which leaves the dial no chance to tick in
    // between. The duration must then come from the clock, at least 25 × 60 = 1500 seconds, and
    // not from the last time shown.
    window.simulator!.send('timePasses', { minutes: 25 })
    window.simulator!.send('barcode', { content: 'KV-RIVERSIDE' })
  })
  expect((await end).postDataJSON().duration).toBeGreaterThanOrEqual(25 * 60)
})
