/*
 * Drives the timeline page in a browser: jumps to a date, scrolls through years of activities,
 * opens, refreshes and deletes them, and meets replies that come late, are refused or get lost.
 * Each test signs in before it opens the page, and works through small helpers that look at the
 * list afresh at each use. The list draws just a part of a long history, so a row that isn't found
 * may merely be out of sight; several checks for absence therefore come after one that shows rows
 * on screen. The last group runs against the next port, with staff signed in.
 */
import type { Page } from '@playwright/test'
import { dayjs, serverDay } from '#framework/dates'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'
import { heldCall, lateReply, letPass } from './waits'

/**
 * Counts and finds the rows that are in the document at that moment, not the activities in the
 * history.
 */
const rows = (page: Page) => page.locator('#timeline-activities li[id]')
const row = (page: Page, name: string | RegExp) => page.getByRole('button', { name })
/**
 * The click waits for the dialog and its button, so callers needn't wait for the question first.
 */
const answer = (page: Page, name: string) => page.getByRole('alertdialog').getByRole('button', { name }).click()

/** The day of the first row that shows whole; nothing in the frame after a jump, before its rows are drawn. */
const firstDay = (page: Page) =>
  page.evaluate(() => {
    const list = document.querySelector('#timeline-activities')!
    // The scrolling element is found by its behaviour: its content is over 1000 pixels taller than
    // its box. With a short list nothing matches, and the next line throws.
    const area = [...list.querySelectorAll('*')].find(
      (each) => each.scrollHeight > each.clientHeight + 1000 && getComputedStyle(each).overflowY === 'auto',
    )!
    const { top } = area.getBoundingClientRect()
    // Rows are taken in document order, so the first match is the topmost. The one pixel allows
    // for rounding: with the area's top at 100, a row at 99.4 counts as whole and one at 98
    // doesn't. Without a match the chain ends in undefined, so a caller that polls just tries
    // again.
    return [...list.querySelectorAll('li[id]')]
      .find((each) => each.getBoundingClientRect().top >= top - 1)
      ?.querySelector('.date')!
      .textContent!.trim()
  })

test('a date that is typed and finished with Enter or Tab leads to its day', async ({ page, port }) => {
  await signIn(page, 'years@example.com')
  const day = dayjs().subtract(700, 'day')
  // A locator is a query, not a result, so this one serves for each page that the loop loads.
  const ofDay = rows(page)
    .filter({ hasText: day.format('MMM D, YYYY') })
    .first()
  // For 5 March 2024 the patterns give 03052024, 03/05/2024 and Mar 5, 2024. The offset is added
  // to the port, so the first round visits one server and the other two the next one.
  for (const [offset, pattern, key] of [
    [0, 'MMDDYYYY', 'Enter'],
    [1, 'MM/DD/YYYY', 'Enter'],
    [1, 'MMM D, YYYY', 'Tab'],
  ] as const) {
    // A full address, as a relative one would go to the same port in each round.
    await page.goto(`http://localhost:${port + offset}/timeline`)
    const field = page.getByLabel('Jump To Date')
    await expect(rows(page).first()).toBeVisible()
    // Sends a key event for each character, where fill would set the whole text at once.
    await field.pressSequentially(day.format(pattern))
    await page.keyboard.press(key)
    // The field held the typed text until the key, so its being empty shows that the date was
    // taken.
    await expect(field).toHaveValue('')
    await expect(ofDay).toBeInViewport()
  }
})

test('who leaves before the history arrives hears nothing of it', async ({ page, phone }) => {
  const errors: unknown[] = []
  page.on('console', (message) => /TypeError/.test(message.text()) && errors.push(message.text()))
  await signIn(page, 'member@example.com')
  // A refusal with a message, a server error and an empty history: each could open a dialog or
  // touch a page that is no longer there.
  for (const answer of [
    { json: { success: false, IsAuthenticated: true, message: 'No.' } },
    { status: 500 },
    { json: { success: true, IsAuthenticated: true, payload: [] } },
  ]) {
    // Set up before the page loads, or the request could be gone by the time someone waits for it.
    // It is awaited after the navigation.
    const asked = heldCall(page, '**/GetEmpActivityHistoryAll')
    await page.goto('/timeline')
    const route = await asked
    // Moves on within the running app. Another goto would load a new document and drop the held
    // request, and nothing would be left to arrive late.
    await phone.send('urlOpen', { url: 'https://app.kestrova.test/resources' })
    await expect(page).toHaveURL(/resources/)
    await route.fulfill(answer)
    // A trial click does all the checks of a click without clicking, so it fails if something
    // covers the button. It also gives the late reply time to show an effect, as the absence
    // checked below would hold at once.
    await page.getByRole('button', { name: /^(Back|Menu)$/ }).click({ trial: true })
    await expect(page).toHaveURL(/resources/)
    await expect(page.getByRole('alertdialog')).toHaveCount(0)
  }
  expect(errors).toEqual([])
})

