/*
 * Covers the screen where an organisation keeps its announcements, default preferences and
 * customization, and follows what is saved there to the pages of the members it concerns. All
 * tests run against the server one port above the usual one, through the extended `test` below.
 * Most of them first change something as an administrator or as staff; some then clear the cookies
 * and sign in as a member to see the effect. Edits that are not saved yet are state of their own,
 * and several steps tell them apart from what the server holds.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { seriousFaults } from './axe'
import { expect, test as base } from './fixtures'
import { gridIn } from './grid'
import { signIn, signInAsStaff } from './sign-in'

const test = base.extend({
  baseURL: async ({ baseURL, port }, use) => use(baseURL!.replace(String(port), String(port + 1))),
  viewport: { width: 1280, height: 800 },
})

const address = '/communication-org-preferences'
const saved = 'Your changes have been saved.'
/**
 * `exact` is needed because names otherwise match by part: "Save" would also find "Force Save",
 * and a click on two matches is an error.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/**
 * The cookies go first, so that the sign-in starts without the session of the account before.
 * `path` is relative to the base address set above.
 */
async function visitAs(page: Page, email: string, path: string) {
  await page.context().clearCookies()
  await signIn(page, email)
  await page.goto(path)
}

test('an announcement reaches its audience alone, and neither its edits nor its ticks reach the list or the next one', async ({ page }) => {
  const title = page.getByRole('textbox', { name: 'Title' })
  const tickOf = (group: string) => page.getByRole('row', { name: group }).getByRole('checkbox')
  const walks = 'Friday walks are back'
  await signIn(page, 'admin@example.com')
  await page.goto(address)
  await expect(button(page, `Edit ${walks}`)).toBeInViewport()
  await button(page, `Edit ${walks}`).click()
  await title.fill('Walks for the offices')
  await tickOf('Offices').check()
  await button(page, 'Back').click()
  // At each return the list is loaded anew.
  await page.getByRole('navigation').getByRole('link', { name: 'Events' }).click()
  await expect(page).toHaveURL(/events$/)
  await page.goBack()
  // The list still shows the old title after the reload, although the form opened from it holds
  // the new one: an unsaved edit lives in the form alone.
  await button(page, `Edit ${walks}`).click()
  await expect(title).toHaveValue('Walks for the offices')
  // This account came in by the plain sign-in and does not get the button at all. The staff test
  // below finds it there, but disabled.
  await expect(button(page, 'Force Save')).toBeHidden()
  await expect(tickOf('Offices')).toBeChecked()
  await button(page, 'Save').click()
  await expect(page.getByText('Announcement saved')).toBeVisible()

  await button(page, 'Edit Walks for the offices').click()
  await tickOf('Production').check()
  await tickOf('Offices').uncheck()
  await button(page, 'Back').click()
  await button(page, 'Edit Walks for the offices').click()
  await expect(tickOf('Production')).toBeChecked()
  await expect(tickOf('Offices')).not.toBeChecked()
  // Refresh drops the unsaved ticks and returns to what was saved, which is Offices. Back, three
  // lines above, had kept them.
  await button(page, 'Refresh').click()
  await expect(tickOf('Offices')).toBeChecked()
  await tickOf('Production').check()
  await button(page, 'Back').click()
  await expect(page.getByText('Your changes to “Walks for the offices” are not saved yet.')).toBeVisible()
  // Pressed by keyboard, because the focus matters here: it has to land on the create button once
  // the discarded notice has gone.
  await button(page, 'Discard').press('Enter')
  await expect(button(page, 'Create an Announcement')).toBeFocused()
  await button(page, 'Edit Walks for the offices').click()
  await expect(tickOf('Offices')).toBeChecked()
  await expect(tickOf('Production')).not.toBeChecked()
  await button(page, 'Back').click()
  await button(page, 'Create an Announcement').click()
  await title.fill('For everybody')
  await button(page, 'Back').click()
  // Answering "No" stays on the new announcement with its title kept, for the entry saved below
  // bears that title without its being typed again.
  await page.getByRole('alertdialog').filter({ hasText: 'will be lost' }).getByRole('button', { name: 'No' }).click()
  await page.getByRole('textbox', { name: 'Content' }).fill('Hello')
  await expect(button(page, 'Save')).toBeDisabled()
  await page.getByRole('textbox', { name: 'Start Date' }).fill('Jan 1, 2020')
  // Filling the start date leaves the focus in that field. Moving it to the title ends the date
  // entry before Save is pressed.
  await title.focus()
  await button(page, 'Save').click()
  await expect(button(page, 'Edit For everybody')).toBeVisible()

  // admin@ works in the offices, member@ in retail.
  await page.goto('/dashboard')
  await expect(page.getByText('Walks for the offices')).toBeVisible()
  await visitAs(page, 'member@example.com', '/dashboard')
  // Waiting for the announcement to everybody proves that the dashboard has loaded its
  // announcements; only then does the zero count below mean that the other one was withheld.
  await expect(page.getByText('For everybody', { exact: true })).toBeVisible()
  await expect(page.getByText('Walks for the offices')).toHaveCount(0)
})

