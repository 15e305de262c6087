/*
 * Edits activity types, services and integrations as a staff member and checks where the changes
 * arrive. Every test starts signed in as staff, opens a catalogue in the workstation, changes a
 * record and stores it through `save`. The result is then read somewhere else: on a member's
 * pages, after a reload, or after opening the record again. `box` and `text` find the fields by
 * their labels.
 */
import type { Page } from '@playwright/test'
import { seriousFaults } from './axe'
import { button, row } from './devices'
import { expect, test } from './fixtures'
import { gridIn } from './grid'
import { signIn } from './sign-in'
import { workstation } from './workstation'

test.use({ viewport: { width: 1280, height: 800 } })
test.beforeEach(({ page }) => signIn(page, 'staff@example.com'))

const box = (page: Page, name: string) => page.getByRole('checkbox', { name })
const text = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true })

async function save(page: Page) {
  // Wait and click start together: were the click awaited first, the reply could arrive unnoticed.
  // The message alone does not end the step, the reply has to be there too.
  await Promise.all([page.waitForResponse(/Workstation\/Save/), button(page, 'Save').click()])
  await expect(page.getByText('Your changes have been saved.')).toBeVisible()
}

test("the phone follows a type's maximum and its audience", async ({ page, port, browser, baseURL }) => {
  await page.goto(workstation(port, 'activity_types'))
  await expect(gridIn(page).cell('Meditation', 'Type')).toBeVisible()
  await gridIn(page).cell('Meditation', 'Type').click()
  // An empty maximum is not the same as none: that is written as 0, and until a number is there
  // the type can not be saved.
  await page.getByLabel('Duration Max:').fill('')
  await expect(button(page, 'Save')).toBeDisabled()
  await expect(page.getByText('Each chosen unit needs its maximum, 0 for none.')).toBeInViewport()
  await page.getByLabel('Duration Max:').fill('60')
  await save(page)

  // `browser.newPage` opens a context of its own, with its own cookies. The member can so stay
  // signed in next to the staff member, and the test has to close the page itself.
  const phone = await browser.newPage({ baseURL, viewport: { width: 390, height: 800 } })
  await signIn(phone, 'member@example.com')
  await phone.goto('/add-activity/self-report/6/true')
  // 90 minutes are above the maximum of 60 that was just saved.
  await phone.getByLabel('Duration').fill('90')
  await phone.getByLabel('Duration').press('Enter')
  await expect(phone.getByRole('alert')).toHaveText('The amount of minutes you entered is too large')

  await page
    .getByRole('region', { name: 'Cyber Filters' })
    .getByRole('row', { name: /Brightwater Foods: Offices/ })
    .getByRole('checkbox')
    .check()
  await save(page)
  await phone.goto('/moreactivity')
  // Walking has to be there first: it shows that the list has loaded, without which the missing
  // Meditation would prove nothing. The audience governs what can be added; what was recorded
  // earlier stays in the timeline below.
  await expect(phone.getByRole('link', { name: 'Walking' })).toBeVisible()
  await expect(phone.getByRole('link', { name: 'Meditation' })).toHaveCount(0)
  await phone.goto('/timeline/activities')
  await expect(phone.getByText(/^Meditation, /).first()).toBeVisible()
  await phone.close()
})

test('the document settings of a type outlast their method', async ({ page, port }) => {
  await page.goto(workstation(port, 'activity_types/8'))
  const defaults = gridIn(page, 'Default Doc Requirements')
  await page.getByRole('combobox', { name: 'Select a Doc Requirement...' }).click()
  // Date is among the rows at the end although the test never adds it, so it is already chosen
  // here and not offered a second time.
  await expect(page.getByRole('option', { name: 'Date' })).toBeDisabled()
  await page.getByRole('option', { name: 'Category' }).click()
  await button(page, 'Add').click()
  await box(page, 'Casual shoes').uncheck()
  await button(page, 'Remove Name').click()
  // The type is saved with the upload switched off. Its settings are hidden then, but must come
  // back as they were, the unchecked shoes included, when the box is checked after the reload.
  await box(page, 'Document Upload').uncheck()
  await expect(text(page, 'Doc Name:')).toHaveCount(0)
  await save(page)

  await page.reload()
  await box(page, 'Document Upload').check()
  await expect(text(page, 'Doc Name:')).toHaveValue('physical exam report')
  await expect(defaults.rows).toHaveText([/Date/, /Category/, /Running/, /Walking/, /Casual/])
  await expect(box(page, 'Casual shoes')).not.toBeChecked()
  expect(await seriousFaults(page)).toEqual([])
})

