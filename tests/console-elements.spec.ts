/*
 * Exercises the resource editor and the resources page, served one port above the one the tests
 * are given, and the pickers on sandbox sample pages. The resource tests sign in through
 * `openConsole`, save a change and read it back on the resources page, as another account or in
 * the reopened editor. The sample tests sign nobody in and read the outcome from an element into
 * which the page writes it. Much of the code deals with grids that keep just the rows near the
 * visible part in the page.
 */
import { readFile } from 'node:fs/promises'
import type { Locator, Page } from '@playwright/test'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'
import { lateReply } from './waits'

// The height decides which rows a grid draws, so the scroll positions further down depend on it.
test.use({ viewport: { width: 1280, height: 900 } })

const editor = '/company-settings/products/resources'
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
/**
 * With a regular expression as the name, `exact` has no effect and the pattern alone decides.
 */
const tick = (page: Page, name: string | RegExp) => page.getByRole('checkbox', { name, exact: true })

/**
 * Cookies belong to a host and not to a port, so a sign-in on localhost also holds on the next
 * port. The full address is needed because a bare path would lead to the page's own base address.
 */
async function openConsole(page: Page, port: number, email: string, path: string) {
  await signIn(page, email)
  await page.goto(`http://localhost:${port + 1}${path}`)
}

/**
 * The content is typed key by key, as the field is a rich-text editor that stores HTML. The date
 * is 5 January 2020, month first, and comes out of the export as 2020-01-05.
 */
async function write(page: Page, title: string) {
  await page.getByRole('textbox', { name: 'Title' }).fill(title)
  await page.getByRole('textbox', { name: 'Content' }).pressSequentially('Come and see')
  await page.getByPlaceholder('Start Date').fill('1/5/2020')
}

test('a resource written on the resources page is stored once, also after a lost reply', async ({ page, port, fault }) => {
  await openConsole(page, port, 'admin@example.com', '/resources')
  await button(page, 'Add Resource').click()
  await expect(page.getByText('Everybody will see this resource once it is saved')).toBeVisible()
  await expect(button(page, 'Save')).toBeDisabled()
  await write(page, 'Open day')
  // The whole text is selected so that Bold covers all of it; the last check looks for it in one
  // `strong` element.
  await page.getByRole('textbox', { name: 'Content' }).selectText()
  await button(page, 'Bold').click()
  // Both boxes start ticked, so these clicks clear them. A resource shown nowhere can't be saved,
  // and ticking one of them again is enough.
  await tick(page, 'Show on Mobile').click()
  await tick(page, 'Show on Web').click()
  await expect(button(page, 'Save')).toBeDisabled()
  await tick(page, 'Show on Web').click()
  expect(await seriousFaults(page, 'main')).toEqual([])

  // A text that is no date leaves Save enabled, but the press moves the focus to the field instead
  // of storing anything.
  await page.getByPlaceholder('End Date').fill('soon')
  await button(page, 'Save').click()
  await expect(page.getByPlaceholder('End Date')).toBeFocused()
  await page.getByPlaceholder('End Date').clear()
  await button(page, 'Back').click()
  await page.getByRole('alertdialog').filter({ hasText: 'will be lost' }).getByRole('button', { name: 'No' }).click()

  await fault({ service: 'CompanySettings\\SaveResource', kind: 'lost' })
  await button(page, 'Save').click()
  await expect(page.getByText('We could not tell whether that worked.')).toBeVisible()
  await button(page, 'Save').click()
  // An array makes Playwright compare the number of matches too. Had the second press stored a
  // second copy, there would be two matches and the check would fail.
  await expect(page.getByRole('article').filter({ hasText: 'Open day' }).locator('strong')).toHaveText(['Come and see'])
})

