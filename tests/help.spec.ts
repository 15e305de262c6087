/*
 * Checks the help page, the help that opens in a dialog, the resources page and the mask that
 * covers a busy page, in each case as the same signed-in member. Server answers are refused, held
 * back or replaced where a test needs a failure, a slow reply or content that refers to itself.
 * What must not happen, such as a dialog opening again, is checked after a deliberate pause,
 * because a check for something hidden succeeds the moment it is hidden.
 */
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'
import { heldCall, letPass } from './waits'

test.beforeEach(({ page }) => signIn(page, 'member@example.com'))

test('the help page answers the usual questions, finds others, and says who to ask', async ({ page, fault }) => {
  await page.goto('/help')
  const search = page.getByRole('searchbox', { name: 'Search' })
  const questions = page.getByRole('main').locator('.accordion-header')
  await expect(questions.first()).toContainText('How do I record an activity?')
  expect(await seriousFaults(page)).toEqual([])

  // Only set up here and awaited after the search, so the request can't slip by unnoticed.
  const asked = page.waitForRequest(/SearchHelp/)
  await search.fill('Change My PASSWORD ')
  await search.press('Enter')
  // The text is trimmed and put in lower case before it is sent. Other fields of the request are
  // ignored by this comparison.
  expect((await asked).postDataJSON()).toMatchObject({ searchText: 'change my password' })
  await expect(page.getByRole('heading', { name: 'Search Results' })).toBeVisible()
  // Questions that are hidden can still be in the page, so only the visible ones are compared. A
  // single text also demands that exactly one is left.
  await expect(questions.filter({ visible: true })).toHaveText('How do I change my password?')

  await fault({ service: 'Help\\SearchHelp', kind: 'refuse', message: 'The search is having a rest.' })
  await search.fill('devices')
  await search.press('Enter')
  await page.getByRole('alertdialog').filter({ hasText: 'having a rest' }).getByRole('button', { name: 'OK' }).click()
  // A refused search leaves the previous result standing instead of clearing it.
  await expect(questions.filter({ visible: true })).toHaveText('How do I change my password?')

  await search.fill('xylophone')
  // This search uses the button and the others the Enter key, so both ways are covered.
  await page.getByRole('button', { name: 'Search', exact: true }).click()
  await expect(page.getByText('Sorry! No results found.')).toBeVisible()
  // Searching for nothing is the way back from the results to the usual questions.
  await search.fill('')
  await search.press('Enter')
  await expect(page.getByRole('heading', { name: 'Frequently Asked Questions' })).toBeVisible()
  await expect(page.getByText('View Administrator Tutorial')).toHaveCount(0)
})

test('help opens as slides, which start anew each time, and as questions with one answer at a time', async ({ page }) => {
  await page.goto('/help')
  const sheet = page.getByRole('dialog')
  await page.getByRole('button', { name: 'View Program Overview' }).click()
  await expect(sheet.getByRole('heading', { name: 'Hello Maya!' })).toBeVisible()
  await expect(sheet.getByRole('button', { name: 'Previous' })).toBeHidden()
  expect(await seriousFaults(page)).toEqual([])
  // Three clicks lead from the first slide to the fourth, where the button must be gone. With
  // fewer slides a click would find no button, and with more the button would still be there.
  for (let slide = 1; slide < 4; slide++) await sheet.getByRole('button', { name: 'Next' }).click()
  await expect(sheet.getByRole('button', { name: 'Next' })).toBeHidden()
  await page.keyboard.press('Escape')
  await expect(sheet).toBeHidden()

  await page.getByRole('button', { name: 'Video Tutorials' }).click()
  const [first, second] = [
    sheet.getByRole('button', { name: 'Getting started' }),
    sheet.getByRole('button', { name: 'Connecting a device' }),
  ]
  await expect(first).toHaveAttribute('aria-expanded', 'true')
  // Opened from the keyboard rather than with a click; opening the second has to close the first.
  await second.press('Enter')
  await expect(first).toHaveAttribute('aria-expanded', 'false')
  await page.keyboard.press('Escape')
  await expect(sheet).toBeHidden()
})

