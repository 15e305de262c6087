/*
 * Reports activities for other people, through a form and through uploaded files, and checks who
 * ends up with what. A file goes from its choice to a preview, is handed in with Submit, is polled
 * for while it is being checked, and then gets a review whose own Submit adds the activities.
 * Faults interrupt single steps on that path, and the history grid shows what was counted in the
 * end. An administrator is signed in before each test; some tests then switch to another account.
 */
import type { Page } from '@playwright/test'
import { readSheet } from 'read-excel-file/node'
import writeWorkbook from 'write-excel-file/node'
import { dayjs, serverDay } from '#framework/dates'
import { seriousFaults } from './axe'
import { button, chooseFile, chooseSample, chooseSaved } from './files'
import { expect, test } from './fixtures'
import { gridIn } from './grid'
import { signIn, signInAsStaff } from './sign-in'

test.use({
  // These pages are served one port above the base address: with port 4000, an address ending in
  // :4000 becomes one ending in :4001.
  baseURL: async ({ baseURL, port }, use) => use(baseURL!.replace(String(port), String(port + 1))),
  viewport: { width: 1280, height: 900 },
})
test.beforeEach(({ page }) => signIn(page, 'admin@example.com'))

const meditation = '/add-activity/admin-report/6'
/**
 * Handed to expectations that wait for a file to be checked, which can take longer than they
 * usually allow.
 */
const checked = { timeout: 30_000 }

async function preview(page: Page, sample: string) {
  await chooseSample(page, sample)
  await button(page, 'Continue').click()
}

async function startUpload(page: Page) {
  await page.goto(meditation)
  await button(page, 'Upload Activity File').click()
}

/**
 * Loads the page anew and compares the whole list in its order, so an activity that was counted
 * twice fails here as well as one that is missing.
 */
async function expectHistory(page: Page, names: string[]) {
  await page.goto(meditation)
  await button(page, 'My Reporting History').click()
  await expect.poll(() => gridIn(page).texts('FullName')).toEqual(names)
}

test('an activity is reported for two colleagues, and never without somebody chosen', async ({ page, fault }) => {
  await page.goto(`${meditation}?statename=addActivity`)
  await expect(button(page, 'Continue')).toBeDisabled()
  await page.getByRole('checkbox', { name: 'Maya Lindqvist' }).check()
  await page.getByRole('checkbox', { name: 'Peter Novak' }).check()
  await button(page, 'Continue').click()
  await expect(page.getByText('You are recording activity for 2 employees')).toBeVisible()
  // An uncommon number of minutes, by which the entry is recognised on the timelines further down.
  await page.getByLabel('Duration').fill('47')
  await page.getByLabel('When did this occur?').fill(serverDay())
  await fault({ service: 'AddActivity\\AddReportActivity', kind: 'lost' })
  await button(page, 'Add Activity').click()
  await expect(page.getByRole('alertdialog')).toContainText('My Reporting History')
  await page.getByRole('button', { name: 'OK' }).click()
  // The same report goes out a second time, because the reply to the first was lost. The history
  // must still hold one entry for each of the two colleagues.
  await button(page, 'Add Activity').click()
  await expect(page.getByRole('alertdialog')).toContainText('Your activity was reported!')
  await expectHistory(page, ['Maya Lindqvist', 'Peter Novak'])

  // The activity belongs to the colleague it was reported for, so the member finds it once and the
  // administrator who reported it does not.
  for (const [who, count] of [
    ['member', 1],
    ['admin', 0],
  ] as const) {
    await signIn(page, `${who}@example.com`)
    await page.goto('/timeline')
    // Some entry has to be visible first. A count of 0 would also be met by a timeline that has
    // not loaded yet.
    await expect(
      page
        .getByRole('main')
        .getByText(/miles|steps/)
        .first(),
    ).toBeVisible()
    await expect(page.getByRole('main').getByText(/47 minutes/)).toHaveCount(count)
  }
})

