/*
 * Drives a browser through the settings that decide how an organisation's people sign in, and
 * checks what those settings do at the login pages. In three of the tests the page fixture belongs
 * to an administrator or staff member who changes a setting, while visitor, in a browser context
 * of its own, meets the outcome. Order matters there, since a save has to be through before the
 * visitor loads the login page. The other two tests manage with a single page.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { sampleMetadata } from '../sandbox/data/authSources'
import { seriousFaults } from './axe'
import { expect, test as base } from './fixtures'
import { signIn, signInAsStaff } from './sign-in'

const test = base.extend<{ visitor: Page }>({
  // The pages under test are served one port above the configured one: with port 4000, a base
  // address ending in 4000 comes to end in 4001. The visitor fixture asks for baseURL as well, so
  // it gets the changed address.
  baseURL: async ({ baseURL, port }, use) => use(baseURL!.replace(String(port), String(port + 1))),
  viewport: { width: 1280, height: 800 },
  // A separate context has its own cookies and storage, so a visitor's sign-in leaves the
  // administrator's session alone. The code after use runs when the test is over.
  visitor: async ({ browser, baseURL }, use) => {
    const context = await browser.newContext({ baseURL, viewport: { width: 1280, height: 800 } })
    await use(await context.newPage())
    await context.close()
  },
})

/**
 * With exact, the whole name has to match, so Login doesn't also find a button called "Click here
 * to Login".
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const saved = (page: Page) => expect(page.getByText('Your changes have been saved.')).toBeVisible()

async function step(page: Page, fields: Record<string, string>, send = 'Next') {
  for (const [name, value] of Object.entries(fields)) await page.getByLabel(name, { exact: true }).fill(value)
  await button(page, send).click()
}

test('a page that is switched on pitches its programme and signs members in; switched off, it leads to the general one', async ({
  page,
  visitor,
  fault,
}) => {
  await signIn(page, 'admin@example.com')
  await page.goto('/company-settings/login-settings')
  const group = page.getByRole('region', { name: 'All employees' })
  await expect(group).toContainText('BRIGHT')
  // Nothing has been changed yet, so there is nothing to save. The same state shows further down
  // that a save is through.
  await expect(button(page, 'Save All Preferences')).toBeDisabled()
  await expect(page.getByRole('region', { name: 'Pilot 2019' }).getByRole('radio', { name: 'On' })).toBeDisabled()
  await group.getByRole('radio', { name: 'On' }).check()
  await expect(group.getByText('Custom Login suffix is required.')).toBeVisible()
  // The suffix becomes the end of the page's address, here /login/bright-water. This locator
  // carries no name, so it works only while the administrator has a single textbox in the region.
  await group.getByRole('textbox').fill('bright-water')
  await button(page, 'Save All Preferences').click()
  await saved(page)

  // The fault has to be in place before the visitor opens the page, because it is the loading that
  // must fail. The visitor then dismisses the message with OK and gets the page through Try Again.
  await fault({ service: 'Auth\\AuthCustomLogin', kind: 'status' })
  await visitor.goto('/login/bright-water')
  await button(visitor, 'OK').click()
  await button(visitor, 'Try Again').click()
  await expect(visitor.getByText(/You can earn up to \$[\d,.]+ per year/)).toBeVisible()
  await expect(visitor.getByText('Keep moving')).toBeVisible()
  expect(await seriousFaults(visitor)).toEqual([])
  await visitor.getByRole('tab', { name: 'Frequently Asked Questions' }).click()
  await expect(visitor.getByText('How do I change my password?')).toBeVisible()
  expect(await seriousFaults(visitor, '[role=tablist]')).toEqual([])

  // An address that belongs to Larkspur changes the heading of the next step, while the pitch
  // beside it remains that of Brightwater, whose page was opened.
  await step(visitor, { 'Email or UniqueID': 'clinic@larkspur.test' })
  await expect(visitor.getByRole('heading', { name: /Larkspur Clinic Account/ })).toBeVisible()
  await expect(visitor.getByText('Brightwater Foods wants to invest in your health!')).toBeVisible()
  await button(visitor, 'Back').click()
  await expect(visitor.getByRole('heading', { name: 'Kestrova for Brightwater Foods' })).toBeVisible()
  await step(visitor, { 'Email or UniqueID': 'member@example.com' })
  await step(visitor, { Password: 'kestrova' }, 'Login')
  await expect(visitor).toHaveURL(/dashboard/)

  await group.getByRole('radio', { name: 'Off' }).check()
  await button(page, 'Save All Preferences').click()
  // The success message may still stand there from the first save, so the wait is for the button
  // to be disabled again before the visitor loads the address.
  await expect(button(page, 'Save All Preferences')).toBeDisabled()
  await visitor.goto('/login/bright-water?return=/events')
  // The return address may arrive plain or with its slash encoded. The label Email or ID then
  // tells the general page from the organisation's own, which says Email or UniqueID.
  await expect(visitor).toHaveURL(/\/login\?return=(\/|%2F)events$/)
  await expect(visitor.getByLabel('Email or ID')).toBeVisible()
})

test('a page may have a text of its own, or a single button that leads to the provider', async ({ page, port }) => {
  await page.goto('/login/larkspur')
  await expect(page.getByText('You look after others all day')).toBeVisible()
  await expect(page.getByText('wants to invest')).toBeHidden()
  // Given a list, toHaveText also checks the count, so a second tab would fail here.
  await expect(page.getByRole('tab')).toHaveText(['Frequently Asked Questions'])

  // This organisation is reached by a host name of its own, which the base address can't supply,
  // so the address is written out with the same raised port.
  await page.goto(`http://harbor.localhost:${port + 1}/login/harbor`)
  await expect(button(page, 'Click here to Login')).toBeVisible()
  await button(page, 'Click here to Login').click()
  const provider = page.frameLocator('#ifrSSO')
  await provider.getByLabel('Email').fill('sso@harbortransit.test')
  await provider.getByLabel('Password').fill('kestrova')
  await provider.getByRole('button', { name: 'Sign in' }).click()
  await expect(page).toHaveURL(/dashboard/)
})

test('staff change an invitation code, and the old one is refused', async ({ page, visitor }) => {
  await signInAsStaff(page, 'admin@example.com')
  await page.goto('/company-settings/login-settings')
  await page.getByRole('region', { name: 'All employees' }).getByRole('textbox', { name: 'Code' }).fill('SUNNY')
  await button(page, 'Save All Preferences').click()
  await saved(page)

  await visitor.goto('/login')
  await step(visitor, { 'Email or ID': 'stranger@example.org' })
  await step(visitor, { 'Signup Code': 'BRIGHT' }, 'Check Code')
  await expect(visitor.getByText('This signup code is not valid.')).toBeVisible()
  // The code was saved as SUNNY and is entered as sunny, so letter case must not count. The
  // refusal left the visitor on this step, where fill replaces the old entry.
  await step(visitor, { 'Signup Code': 'sunny' }, 'Check Code')
  await expect(visitor.getByRole('heading', { name: 'Signup for your Brightwater Foods Account' })).toBeVisible()
})

test('a new outbound source takes over the sign-in, until its flow is switched off', async ({ page, visitor }) => {
  const metadata = page.getByRole('textbox', { name: 'Please paste XML Metadata here' })
  const outbound = page.getByRole('checkbox', { name: "Outbound from Kestrova's login page" })
  await signIn(page, 'admin@example.com')
  await page.goto('/company-settings/sso')
  await expect(page.getByText('What is single sign-on?')).toBeVisible()
  await button(page, 'Configure a new Identity Provider').click()
  await outbound.check()
  // The relay state has the form key=name, and the part after the equals sign is the name of the
  // new source. It is read before Create because the table row and the visitor's heading are both
  // found by it.
  const name = (await page.getByLabel('Default Relay State:').inputValue()).split('=')[1]!
  await metadata.fill('Hello')
  await button(page, 'Create').click()
  await expect(page.getByText('This is not an identity provider')).toBeVisible()
  await metadata.fill(sampleMetadata('id.brightwater.test'))
  await button(page, 'Create').click()

  const row = page.getByRole('row', { name })
  // Waiting for the download starts together with the click, since an event fired before anyone
  // listens would be missed.
  const [download] = await Promise.all([page.waitForEvent('download'), row.getByRole('button', { name: 'Download' }).first().click()])
  expect(await readFile(await download.path(), 'utf8')).toContain('PRIVATE KEY')
  await button(page, 'View').click()
  // SPSSODescriptor is the SAML element that describes a service provider, so this is the metadata
  // to hand over, not the pasted text of the identity provider.
  await expect(page.getByRole('textbox', { name: 'Metadata' })).toContainText('SPSSODescriptor')
  await button(page, 'Back').click()

  await visitor.goto('/login')
  await step(visitor, { 'Email or ID': 'member@example.com' })
  await expect(visitor.getByRole('heading', { name })).toBeVisible()
  await step(visitor, { Password: 'kestrova' }, 'Sign in')
  await expect(visitor).toHaveURL(/dashboard/)

  await button(page, 'Edit').click()
  await outbound.uncheck()
  await button(page, 'Replace Metadata').click()
  // Cancel must drop only this replacement text. The unchecked box is still applied, and the
  // earlier metadata is still shown afterwards.
  await metadata.fill('Abandoned')
  await button(page, 'Cancel').click()
  await button(page, 'Apply Changes').click()
  await saved(page)
  await expect(page.locator('pre')).toContainText('id.brightwater.test')
  expect(await seriousFaults(page)).toEqual([])

  // The sign-on has ended the other member's password.
  await visitor.context().clearCookies()
  await visitor.goto('/login')
  await step(visitor, { 'Email or ID': 'years@example.com' })
  await step(visitor, { Password: 'kestrova' }, 'Login')
  await expect(visitor).toHaveURL(/dashboard/)
})

test("staff set up a partner's source, which the organisation's list doesn't hold", async ({ page }) => {
  // The session is that of the staff member; a cookie names the partner they act for, and it holds
  // for both settings pages opened below.
  await signInAsStaff(page, 'partner@example.com')
  await page.goto('/partner-settings/sso/new')
  await page.getByRole('checkbox', { name: "Inbound from Meridian Benefits's site" }).check()
  await step(page, { 'Email domains:': 'meridian.test' }, 'Create')
  await expect(page.getByRole('cell', { name: 'meridian.test' })).toBeVisible()
  await button(page, 'Edit').click()
  await expect(page.getByRole('group', { name: 'Cyber Filters' }).getByText('Brightwater Foods: Offices')).toBeVisible()
  await page.goto('/company-settings/sso')
  await expect(button(page, 'Configure a new Identity Provider')).toBeVisible()
})