test('the kept resources page shows what the editor wrote; the editor finds, changes and downloads it', async ({ page, port }) => {
  await openConsole(page, port, 'admin@example.com', editor)
  // The resources page is visited first and left by going back, so that it lies ahead in the
  // history. The step forward near the end returns to it, which works only as long as the editor
  // adds no history entry of its own.
  await page.getByRole('link', { name: 'Resources' }).click()
  await expect(page.getByRole('heading', { name: 'Standing desks' })).toBeVisible()
  await page.goBack()
  await button(page, 'Create a Resource').click()
  // A title that starts with an equals sign would be run as a formula by a spreadsheet. The export
  // puts an apostrophe in front, while the pages show the title unchanged.
  await write(page, '=Open day')
  await button(page, 'Save').click()
  await expect(page.getByText('“=Open day” has been saved.')).toBeVisible()

  await expect(button(page, 'Edit =Open day')).toBeVisible()
  await page.getByRole('searchbox').fill('your back')
  await expect(page.getByRole('button', { name: /^Edit / })).toHaveCount(1)
  await page.getByRole('button', { name: /^Edit / }).click()
  // Typing adds to the existing text, whereas `fill` would replace it along with the link checked
  // at the end.
  await page.getByRole('textbox', { name: 'Content' }).pressSequentially('Daily! ')
  await button(page, 'Save').click()
  await button(page, 'Download').click()
  // The wait for the download has to be in place before the click that starts it.
  const [download] = await Promise.all([page.waitForEvent('download'), page.getByText('Download as CSV').click()])
  expect(await readFile(await download.path(), 'utf8')).toContain(",'=Open day,<p>Come and see</p>,2020-01-05 00:00:00,,true,true,1")

  await page.goForward()
  await expect(page.getByRole('heading', { name: '=Open day' })).toBeVisible()
  // The link to the help has outlasted the edit.
  await expect(
    page.getByRole('article').filter({ hasText: 'Daily!' }).getByRole('button', { name: 'setting yourself a goal' }),
  ).toBeVisible()
})

test('a resource that is limited to one group is gone for a member of another', async ({ page, port }) => {
  await openConsole(page, port, 'admin@example.com', editor)
  await button(page, 'Edit Gym & pool passes').click()
  await tick(page, 'Offices').check()
  await button(page, 'Save').click()
  await button(page, 'Edit Standing desks').click()
  await button(page, 'Retail').click()
  // An archived member is still listed, marked in the name, and her tick counts like the others.
  await expect(tick(page, 'Ines Duarte [Archived]')).toBeChecked()
  // One resource now goes to the offices, the other to a single member of the retail group. The
  // administrator and the member below therefore each see the one that the other doesn't.
  await tick(page, 'Offices').uncheck()
  await tick(page, 'Maya Lindqvist').check()
  await button(page, 'Save').click()
  await expect(page.getByText('“Standing desks” has been saved.')).toBeVisible()
  await page.getByRole('link', { name: 'Resources' }).click()
  await expect(page.getByRole('heading', { name: 'Gym & pool passes' })).toBeVisible()
  await expect(page.getByRole('heading', { name: 'Standing desks' })).toBeHidden()

  await openConsole(page, port, 'member@example.com', '/resources')
  await expect(page.getByRole('heading', { name: 'Standing desks' })).toBeVisible()
  await expect(page.getByRole('heading', { name: 'Gym & pool passes' })).toBeHidden()
  await expect(button(page, 'Add Resource')).toBeHidden()
})

