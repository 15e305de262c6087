/*
 * Drives the app in a browser through the ways in which a list of people is changed: a form, a
 * grid edited in place, and an uploaded file. The tests sign in through `open`, act through the
 * helpers below, and check what the page shows. Where that is not enough they look again after a
 * reload, in a second window, or in the requests that were sent. An upload runs through `handIn`,
 * which uses `preview` for the middle steps, and its result turns up some time later. Lost
 * replies, held calls and listeners are set up before the action they are meant for.
 */
import { readFile, unlink } from 'node:fs/promises'
import type { Browser, Page } from '@playwright/test'
import { readSheet } from 'read-excel-file/node'
import { dayjs } from '#framework/dates'
import { seriousFaults } from './axe'
import { button, chooseSample, chooseSaved, dropFile } from './files'
import { expect, test } from './fixtures'
import { gridIn } from './grid'
import { signIn } from './sign-in'
import { heldCall, lateReply } from './waits'

test.use({
  // The tests here run against the port after the one the fixture gives: with `port` 4100, a base
  // of localhost:4100 becomes localhost:4101. `identifyOnPhone` uses `port` itself and so reaches
  // the other build.
  baseURL: async ({ baseURL, port }, use) => use(baseURL!.replace(String(port), String(port + 1))),
  viewport: { width: 1280, height: 900 },
})

/**
 * The exact match matters: without it 'Password' would also find 'Confirm Password', and
 * Playwright refuses to act on two matches.
 */
const field = (page: Page, name: string) => page.getByRole('main').getByLabel(name, { exact: true })

async function open(page: Page, who: string, path = '/manage-users') {
  await signIn(page, `${who}@example.com`)
  await page.goto(path)
}

/**
 * A page made straight from the browser has a context of its own, so this visitor shares no
 * cookies with the administrator in `page`. It stops once the password is typed, because a new
 * user goes on to confirm it while an existing one presses Login. The caller has to close the
 * page.
 */
async function identifyOnPhone(browser: Browser, port: number, email: string) {
  const phone = await browser.newPage({ baseURL: `http://localhost:${port}`, viewport: { width: 390, height: 844 } })
  await phone.goto('/')
  await field(phone, 'Email or ID').fill(email)
  await button(phone, 'Next').click()
  await field(phone, 'Password').fill('kestrova')
  return phone
}

/**
 * Expects the upload to be at its first step, and walks over the template and the kind of file to
 * the choice of the file. It does not wait for an outcome after the last Continue, so it serves
 * files that are turned down as well as those that can be submitted.
 */
async function preview(page: Page, sample: string, isRoster = false) {
  await button(page, 'Continue').click()
  await expect(page.getByLabel('Only additions')).toBeChecked()
  if (isRoster) await page.getByLabel('A full roster').check()
  await button(page, 'Continue').click()
  await chooseSample(page, sample)
  await button(page, 'Continue').click()
}

/**
 * Starts from Manage Users and returns as soon as the file is being checked. The findings come
 * later, which is why callers wait up to 30 seconds for the first of them.
 */
async function handIn(page: Page, sample: string, isRoster = false) {
  await button(page, 'Upload Eligibility File').click()
  await preview(page, sample, isRoster)
  await button(page, 'Submit').click()
  await expect(page.getByText('is being checked for errors')).toBeVisible()
}

