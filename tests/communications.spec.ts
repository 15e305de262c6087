/*
 * Sends messages, opens flyers and shows codes as an administrator, then looks for the effect
 * where it lands: on a member's phone-sized page, in the grid of sent messages or in a fetched
 * file. The administrator's tests go in through `open`, which signs in and picks a tab. `phoneOf`
 * gives a member a page with cookies of its own, so both stay signed in side by side. The
 * leaderboards test signs nobody in and uses a sandbox sample page.
 */
import type { Browser, Page } from '@playwright/test'
import { seriousFaults } from './axe'
import { expect } from './fixtures'
import { gridIn } from './grid'
import { test } from './reports'
import { signIn } from './sign-in'

/**
 * Without `exact`, Playwright matches part of a name and ignores case, so 'Back' would also find a
 * button called 'Feedback'.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/**
 * Returns right after the click on the tab, without waiting for its content, so the caller's next
 * step has to be one that waits by itself.
 */
async function open(page: Page, tab: string) {
  await signIn(page, 'admin@example.com')
  await page.goto('/communications')
  await page.getByRole('tab', { name: 'QR Codes' }).waitFor()
  await page.getByRole('tab', { name: tab }).click()
}

/**
 * A page made straight from the browser gets its own context. The caller closes it, and the
 * context goes with it.
 */
async function phoneOf(browser: Browser, port: number, email: string) {
  const phone = await browser.newPage({ baseURL: `http://localhost:${port}`, viewport: { width: 390, height: 800 } })
  await signIn(phone, email)
  return phone
}

test('a push reaches the chosen member alone, and opens its screen', async ({ page, browser, port }) => {
  test.slow()
  const hers = await phoneOf(browser, port, 'member@example.com')
  const other = await phoneOf(browser, port, 'shopper@example.com')
  // The wait starts together with the navigation, since a reply that came during the load would
  // otherwise be missed.
  for (const phone of [hers, other])
    await Promise.all([phone.waitForResponse(/SetEmployeeMobileDevices/), phone.goto('/account?simulate=on')])
  await open(page, 'Send Messages')
  await page.getByPlaceholder('Title').fill('Walk')
  await page.getByPlaceholder('Message', { exact: true }).fill('At noon.')
  // Title and text are not enough to enable the button. With a screen linked it can be pressed,
  // and the missing recipient is reported after the press.
  await expect(button(page, 'Send Messages')).toBeDisabled()
  await page.getByRole('combobox', { name: 'Linked Screen' }).selectOption('Timeline')
  await button(page, 'Send Messages').click()
  await expect(page.getByText('Please choose at least one recipient.')).toBeVisible()
  await page.getByRole('checkbox', { name: 'Maya Lindqvist' }).check()
  await button(page, 'Send Messages').click()
  await expect(page.getByText('Your notification to 1 person is on its way.')).toBeVisible()
  await expect(page.getByPlaceholder('Title')).toHaveValue('')

  // The list is opened on both phones, so that the empty one is known to be empty and not just
  // closed.
  for (const phone of [hers, other]) await phone.getByTitle('Simulated phone').click()
  await expect(other.getByText('No notifications.')).toBeVisible()
  await button(hers, 'Walk: At noon.').click()
  await expect(hers).toHaveURL(/timeline/)
  for (const phone of [hers, other]) await phone.close()
})

test('text messages go out once, after a double press and after a lost reply', async ({ page, fault }) => {
  await open(page, 'Send Messages')
  const sent = gridIn(page, 'Sent SMS Messages')
  // The count of 4 shows that the click has ticked everybody and not cleared an earlier choice.
  const write = async (text: string) => {
    await page.getByPlaceholder('Message', { exact: true }).fill(text)
    await page.getByRole('checkbox', { name: 'Select all' }).click()
    await expect(page.getByText('4 Selected')).toBeVisible()
  }
  // Five can get a push but four a text message, and the change of type drops the choice made
  // before.
  await page.getByRole('checkbox', { name: 'Select all' }).click()
  await expect(page.getByText('5 Selected')).toBeVisible()
  await page.getByRole('radio', { name: 'SMS Text Messages' }).check()
  await expect(page.getByText('0 Selected')).toBeVisible()

  await write('Flu shots today.')
  await expect(page.getByText('You do not have any employees')).toHaveCount(0)
  await button(page, 'Send Messages').dblclick()
  await expect(sent.rows).toHaveCount(4)

  await write('And tomorrow.')
  // Set after the text is written, right before the press whose reply is to be lost.
  await fault({ service: 'Marketing\\SendMessages', kind: 'lost' })
  await button(page, 'Send Messages').click()
  await expect(page.getByText('may be on their way')).toBeVisible()
  await button(page, 'Send Messages').click()
  await expect(page.getByText('to 4 people is on its way')).toBeVisible()
  // Two messages to four people make 4 + 4 = 8 rows. Had the repeated press sent the second
  // message again, the refreshed grid would show 12.
  await sent.refresh()
  await expect(sent.rows).toHaveCount(8)
})