test('the filled-in template gives each colleague one activity, although replies get lost', async ({ page, fault }) => {
  await startUpload(page)
  // `page.request` shares its cookies with the page, so the template is fetched under the same
  // sign-in.
  const template = await page.request.get((await page.getByRole('link', { name: 'Download Template' }).getAttribute('href'))!)
  const headings = (await readSheet(await template.body()))[0]!.map(String)
  const rows = ['ada.winter', 'ben.carver', 'carla.mendes'].map((name) => {
    const cells: Record<string, string> = { Email: `${name}@example.com`, 'Activity Date': dayjs().format('M/D/YYYY'), Minutes: '20' }
    // Cells follow the order of the template's own headings, and a heading without a value here is
    // left empty: Email, Notes, Minutes would give the address, null and 20.
    return headings.map((heading) => cells[heading] ?? null)
  })
  await chooseFile(page, 'filled.xlsx', await writeWorkbook([headings, ...rows]).toBuffer())
  await button(page, 'Continue').click()
  await fault({ service: 'AddActivity\\SubmitActivityFile', kind: 'lost' })
  await button(page, 'Submit').click()
  await expect(page.getByText('Your activity file is being checked for errors')).toBeVisible()
  await expect(page.getByRole('row', { name: /Carla Mendes/ })).toBeVisible(checked)
  expect(await seriousFaults(page)).toEqual([])

  await fault({ service: 'AddActivity\\ApproveActivityFile', kind: 'lost' })
  // The double click tries to approve twice, on top of the lost reply. Three rows must still give
  // 3 activities, not 6.
  await button(page, 'Submit').first().dblclick({ force: true })
  await expect(page.getByText('This file added 3 activities.')).toBeVisible(checked)
  // After a reload nothing is left of the page's own state, so the result has to come from the
  // server.
  await page.reload()
  await expect(page.getByText('This file added 3 activities.')).toBeVisible()
  await expect(button(page, 'Submit')).toHaveCount(0)
  await expectHistory(page, ['Ada Winter', 'Ben Carver', 'Carla Mendes'])
})

test('after a file with faulty rows others can be handed in; one too large goes to support', async ({ page }) => {
  await startUpload(page)
  await chooseFile(page, 'loud.pdf', 'Email')
  await button(page, 'Continue').click()
  await expect(page.getByText('Invalid file type.')).toBeVisible()
  await preview(page, 'activities-faulty.csv')
  await button(page, 'Submit').click()
  // The pattern takes row numbers of one digit: "Row 3:" counts, "Row 12:" would not.
  await expect(page.getByText(/^Row \d:/)).toHaveCount(4, checked)

  await button(page, 'Upload New File').first().click()
  await preview(page, 'activities-unknown-column.csv')
  // A column that is not known is marked and left out, but does not keep the file from being
  // handed in.
  await expect(page.getByRole('columnheader', { name: 'Mood not imported' })).toBeVisible()
  await expect(button(page, 'Submit')).toBeVisible()
  await button(page, 'Back').click()
  await preview(page, 'activities-too-large.csv')
  await expect(page.getByText('too large for us to process')).toBeVisible()
  // A file that is too large gets no preview; sending it to support takes the place of Submit.
  await expect(page.getByText('Import Preview:')).toHaveCount(0)
  await button(page, 'Send To Support').click()
  await page.getByRole('button', { name: 'OK' }).click()
  await expect(page.getByRole('main')).toContainText('within 2 business days')
  await expect(page.getByText('There are problems')).toHaveCount(0)
  await button(page, 'Back').click()
  await expect(button(page, 'My Reporting History')).toBeVisible()
})

test('a file that was saved again after its preview is chosen anew', async ({ page }) => {
  await startUpload(page)
  const rows = `Email,Date,Minutes\nada.winter@example.com,${serverDay()},20`
  const save = await chooseSaved(page, 'activities.csv', rows)
  await button(page, 'Continue').click()
  await expect(button(page, 'Submit')).toBeVisible()
  // Saves the file between its preview and Submit. The page then has to ask for it again instead
  // of handing in something other than what was previewed.
  await save()
  await button(page, 'Submit').click()
  await expect(page.getByRole('alert')).toHaveText('This file has changed since you chose it. Please choose it again.')
  // The rows are the same as before, so it was the saving and not their content that was turned
  // down.
  await chooseFile(page, 'corrected.csv', rows)
  await button(page, 'Continue').click()
  await button(page, 'Submit').click()
  await expect(page.getByText('is being checked for errors')).toBeVisible()
})

test('a file that never arrived is not taken for the one that another window has handed in', async ({ page, context, fault }) => {
  const other = await context.newPage()
  // Both windows reach the preview before either hands in, so each holds a file of its own that is
  // ready to go.
  for (const window of [page, other]) {
    await startUpload(window)
    await preview(window, 'activities.csv')
    await expect(button(window, 'Submit')).toBeVisible()
  }
  await button(other, 'Submit').click()
  await expect(other.getByText('is being checked for errors')).toBeVisible()
  // Only now is the fault set, so it meets the second window's file. That window must report its
  // own failure and not show the check of the file from the other one.
  await fault({ service: 'AddActivity\\SubmitActivityFile', kind: 'status', status: 504 })
  await button(page, 'Submit').click()
  await expect(page.getByText('too large for us to process')).toBeVisible()
})