test("the form follows the user group's rules, and adds a user once, who can sign up", async ({ page, browser, port, fault }) => {
  await open(page, 'admin')
  await button(page, 'Add a User').click()
  await field(page, 'Company ID').fill('NORTH')
  await field(page, 'User Group').selectOption('Seasonal staff')
  expect(await seriousFaults(page)).toEqual([])
  // Choosing the group has turned Company ID from a text field into a select. The 'NORTH' typed
  // before must not survive as its value, so the select starts out empty.
  await expect(page.getByRole('combobox', { name: 'Company ID' })).toHaveValue('')
  // A form nobody has tried to save shows no complaints. Save brings up the missing fields, but an
  // empty e-mail is not called invalid as well.
  await expect(page.getByText('Phone is required.')).toHaveCount(0)
  await button(page, 'Save').click()
  await expect(page.getByText('Phone is required.')).toBeVisible()
  await expect(page.getByText('Invalid Email.')).toHaveCount(0)
  // After the first Save the fields are checked during typing. The dot at the end makes this
  // address invalid, and the message has to come without another Save.
  await field(page, 'E-mail').pressSequentially('ida@example.com.')
  await expect(page.getByText('Invalid Email.')).toBeVisible()
  await expect(page.getByText('Employee ID is required.')).toBeVisible()
  // Relatives have none.
  await field(page, 'Dependent Of').pressSequentially('okafor')
  await page.getByRole('option', { name: 'Andre Okafor' }).click()
  await expect(page.getByText('Employee ID is required.')).toHaveCount(0)

  const entries = {
    'First Name': 'Ida',
    'Last Name': 'Brandvold',
    'E-mail': 'ida@example.com',
    'Employee ID': 'BW-7',
    Phone: '503 555 0142',
  }
  // A tag needs no Enter, and its cross takes it back.
  const tag = page.getByText('Nigth', { exact: true })
  await page.getByRole('combobox', { name: 'Tags' }).pressSequentially('Nigth')
  await page.keyboard.press('Tab')
  for (const [name, text] of Object.entries(entries)) await field(page, name).fill(text)
  // The tag was left with Tab before the other fields were filled, so this shows that it was taken
  // over and outlasted those entries.
  await expect(tag).toBeVisible()
  await button(page, 'Remove').click()
  await field(page, 'Company ID').selectOption('WEST')
  await expect(tag).toHaveCount(0)
  await field(page, 'Service Start Date').fill(dayjs().format('MM/DD/YYYY'))
  // The reply to the first Save gets lost, so the page can't know whether the user was added. The
  // second Save sends the same entries and must report success, and the search further down must
  // find one row, not two.
  await fault({ service: 'ManageUsers\\AddUser', kind: 'lost' })
  await button(page, 'Save').click()
  await expect(page.getByText('We could not tell whether that worked.')).toBeVisible()
  await button(page, 'Save').click()
  await expect(page.getByText('Ida Brandvold has been added.')).toBeVisible()
  await expect(field(page, 'First Name')).toHaveValue('')
  // The emptied form is ready for the next user, so clearing it must not count as leaving out
  // required fields.
  await expect(page.getByText('is required.')).toHaveCount(0)

  await button(page, 'Back').click()
  const grid = gridIn(page, 'Manage Users')
  await grid.search('brandvold')
  await expect(grid.rows).toHaveCount(1)
  await expect(grid.row(0)).toContainText('Seasonal staff')

  const phone = await identifyOnPhone(browser, port, 'ida@example.com')
  await field(phone, 'Confirm Password').fill('kestrova')
  await phone.getByRole('checkbox').check()
  await button(phone, 'Next').click()
  await expect(phone).toHaveURL(/needs-confirmation/)
  // `phone.request` shares its cookies with the phone's page, so the mailbox is read and the link
  // is posted as the same visitor. The password goes along as a form field, without opening the
  // confirmation page.
  const [mail] = (await (await phone.request.get('/sandbox/mail?json')).json()) as { link: { path: string } }[]
  await phone.request.post(mail!.link.path, { form: { password: 'kestrova' } })
  await phone.goto('/dashboard/')
  await phone.getByRole('button', { name: 'Menu' }).click()
  await expect(phone.getByRole('listitem').filter({ hasText: 'Timeline' })).toBeVisible()
  // Seasonal staff earn none.
  await expect(phone.getByRole('listitem').filter({ hasText: 'My Rewards' })).toHaveCount(0)
  await phone.close()
})

