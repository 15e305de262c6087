/*
 * Drives the staff screens in a real browser, from lists and check-in codes to biometric forms,
 * feedback and stored documents. The page of each test is signed in as staff beforehand and finds
 * its screen through `workstation(port, path)`. Members and colleagues act on pages of their own,
 * each with its own sign-in, so that what one side saves has to reach the other through the
 * server. Steps within a test build on one another: counts, record numbers and values expected
 * late come from what was entered earlier.
 */
import type { Page } from '@playwright/test'
import { dayjs, serverDay } from '#framework/dates'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { gridIn } from './grid'
import { signIn } from './sign-in'
import { button, closeAlert, workstation } from './workstation'

test.use({ viewport: { width: 1280, height: 800 } })
test.beforeEach(({ page }) => signIn(page, 'staff@example.com'))

/**
 * A plain string also matches as part of a longer name and in any case, unlike the exact names of
 * `button`.
 */
const field = (page: Page, name: string) => page.getByRole('spinbutton', { name })
/**
 * The pattern wants a digit after the words, so the link is found only while its name carries a
 * number.
 */
const waiting = (page: Page) => page.getByRole('link', { name: /^Biometric Forms \d/ }).locator('.badge')
const viewer = (page: Page) => page.frameLocator('iframe[title="Documents"]')

/**
 * Fills an open form but doesn't submit it: callers do that themselves. Only the systolic value
 * differs between calls, so it is the one by which later steps tell whose entry was kept.
 */
async function fillForm(page: Page, systolic: string) {
  // Puts the focus on the first of seven fields. From here on the keys go to whatever has the
  // focus, so the values must stand in the order in which Tab visits the fields.
  await page.getByRole('textbox', { name: 'Screening Date' }).click()
  // Where the member lives it can be tomorrow already.
  const date = serverDay(dayjs().add(1, 'day'))
  // As on the paper, from one value to the next.
  for (const value of [date, systolic, '80', '80', '80', '80', '80']) {
    await page.keyboard.type(value)
    await page.keyboard.press('Tab')
  }
  await page.keyboard.press('Alt+n')
}

test('a list keeps its page when it loads anew, and finds somebody by the whole name', async ({ page, port }) => {
  await page.goto(workstation(port, 'individual_search'))
  const grid = gridIn(page)
  await expect(grid.row(0)).toContainText('@')
  await button(page, 'Next Page').click()
  await expect(grid.row(25)).toContainText('@')
  // The wait is set up before the refresh, since a quick reply could otherwise be missed. Without
  // it the next line could pass on the rows of the old list.
  await Promise.all([page.waitForResponse(/FoundIndividuals/), grid.refresh()])
  await expect(grid.row(25)).toContainText('@')
  await grid.search('Maya Lindqvist')
  // A list of one pattern also demands that there is exactly one row, so the unfiltered list can't
  // pass.
  await expect(grid.rows).toHaveText([/member@example\.com/])
  await button(page, 'Change View').click()
  await expect(page.getByRole('menuitem')).toHaveCount(2)
  expect(await seriousFaults(page)).toEqual([])
})