test('thousands of activities are a light page, however far one scrolls', async ({ page }) => {
  await signIn(page, 'years@example.com')
  await page.goto('/timeline')
  await expect(rows(page).first()).toBeVisible()
  // The limit is on drawn rows. It is checked again after the jump, where rows left behind must
  // not have piled up.
  expect(await rows(page).count()).toBeLessThan(150)

  const inDays = (days: number) => dayjs().subtract(days, 'day')
  // No key follows: a date that is filled in whole starts the jump by itself.
  const pick = (date: string) => page.getByLabel('Jump To Date').fill(date)
  // New days stand above old ones, so with day 900 asked for, day 899 is at the top. The check
  // polls because the list needs time to get there.
  await pick(serverDay(inDays(900)))
  // The day's own activities stand below the one before them.
  await expect.poll(() => firstDay(page)).toBe(inDays(899).format('MMM D, YYYY'))
  await expect(page.getByLabel('Jump To Date')).toHaveValue('')
  expect(await rows(page).count()).toBeLessThan(150)

  await page.getByRole('button', { name: 'Back to Top' }).click()
  await expect.poll(() => firstDay(page)).toBe(inDays(1).format('MMM D, YYYY'))
  await expect(page.getByRole('button', { name: 'Back to Top' })).toHaveCount(0)

  // A press on the way there stops the list: what is under the pointer stays.
  const area = page.locator('#timeline-activities .area')
  const place = () => area.evaluate(({ scrollTop }) => scrollTop)
  // Puts the pointer over the list, so that the press below lands there. Filling the date field
  // doesn't move the mouse.
  await area.hover()
  // Nothing waits for the arrival here, as the press has to come while the list is still on its
  // way.
  await pick(serverDay(inDays(900)))
  await page.mouse.down()
  const pressedAt = await place()
  // Leaves a list that hadn't stopped the time to move on, which the comparison would then show.
  await letPass(page, 700)
  expect(await place()).toBe(pressedAt)
  // Without the release, the clicks that follow would begin with the button still held down.
  await page.mouse.up()

  await page.getByLabel('Filter').selectOption('Running')
  await expect(rows(page).first()).toContainText('Running')
  // The set folds equal titles into one, so a single row of another kind among those drawn makes
  // it differ.
  expect(new Set(await rows(page).locator('.title').allTextContents())).toEqual(new Set(['Running, 4.2 miles']))
  await page.getByRole('button', { name: 'Refresh' }).click()
  // A refresh puts the filter back to All, whereas a deletion, in a later test, leaves it as
  // chosen.
  await expect(page.getByLabel('Filter')).toHaveValue('All')
})

test('the address opens an activity once; out of sight and after a refresh it is still open', async ({ page }) => {
  await signIn(page, 'member@example.com')
  await page.goto('/dashboard/')
  // The link carries the activity in its address, so the row is open on arrival without a click.
  await page.locator('#timeline-card').getByRole('link', { name: 'Walking, 3.2 miles' }).click()
  const walk = row(page, 'Walking, 3.2 miles')
  await expect(walk).toHaveAttribute('aria-expanded', 'true')
  await expect(page.getByText('59 mins 0 secs')).toBeVisible()
  expect(await seriousFaults(page)).toEqual([])

  // Scrolls to the very end, far enough for the open row to leave the view. Its details must be
  // there again on return, without another click.
  await page.locator('#timeline-activities .area').evaluate((area) => (area.scrollTop = area.scrollHeight))
  await expect(walk).not.toBeInViewport()
  await page.getByRole('button', { name: 'Back to Top' }).click()
  await expect(page.getByText('59 mins 0 secs')).toBeVisible()
  // Listens before the click, since the request could otherwise go out unnoticed.
  const refresh = page.waitForRequest(/GetEmpActivityHistoryAll$/)
  await page.getByRole('button', { name: 'Refresh' }).click()
  // The rows from before the refresh would pass the checks below as well, so they wait until the
  // reply is in.
  await lateReply(page, await refresh)
  await expect(walk).toHaveAttribute('aria-expanded', 'true')
  await expect(page.getByText('59 mins 0 secs')).toBeVisible()
})