test('a resource is limited to one member without the mouse, and her closed group tells of it', async ({ page, port }) => {
  const complaints: string[] = []
  // Collects the numbered errors that the grid writes to the console. It listens from before the
  // first page, and the list must still be empty at the end.
  page.on('console', (message) => /error #\d+/.test(message.text()) && complaints.push(message.text()))
  // Presses Tab until the control has the focus, 80 times at most, so a control that the keyboard
  // can't reach ends in a failed check and not in an endless loop.
  const tabTo = async (control: Locator) => {
    await expect(control).toBeAttached()
    for (let left = 80; left && !(await control.evaluate((each) => each === document.activeElement)); left--)
      await page.keyboard.press('Tab')
    await expect(control).toBeFocused()
  }
  const retail = page.getByRole('row').filter({ has: button(page, 'Retail') })

  await openConsole(page, port, 'admin@example.com', editor)
  await button(page, 'Edit Gym & pool passes').press('Enter')
  await tabTo(button(page, 'Retail'))
  await page.keyboard.press('Enter')
  await tabTo(tick(page, 'Maya Lindqvist'))
  await page.keyboard.press('Space')
  await expect(retail).toContainText('1 member selected')
  await tabTo(button(page, 'Save'))
  // Set up before the key press, in two steps: the reply to the save, then the request that loads
  // the list again. The `$` keeps other addresses that merely contain the word from matching.
  const reload = page.waitForResponse(/SaveResource$/).then(() => page.waitForRequest(/Resources$/))
  await page.keyboard.press('Enter')

  // Until the list has loaded again, a key does nothing.
  await lateReply(page, await reload)
  await expect(page.locator('.mask, [data-masked]')).toHaveCount(0)
  await button(page, 'Edit Gym & pool passes').press('Enter')
  // The group is closed after the reopening, yet its row has to tell of the member chosen inside
  // it.
  await expect(button(page, 'Retail')).toHaveAttribute('aria-expanded', 'false')
  await expect(retail).toContainText('1 member selected')
  // Sorting the groups moves the rows, and neither the tick nor the count may get lost by it.
  await page.getByRole('columnheader', { name: 'Group' }).click()
  await button(page, 'Retail').click()
  await expect(tick(page, 'Maya Lindqvist')).toBeChecked()
  await expect(retail).toContainText('1 member selected')
  await tick(page, 'Maya Lindqvist').uncheck()
  await expect(retail).not.toContainText('selected')
  expect(complaints).toEqual([])
})

test('among 5,000 members in 60 groups every tick outlasts scrolling, and a save those in closed groups', async ({ page, port }) => {
  // Scrolls to a share of the list's full height, 0 being the top and 1 the end, since the browser
  // caps what lies beyond. The scrolling element is found by climbing from a row to the first
  // ancestor that scrolls. Rows arrive late and change the height, so the whole step is repeated
  // until the named box shows; the short inner timeout leaves room for these repeats.
  const scrollTo = async (share: number, name: string | RegExp) => {
    await expect(async () => {
      await page
        .locator('.cyber-filters .ag-row')
        .first()
        .evaluate((row, share) => {
          let frame = row.parentElement!
          while (!/auto|scroll/.test(getComputedStyle(frame).overflowY)) frame = frame.parentElement!
          frame.scrollTop = share * frame.scrollHeight
        }, share)
      await expect(tick(page, name).first()).toBeVisible({ timeout: 2000 })
    }).toPass()
  }
  // Opens the resource again after saving, so what follows is checked against the stored choice
  // and not against what the editor still held.
  const save = async () => {
    await button(page, 'Save').click()
    await button(page, 'Edit Driver handbook').click()
  }
  const driver = 'Fay Holm 19'

  await openConsole(page, port, 'large@example.com', editor)
  await button(page, 'Edit Driver handbook').click()
  await scrollTo(1, 'Depot 60')
  await button(page, 'Depot 60').click()
  // The share fits the list with just this last group open. With more groups open the same member
  // would lie elsewhere.
  await scrollTo(0.42, driver)
  await tick(page, driver).check()
  await save()

  await tick(page, 'Depot 02').check()
  // Enough rows for the grid to let go of the first ones.
  await scrollTo(0.5, 'Depot 30')
  // Opens 27 groups, from 30 down to 4. Going upwards means that an opened group pushes down only
  // those already done, and the next one stays where it is. Numbers have two digits, so 4 becomes
  // 'Depot 04'.
  for (let depot = 30; depot > 3; depot--) {
    const group = button(page, `Depot ${String(depot).padStart(2, '0')}`)
    await group.scrollIntoViewIfNeeded()
    // The grid puts its rows in order in the frames after a scroll, and a press in between is lost.
    await page.evaluate(() => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done))))
    await group.click()
    await expect(group).toHaveAttribute('aria-expanded', 'true')
  }
  // Matches a member such as 'Fay Holm 19' but no group, whose name has one word before the
  // number.
  await scrollTo(0.6, /^[A-Z]\w+ \w+ \d+$/)
  await scrollTo(1, 'Depot 60')
  await scrollTo(0, 'Depot 01')
  await expect(tick(page, 'Depot 02')).toBeChecked()
  await save()

  await expect(tick(page, 'Depot 02')).toBeChecked()
  // This tick is not saved, so Refresh has to drop it and bring back the stored choice.
  await tick(page, 'Depot 01').check()
  await page.locator('.cyber-filters').getByRole('button', { name: 'Refresh' }).click()
  await expect(tick(page, 'Depot 01')).not.toBeChecked()
  await scrollTo(1, 'Depot 60')
  await button(page, 'Depot 60').click()
  // The driver's group stayed closed during the second save. A save that gathered just the loaded
  // rows would have lost this tick.
  await scrollTo(0.42, driver)
  await expect(tick(page, driver)).toBeChecked()
})

