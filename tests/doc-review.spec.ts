/*
 * Follows documents from a member's upload to the decision of the staff who review them. Each test
 * opens an envelope in the workstation, fills in or copies groups of answers, submits them, and
 * checks what is credited and which total is shown. Unwork opens a submitted envelope again, and
 * much of the testing is about what happens then: nothing may be paid twice, neither by a copied
 * group nor by a save whose reply was lost. The lines of a receipt are also tested for typing
 * without a mouse and for very long lists. The expected totals depend on what the sample envelopes
 * contain at the start.
 */
import type { Page } from '@playwright/test'
import { dayjs, serverDay } from '#framework/dates'
import { seriousFaults } from './axe'
import { button } from './devices'
import { expect, test } from './fixtures'
import { gridIn } from './grid'
import { signIn } from './sign-in'

test.use({ viewport: { width: 1280, height: 800 } })
test.beforeEach(({ page }) => signIn(page, 'staff@example.com'))

const docs = (port: number, path = '') => `http://localhost:${port + 1}/workstation/docs${path}`
const field = (page: Page, name: string) => page.getByLabel(name, { exact: true })
const groups = (page: Page) => page.locator('.answer-group')
const total = (page: Page) => page.getByText(/^\s*Total:/)
const taxes = 'Net taxes/shipping/handling/discounts'

/**
 * Submits the open envelope and returns once Unwork is offered, which marks it as done. Pass
 * isRepeated when a second group counts for the same requirement: the page then asks first, and
 * without the Yes this would wait in vain.
 */
async function submit(page: Page, isRepeated = false) {
  await button(page, 'Submit').click()
  if (isRepeated) await button(page, 'Yes').click()
  await expect(button(page, 'Unwork')).toBeVisible()
}

test("a member's receipt is credited, and the credit leads back to its case", async ({ page, port, browser, baseURL }) => {
  test.slow()
  const phone = await browser.newPage({ baseURL, viewport: { width: 390, height: 800 } })
  await signIn(phone, 'member@example.com')
  await phone.goto('/add-activity/doc-upload/9')
  // The wait for the file dialog has to start before the click that opens it, and so is awaited
  // afterwards.
  const chooser = phone.waitForEvent('filechooser')
  await button(phone, 'Add a Photo').click()
  await (await chooser).setFiles('public/img/upload.png')
  await button(phone, 'Next Step').click()
  await phone.getByLabel('Which date').fill(serverDay(dayjs().subtract(1, 'day')))
  await button(phone, 'Next Step').click()
  await phone.getByLabel('How much').fill('47.5')
  await button(phone, 'Next Step').click()
  await phone.getByLabel('Running shoes', { exact: true }).check()
  await phone.getByRole('button', { name: /^Submit/ }).click()
  await button(phone, 'OK').click()
  await expect(phone.getByText('Your submission is under review')).toBeVisible()

  await page.goto(docs(port))
  await expect(gridIn(page).row(0)).toContainText('Maya Lindqvist')
  // A plan may pay in points what the receipt shows in dollars.
  await page.route('**/GetEmployeeDocEnvelope', async (route) => {
    // Lets the real request go through and changes nothing in the reply but the plan's unit, so
    // the rest of the page works with true data.
    const response = await route.fetch()
    const reply = (await response.json()) as { payload: object }
    await route.fulfill({ response, json: { ...reply, payload: { ...reply.payload, PlanUnit: { BaseUnitID: 0, Format: '%s points' } } } })
  })
  await gridIn(page).cell(0, 'EmployeeName').click()
  // Still in dollars, although the plan's unit now reads "points": the total belongs to the
  // receipt and not to the plan.
  await expect(total(page)).toHaveText('Total: $47.50')
  await expect(gridIn(page, 'History').rows).toHaveText([/Running Shoes, \$89/])
  expect(await seriousFaults(page)).toEqual([])
  await submit(page)
  await expect(groups(page)).toHaveText([/Credited/])

  await phone.reload()
  await expect(phone.getByText('Running Shoes, $47.5').first()).toBeVisible()
  await expect(phone.getByText('Your submission is under review')).toHaveCount(0)
  await phone.close()

  await page.context().addCookies([{ name: 'kvsuperadmin', value: 'true', domain: 'localhost', path: '/' }])
  // Waits for the answer about the menu, so that the change to the member's view is through before
  // the next page is loaded.
  await Promise.all([page.waitForResponse('**/Menu'), button(page, 'Spoof').click()])
  await page.goto(`http://localhost:${port + 1}/timeline/activities`)
  await page.getByText('Running Shoes, $47.5').click()
  // Listens on the whole context and not on this page, so the request also counts if the case
  // opens in another tab. The address has to be exactly that of the case.
  const opened = page.context().waitForEvent('request', (request) => request.url() === docs(port, '/103'))
  await button(page, 'View Doc Workload').click()
  await opened
})