test('staff force the save of an announcement whose run is over, and find it in the download', async ({ page }) => {
  await signInAsStaff(page, 'admin@example.com')
  await page.goto(address)
  await button(page, 'Create an Announcement').click()
  await expect(button(page, 'Force Save')).toBeDisabled()
  const fields = { Content: 'Hello', 'Start Date': 'Jan 1, 2020', 'End Date': 'Jan 2, 2020', Title: 'Long ago' }
  // The entries are filled in the order written. Title comes last on purpose for this sequence: by
  // then the focus has left both date fields, so their values are taken before Save.
  for (const [name, text] of Object.entries(fields)) await page.getByRole('textbox', { name }).fill(text)
  await button(page, 'Save').click()
  await expect(page.getByText('The end date has passed')).toBeVisible()
  await button(page, 'Force Save').click()
  await expect(button(page, 'Edit Long ago')).toBeVisible()

  await page.getByRole('button', { name: 'Download' }).click()
  // The wait for the download starts before the click. Begun afterwards, it could miss a download
  // that starts at once.
  const [download] = await Promise.all([page.waitForEvent('download'), page.getByText('Download as CSV').click()])
  expect(await readFile(await download.path(), 'utf8')).toContain('Long ago')
})

test("the organisation's off locks its groups, and reaches a member who never chose", async ({ page }) => {
  await signIn(page, 'admin@example.com')
  await page.goto(`${address}/defaults`)
  await page.getByLabel('Challenges: Email, Organization').selectOption('Off')
  await expect(page.getByLabel('Challenges: Email, Seasonal staff')).toBeDisabled()
  await button(page, 'Save All Preferences').click()
  await expect(page.getByText(saved)).toBeInViewport()
  await expect(page.getByLabel('Challenges: Email, Organization')).toHaveCSS('background-color', 'rgb(223, 240, 216)')
  // This test does not touch Invitations, so that lock comes from settings already stored. The
  // line below shows the reach of the choice made above: Challenges by email are locked, by mobile
  // they stay open.
  await expect(page.getByLabel('Invitations: Email, All employees')).toBeDisabled()
  await expect(page.getByLabel('Challenges: Mobile, All employees')).toBeEnabled()

  await visitAs(page, 'member@example.com', '/communication-preferences')
  await expect(page.getByLabel('Challenges: Email')).toHaveValue('off')
})