test('the member picker keeps its choice across searches, takes a pasted list, and leaves locked members alone', async ({ page }) => {
  await page.goto('/sandbox/samples/?only=members')
  const search = page.getByRole('searchbox').first()
  const invitees = page.locator('output')
  await tick(page, 'Select all').click()
  await expect(invitees).toHaveText('5000')
  await button(page, 'Next Page').click()
  // The numbers that begin with 43 are 43 itself, 430 to 439 and 4300 to 4399: 1 + 10 + 100 = 111.
  // The search also has to lead back from the second page to the first.
  await search.fill('driver43')
  await expect(page.locator('.ag-paging-row-summary-panel').first()).toHaveText(/^\s*1 to 20 of 111/)
  // The @ ends the number, so that a single member is left. Unticking one of the 5000 must leave
  // the hidden ones chosen.
  await search.fill('driver4321@')
  await page.getByRole('checkbox', { name: / 4321$/ }).uncheck()
  await expect(invitees).toHaveText('4999')
  await search.clear()
  await expect(tick(page, 'Select all')).toHaveAttribute('aria-checked', 'mixed')
  // From the mixed state the first click selects everybody and the second clears the choice. The
  // other way round, the count would end at 5000.
  await tick(page, 'Select all').click()
  await tick(page, 'Select all').click()
  await expect(invitees).toHaveText('0')

  await button(page, 'Select by CSV List').click()
  const list = page.getByRole('textbox', { name: 'Emails or employee IDs' })
  // Commas, semicolons and line breaks all separate entries, and case is ignored. Three entries
  // match, but two of them mean the same driver, once by address and once by ID, so two people are
  // chosen. The unmatched entry stays in the box for correction.
  await list.fill('DRIVER7@tallgrass.test, tg-12\ndriver1; TG-7\n')
  await button(page, 'Check Users').click()
  await expect(page.getByText('3 of 4 matched. 1 could not be matched')).toBeVisible()
  await expect(list).toHaveValue('driver1')
  await expect(invitees).toHaveText('2')

  await page.goto('/sandbox/samples/?only=invitees')
  // Finds both a free and a locked member. Selecting all ticks the first and leaves the second
  // alone.
  await search.fill('Ad')
  await tick(page, 'Select all').click()
  await expect(tick(page, 'Nadia Petrova')).toBeChecked()
  await expect(tick(page, 'Ada Winter')).toBeDisabled()
  await expect(tick(page, 'Ada Winter')).not.toBeChecked()
  await button(page, 'Select by CSV List').click()
  await list.fill('ada.winter@example.com')
  await button(page, 'Check Users').click()
  await expect(page.getByText('1 of 1 matched. 1 of them has already registered')).toBeVisible()
})