test('answers that would pay one document twice are asked about, and name who gave them', async ({ page, port }) => {
  await page.goto(docs(port, '/100'))
  await expect(groups(page)).toHaveText([/Answered by Kofi Danso, the member/])
  await button(page, 'Answer group menu').click()
  await page.getByRole('menuitem', { name: 'Copy' }).click()
  await expect(groups(page).last()).toContainText('Answered by you')
  // The label now occurs once in each group, so the last one is the date of the copy.
  await field(page, 'Date')
    .last()
    .fill(serverDay(dayjs().subtract(14, 'day')))
  await button(page, 'Submit').click()
  await expect(page.getByRole('alertdialog')).toContainText('More than one group of answers counts for Annual Physical')
  await button(page, 'No').click()
  await button(page, 'Remove').last().click()
  await button(page, 'Yes').click()
  // With the copy removed a single group counts, so no question may come up, and submit is called
  // without isRepeated.
  await submit(page)

  // What is credited already counts as well, and an envelope without open answers doesn't wait.
  await button(page, 'Unwork').click()
  await expect(page.getByRole('link', { name: 'Docs 3' })).toBeVisible()
  await button(page, 'Answer group menu').click()
  await page.getByRole('menuitem', { name: 'Copy' }).click()
  await button(page, 'Submit').click()
  await button(page, 'No').click()
  await expect(groups(page)).toHaveText([/Credited/, /Remove/])
})

test('answers whose "Save" got no reply are stored and paid once, also beside a credit of a replaced plan', async ({
  page,
  port,
  fault,
}) => {
  await page.goto(docs(port, '/94'))
  await button(page, 'Unwork').click()
  // Options are counted from 0, so this takes the second one.
  await field(page, 'Plan entry').selectOption({ index: 1 })
  await button(page, 'Add').first().click()
  await field(page, 'Date').fill(serverDay(dayjs().subtract(3, 'day')))
  await field(page, 'Price, line 1').fill('70')
  await field(page, 'Category, line 1').selectOption('Running shoes')
  await field(page, taxes).fill('0')

  // Saves the last group while the reply is set to get lost, then closes the message. The page
  // can't tell whether the answers were stored, and the steps after each call show that it copes
  // with either.
  async function saveInVain() {
    await fault({ service: 'DocReview\\SaveAnswerGroup', kind: 'lost' })
    await button(page, 'Answer group menu').last().click()
    await page.getByRole('menuitem', { name: 'Save' }).click()
    await button(page, 'OK').click()
  }
  await saveInVain()
  // Changes the price from 70 to 60 after the lost save. The submission has to update the group
  // that was already stored: a third group, or a total that still has the 70 in it, would show
  // that it was added a second time.
  await field(page, 'Price, line 1').fill('60')
  await submit(page, true)
  await expect(groups(page)).toHaveText([/No longer in the plan.*Credited/, /Answered by you.*Credited/])
  await expect(total(page)).toHaveText('Total: $60.00')

  await button(page, 'Unwork').click()
  await button(page, 'Answer group menu').last().click()
  await page.getByRole('menuitem', { name: 'Copy' }).click()
  await saveInVain()
  // The copy was stored although the page never heard of it, so removing it must reach the server
  // too. The count after the reload proves that; before it, the copy might have gone from the
  // screen alone.
  await button(page, 'Remove').click()
  await button(page, 'Yes').click()
  await expect(groups(page)).toHaveCount(2)
  await page.reload()
  await expect(groups(page)).toHaveCount(2)
})

test('forty lines are typed without the mouse, and the casual shoes add nothing', async ({ page, port }) => {
  test.slow()
  await page.goto(docs(port, '/99'))
  await page.getByLabel('Num rows to add:').fill('40')
  await page.keyboard.press('Enter')
  await expect(field(page, 'Price, line 2')).toBeFocused()
  for (let line = 2; line <= 40; line++) {
    await page.keyboard.type(`${39 + line}`)
    await page.keyboard.press('Tab')
    await page.keyboard.press(line === 7 ? 'c' : 'r')
    await page.keyboard.press('Tab')
  }
  await page.keyboard.press('Shift+Enter')
  await expect(field(page, 'Price, line 40')).toBeFocused()
  await expect(total(page)).toHaveText('Total: $2334.00')
  await field(page, taxes).pressSequentially('-5.25')
  await page.keyboard.press('Control+Enter')
  await expect(groups(page)).toHaveText([/Credited.*Row Count: 40/s])
  // 2,334.00 less the 5.25 typed as a discount.
  await expect(total(page)).toHaveText('Total: $2328.75')
})