test('refused details are asked for again; a failed history says so', async ({ page, fault }) => {
  await signIn(page, 'member@example.com')
  await page.goto('/timeline')
  await fault({ service: 'Timeline\\GetEmpActivityHistoryDetails', kind: 'refuse', message: 'Not now.' })
  const shoes = row(page, 'Running, 3.1 miles')
  await shoes.click()
  await answer(page, 'OK')
  // One click closes the row that was left without details, the next opens it and asks again. The
  // refusal was spent on the first request, so this one is answered.
  await shoes.click()
  await shoes.click()
  await expect(page.getByText('Your reward unlocks when your annual physical is on record.')).toBeVisible()

  // Set before the page loads, as the history is asked for on loading. Once the alert is answered,
  // Try Again fetches it without a reload.
  await fault({ service: 'Timeline\\GetEmpActivityHistoryAll', kind: 'refuse', message: '' })
  await page.goto('/timeline')
  await expect(page.getByRole('alertdialog')).toContainText(
    'Sorry, we were unable to process your timeline information at this time. Please try again.',
  )
  await answer(page, 'OK')
  await page.getByRole('button', { name: 'Try Again' }).click()
  await expect(rows(page).first()).toBeVisible()
})

test('once the first walk of a day is deleted, the second one shows the reward that it now earns', async ({ page }) => {
  await signIn(page, 'member@example.com')
  await page.goto('/timeline')
  await page.getByLabel('Filter').selectOption('Walking')
  // Both names are queries that are run again at each use, so they still find their rows after the
  // list changes.
  const [first, second] = ['2.5 miles', '3.2 miles'].map((distance) => rows(page).filter({ hasText: distance }).first())
  // Opened before the deletion, so that the reward has to appear in a row that is already open.
  await second!.click()
  await expect(second!).toContainText('Only the first report of a day can earn a reward.')
  await first!.click()
  await first!.getByRole('button', { name: 'Delete Activity' }).click()
  await answer(page, 'Yes')
  await expect(second!).toContainText('$1.00')
  await expect(page.getByLabel('Filter')).toHaveValue('Walking')
})

test('a question that is answered once its member has been signed out deletes nothing', async ({ page, phone, port }) => {
  const deletions: string[] = []
  // Collects from the start, so a deletion sent at any point of the test is seen.
  page.on('request', (request) => request.url().endsWith('DeleteEmpActivity') && deletions.push(request.url()))
  await signIn(page, 'member@example.com')
  await page.goto('/timeline')
  await rows(page).filter({ hasText: 'Meditation' }).first().click()
  // Leaves the question open; it is answered after the session has ended.
  await page.getByRole('button', { name: 'Delete Activity' }).click()
  // Ends every session. At its return the app learns of it.
  await fetch(`http://localhost:${port}/sandbox/reset`, { method: 'POST' })
  await phone.send('pause')
  await phone.send('resume')
  await page.waitForURL(/login/)
  await answer(page, 'Yes')
  // Going on to the password step gives a wrongly sent deletion time to show up before the list is
  // compared.
  await page.getByLabel('Email or ID').fill('member@example.com')
  await page.keyboard.press('Enter')
  await expect(page.getByLabel('Password', { exact: true })).toBeVisible()
  expect(deletions).toEqual([])
})

