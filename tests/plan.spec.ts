/*
 * Reads the rewards plan screen as a member and as staff, and checks what it shows when data come
 * late, in an unusual order or not at all. The tests find a benefit by its numeric id and press
 * the button in its heading to open it. Signing in comes first. Faults and held requests are then
 * set up before the navigation they are meant to meet, because the plan is asked for as soon as
 * the page opens. The last test carries a link from a staff session to a member session through
 * the clipboard.
 */
import type { Page } from '@playwright/test'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'

/**
 * The id is matched as an attribute because "#101" is not a valid CSS selector: an id selector
 * can't start with a digit.
 */
const row = (page: Page, id: number) => page.locator(`.benefit-row[id="${id}"]`).first()
const heading = (page: Page, id: number) => row(page, id).getByRole('heading').getByRole('button')
const service = 'MyBenefits\\BenefitDetails'

test('a member reads the plan, and opens its rows side by side', async ({ page }) => {
  await signIn(page, 'points@example.com')
  await page.goto('/rewards/rewardsplan')
  await expect(page.locator('.planviewer .requirement').nth(1)).toContainText(
    /To unlock credit for\s+you must complete:\s*6 visits in each quarter to a gym/,
  )
  // A string must match the whole accessible name, so 102 is announced as "and Cycling" with no
  // amount of its own.
  await expect(heading(page, 101)).toHaveAccessibleName('Running 2 points / mile')
  await expect(heading(page, 102)).toHaveAccessibleName('and Cycling')
  // The entry before it is hidden from members.
  await expect(heading(page, 108)).toHaveAccessibleName('Health Fair 30 points each time after the first 1 every month')
  // A count of 0 would also pass on a page that is still empty. The names checked above prove that
  // the plan has been drawn by now.
  await expect(row(page, 107)).toHaveCount(0)

  // The rows are opened first and read afterwards. If opening one closed another, the text of 101
  // would be gone by the time 112 is open.
  for (const id of [101, 109, 110, 112]) await heading(page, id).click()
  await expect(row(page, 101)).toContainText('You can earn up to 40 points per week for')
  // It is reported by hand, which waits for nobody.
  await expect(row(page, 110)).not.toContainText('must be approved')
  await expect(row(page, 112)).toContainText('you must remain at the location for 20 minutes to earn credit')
  await expect(row(page, 112)).toContainText('Residential fitness facilities are not allowed')
  // With an array, the list must have exactly these entries in this order, so a fourth maximum
  // would fail here.
  await expect(page.locator('.maxima li')).toHaveText([
    /^6000 points maximum per year for/,
    /^1200 points maximum per quarter/,
    /for your entire family\s*$/,
  ])
  await expect(page.getByText('The Program Year restarts every January 1st')).toBeVisible()
  expect(await seriousFaults(page, '.planviewer')).toEqual([])
  await page.getByRole('button', { name: 'See Category Descriptions' }).click()
  await expect(page.getByRole('dialog')).toContainText('Which shoes qualify?')
})

test('a plan that comes before the root data is worked out again with them', async ({ page }) => {
  await signIn(page, 'member@example.com')
  // The wait starts before the navigation and is not awaited here; started later, it could miss
  // the response.
  const plan = page.waitForResponse('**/MyBenefits/BenefitDetails')
  // The menu request goes on only after the plan's response has come, which forces the order that
  // the test is about.
  await page.route('**/drovane/Menu', (route) => plan.then(() => route.continue()))
  await page.goto('/rewards/rewardsplan')
  for (const id of [1, 4, 15]) await heading(page, id).click()
  await expect(row(page, 1)).toContainText('Residential fitness facilities are allowed')
  await expect(row(page, 4)).toContainText('You can earn up to $15 per week for')
  await expect(row(page, 15)).toContainText('This activity must be approved by your manager in order to receive credit.')
  await expect(page.locator('.maxima')).toContainText('$600 maximum per year for All Activities')
  // Row 4 has a weekly limit of $15, and that limit must stay in its row and not appear among the
  // maxima of the plan.
  await expect(page.locator('.maxima')).not.toContainText('per week')
})

test('a plan that did not come can be asked for again', async ({ page, fault }) => {
  await signIn(page, 'member@example.com')
  await fault({ service, kind: 'refuse', message: '' })
  await page.goto('/rewards/rewardsplan')
  await expect(page.getByRole('alertdialog')).toContainText('Sorry, we were unable to fetch your benefit details. Please try again.')
  await page.getByRole('button', { name: 'OK' }).click()
  await page.getByRole('button', { name: 'Try Again' }).click()
  // The fault was spent on the first load, so "Try Again" gets the real plan.
  await expect(heading(page, 1)).toHaveAccessibleName('Gym Visit $2.50 once per day')
})

test.describe('in the console', () => {
  // The page writes the link to the clipboard and the test reads it back, and the browser refuses
  // either without permission.
  test.use({ viewport: { width: 1280, height: 700 }, permissions: ['clipboard-read', 'clipboard-write'] })

  test('a link that staff copied leads a member to its row, however long the plan takes', async ({ page, context, port, fault }) => {
    await signIn(page, 'staff@example.com')
    // Cookies are not separated by port, so one set for localhost is also sent to the console at
    // port + 1.
    await context.addCookies([{ name: 'kvsuperadmin', value: '1', domain: 'localhost', path: '/' }])
    await page.goto(`http://localhost:${port + 1}/rewards`)
    await page.getByRole('tab', { name: /Rewards.Plan/ }).click()
    await expect(row(page, 12)).toContainText('PlanActivityTypeID: 12')
    expect(await seriousFaults(page, 'main.rewards')).toEqual([])
    await row(page, 12).getByRole('button', { name: 'Copy Direct Link' }).click()
    await expect(row(page, 12)).toContainText('Copied')
    // The copy button lies inside the row, and pressing it must not open the row as well.
    await expect(heading(page, 12)).toHaveAttribute('aria-expanded', 'false')
    // The clipboard is read through the page, so this must happen before the page is closed.
    const link = await page.evaluate(() => navigator.clipboard.readText())
    await page.close()

    await context.clearCookies()
    const fresh = await context.newPage()
    await signIn(fresh, 'member@example.com')
    // The answer comes 1.5 seconds late, so a jump to the row made right at page load would find
    // no row to open or scroll to.
    await fault({ service, kind: 'slow', milliseconds: 1500 })
    await fresh.goto(link)
    await expect(heading(fresh, 12)).toBeVisible()
    await expect(heading(fresh, 12)).toHaveAttribute('aria-expanded', 'true', { timeout: 15_000 })
    await expect(heading(fresh, 12)).toBeInViewport()
    // Staff saw this id in the row above, and a member must not.
    await expect(fresh.getByText('PlanActivityTypeID')).toHaveCount(0)
  })
})