test('of a very long list only some rows are drawn, and each is still found', async ({ page, port }) => {
  await page.goto(docs(port, '/99'))
  await page.getByLabel('Num rows to add:').fill('200')
  await page.keyboard.press('Enter')
  await field(page, taxes).fill('0')
  const lines = page.getByRole('table', { name: 'Lines' })
  await lines.locator('..').evaluate((inner) => inner.parentElement!.scrollTo(0, inner.scrollHeight))
  await field(page, 'Price, line 201').fill('60')
  await field(page, 'Price, line 201').press('Enter')
  // Enter on the last line adds another, so the list now has 202.
  await expect(field(page, 'Price, line 202')).toBeFocused()
  expect(await lines.getByRole('row').count()).toBeLessThan(60)

  await lines.locator('..').evaluate((inner) => inner.parentElement!.scrollTo(0, 0))
  await expect(field(page, 'Price, line 1')).toBeVisible()
  await button(page, 'Submit').click()
  await expect(field(page, 'Category, line 201')).toBeFocused()

  await button(page, 'Clear Grid').click()
  await button(page, 'No').click()
  // Finding this text also shows that No left all 202 lines in place.
  await page.getByText('Row Count: 202').click()
  await field(page, 'Category, line 201').selectOption('Running shoes')
  await field(page, 'Category, line 201').press('Control+Enter')
  // Just the two filled lines are kept. The \D stops the pattern from accepting 202 or another
  // longer number.
  await expect(groups(page)).toHaveText([/Credited.*Row Count: 2\D/s])
  await expect(total(page)).toHaveText('Total: $100.00')
})

test("a colleague's hidden group earns nothing; after Unwork one more group earns once", async ({ page, port }) => {
  await page.goto(docs(port, '/98'))
  await expect(groups(page)).toHaveCount(1)
  await field(page, taxes).fill('0')
  await submit(page)
  await button(page, 'Unwork').click()
  // What is left is already credited, so there is nothing open to submit.
  await expect(button(page, 'Submit')).toBeDisabled()

  await button(page, 'Answer group menu').click()
  await expect(page.getByText('Created By Customer')).toBeVisible()
  await expect(page.getByRole('menuitem')).toHaveText(['Copy'])
  // Needs no name, as Copy was just shown to be the single entry: a credited group can be copied
  // but not changed.
  await page.getByRole('menuitem').click()
  await field(page, 'Price, line 1').last().fill('12')
  await button(page, 'Answer group menu').last().click()
  await page.getByRole('menuitem', { name: 'Save' }).click()
  // Saving has to be finished before the reload, or the price just typed would be lost.
  await expect(groups(page).last()).toContainText('Saved')
  await page.reload()
  // The credited 80 and the new 12. The history further down lists them as two credits, so the 80
  // wasn't paid again.
  await expect(total(page)).toHaveText('Total: $92.00')
  await submit(page, true)

  // Kofi's other envelope lists all that he has got.
  await page.goto(docs(port, '/100'))
  await page.getByRole('radio', { name: 'Show All' }).check()
  await expect(gridIn(page, 'History').rows).toHaveText([/\$80/, /\$12/])
  await page.getByRole('button', { name: /^Exceptions/ }).click()
  await page.getByRole('menuitem', { name: 'Duplicated' }).click()
  await expect(groups(page).last()).toHaveText(/Duplicated.*Not Accepted/s)

  // The note of a rejection alone is nothing to submit.
  await button(page, 'Unwork').click()
  await expect(button(page, 'Submit')).toBeEnabled()
  await button(page, 'Remove').click()
  await button(page, 'Yes').click()
  await expect(groups(page)).toHaveCount(1)
  await expect(button(page, 'Submit')).toBeDisabled()
})

test('an empty answer stops the submission until it is given, or said not to be in the document', async ({ page, port }) => {
  const sent: string[] = []
  // Notes every request whose address contains "Accept", from before the envelope is opened, so
  // that an early submission would be noticed.
  page.on('request', (request) => void (request.url().includes('Accept') && sent.push(request.url())))
  await page.goto(docs(port, '/97'))
  await field(page, 'Classes').fill('')
  // Typed key by key, because the field has to drop the letter as it comes. The result is 12; read
  // as a number, 1e2 would be 100.
  await field(page, 'Classes').pressSequentially('1e2')
  await expect(field(page, 'Classes')).toHaveValue('12')
  await field(page, 'Teacher').fill('')
  await button(page, 'Submit').click()
  await expect(field(page, 'Teacher')).toHaveAttribute('aria-invalid', 'true')
  await expect(field(page, 'Teacher')).toBeFocused()
  await page.getByRole('combobox', { name: 'Studio' }).fill('Still')
  await page.getByRole('option', { name: 'Still Water Yoga' }).click()
  await expect(total(page)).toHaveText('Total: $64.00')
  // The press on Submit stopped at the empty answer and sent nothing. By now several steps have
  // passed in which a request would have shown up.
  expect(sent).toEqual([])

  // Saying that the document lacks the answer removes the obstacle to submitting, but the group
  // isn't accepted. Once the teacher is filled in after Unwork, the same group is credited.
  await button(page, 'Not in document: Teacher').click()
  await submit(page)
  await expect(groups(page)).toHaveText([/Not Accepted/])
  await button(page, 'Unwork').click()
  await field(page, 'Teacher').fill('Imke')
  await submit(page)
  await expect(groups(page)).toHaveText([/Credited/])
})