test("a step added to a service's instructions shows with its number and the button", async ({ page, port }) => {
  await page.goto(workstation(port, 'apps_devices'))
  await gridIn(page).cell('Trailmark', 'Name').click()
  const steps = text(page, 'Web Connect Instructions')
  // The click puts the cursor into this step. End and Enter then begin a new one behind it, which
  // is the third on the member's page.
  await steps.getByText('there and choose').click()
  await page.keyboard.press('End')
  await page.keyboard.press('Enter')
  await page.keyboard.type('Lost? Get the &&&AppDL&&& again.')
  await box(page, 'Device is Secondary Device').check()
  await page.getByLabel('Parent Device').selectOption('Fitbit')
  await page.getByLabel('Default Integration Web').selectOption('Validic')
  // An aggregator has no default integration for the web, so checking the box empties the choice
  // made just before. Both boxes are cleared again before saving.
  await box(page, 'Device is Aggregator').check()
  await expect(page.getByLabel('Default Integration Web')).toHaveValue('')
  await box(page, 'Device is Aggregator').uncheck()
  await box(page, 'Device is Secondary Device').uncheck()
  await save(page)
  await expect(box(page, 'Device is Secondary Device')).not.toBeChecked()
  await expect(page.getByLabel('Default Integration iOS').locator(':checked')).toHaveText('Apple Health')
  expect(await seriousFaults(page)).toEqual([])

  await signIn(page, 'member@example.com')
  await page.goto(`http://localhost:${port + 1}/devices`)
  await button(page, 'Show More').click()
  await row(page, 'Trailmark').click()
  const shown = page.getByRole('main').locator('ol > li')
  // `&&&AppDL&&&` comes out as the words "Kestrova app", together with a button.
  await expect(shown).toHaveText([/^Get the/, /^Open/, /^Lost\? Get the\s*Kestrova app\s*again\.$/])
  await expect(shown.last().getByRole('button')).toBeVisible()
})

test('a new integration keeps its logo and capabilities; a spoilt address holds it back', async ({ page, port }) => {
  await page.goto(workstation(port, 'integrations'))
  await button(page, 'Add New').click()
  await text(page, 'Name:').fill('Wagewell')
  await text(page, 'Description:').fill('Payroll for cooperatives.')
  await expect(button(page, 'Save')).toBeDisabled()
  // This slug belongs to another integration. That shows when the server answers, so the button
  // stays enabled and is clicked directly: `save` would wait for a success that does not come.
  await text(page, 'Slug:').fill('paywren')
  await button(page, 'Upload New').first().click()
  await page.locator('input[type=file]').setInputFiles('public/img/upload.png')
  await box(page, 'Payroll').check()
  await text(page, 'SFTP Username:').fill('wagewell')
  await box(page, 'Employee Sync').check()
  // The capital letter in the host holds the button back, while the capitals in the path `/OAuth`
  // are accepted and kept.
  await text(page, 'Authorization URL:').fill('https://Wagewell.test')
  await expect(button(page, 'Save')).toBeDisabled()
  await text(page, 'Authorization URL:').fill('https://wagewell.test/OAuth')
  await button(page, 'Save').click()
  await button(page, 'OK').click()
  await expect(page.getByRole('main').getByText('Another integration has this slug.')).toBeVisible()
  await text(page, 'Slug:').fill('wagewell')
  await save(page)

  await button(page, 'Cancel').click()
  await gridIn(page).cell('Wagewell', 'Name').click()
  await expect(text(page, 'Logo address')).toHaveValue(/upload\.png$/)
  // The two are Payroll and Employee Sync; no other box may have been stored as checked.
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(2)
  await expect(text(page, 'Authorization URL:')).toHaveValue('https://wagewell.test/OAuth')
})
