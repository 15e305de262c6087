/*
 * Drives the admin screen as the people who use it would: acting as somebody else, switching
 * server and update host, and trying the extra tools. openAdmin signs in before it goes to the
 * screen, tap and pick then work the controls, and stored reads the app's own storage in the page,
 * so a test can hold what was saved against what is shown. Acting as somebody leaves the screen,
 * so a test that goes on there has to open it again.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'

/**
 * Without the exact match "Spoof" would also find "Spoof Ind", "Spoof Org" and "Return from
 * Spoofing", and the click would fail on several matches.
 */
const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
/**
 * The key is passed as an argument because the inner function runs in the browser, where key does
 * not exist.
 */
const stored = (page: Page, key: string) => page.evaluate((name) => Kestrova.LocalStorage.getItem(name), key)

async function openAdmin(page: Page, email = 'staff@example.com') {
  await signIn(page, email)
  await page.goto('/admin')
}

async function pick(page: Page, label: string, typed: string, name: string) {
  await page.getByRole('combobox', { name: label }).fill(typed)
  await page.getByRole('option', { name }).click()
}

test('a member who opens the screen gets the dashboard', async ({ page }) => {
  await openAdmin(page, 'member@example.com')
  await expect(page.getByRole('heading', { name: 'Hello Maya' })).toBeVisible()
})

test('staff act as a member and an organisation and come back; a refusal changes nothing', async ({ page }) => {
  const actsFor = async (name: string) => {
    await expect(page.getByRole('heading', { name: `Hello ${name}` })).toBeVisible()
    await page.goto('/admin')
  }
  await openAdmin(page)
  // Nobody has been picked yet, so this is refused, and the screen must still name Sofia.
  await tap(page, 'Spoof')
  await expect(page.getByText('We could not find anybody there to act as.')).toBeVisible()
  await tap(page, 'OK')
  await expect(page.getByRole('main')).toContainText('Sofia Brandt staff@example.com')

  await pick(page, 'Organization to Spoof', 'bright', 'Brightwater Foods')
  await pick(page, 'Individual to Spoof', 'maya', 'Maya Lindqvist')
  await expect(page.getByLabel('Employee ID')).toHaveValue('101')
  await tap(page, 'Spoof Ind')
  await actsFor('Maya')
  await pick(page, 'Organization to Spoof', 'bright', 'Brightwater Foods')
  await tap(page, 'Spoof Org')
  await actsFor('Andre')
  await tap(page, 'Return from Spoofing')
  await actsFor('Sofia')
})

test('staff choose another server and another update host', async ({ page, port }) => {
  await openAdmin(page)
  await page.getByLabel('API Server Domain').selectOption('Staging')
  // The wait starts before the click, or a quick answer could be missed.
  await Promise.all([page.waitForResponse(`http://staging.localhost:${port}/ajax/drovane/Menu`), tap(page, 'Change Domain')])
  await expect(page.getByLabel('API Server Domain')).toHaveValue(/staging/)

  // The request is cut off but still counts as sent, so waitForRequest below is met without a real
  // host.
  await page.route(/updates\.kestrova\.test/, (route) => route.abort())
  await page.getByLabel('Manifest Domain').selectOption('Test channel')
  await Promise.all([page.waitForRequest('https://updates.kestrova.test/test/live-update-manifest.json'), tap(page, 'Update Manifest')])
  // The failed load must not leave the page masked, and the choice is stored all the same.
  await expect(page.locator('.mask')).toHaveCount(0)
  expect([await stored(page, 'ForceManifest'), await stored(page, 'ManifestHostname')]).toEqual(['true', 'updates.kestrova.test/test'])
})

test('the extra tools open routes, and pages only by http and https', async ({ page }) => {
  await openAdmin(page)
  await tap(page, 'Show Extra Tools')
  await expect(page.getByLabel('Google Plus OAuth Cert SHA')).toHaveValue(/^(\w\w:){19}/)
  // Had this script run, the title would now be "broken".
  await page.getByPlaceholder('Enter URL of Page').fill('javascript:document.title="broken"')
  await tap(page, 'Go to Page')
  await tap(page, 'OK')
  await expect(page).not.toHaveTitle('broken')
  // Here a route's name is typed, and its address, /add-biometric, is what opens.
  await page.getByPlaceholder('Enter URL of Page').fill('addbiometric')
  await tap(page, 'Go to Route')
  await expect(page).toHaveURL('/add-biometric')
})

test('the other tools launch an app, follow a deep link and restart', async ({ page }) => {
  await openAdmin(page)
  await tap(page, 'Reload Entire App')
  await expect(page.getByRole('heading', { name: 'Hello Sofia' })).toBeVisible()
  await page.goto('/admin')
  await tap(page, 'Show Extra Tools')
  await page.getByPlaceholder('Test URL Scheme').fill('pacewatch://')
  await tap(page, 'Test URL Scheme')
  await expect(page.getByText('The phone would now open pacewatch://')).toBeVisible()
  await tap(page, 'OK')
  await page.getByPlaceholder('Enter DeepLink URL').fill('https://app.kestrova.test/corporate-rates')
  await tap(page, 'Test DeepLink')
  await expect(page.locator('[data-state="app.corporate_rates"]')).toBeVisible()
})

test('opening the screen drops a running check-in for good', async ({ page, phone }) => {
  const icon = page.getByRole('banner').getByRole('link', { name: 'check in' })
  await openAdmin(page)
  await page.getByLabel('Employee ID').fill('101')
  await tap(page, 'Spoof')
  await expect(page.getByRole('heading', { name: 'Hello Maya' })).toBeVisible()
  await page.goto('/add-activity/qr/1')
  await tap(page, 'Scan QR Code')
  await expect(page.getByRole('dialog', { name: 'Scan QR Code' })).toBeVisible()
  // The scanner's dialog has to be open before the code is sent to it.
  await phone.send('barcode', { content: 'KV-RIVERSIDE' })
  await expect(page.getByRole('timer')).toBeVisible()

  await phone.send('urlOpen', { url: 'https://app.kestrova.test/admin' })
  await expect(page.getByRole('button', { name: 'Return from Spoofing' })).toBeVisible()
  await expect(icon).toHaveCount(0)
  // Acting as Maya, the app keeps its check-in under keys that begin with her ID, 101.
  await expect.poll(() => stored(page, '101CheckinActivityID')).toBeNull()
  await page.goto('/')
  // The greeting shows that the app has started afresh, so the single read below comes after any
  // attempt to bring the check-in back.
  await expect(page.getByRole('heading', { name: 'Hello Maya' })).toBeVisible()
  expect(await stored(page, '101CheckinActivity')).toBeNull()
})