test('the dashboard opens the help that its address names, once, and nothing in it runs', async ({ page, phone }) => {
  await page.goto('/dashboard/userfaq')
  const sheet = page.getByRole('dialog')
  const greeting = page.getByRole('heading', { name: 'Hello Maya' })
  await sheet.getByRole('button', { name: 'Can a text do harm?' }).click()
  await expect(sheet.getByText('this is for Maya')).toBeVisible()
  await sheet.getByText('This link leads nowhere').click()
  // The title is the telltale: it would read "broken" if something in the help text had run.
  await expect(page).not.toHaveTitle('broken')
  await sheet.getByRole('button', { name: 'Close' }).first().click()
  await expect(sheet).toBeHidden()
  await page.getByRole('button', { name: 'Menu' }).click()
  // Leaving by a link and coming back through the browser's history returns to the dashboard
  // without a new visit to the address that named the help.
  await page.getByRole('link', { name: 'Timeline' }).click()
  await expect(page).toHaveURL(/timeline/)
  await page.goBack()
  await expect(greeting).toBeVisible()
  // The greeting alone proves little, since the dialog could still open a moment later.
  await letPass(page, 2500)
  await expect(sheet).toBeHidden()
  await phone.send('pause')
  await phone.send('resume')
  // The pattern wants the address to end after "dashboard", so the part that named the help must
  // be gone once the app has been paused and resumed.
  await expect(page).toHaveURL(/dashboard\/?$/)
  await expect(greeting).toBeVisible()
  await letPass(page, 2500)
  await expect(sheet).toBeHidden()
})

test('resources show what the organization wrote, and nothing of it runs', async ({ page }) => {
  await page.goto('/resources')
  await expect(page.getByRole('article')).toHaveCount(4)
  // The b tags belong to the expected name: the title is shown as plain characters. Rendered as
  // HTML, the tags would vanish from it.
  await expect(page.getByRole('heading', { name: 'Tips sent in by <b>colleagues</b>' })).toBeVisible()
  await expect(page.getByText('Drink more water, Maya.')).toBeVisible()
  expect(await seriousFaults(page)).toEqual([])
  await expect(page).not.toHaveTitle('broken')
  await page.getByRole('link', { name: 'report your visit' }).click()
  await expect(page).toHaveURL(/\/moreactivity$/)
})

test('a busy page takes no input, and says why', async ({ page }) => {
  await page.goto('/help')
  // The search begins anew once it is known who is signed in.
  await expect(page.getByRole('heading', { name: 'Contact Support' })).toBeVisible()
  // The search is caught and kept waiting, which holds the page in its busy state for as long as
  // the checks below need.
  const held = heldCall(page, '**/SearchHelp')
  const search = page.getByRole('searchbox', { name: 'Search' })
  await search.fill('goal')
  await search.press('Enter')
  const mask = page.getByRole('dialog', { name: 'Please wait' })
  await expect(mask.getByRole('status')).toHaveText(/\.\.\.$/)
  // Pressed twice, since surviving one Escape doesn't show that the mask survives the next.
  await page.keyboard.press('Escape')
  await page.keyboard.press('Escape')
  await page.keyboard.type('x')
  await expect(mask).toBeVisible()
  await (await held).continue()
  await expect(page.getByRole('heading', { name: 'Search Results' })).toBeVisible()
  // The "x" typed under the mask must not have reached the field, or it would read "goalx". The
  // focus has to come back to it as well.
  await expect(search).toHaveValue('goal')
  await expect(search).toBeFocused()
})

test('an answer that names its own panel shows once, and a help text that fails says so in its place', async ({ page }) => {
  // The answer names the very panel it belongs to, so showing it naively would nest it without
  // end, and a second panel whose request fails.
  const Answer = 'Round and round <help-text panels="loop"></help-text><help-text panels="broken"></help-text>'
  await page.route('**/ShowHelp', (route) => {
    // Only the request for "broken" fails; whatever else is asked for, "loop" included, gets the
    // answer above.
    if (route.request().postDataJSON().panelIDs === 'broken') return route.fulfill({ status: 500 })
    const payload = [{ HelpContentID: 1, HelpPanel: { Title: 'Loop' }, HelpContent: { HelpContentID: 1, Question: 'Why?', Answer } }]
    return route.fulfill({ json: { success: true, IsAuthenticated: true, payload } })
  })
  await page.goto('/dashboard/loop')
  const sheet = page.getByRole('dialog', { name: 'Loop' })
  await sheet.getByRole('button', { name: 'Why?' }).click()
  await expect(sheet.getByRole('alert')).toContainText('There was an error, please try again.')
  // Counted after the alert has appeared, when the nested help texts have begun to load, so that a
  // repetition had its chance to show.
  await expect(sheet.getByText('Round and round')).toHaveCount(1)
})