test('pickers write into their holder, and a typeahead only what its text names', async ({ page, fault }) => {
  await page.goto('/sandbox/samples/?only=pickers')
  // The page writes its state as JSON after a change, so the reads are polled until it has caught
  // up.
  const written = async () => JSON.parse(await page.locator('[data-written]').innerText()) as object
  await expect.poll(written).toMatchObject({ companyID: '' })
  await page.getByRole('combobox', { name: 'Tags' }).fill('Cyclists')
  await page.getByRole('option', { name: 'Cyclists' }).click()
  await expect(page.getByRole('combobox', { name: 'Tags' })).toHaveValue('')
  await page.getByRole('combobox', { name: 'Filter By Activity' }).fill('gym v')
  await page.getByRole('option', { name: 'Gym Visit' }).click()
  await page.keyboard.press('Escape')
  // The full name, typed in lower case, is enough to set the ID 4 without a pick from the list.
  // Further down, a bare number like 71 is taken as the ID itself.
  await page.getByRole('combobox', { name: 'Activity Group ID' }).fill('old town yoga')
  await expect.poll(written).toMatchObject({ selectedTags: ['Cyclists'], selectedActivityTypeIDs: [1], groupID: 4, changes: 2 })

  const person = page.getByRole('combobox', { name: 'Individual' })
  await person.fill('sof')
  await page.getByRole('option', { name: 'Sofia Brandt' }).click()
  await expect.poll(written).toMatchObject({ individual: { FullName: 'Sofia Brandt' } })
  // One deleted letter means that the text no longer names the chosen person, so the value is
  // emptied at once. The message follows when the field is left.
  await person.press('Backspace')
  await expect.poll(written).toMatchObject({ individual: null })
  await person.press('Tab')
  await expect(page.getByText('Choose an entry from the list.')).toBeVisible()
  await person.fill('sofia brandt')
  await person.press('Tab')
  await expect.poll(written).toMatchObject({ individual: { FullName: 'Sofia Brandt' } })
  await fault({ service: 'IndividualSearch', kind: 'status' })
  await person.fill('maya')
  await expect(page.getByRole('option')).toHaveText('The search failed. Please try again.')

  await page.getByRole('combobox', { name: 'Activity Group ID' }).fill('71')
  await page.getByRole('combobox', { name: 'Linked object' }).fill('gym v')
  await page.getByRole('option', { name: 'Gym Visit' }).click()
  await expect.poll(written).toMatchObject({ groupID: 71, linked: { Title: 'Gym Visit' } })
  // Until a list has faded, and its place on the page is gone too, the toolkit queues the focus of the next one.
  const lists = page.locator('[id^="q-portal--menu"]')
  await expect(lists).toHaveCount(0)
  // Another kind of object makes the linked one meaningless, so both its value and its text are
  // cleared.
  await page.getByRole('combobox', { name: 'Kind of object' }).press('Enter')
  await page.getByRole('option', { name: 'Challenge' }).click()
  await expect.poll(written).toMatchObject({ linked: null })
  await expect(page.getByRole('combobox', { name: 'Linked object' })).toHaveValue('')

  // A day counts once its field is left, also when the list takes the focus back.
  await expect(lists).toHaveCount(0)
  await expect(page.getByRole('combobox', { name: 'Kind of object' })).toBeFocused()

  const day = page.getByPlaceholder('Day')
  // While the field has the focus the day is still invalid. On leaving, the year 20 is read as
  // 2020.
  await day.pressSequentially('06/15/20')
  await expect.poll(written).toMatchObject({ day: 'Invalid Date' })
  await day.press('Tab')
  await expect.poll(written).toMatchObject({ day: 'Mon Jun 15 2020' })
  // June has 30 days, so the date is refused and not carried over to 1 July.
  await day.fill('06/31/2025')
  await day.press('Tab')
  await expect(day).toHaveAccessibleDescription(/^Enter a date like/)
})

test('a file is uploaded on saving, and stays chosen when that fails; staff copy direct links', async ({ page, fault, context }) => {
  // Reading the clipboard from the page further down needs this permission.
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await page.goto('/sandbox/samples/?only=pickers')
  await button(page, 'Upload New').click()
  await page.locator('input[type=file]').setInputFiles({ name: 'notes.txt', mimeType: 'text/plain', buffer: Buffer.from('no picture') })
  await expect(page.getByText('Files of this type are not accepted.')).toBeVisible()
  await page.locator('input[type=file]').setInputFiles('sandbox/content/harbor.svg')
  await page.getByLabel('Custom File Name').fill('our logo')
  await fault({ service: 'Files\\Upload', kind: 'status' })
  await button(page, 'Save').click()
  await expect(page.getByText('The file could not be uploaded, so nothing was saved.')).toBeVisible()
  // Neither the file nor its name is entered again, so both must have survived the failed upload.
  // The name 'our logo' becomes 'our-logo', with the ending of the chosen file.
  await button(page, 'Save').click()
  await expect(page.getByLabel('Image address')).toHaveValue(/\/our-logo\.svg$/)
  // A picture that failed to load has a natural width of 0, so this proves that the address really
  // delivers an image.
  await expect(page.getByRole('img', { name: 'Image' })).not.toHaveJSProperty('naturalWidth', 0)
  // An address that would run a script gets no link to open it.
  await page.getByLabel('Image address').fill('javascript:alert(1)')
  await expect(page.getByRole('link', { name: 'View File' })).toBeHidden()

  await button(page, 'Copy Direct Link').click()
  await expect.poll(() => page.evaluate(() => navigator.clipboard.readText())).toBe(`${page.url()}#42`)
})