test('who types down a column from a list on paper stays in the right rows while the next thousand are on their way', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  // Collects what the edits send, one entry per request, to show in the end that each number went
  // to its own person and went there once.
  const stored: string[] = []
  // The executor of a promise runs at once, so `release` already is the real function when the
  // next statement starts. The empty one only gives the variable a value until then.
  let release = () => {}
  const isReleased = new Promise<void>((resolve) => (release = resolve))
  await page.route('**/Users', async (route) => {
    const { action, body, offset } = route.request().postDataJSON() as { action?: string; body: Record<string, string>; offset?: number }
    if (action === 'edit') stored.push(`${body.Email} ${body.UniqueID}`)
    // Only the load that starts at row 1000 is held back. Edits and other loads pass, so saving
    // goes on while those rows are still missing.
    if (offset === 1000) await isReleased
    await route.continue()
  })
  await open(page, 'large')
  const { cell, row, saved } = gridIn(page)
  await expect(cell(1, 'UniqueID')).not.toBeEmpty()
  // This scrolls down 38,610 pixels, close to the end of the first thousand. The grid draws only
  // the rows near its viewport, so row 997 could not be clicked before.
  await page.locator('.ag-grid-viewport').evaluate((view) => (view.scrollTop = 990 * 39))
  await cell(997, 'UniqueID').click()
  // The first three rows are loaded, while 1000 and 1001 belong to the load that is held back. Row
  // 997 gets 70997, row 1001 gets 71001, and the keys follow one another without waiting for a
  // save.
  const people = [997, 998, 999, 1000, 1001]
  for (const index of people) {
    await page.keyboard.type(String(70000 + index))
    await page.keyboard.press('Enter')
    await page.keyboard.press('ArrowDown')
  }
  // 71002 is the number for row 1002, so pasting has to work in a waiting row just as typing does.
  // The keys after it go down to row 1003 and seven columns across to Gender, where N picks
  // 'Non-binary'.
  await page.evaluate(() => navigator.clipboard.writeText('71002'))
  for (const key of ['ControlOrMeta+V', 'Enter', 'ArrowDown', ...Array<string>(7).fill('ArrowRight'), 'N', 'Enter'])
    await page.keyboard.press(key)
  // This has to be checked before `release`, as it proves that the typing above really went into
  // rows that had not arrived.
  await expect(row(1000)).toHaveClass(/grid-row-waiting/)
  release()
  await expect(cell(1003, 'Gender')).toHaveText('Non-binary')
  await saved()
  const numbers = [...people, 1002].map((index) => `driver${index}@tallgrass.test ${70000 + index}`)
  // Both sides are sorted because the saves may go out in a different order from the typing. Row
  // 1003 had only its gender changed, so it is sent with the number it already had, TG-1003.
  expect(stored.sort()).toEqual([...numbers, 'driver1003@tallgrass.test TG-1003'].sort())

  // Escape has given up the row by the time of the next key.
  await page.keyboard.type('M')
  // Both keys are sent within one script, without the pause that two calls of `press` would leave
  // between them. The focused element is looked up anew for the second key, since Escape may have
  // moved the focus.
  await page.evaluate(() => {
    const press = (key: string) => document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
    for (const key of ['Escape', 'ArrowDown']) press(key)
  })
  await expect(cell(1004, 'Gender')).toBeFocused()
})

test('nobody is missing farther down after somebody has left', async ({ page }) => {
  await open(page, 'large')
  const { cell, edit, saved } = gridIn(page, 'Manage Users')
  await edit(5, { EligibilityEnd: '01/05/25' })
  await saved()
  await page.locator('.ag-grid-viewport').evaluate((view) => (view.scrollTop = 90 * 39))
  // The person in row 5 no longer counts as active, yet row 100 must still hold driver100. If the
  // rows loaded later were off by the one who left, a neighbor would stand here and somebody would
  // be skipped.
  await expect(cell(100, 'Email')).toHaveText('driver100@tallgrass.test')
})

