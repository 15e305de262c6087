/*
 * Checks a form on the sandbox's sample page: what it keeps, refuses, converts and stores, and
 * lastly where the addresses of the settings and report frames lead. The extended `test` runs
 * everything on the console's port in a wide window. What a test has saved stays on the server
 * until the next reset, so a reload shows what was really stored.
 */
import type { Page } from '@playwright/test'
import { seriousFaults } from './axe'
import { expect, test as base } from './fixtures'
import { signIn } from './sign-in'

const test = base.extend({
  baseURL: async ({ baseURL, port }, use) => use(baseURL!.replace(String(port), String(port + 1))),
  viewport: { width: 1280, height: 800 },
})

const sample = '/sandbox/samples/?only=form'
const service = 'CompanySettings\\Products\\SaveOrganizationFeatureSets'
const saved = 'Your changes have been saved.'
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const word = (page: Page) => page.getByRole('textbox', { name: 'Word for a Member' })
const goals = (page: Page) => page.getByRole('spinbutton', { name: 'Most Goals' })

test('a form keeps every entry through a refusal, an error and a lost reply, and then stores them', async ({ page, fault }) => {
  const biometricForm = page.getByRole('combobox', { name: 'Biometric Form' })
  const no = page.getByRole('radiogroup', { name: 'Challenges' }).getByRole('radio', { name: 'No' })
  const surveys = page.getByRole('checkbox', { name: 'Surveys' })
  // Zero, an empty choice, a No and a cleared box are easily mistaken for nothing entered; they
  // must hold after each failure and after the reload.
  const expectEntries = async () => {
    await expect(word(page)).toHaveValue('baker')
    await expect(goals(page)).toHaveValue('0')
    await expect(biometricForm).toHaveValue('')
    await expect(no).toBeChecked()
    await expect(surveys).not.toBeChecked()
  }

  await page.goto(sample)
  await expect(button(page, 'Save')).toBeDisabled()
  await word(page).clear()
  await button(page, 'Save').click()
  await expect(word(page)).toBeFocused()
  // A hidden field cannot take the focus, so the form has to name it in a message instead.
  await word(page).evaluate((field: HTMLElement) => (field.hidden = true))
  await button(page, 'Save').click()
  await expect(page.getByText('Word for a Member: A word is required.')).toBeVisible()
  // Role locators pass over hidden elements, so `word` would not find the field here.
  await page.locator('#form input[hidden]').evaluate((field: HTMLElement) => (field.hidden = false))
  await word(page).fill('baker')
  await goals(page).fill('0')
  await biometricForm.selectOption('None')
  await no.check()
  await surveys.uncheck()

  for (const [ordered, message] of [
    [{ kind: 'refuse', message: 'Not today.' }, 'Not today.'],
    [{ kind: 'status', status: 500 }, 'We could not tell whether that worked.'],
    [{ kind: 'lost' }, 'We could not tell whether that worked.'],
  ] as const) {
    await fault({ service, ...ordered })
    // The last two faults bring the same message, and the earlier one may still be on the screen;
    // waiting for the request makes sure that this save has gone out.
    await Promise.all([page.waitForRequest((request) => !!request.postData()?.includes('SaveOrganization')), button(page, 'Save').click()])
    await expect(page.getByText(message)).toBeInViewport()
    await expectEntries()
  }

  await button(page, 'Save').click()
  await expect(page.getByText(saved)).toBeVisible()
  await expect(page.getByText('We could not tell')).toBeHidden()
  await expect(button(page, 'Save')).toBeDisabled()
  await page.reload()
  await expectEntries()
  expect(await seriousFaults(page, '#form')).toEqual([])
})