test('a code made here checks a phone in, until it is switched off', async ({ page, port, browser, baseURL, fault }) => {
  await page.goto(workstation(port, 'qr_codes'))
  const grid = gridIn(page)
  await grid.search('Riverside')
  await expect(grid.rows).toHaveCount(1)
  await button(page, 'Add New').click()
  await field(page, 'Activity Type ID').fill('1')
  const buttons = page.locator('.button-row.sticky')
  // A string here is the whole text of the row: both buttons and, directly behind them, the hint
  // on what is missing.
  await expect(buttons).toHaveText('SaveCancelA code needs an activity type ID and the seconds it is valid for.')
  await expect(button(page, 'Save')).toBeDisabled()
  // Zero counts as a value given, unlike an empty field: the hint goes away.
  await field(page, 'Valid For Seconds').fill('0')
  await expect(buttons).toHaveText('SaveCancel')
  // No place has this ID. The form lets it through, and the refusal comes as an alert after
  // saving.
  await field(page, 'Activity Whitelist ID').fill('999')
  await page.getByRole('checkbox', { name: 'Active' }).check()
  await page.getByRole('checkbox', { name: 'Force Zero' }).check()
  // A year of two digits is accepted: 21-03-01 is shown as 2021-03-01 once the record is saved.
  await page.getByRole('textbox', { name: 'Start Date' }).fill('21-03-01')
  await field(page, 'Count').press('Enter')
  await button(page, 'Save').click()
  await closeAlert(page, 'There is no whitelist place with this ID.')
  await field(page, 'Activity Whitelist ID').fill('1')
  // The reply to the next save is lost, so the page can't know the outcome. Saving once more must
  // still lead to a single new record, which the row count below confirms.
  await fault({ service: 'Workstation\\SaveAppQRCode', kind: 'lost' })
  await button(page, 'Save').click()
  await closeAlert(page, 'We could not tell whether that worked.')
  await button(page, 'Save').click()
  await expect(page).toHaveURL(/qr_codes\/5$/)
  await expect(page.getByText('Your changes have been saved.')).toBeVisible()
  await expect(page.getByRole('textbox', { name: 'Start Date' })).toHaveValue('2021-03-01')
  expect(await seriousFaults(page)).toEqual([])

  // This entry is given up by "Cancel": when the record is opened again further down, the field is
  // empty.
  await field(page, 'Count').fill('7')
  await button(page, 'Cancel').click()
  // One row matched the search before and two do now, although "Save" was clicked three times.
  await expect(grid.rows).toHaveCount(2)
  // Behind a record the list has its rows, too, but no text in sight.
  await expect(grid.row(1)).toBeVisible()
  const content = await grid.cell(1, 'Code').innerText()

  const phone = await browser.newPage({ baseURL, viewport: { width: 390, height: 800 } })
  await signIn(phone, 'member@example.com')
  // Called twice with the same content, once while the code is active and once after it was
  // switched off, so only the state of the record can make the difference.
  async function scan() {
    await phone.goto('/add-activity/qr/1')
    await button(phone, 'Scan QR Code').click()
    await expect(phone.getByRole('dialog', { name: 'Scan QR Code' })).toBeVisible()
    // The function runs in the browser and can't see the test's variables, so the content is
    // handed over as an argument. The dialog has to be open before the scan is sent.
    await phone.evaluate((content) => window.simulator!.send('barcode', { content }), content)
  }
  await scan()
  await expect(phone.getByText('$2.50')).toBeVisible()

  await grid.cell(1, 'Code').press('Enter')
  await expect(field(page, 'Count')).toHaveValue('')
  // Opening a record moves the focus to the screen itself, so that the first Tab reaches the way
  // back to the list.
  await expect(page.locator('.screen:focus')).toHaveCount(1)
  await page.keyboard.press('Tab')
  await expect(page.getByRole('navigation', { name: 'Back to the list' }).getByRole('link')).toBeFocused()
  await page.getByRole('checkbox', { name: 'Active' }).uncheck()
  await button(page, 'Save').click()
  // Waits until the change is stored, or the second scan could still meet an active code.
  await expect(page.getByText('Your changes have been saved.')).toBeVisible()
  await scan()
  await expect(phone.getByRole('alertdialog')).toContainText('This code is not in use.')
  await phone.close()
})

test("a member's form is submitted, unworked and corrected; a colleague comes too late", async ({ page, port, browser, baseURL }) => {
  const other = await browser.newPage({ baseURL })
  await signIn(other, 'member@example.com')
  await page.goto(workstation(port, 'biometric_forms'))
  await expect(waiting(page)).toHaveText('4')
  await other.goto(`http://localhost:${port + 1}/add-biometric`)
  await other.getByRole('link', { name: 'Upload a Biometric Form' }).click()
  await other.locator('#uploadDoc').setInputFiles('public/common/img/create_a_challenge.jpg')
  await button(other, 'Submit').click()
  await closeAlert(other, 'Your form has been submitted.')
  // The member's form came in from another page. The list is loaded anew, and the count goes from
  // 4 to 5.
  await gridIn(page).refresh()
  await expect(waiting(page)).toHaveText('5')

  await gridIn(page).cell('Maya', 'Status').click()
  await expect(viewer(page).getByRole('img', { name: 'Document 1' })).toBeVisible()
  await expect(page.getByRole('region', { name: 'History' })).toContainText('Systolic')
  await button(page, 'Submit').click()
  await closeAlert(page, 'Still missing: Screening Date, Systolic, Diastolic')
  await fillForm(page, '171')
  expect(await seriousFaults(page)).toEqual([])

  const colleague = await browser.newPage({ baseURL })
  await signIn(colleague, 'reviewer@example.com')
  await colleague.goto(workstation(port, 'biometric_forms'))
  await gridIn(colleague).cell('Maya', 'Status').click()
  // The colleague has opened and filled the same form before the first submission below, and so
  // works on a state that is about to be outdated.
  await fillForm(colleague, '99')
  await button(page, 'Submit').click()
  await expect(waiting(page)).toHaveText('4')
  await expect(field(page, 'Systolic')).toBeDisabled()
  // The later submission is refused, and the colleague's page then shows the stored 171 in place
  // of the 99 typed there.
  await button(colleague, 'Submit').click()
  await closeAlert(colleague, 'Sofia Brandt has already decided this case.')
  await expect(field(colleague, 'Systolic')).toHaveValue('171')
  await colleague.getByRole('navigation', { name: 'Back to the list' }).getByRole('link').click()
  await expect(gridIn(colleague).cell('Maya', 'Status')).toHaveText('Submitted')
  await colleague.close()

  await expect(page.locator('.review')).toBeFocused()
  // Opens the submitted form for entries again. The corrected 117 is what the member finds at the
  // end, not 171.
  await button(page, 'Unwork').click()
  await field(page, 'Systolic').fill('117')
  await button(page, 'Submit').click()
  await expect(button(page, 'Unwork')).toBeVisible()
  await page.getByRole('navigation', { name: 'Back to the list' }).getByRole('link').click()
  await expect(gridIn(page).cell('Maya', 'Status')).toHaveText('Submitted')

  await other.goto(`http://localhost:${port + 1}/my-health`)
  await other.getByRole('tab', { name: 'Biometrics' }).click()
  await expect(other.getByRole('tabpanel')).toContainText('117')
  await other.close()
})