test('a row is checked as it is typed and when it is saved; bounced addresses can be picked out', async ({ page }) => {
  await open(page, 'admin')
  const grid = gridIn(page, 'Manage Users')
  await grid.edit('Lindqvist', { Email: 'admin@example.com' })
  await expect(page.getByRole('alert')).toContainText('Another account has the email')
  // The refused row stays open for editing, so the address is corrected in the same input. 'maya@'
  // is marked in the cell while it is typed, before anything is sent.
  const email = page.locator('.ag-cell-inline-editing[col-id=Email] input')
  await email.fill('maya@')
  await expect(grid.cell(0, 'Email')).toContainText('Invalid')
  await email.fill('maya@example.com')
  await email.press('Enter')
  await expect(page.getByText('The user has been updated.')).toBeVisible()
  expect(await readFile((await grid.download('CSV')).path, 'utf8')).toContain('Maya,Lindqvist,maya@example.com')
  await button(page, 'Click here to see them.').click()
  // The link narrows the list to the two people with bounced addresses. The names are polled
  // because the rows are replaced only when the reply is there.
  await expect.poll(() => grid.texts('LastName')).toEqual(['Price', 'Quinn'])
})

test('a refused row waits for whoever types in another one meanwhile, also while the rows load anew', async ({ page }) => {
  await open(page, 'admin')
  const grid = gridIn(page, 'Manage Users')
  await grid.edit(0, { Email: 'admin@example.com' })
  await expect(page.getByRole('alert')).toContainText('Another account has the email')
  await expect(grid.cell(0, 'Email').locator('input')).toBeVisible()
  // Escape asks for the rows again, and what is to be held is the save.
  await Promise.all([page.waitForResponse('**/CRUD/Users'), page.keyboard.press('Escape')])
  // The wait is set up before the edit that causes the call. While that save is held, the cursor
  // goes to row 2 and the first half of a name is typed there.
  const held = heldCall(page, '**/CRUD/Users')
  await grid.edit(0, { Email: 'admin@example.com' })
  const save = await held
  await grid.cell(2, 'LastName').click()
  await page.keyboard.type('Smith')
  // Loading the rows uses the same address as saving, so the request is told apart by its
  // `action`.
  const refused = page.waitForRequest((request) => request.url().endsWith('/CRUD/Users') && request.postDataJSON().action === 'edit')
  await save.continue()
  await lateReply(page, await refused)
  // The rest of the name is typed once the refusal of row 0 has come in. If that took the focus
  // away or closed the editor, the two halves would not end up as 'Smith-Fielding'.
  await page.keyboard.type('-Fielding')
  await expect(grid.row(0)).toHaveClass(/grid-row-unsaved/)
  await page.keyboard.press('Enter')
  await expect(grid.row(2)).not.toHaveClass(/grid-row-unsaved/)
  await expect(page.getByText('Another account has the email')).toBeVisible()
  await grid.refresh()
  await expect(grid.cell(2, 'LastName')).toHaveText('Smith-Fielding')
  // Loading anew must not throw away what was refused: row 0 keeps the address that was typed and
  // its mark as unsaved, until an accepted address clears both the mark and the message.
  await expect(grid.cell(0, 'Email')).toHaveText('admin@example.com')
  await expect(grid.row(0)).toHaveClass(/grid-row-unsaved/)
  await grid.edit(0, { Email: 'maya@example.com' })
  await grid.saved()
  await expect(page.getByText('Another account has the email')).toBeHidden()
})

test('when the list loads anew, the cursor stays with its person, and leaves the grid with one who has gone', async ({ page }) => {
  await open(page, 'admin')
  const grid = gridIn(page, 'Manage Users')
  await grid.edit('Nora', { EligibilityEnd: '01/05/25' })
  await grid.saved()
  await grid.edit('Cora', { UniqueID: 'BW-1002' })
  await expect(page.getByRole('alert')).toContainText('BW-1002')
  // Escape gives up the refused number and loads the rows again, this time without Nora. The arrow
  // key follows at once, and what is typed next has to land with Theo, even though the rows have
  // moved.
  for (const key of ['Escape', 'ArrowDown']) await page.keyboard.press(key)
  await expect(grid.row('Nora')).toHaveCount(0)
  await page.keyboard.type('N-1')
  await page.keyboard.press('Enter')
  await grid.saved()
  await expect(grid.cell('Theo', 'UniqueID')).toHaveText('N-1')

  await grid.search('theo')
  // Uma is clicked while the old rows are still there, and then the search removes her. The focus
  // must leave the grid, or the next key would change somebody else.
  await grid.cell('Uma', 'UniqueID').click()
  await expect(grid.rows).toHaveCount(1)
  await expect(page.locator('.ag-row :focus')).toHaveCount(0)
})