test('a deleted activity stays gone when the filter changes, also after a lost reply; a member without any is told so', async ({
  page,
  fault,
}) => {
  await signIn(page, 'member@example.com')
  await page.goto('/timeline')
  await page.getByLabel('Filter').selectOption('Tobacco-Free Pledge')
  await row(page, 'Tobacco-Free Pledge').click()
  await expect(page.getByRole('img', { name: 'Your signature' })).toBeVisible()
  await page.getByRole('button', { name: 'Delete Activity' }).click()
  await answer(page, 'No')
  // The deletion is carried out but its reply never arrives, so the page has to find out for
  // itself that the activity is gone.
  await fault({ service: 'Timeline\\DeleteEmpActivity', kind: 'lost' })
  await page.getByRole('button', { name: 'Delete Activity' }).click()
  await answer(page, 'Yes')
  await expect(rows(page)).toHaveCount(0)
  await expect(page.getByRole('button', { name: 'Back to Top' })).toHaveCount(0)
  // The button that had the focus went with its row. The focus must land on something within the
  // timeline, or keyboard users would start again at the top of the page.
  await expect(page.locator('#timeline-activities :focus')).toHaveCount(1)
  await page.getByLabel('Filter').selectOption('All')
  // Waits for rows first, as an empty list would satisfy the next check too.
  await expect(rows(page).first()).toBeVisible()
  await expect(rows(page).filter({ hasText: 'Tobacco-Free Pledge' })).toHaveCount(0)

  await signIn(page, 'clinic@larkspur.test')
  await page.goto('/timeline')
  await expect(page.getByText('You do not have any activities on record yet.')).toBeVisible()
  await expect(page.getByLabel('Filter')).toHaveCount(0)
})

test.describe('in the console', () => {
  test.use({
    // Relative addresses in this group lead to the next port: with port 4100, localhost:4100
    // becomes localhost:4101.
    baseURL: async ({ baseURL, port }, use) => use(baseURL!.replace(String(port), String(port + 1))),
    viewport: { width: 1280, height: 800 },
  })

  test('staff read the record behind a check-in, and delete a paid one after two questions', async ({ page, context }) => {
    await signIn(page, 'staff@example.com')
    // Set before the page is opened, so that its first request already carries the cookie.
    await context.addCookies([{ name: 'kvsuperadmin', value: '1', domain: 'localhost', path: '/' }])
    await page.goto('/timeline')
    await expect(rows(page).first()).toBeVisible()
    // Remembered to prove, after the change of person, that no row of the former one is left.
    const before = await rows(page).first().getAttribute('id')

    // Nothing of the one before stays on screen.
    await page.getByRole('combobox', { name: 'Organization' }).click()
    await page.getByRole('combobox', { name: 'Organization' }).fill('bright')
    await page.getByRole('option', { name: 'Brightwater Foods' }).click()
    await page.getByRole('combobox', { name: 'Individual' }).click()
    await page.getByRole('combobox', { name: 'Individual' }).fill('maya')
    await page.getByRole('option', { name: 'Maya Lindqvist' }).click()
    // Until her own rows show, a visit to the gym is that of the organisation's first member.
    await expect(row(page, 'Walking, 3.2 miles')).toBeVisible()
    const visit = rows(page).filter({ hasText: 'Riverside Gym' }).first()
    await expect(visit).toBeAttached()
    // An id may begin with a digit, which a # selector doesn't accept; a quoted attribute takes
    // any.
    await expect(page.locator(`[id="${before}"]`)).toHaveCount(0)

    const id = await visit.getAttribute('id')
    await page.goto(`/timeline#${id}`)
    await expect(visit).toContainText('400 River Street Portland, OR 97201')
    // An image that failed to load has a natural width of 0, so this proves that the map itself
    // arrived.
    await expect(visit.getByRole('img', { name: 'Map of the check-in' })).toHaveJSProperty('naturalWidth', 480)
    await expect(visit.getByRole('row')).toHaveCount(4)

    await visit.getByRole('button', { name: 'Delete PAID Activity' }).click()
    await answer(page, 'Yes')
    // Both questions are answered with Yes or No, so the wording is what tells the second from the
    // first. A No at this point must still keep the activity.
    await expect(page.getByRole('alertdialog')).toContainText('ABSOLUTELY')
    await answer(page, 'No')
    await expect(visit).toBeVisible()
    await visit.getByRole('button', { name: 'Delete PAID Activity' }).click()
    await answer(page, 'Yes')
    await answer(page, 'Yes')
    await expect(visit).toHaveCount(0)
  })
})