test('auto-progress takes one form after the other, and the second window follows', async ({ page, port, fault }) => {
  await page.goto(workstation(port, 'biometric_forms'))
  await button(page, 'Workload Settings').click()
  for (const name of ['Show Completed Count', 'Show Timer']) await page.getByRole('checkbox', { name }).click()
  await page.keyboard.press('Escape')
  const figures = page.locator('.workload .count')
  await button(page, 'Auto-Progress').click()
  await expect(page).toHaveURL(/\/98$/)
  // The timer must have started: 0:00 is refused and looked at again, 0:01 passes.
  await expect(figures).toHaveText(['0', /^\d:(?!00)\d\d$/])
  const [second] = await Promise.all([page.waitForEvent('popup'), button(page, 'Pop Out').click()])
  // The pictures are data addresses. What follows the comma is decoded from Base64, so that a name
  // inside the picture can be found as text. `expect.poll` repeats this until the second window
  // has caught up.
  const shown = () =>
    second.getByRole('img').evaluateAll((images) => images.map((image) => atob(image.getAttribute('src')!.split(',')[1]!)).join())
  await expect.poll(shown).toContain('Ines Okafor')
  // While the document is in the second window, the page itself holds no viewer.
  await expect(page.locator('iframe')).toHaveCount(0)
  await fillForm(page, '0')
  await page.keyboard.press('Control+Enter')
  await expect(page).toHaveURL(/\/99$/)
  await expect.poll(shown).toContain('Tomas Berger')
  // The next form starts empty, with nothing carried over from the one before.
  await expect(field(page, 'Systolic')).toHaveValue('')

  // Only the reply is lost, the rejection itself takes effect. After the alert the page stays with
  // form 99 and shows it as rejected, instead of going on to the next.
  await fault({ service: 'Workstation\\RejectEmployeeBiometricForm', kind: 'lost' })
  await page.getByRole('button', { name: 'Exceptions' }).click()
  expect(await seriousFaults(page)).toEqual([])
  await page.getByRole('menuitem', { name: 'Duplicated' }).click()
  await closeAlert(page, 'We could not tell whether that worked.')
  await expect(page.getByRole('heading', { name: 'Biometric Form 99' })).toBeVisible()
  await expect(page.getByText('Rejected: Duplicated')).toBeVisible()
  // One form submitted and one rejected make 2, so the rejection counts despite its lost reply.
  await expect(figures.first()).toHaveText('2')
  await page.getByRole('navigation', { name: 'Back to the list' }).getByRole('link').click()
  await button(page, 'Auto-Progress').click()
  await expect(page.getByRole('heading', { name: 'Biometric Form 100' })).toBeVisible()
  // Handing form 100 to somebody else leaves nothing to go on with, which ends auto-progress: the
  // second window empties and the figures disappear.
  await page.getByRole('combobox', { name: 'Assign to' }).selectOption('Ruben Falk')
  await closeAlert(page, 'Nothing more is waiting')
  await expect(second.getByText('There is no document to show.')).toBeVisible()
  await expect(figures).toHaveCount(0)

  await second.close()
  await gridIn(page).cell('Withdrawn', 'Status').click()
  await expect(page.getByRole('heading', { name: 'This Workload is deleted.' })).toBeVisible()
  await expect(viewer(page).getByRole('img')).toBeVisible()
  // A deleted case still shows its document but can't be worked. The heading was awaited first, as
  // the buttons would also be absent from a page that is still loading.
  await expect(page.getByRole('button', { name: /^(Submit|Unwork)$/ })).toHaveCount(0)
})