test('a row filled in from left to right is stored whole, and Delete takes a service end away', async ({ page }) => {
  await open(page, 'admin')
  const grid = gridIn(page, 'Manage Users')
  await grid.cell(0, 'LastName').click()
  await page.keyboard.type('Fielding')
  const phone = grid.cell(0, 'Phone').locator('input')
  // Tabs on until the phone number has the focus, so the test does not depend on how many columns
  // lie between. The row is left only after that, which is why both values have to be stored
  // together.
  while (!(await phone.evaluate((input) => input === document.activeElement))) await page.keyboard.press('Tab')
  await page.keyboard.type('503 555 0101')
  await page.keyboard.press('Enter')
  await grid.saved()

  // The day is counted from today, so it always lies ahead and the person stays active. It is
  // typed with a two-digit year and shown with four digits.
  const [end, lastDay] = [grid.cell(0, 'EligibilityEnd'), dayjs().add(4, 'year')]
  await end.click()
  await page.keyboard.type(lastDay.format('M/D/YY'))
  await page.keyboard.press('Enter')
  await grid.saved()
  await page.reload()
  await expect(grid.cell(0, 'LastName')).toHaveText('Fielding')
  await expect(grid.cell(0, 'Phone')).toHaveText(/503.*0101/)
  await expect(end).toHaveText(lastDay.format('MMM D, YYYY'))
  await end.click()
  await page.keyboard.press('Delete')
  // Delete works on the selected cell without opening an editor. Clicking into another row leaves
  // this one, and that is what stores the empty date.
  await grid.cell(1, 'LastName').click()
  await grid.saved()
  await page.reload()
  await expect(grid.cell(0, 'LastName')).toHaveText('Fielding')
  await expect(end).toHaveText('')
})

test('My Account shows a new name to whoever has the app open', async ({ page, openWindow }) => {
  const member = await openWindow('phone')
  await signIn(member, 'member@example.com')
  await member.goto('/dashboard')
  // The member's window is loaded before the name changes and is not reloaded afterwards, so
  // opening My Account has to bring the new name by itself.
  await expect(member.getByText('Hello Maya')).toBeAttached()
  await open(page, 'admin')
  const grid = gridIn(page, 'Manage Users')
  await grid.edit('Lindqvist', { LastName: 'Holm' })
  await grid.saved()
  await member.getByRole('button', { name: 'Menu' }).tap()
  await member.getByRole('link', { name: 'My Account' }).tap()
  await expect(member.getByText('Maya Holm')).toBeVisible()
})

test('administrators are asked before their own row shuts them out', async ({ page }) => {
  await open(page, 'admin')
  const grid = gridIn(page, 'Manage Users')
  for (const [column, text] of [
    ['EligibilityEnd', '12/26/25'],
    ['Admin', 'No'],
  ] as const) {
    // Row 1 is the administrator's own. An end of service in the past and giving up the Admin
    // right both have to raise the question, and 'No' returns to the editor, which is an input for
    // one column and a select for the other.
    await grid.edit(1, { [column]: text })
    await expect(page.getByRole('alertdialog')).toContainText('You would lose your own access')
    await page.getByRole('alertdialog').getByRole('button', { name: 'No', exact: true }).click()
    await expect(grid.cell(1, column).locator('input, select')).toBeFocused()
    // The first closes the calendar.
    for (const key of ['Escape', 'Escape']) await page.keyboard.press(key)
    await grid.saved()
  }
  await page.reload()
  await expect(grid.cell(1, 'EligibilityEnd')).toHaveText('')
})