test('flyers open as documents, and the rewards plan in the viewer', async ({ page }) => {
  await open(page, 'Marketing Materials')
  const group = page.getByRole('region', { name: 'All employees' })
  await group.getByRole('button', { name: 'Welcome' }).click()
  await expect(page.frameLocator('iframe').getByText('Sign up with your work')).toBeVisible()
  expect(await seriousFaults(page, 'main')).toEqual([])
  await button(page, 'Back').last().click()
  await group.getByRole('button', { name: 'Your Rewards Plan' }).click()
  await expect(page.locator('.planviewer')).toContainText('Gym Visit')
  await button(page, 'Back').first().click()

  await group.getByRole('button', { name: 'Next page' }).click()
  await expect(group.getByRole('button', { name: 'Announcement Letter' })).toHaveCount(0)
  // `page.request` shares the cookies of the page, so the file is fetched as the administrator.
  // The `attachment` header makes a browser save it instead of showing it.
  const file = await page.request.get((await group.getByRole('link', { name: 'Save Announcement Letter' }).getAttribute('href'))!)
  expect(file.headers()['content-disposition']).toContain('attachment')
})

// The second word is a text by which the list entry of that kind is found.
for (const [kind, offer] of [
  ['poster', 'Save'],
  ['live code', 'Presentation'],
] as const)
  test(`a member checks in with a ${kind}, but can't open it`, async ({ page, browser, port }) => {
    test.slow()
    await open(page, 'QR Codes')
    expect(await seriousFaults(page, 'main')).toEqual([])
    await page.getByRole('listitem').filter({ hasText: offer, visible: true }).getByRole('button', { name: 'View' }).first().click()
    await expect(page.getByRole('link', { name: /^Save/ })).toHaveCount(kind === 'poster' ? 1 : 0)
    const address = (await page.locator('iframe').getAttribute('src'))!

    const phone = await phoneOf(browser, port, 'member@example.com')
    // The address that the administrator's frame has just shown answers 404 to the member's
    // cookies.
    expect((await phone.request.get(address)).status()).toBe(404)
    await phone.goto('/add-activity/qr/1')
    await button(phone, 'Scan QR Code').click()
    await expect(phone.getByRole('dialog', { name: 'Scan QR Code' })).toBeVisible()
    const content = (await page.frameLocator('iframe').locator('code').textContent())!
    // The function runs in the phone's page and can't see the test's variables, so the content is
    // handed over as an argument.
    await phone.evaluate((content) => window.simulator!.send('barcode', { content }), content)
    await expect(phone.getByRole('timer')).toBeVisible()
    await phone.close()
  })

test('the plain leaderboards show all on request, and teams open to their members', async ({ page }) => {
  await page.goto('/sandbox/samples/?only=leaderboards')
  const [simple, teams] = [page.getByRole('table').first(), page.getByRole('table').last()]
  await expect(button(page, 'Show All')).toHaveCount(2)
  await expect(simple.locator('tbody tr')).toHaveCount(10)
  await button(page, 'Show All').first().click()
  // `count()` doesn't wait, hence the poll until the ten rows have become twenty.
  await expect.poll(() => simple.locator('tbody tr').count()).toBe(20)
  const before = await teams.getByRole('row').count()
  await teams.getByRole('button', { expanded: false }).first().click()
  await expect.poll(() => teams.getByRole('row').count()).toBeGreaterThan(before)

  const places = teams.locator('tr.team td:first-child')
  await expect(places.first()).toHaveText('1')
  // Sorting by place turns the order round: the team in place 1 moves from the top to the bottom.
  await teams.getByRole('columnheader', { name: 'Place' }).press('Enter')
  await expect(places.last()).toHaveText('1')
})