test('notes and picture outlast a refused second step, and the note then meets an unknown address', async ({ page, fault }) => {
  const note = page.getByRole('textbox', { name: 'Login Failure Note if Unknown Email' })
  const text = 'Please ask <b>Ward 3</b>.'
  const picture = Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="600" height="80"><rect width="600" height="80"/></svg>')
  // The same bytes are sent under both names, so the refusal of the first file can rest only on
  // its name or type.
  const choose = (name: string, mimeType: string) => page.locator('input[type=file]').setInputFiles({ name, mimeType, buffer: picture })
  await signInAsStaff(page, 'admin@larkspur.test')
  await page.goto(`${address}/customization`)
  await expect(button(page, 'Save All Preferences')).toBeDisabled()
  await note.fill(text)
  await choose('header.tif', 'image/tiff')
  await button(page, 'Save All Preferences').click()
  await expect(page.getByText('Invalid logo file type provided')).toBeInViewport()

  await choose('header.svg', 'image/svg+xml')
  // One refusal is used up by one save, which is why the second save below succeeds without the
  // fault being taken back.
  await fault({ service: 'Communication\\CustomizationUpdate', kind: 'refuse', message: 'Not today.' })
  // The wait is set up before the click so that a quick answer is not missed. The checks below
  // then run after fresh menu data has arrived, when a careless reload could have emptied the note
  // or the chosen file.
  await Promise.all([page.waitForResponse(/Menu$/), button(page, 'Save All Preferences').click()])
  await expect(page.getByText(/user groups are saved, but not yet .* Not today\./)).toBeInViewport()
  await expect(page.getByText(saved)).toBeHidden()
  await expect(note).toHaveValue(text)
  await expect(page.getByText('header.svg')).toBeVisible()

  await button(page, 'Save All Preferences').click()
  await expect(page.getByText(saved)).toBeInViewport()
  // The natural width is that of the decoded picture, 600 as in the SVG above. A broken image
  // would have a width of 0 although its element is there.
  await expect(page.getByAltText('The current email header')).toHaveJSProperty('naturalWidth', 600)
  await expect(note).toHaveValue(text)
  expect(await seriousFaults(page, 'form')).toEqual([])

  await page.context().clearCookies()
  await page.goto('/login')
  await page.getByLabel('Email or ID').fill('nobody@larkspur.test')
  await button(page, 'Next').click()
  // The note is compared with its tags spelled out. Were it inserted as markup, `<b>` would vanish
  // from the text content and the match would fail.
  await expect(page.getByRole('alert').filter({ hasText: 'Ward 3' })).toContainText(text)
})

test('staff keep links and triggers; their tools, switched elsewhere, count when the screen is back', async ({ page }) => {
  await signInAsStaff(page, 'admin@example.com')
  await page.goto(`${address}/customization`)
  const links = gridIn(page, 'External Links')
  await expect(links.rows).toHaveCount(2)
  await links.create({ URL: 'https://quiz.test/', Text: 'Lunch Quiz', InWebapp: 'Yes' })
  // Attached is enough, since the link may sit in a part of the page that is not shown at the
  // moment.
  await expect(page.getByRole('link', { name: 'Lunch Quiz' })).toBeAttached()
  const triggers = gridIn(page, 'Triggers')
  await triggers.create({ ObjectName: 'FeatureSet', ObjectID: '2' })
  // No trigger id was given above, so a digit in the cell shows that the new row was stored and
  // numbered.
  await expect(triggers.cell(0, 'TriggerID')).toHaveText(/\d/)

  // The event goes straight to the link, whether or not it can be seen. Leaving through a link in
  // the page also gives `goBack` an entry to return to.
  await page.locator('a[href="/my-account"]').first().dispatchEvent('click')
  await button(page, 'Turn off Kestrova Admin Tools').click()
  await expect(page).toHaveURL(/my-account$/)
  await page.goBack()
  // The group region is awaited first, so that the missing Triggers grid is judged on a screen
  // that has been drawn.
  await expect(page.getByRole('region', { name: 'All employees' })).toBeVisible()
  await expect(page.getByRole('region', { name: 'Triggers' })).toHaveCount(0)

  await visitAs(page, 'member@example.com', '/dashboard')
  await expect(page.getByRole('link', { name: 'Lunch Quiz' })).toBeAttached()
})

test('who acts for a member sees the announcements alone', async ({ page }) => {
  await signInAsStaff(page, 'member@example.com')
  await page.goto(`${address}/customization`)
  await expect(button(page, 'Create an Announcement')).toBeVisible()
  // The array with one entry demands exactly one tab, even though the address asked for
  // customization.
  await expect(page.getByRole('tab')).toHaveText(['Announcements'])
})