test('every way out of a case but "Cancel" asks before entries are lost', async ({ page, port }) => {
  const list = page.getByRole('navigation', { name: 'Back to the list' }).getByRole('link')
  const open = () => gridIn(page).cell('Ines Okafor', 'Status').first().click()
  await page.goto(workstation(port, 'biometric_forms'))
  await open()
  // Nothing has been entered yet, so this leaves without a question.
  await list.click()
  await open()
  await field(page, 'Systolic').fill('120')
  // Both steps back are asked for in one go, the second before anybody can answer the question
  // about the first.
  const backTwice = () => page.evaluate(() => [1, 2].forEach(() => history.back()))
  // Each way out is answered with "No" and must leave address and entry as they were, which is
  // also where the next one starts.
  for (const leave of [() => page.goBack(), backTwice, () => list.click(), () => button(page, 'Spoof').click()]) {
    await leave()
    await button(page, 'No').click()
    await expect(page).toHaveURL(/biometric_forms\/98$/)
    await expect(field(page, 'Systolic')).toHaveValue('120')
  }
  await button(page, 'Cancel').click()
  await open()
  await field(page, 'Systolic').fill('120')
  await button(page, 'Spoof').click()
  // With "Yes" the switch goes ahead and the entry is dropped: the field is empty afterwards.
  await button(page, 'Yes').click()
  await closeAlert(page, 'You now act for Ines Okafor')
  await expect(field(page, 'Systolic')).toHaveValue('')
  const back = button(page, 'Return to Sofia Brandt')
  await back.click()
  await expect(back).toHaveCount(0)
})

test('feedback on a review names the colleague who worked it', async ({ page, port }) => {
  await page.goto(workstation(port, 'manual_activities/2'))
  await expect(button(page, 'Cancel')).toBeVisible()
  // Feedback is offered only once the review is completed. "Cancel" was awaited first, so that
  // this looks at a finished screen.
  await expect(button(page, 'Feedback')).toHaveCount(0)
  await page
    .getByRole('button', { name: /^Complete/ })
    .first()
    .click()
  await button(page, 'Feedback').click()
  const feedback = page.getByRole('dialog', { name: 'Feedback' })
  // The number is filled in already, and is a whole one above zero.
  await expect(feedback.getByRole('spinbutton')).toHaveValue(/^[1-9]\d*$/)
  await feedback.getByRole('textbox').last().fill('Two pools share a name.')
  for (const name of ['Next', 'Submit Feedback']) await feedback.getByRole('button', { name }).click()
  await button(page, 'Yes').click()
  await expect(feedback).toContainText('Thank you for your feedback')
})

test('no document runs a script, and the viewer listens to its holder alone', async ({ page, context, port }) => {
  // Leaves a trace in the storage if it ever runs, which is looked for after each document.
  const script = '<script>localStorage.ran = 1</script>'
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9">${script}</svg>`
  // Set before any script of a page runs, so that the viewer's choice for a PDF doesn't depend on
  // what the test browser reports.
  await context.addInitScript(() => Object.defineProperty(navigator, 'pdfViewerEnabled', { value: true }))
  for (const [contentType, body, shownAs] of [
    ['application/pdf', script, 'iframe'],
    ['image/png', script, 'a[download]'],
    ['text/html', script, 'a[download]'],
    ['image/svg+xml', svg, 'img'],
  ] as const) {
    // Of several routes that match, Playwright takes the one added last, so each round gets its
    // own document.
    await context.route('**/stored-document?*', (route) => route.fulfill({ contentType, body }))
    await page.goto(workstation(port, 'biometric_forms/98'))
    await expect(viewer(page).locator(shownAs)).toBeVisible()
    const [second] = await Promise.all([page.waitForEvent('popup'), button(page, 'Pop Out').click()])
    await expect(second.locator(shownAs)).toBeVisible()
    await second.close()
    await expect(viewer(page).locator(shownAs)).toBeVisible()
    expect(await page.evaluate(() => localStorage.getItem('ran'))).toBeNull()
  }

  // The last round left an SVG on show, so there is one picture to lose.
  const picturesAfterStranger = await viewer(page)
    .locator('main')
    .evaluate(async (main) => {
      // Sent by the frame to itself and not by the page that holds it. An empty list, if obeyed,
      // would remove the picture.
      window.postMessage({ documents: [] }, '*')
      // Messages are delivered later, so listening now is early enough. The viewer's own listener
      // was added before and has had its turn by then.
      await new Promise((resolve) => window.addEventListener('message', resolve))
      return main.querySelectorAll('img').length
    })
  expect(picturesAfterStranger).toBe(1)
})