test('what is no number holds the save back, and is never taken for an emptied field', async ({ page }) => {
  await page.goto(sample)
  await goals(page).fill('3')
  await button(page, 'Save').click()
  await expect(page.getByText(saved)).toBeVisible()
  await page.reload()
  await expect(goals(page)).toHaveValue('3')
  await goals(page).clear()
  // A number input gives an empty value for text such as 10-12, the same as when it is cleared.
  // Saving that as empty would wipe out the stored 3.
  await goals(page).pressSequentially('10-12')
  await button(page, 'Save').click()
  await expect(page.getByText('Please enter a number, like 1500')).toBeVisible()
  await expect(page.getByText(saved)).toBeHidden()

  await goals(page).press('Backspace')
  await goals(page).press('Backspace')
  await goals(page).press('Backspace')
  await expect(goals(page)).toHaveValue('10')
  await button(page, 'Save').click()
  await expect(page.getByText(saved)).toBeVisible()
})

test('a comma stands between thousands or before a fraction, typed or pasted', async ({ page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await page.goto(sample)
  // Three digits after the comma make it a thousands mark, as in 1,500, but not after a lone 0:
  // 0,125 is a fraction.
  for (const [text, number] of Object.entries({
    '1,5': '1.5',
    '1,500': '1500',
    '1,250,000': '1250000',
    '1,500.25': '1500.25',
    '0,125': '0.125',
  })) {
    await goals(page).clear()
    await goals(page).pressSequentially(text)
    await expect(goals(page)).toHaveValue(number)
    await page.evaluate((text) => navigator.clipboard.writeText(text), text)
    await goals(page).clear()
    await goals(page).press('ControlOrMeta+v')
    await expect(goals(page)).toHaveValue(number)
  }

  const enter = async (keys: string[]) => {
    await goals(page).clear()
    for (const key of keys) await page.keyboard.press(key)
  }
  // The typed 1,50 goes back to 1, and grows to 1,500, so a comma that began before a fraction
  // ends as a thousands mark.
  await enter([...'1,50', 'Backspace', 'Backspace', ...'500'])
  await expect(goals(page)).toHaveValue('1500')
  // The caret returns to the front of 500; typing 1 and a comma gives 1,500, and the 2 behind it
  // makes 12500.
  await enter([...'500', 'ArrowLeft', 'ArrowLeft', 'ArrowLeft', ...'1,2'])
  await expect(goals(page)).toHaveValue('12500')

  // A keyboard that composes the whole number is left to the browser.
  await goals(page).clear()
  const keyboard = await context.newCDPSession(page)
  // A composition sends its whole text anew at each step. The result 15, not 1.5, shows that the
  // form did not convert the comma.
  for (const text of ['1', '1,', '1,5'])
    await keyboard.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })
  await keyboard.send('Input.insertText', { text: '1,5' })
  await expect(goals(page)).toHaveValue('15')
})

test("a save from an older list undoes nobody else's; a record that didn't load offers another try", async ({ page, context, fault }) => {
  await fault({ service: 'CompanySettings\\Products\\GetOrganizationFeatureSets', kind: 'lost' })
  await page.goto(sample)
  await expect(button(page, 'Try Again')).toBeVisible()
  await expect(button(page, 'Save')).toBeHidden()
  await button(page, 'Try Again').click()
  // This page has loaded the old word by now. Its later save must store the new goal without
  // putting that word back.
  await goals(page).fill('4')

  const other = await context.newPage()
  await other.goto(sample)
  await word(other).fill('baker')
  await button(other, 'Save').click()
  await expect(other.getByText(saved)).toBeVisible()

  await button(page, 'Save').click()
  await expect(page.getByText(saved)).toBeVisible()
  await page.reload()
  await expect(word(page)).toHaveValue('baker')
  await expect(goals(page)).toHaveValue('4')
})

test("a frame's address opens its first page, and Back leaves it again", async ({ page }) => {
  await signIn(page, 'partner@example.com')
  for (const [frame, first] of [
    ['/company-settings', '/profile'],
    ['/partner-settings', '/profile'],
    ['/reports', '/individuals'],
  ] as const) {
    await page.goto(frame)
    await expect(page).toHaveURL(frame + first)
    await expect(page.getByRole('heading', { level: 1 })).toBeVisible()
  }
  // Back skips the bare /reports, which must not stay in the history: it would lead forward to its
  // first page again.
  await page.goBack()
  await expect(page).toHaveURL('/partner-settings/profile')
})