test('the roster on the screen is applied, although a newer file has come and the reply is lost', async ({
  page,
  browser,
  baseURL,
  port,
  fault,
}) => {
  await open(page, 'admin')
  await handIn(page, 'employees-roster.csv', true)
  // The list of two patterns also fixes the number of rows: a heading and the one person whom the
  // roster leaves out.
  await expect(page.getByRole('row')).toHaveText([/First Name/, /Lindqvist/], { timeout: 30_000 })
  await expect(page.getByText('will be deactivated right now:')).toBeVisible()

  // The partner gets a separate context, so both are signed in side by side. `baseURL` has to be
  // passed on, because a page made from the browser does not take over the options of the test.
  const other = await browser.newPage({ baseURL, viewport: { width: 1024, height: 800 } })
  await open(other, 'partner')
  await handIn(other, 'employees.csv')
  await other.goto('/eligibility-upload/review/')
  await expect(other.getByText('Changing Last Name from Lindqvist to Lindqvist-Holm')).toBeVisible()
  await expect(other.getByText('Adding new Phone - 503-555-0117')).toBeVisible()

  await fault({ service: 'ManageUsers\\ApproveEligibilityFile', kind: 'lost' })
  await button(page, 'Submit').first().click()
  // These are the numbers of the roster. The partner's newer file would have changed Lindqvist's
  // name and phone instead, and the lost reply must not keep the result from being shown.
  await expect(page.getByText('0 added, 0 updated, 1 deactivated')).toBeVisible()
  // The partner's review was made before the roster was applied. Submitting it now ends in an
  // offer to resubmit, which leads back to the first step of the upload.
  await button(other, 'Submit').first().click()
  await button(other, 'Resubmit').click()
  await expect(other.getByRole('listitem').filter({ hasText: 'Template' })).toHaveAttribute('aria-current', 'step')
  await other.close()

  await page.goto('/manage-users')
  const grid = gridIn(page, 'Manage Users')
  // The deactivated person is gone from the usual list but not deleted, and stands in the first
  // row again once deactivated users are shown.
  await expect(grid.row(0)).toContainText('Okafor')
  await field(page, 'Show Deactivated Users').check()
  await expect(grid.row(0)).toContainText('Lindqvist')

  const phone = await identifyOnPhone(browser, port, 'member@example.com')
  await button(phone, 'Login').click()
  await expect(phone.getByText('Your account is not currently active.')).toBeVisible()
  await phone.close()
})

test('each file starts afresh, and so does each visit of the upload', async ({ page }) => {
  await open(page, 'admin')
  await button(page, 'Upload Eligibility File').click()
  // The wait for the download starts together with the click, since the event could be missed if
  // it were awaited only afterwards.
  const [template] = await Promise.all([page.waitForEvent('download'), button(page, 'Download Template with All Fields').click()])
  expect((await readSheet(await template.path()))[0]).toContain('Service End Date')
  await preview(page, 'employees-too-large.csv')
  await expect(page.getByRole('alert')).toContainText('too large')
  await button(page, 'Send To Support').click()
  await page.getByRole('button', { name: 'OK' }).click()
  // Sending the file to support and confirming clears the error, so the file chosen next is judged
  // on its own.
  await expect(page.getByText('too large')).toHaveCount(0)
  await button(page, 'Back').click()
  await chooseSample(page, 'activities.csv')
  await button(page, 'Continue').click()
  await expect(page.getByRole('alert')).toContainText('needs a column for First Name')
  await expect(button(page, 'Send To Support')).toBeVisible()

  await button(page, 'Return to Manage Users').click()
  await handIn(page, 'employees-faulty.csv')
  await expect(page.getByText(/^Row \d:/)).toHaveCount(3, { timeout: 30_000 })
  // The link points to the upload that is already open. It still has to drop the faulty file and
  // begin at the template.
  await page.getByRole('link', { name: 'Eligibility File Upload' }).click()
  await expect(button(page, 'Download Template with All Fields')).toBeVisible()

  await button(page, 'Return to Manage Users').click()
  await button(page, 'Review').click()
  await button(page, 'Send To Support').first().click()
  await expect(page.getByText('within 2 business days')).toBeVisible()
  await button(page, 'Back').click()
  await expect(button(page, 'Upload Eligibility File')).toBeVisible()
})

