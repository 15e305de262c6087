/*
 * Checks what surrounds the screens of the app: start-up, code and styles that fail to load, a
 * lost connection, the start and offline pages, the update loader and the simulated phone.
 * Failures are made in two ways. Routes hold or abort requests for built files, while the phone
 * fixture sends events such as going offline or opening a URL. Routes and console listeners must
 * be in place before the navigation they watch, or the first requests and messages would slip past
 * them.
 */
import { expect, test } from './fixtures'
import { signIn } from './sign-in'

test('the start-up mask shows before the app has arrived, and goes once it is up', async ({ page }) => {
  // The empty function gives the variable a value for the type checker. A promise runs its
  // executor at once, so after the next line release is the real resolve.
  let release = () => {}
  const released = new Promise<void>((resolve) => (release = resolve))
  await page.route('**/dist/mobile-*.js', async (route) => {
    await released
    await route.continue()
  })
  // Waiting for the usual load event would hang here, because the script it depends on is held
  // until release is called further down.
  await page.goto('/', { waitUntil: 'commit' })
  const mask = page.getByText('Searching for our gym bag...')
  await expect(mask).toBeVisible()
  release()
  await expect(page.getByLabel('Email or ID')).toBeVisible()
  await expect(mask).toBeHidden()
})

test('a screen whose code gets no answer leads to the error screen after four tries, and opens once there is one', async ({
  page,
  phone,
}) => {
  let tries = 0
  let answered = false
  // While there is no answer, the comma expression counts the request and then aborts it. Once
  // answered is true, requests pass and are no longer counted.
  await page.route('**/dist/SupportCtrl-*.js', (route) => (answered ? route.continue() : (tries++, route.abort())))
  await signIn(page, 'member@example.com')
  await page.goto('/dashboard/')
  await expect(page).toHaveURL(/dashboard/)
  const openHelp = () => phone.send('urlOpen', { url: 'https://app.kestrova.test/help' })
  await openHelp()
  await expect(page.getByText('Your connection timed out')).toBeVisible()
  expect(tries).toBeGreaterThanOrEqual(4)
  answered = true
  // The same address is opened again without a reload, so a failed load that was remembered would
  // keep the error screen up.
  await openHelp()
  await expect(page).toHaveURL(/\/help/)
})

test('the style sheet of the main page is fetched again when it fails', async ({ page }) => {
  // With times set to 1 the first request is aborted and the route then steps aside, so a second
  // request reaches the server.
  await page.route(/mobile-.+\.css$/, (route) => route.abort(), { times: 1 })
  await page.goto('/')
  await expect(page.getByLabel('Email or ID')).toBeVisible()
  // Browsers give the body a margin of 8px by default, so 0px shows that the style sheet was
  // applied in the end.
  await expect(page.locator('body')).toHaveCSS('margin', '0px')
})

test('a lost connection is told on every screen until it is back, and what was typed stays', async ({ page, phone }) => {
  await page.goto('/')
  await page.getByLabel('Email or ID').fill('maya')
  const notice = page.getByRole('dialog', { name: 'No Internet Connection' })
  await phone.send('offline')
  // The event is sent twice on purpose: one "online" must be enough to close the notice, however
  // often the loss was reported.
  await phone.send('offline')
  await expect(notice).toBeVisible()
  // The :modal state comes from showModal and not from the open attribute alone. It keeps the
  // screen behind out of reach.
  expect(await notice.evaluate((box) => box.matches(':modal'))).toBe(true)
  await phone.send('online')
  await expect(notice).toBeHidden()

  const tryAgain = notice.getByRole('button', { name: 'Try Again' })
  await phone.send('offline')
  await tryAgain.click()
  await expect(notice).toBeVisible()
  // A phone that has slept doesn't always tell that the connection is back.
  await page.evaluate(() => Object.defineProperty(navigator, 'onLine', { value: true, configurable: true }))
  // No "online" event is sent this time, so the click itself has to look at navigator.onLine,
  // which was overridden just before.
  await tryAgain.click()
  await expect(notice).toBeHidden()
  await expect(page.getByLabel('Email or ID')).toHaveValue('maya')
})

test('what could not be loaded shows as soon as the connection is back', async ({ page, phone, fault }) => {
  await signIn(page, 'member@example.com')
  for (const [path, service] of [
    ['/rewards', 'MyBenefits\\EarningsDetails'],
    ['/timeline', 'Timeline\\GetEmpActivityHistoryAll'],
  ]) {
    await fault({ service: service!, kind: 'status' })
    await page.goto(path!)
    const failure = page.getByText('This could not be loaded')
    await expect(failure).toBeVisible()
    // Losing and regaining the connection is the only thing done here; no button is pressed and
    // the page is not reloaded.
    await phone.send('offline')
    await phone.send('online')
    await expect(failure).toBeHidden()
  }
  await expect(page.getByText('Riverside Gym').first()).toBeVisible()
})

test('the start page and the offline page lead to the main page', async ({ page }) => {
  const lines: string[] = []
  page.on('console', (message) => lines.push(message.text()))
  await page.goto('/start.html')
  await expect(page.getByLabel('Email or ID')).toBeVisible()
  expect(lines.filter((line) => line.startsWith('Start redirecturl: '))).toHaveLength(1)
  await page.goto('/offline.html')
  await page.getByRole('button', { name: 'Try Again' }).click()
  await expect(page.getByLabel('Email or ID')).toBeVisible()
})

test('the loader reads the package that the build left, and takes none from elsewhere', async ({ page, port }) => {
  await page.goto('/')
  // The function runs in the browser and can't see the test's variables, so the host is passed as
  // an argument. A rejection is turned into text, which lets both outcomes be compared as strings.
  const retrieve = (host: string) =>
    page.evaluate((hostname) => {
      Object.assign(window.Loader, { hostname, forceManifest: true })
      return window.Loader.validateAndRetrieve().catch(String)
    }, host)
  expect(await retrieve(`localhost:${port}`)).toBe('The app is up to date.')
  expect(await retrieve('elsewhere.test')).toContain('The app takes no updates from elsewhere.test.')
})

test("one can type in the simulated phone's fields", async ({ page }) => {
  await page.goto('/?simulate=on')
  await expect(page.getByLabel('Email or ID')).toBeVisible()
  await page.getByTitle('Simulated phone').click()
  const field = page.locator('device-simulator').getByRole('textbox').first()
  await field.clear()
  // This sends a key press for each character, where fill would set the value directly and miss a
  // handler that swallows keys.
  await field.pressSequentially('abc')
  await expect(field).toHaveValue('abc')
})