test('away from its screen the poll asks before it opens the review', async ({ page }) => {
  await startUpload(page)
  await preview(page, 'activities.csv')
  // The check lasts until the screen has been left.
  await page.route('**/GetActivityFile', (route) => route.abort())
  await button(page, 'Submit').click()
  await expect(page.getByText('is being checked for errors')).toBeVisible()
  await page.getByRole('link', { name: 'Timeline' }).click()
  await expect(page).toHaveURL(/timeline/)
  // From here a poll gets through again. Its answer finds the user on the timeline, so the review
  // opens only after Yes.
  await page.unroute('**/GetActivityFile')
  await page.getByRole('button', { name: 'Yes' }).click(checked)
  await expect(page.getByText('The following activities will be added:')).toBeVisible()
})

test('the poll ends with the sign-in', async ({ page }) => {
  // Installed before the page loads, so that the page's timers run on this clock and can be moved
  // forward below.
  await page.clock.install()
  await startUpload(page)
  await preview(page, 'activities.csv')
  let polls = 0
  // Counts each poll and lets it fail, so the check does not come to an end and the polling goes
  // on until the logout.
  await page.route('**/GetActivityFile', (route) => (polls++, route.abort()))
  await button(page, 'Submit').click()
  await expect.poll(() => polls, checked).toBeGreaterThan(0)
  await page
    .getByRole('link', { name: /Account/ })
    .first()
    .click()
  await page.getByRole('button', { name: 'Logout' }).click()
  await page.getByLabel(/email/i).fill('partner@example.com')
  // Polls made before the logout do not matter; from here on there must be none.
  polls = 0
  await page.keyboard.press('Enter')
  await page.getByLabel('Password', { exact: true }).fill('kestrova')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('link', { name: 'Timeline' })).toBeVisible()
  // Timers due within these eleven seconds fire now, so one left over from the first sign-in would
  // show in the count.
  await page.clock.fastForward(11_000)
  await page.getByRole('link', { name: 'Timeline' }).click()
  await expect(page).toHaveURL(/timeline/)
  expect(polls).toBe(0)
})

test('a file of 5,000 rows is reviewed a page at a time', async ({ page }) => {
  await signIn(page, 'large@example.com')
  await page.goto(meditation)
  // While a file waits for its review, another cannot be uploaded.
  await expect(button(page, 'Upload Activity File')).toBeDisabled()
  await page.getByRole('link', { name: 'ready for review' }).click()
  // The screen that is being left has such a button, too.
  await page.getByRole('region', { name: 'Review Activity File' }).getByRole('button', { name: 'Next Page' }).click()
  // A page holds 40 rows, so the second one runs from 41 to 80.
  await expect(page.getByText('41 to 80 of 5,000')).toBeVisible()
  // The limit is on rows in the document: it leaves room for headings and other tables, but not
  // for all 5,000.
  expect(await page.getByRole('row').count()).toBeLessThanOrEqual(150)
})

test("in the staff's mode a file ends on its own review, and counts in the staff's history", async ({ page, context }) => {
  await signIn(page, 'staff@example.com')
  // The cookie has to be there before the page is opened with `kestrovaadmin=true`; the heading
  // then tells that the mode is on.
  await context.addCookies([{ name: 'kvsuperadmin', value: '1', domain: 'localhost', path: '/' }])
  await page.goto(`${meditation}?kestrovaadmin=true`)
  await expect(page.getByText('Kestrova Admin Report It for Others')).toBeVisible()
  await button(page, 'Upload Activity File').click()
  // Expects the upload screen to be open and returns on the review of the new file, whose address
  // ends in 32 word characters. The long wait covers the check in between.
  const handIn = async (email: string) => {
    await chooseFile(page, 'one.txt', `Email\tDate\tMinutes\n${email}\t${serverDay()}\t10`)
    await button(page, 'Continue').click()
    await button(page, 'Submit').click()
    await expect(page).toHaveURL(/review\/\w{32}$/, checked)
  }
  await handIn('nobody@example.com')
  // As by the link in the mail, without what the history holds of this visit.
  const review = page.url()
  await page.goto('/dashboard')
  // Under this sign-in the same address shows a hint to the menu instead of the review. Once the
  // `ai` cookie is cleared, it opens again.
  await signInAsStaff(page, 'member@example.com')
  await page.goto(review)
  await expect(page.getByRole('main')).toContainText('Choose that organization in the menu to open it.')
  await context.clearCookies({ name: 'ai' })
  await page.goto(review)
  await button(page, 'Upload New File').first().click()
  await expect(page.getByText('Kestrova Admin Report It for Others')).toBeVisible()
  await handIn('bank@example.com')
  // Only this second file is approved, so the history holds a single name although two files were
  // handed in.
  await button(page, 'Submit').first().click()
  await expect(page.getByText('This file added 1 activity.')).toBeVisible()
  await page.goto(`${meditation}?kestrovaadmin=true&statename=history`)
  await expect.poll(() => gridIn(page).texts('FullName')).toEqual(['Bea Kowalski'])
})