test('a file that was corrected and saved has to be chosen again', async ({ page }) => {
  await open(page, 'admin', '/eligibility-upload')
  for (const name of ['Continue', 'Continue']) await button(page, name).click()
  // `save` writes the file again after it was chosen. A browser no longer reads a chosen file that
  // has changed on the disk, so the page must ask for it again instead of failing without a word.
  const save = await chooseSaved(page, 'people.csv', 'First Name,Last Name,Email\nKit,Berg,kit@example.com')
  await save()
  await button(page, 'Continue').click()
  const alert = page.getByRole('alert')
  await expect(alert).toHaveText('This file has changed since you chose it. Please choose it again.')

  const path = test.info().outputPath('people.csv')
  await dropFile(page, path)
  await button(page, 'Continue').click()
  await expect(button(page, 'Submit')).toBeVisible()
  // The file vanishes only after it was accepted, which shows that Submit notices a change too,
  // not just the step before.
  await unlink(path)
  await button(page, 'Submit').click()
  await expect(alert).toHaveText('This file has changed since you chose it. Please choose it again.')
})

test('a list that a file manages is for viewing, with its history', async ({ page }) => {
  await open(page, 'roster')
  await expect(page.getByText('managed via an eligibility file')).toContainText('There were 2 additions')
  await expect(button(page, 'Add a User')).toHaveCount(0)
  await expect(page.getByRole('link', { name: 'Eligibility File Upload' })).toHaveCount(0)
  // A double click would open an editor in a list that can be changed; here no cell may go into
  // editing.
  await gridIn(page).cell('Mills', 'FirstName').dblclick()
  await expect(page.locator('.ag-cell-inline-editing')).toHaveCount(0)
  await button(page, 'View History').click()
  await expect.poll(() => gridIn(page).texts('Status')).toEqual(['Ready for review', 'Applied'])
  await expect(button(page, 'Hide History')).toHaveCount(0)
})

test('staff map the fields of an endpoint, test the sync and keep the preferences', async ({ page, context }) => {
  // The cookie has to be there before the first page is opened. Cookies are not kept apart by
  // port, so `localhost` is enough.
  await context.addCookies([{ name: 'kvsuperadmin', value: '1', domain: 'localhost', path: '/' }])
  await open(page, 'staff')
  const organization = page.getByRole('combobox', { name: 'Organization' })
  await organization.click()
  await organization.fill('syncline')
  await page.getByRole('option', { name: 'Syncline Labs' }).click()
  await expect(page.getByText('syncing your data with Rosterline.')).toBeVisible()
  await page.getByRole('link', { name: 'Eligibility Endpoints' }).click()
  await field(page, 'Alias').fill('')
  await field(page, 'Unique ID').fill('wo')
  await page.getByRole('option', { name: 'worker_no' }).click()
  await expect(page.getByText('Alias is required.')).toBeVisible()
  await expect(button(page, 'Save')).toBeDisabled()
  await field(page, 'Alias').fill('site')
  await button(page, 'Save').click()

  await button(page, 'Test Sync').click()
  await expect(page.getByText('Test sync successful with Rosterline.')).toBeVisible()
  await expect(page.getByRole('row', { name: /Wen Zhao South .* NL-2/ })).toBeVisible()
  // Emptying the reason takes the block away, and with it the notice about syncing that was
  // visible at the start.
  await gridIn(page, 'Customer Eligibility Preferences').edit(0, { BlockManualEditsReason: '' })
  await expect(page.getByText('syncing your data')).toHaveCount(0)
})

test('5,000 changes are reviewed a page at a time', async ({ page }) => {
  await open(page, 'large')
  await button(page, 'Review').click()
  await expect(page.getByText('1 to 40 of 5,000')).toBeVisible()
  // `count` does not wait, so the text above has to be there first. The limit leaves room for rows
  // beyond the 40 of a page, but not for drawing all 5,000.
  expect(await page.getByRole('row').count()).toBeLessThanOrEqual(150)
})
