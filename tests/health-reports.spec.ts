/*
 * Exercises the report pages in a browser: surveys, the HealthCard, biometric files, and the
 * framed gym rates and usage. A test signs in as the person whose rights matter, opens a page and
 * reads tiles, charts and grids through shared locators that are resolved anew on every use.
 * Checks that something is absent follow a wait for something visible, because a count of zero
 * would also pass on a page that hasn't loaded yet. Two tests also request reports directly,
 * outside the page, or add a cookie first, so the order of signing in and asking matters there.
 */
import type { Page } from '@playwright/test'
import { seriousFaults } from './axe'
import { expect } from './fixtures'
import { gridIn } from './grid'
import { choose, openFromMenu, test, tile, valuesOf } from './reports'
import { signIn, signInAsStaff } from './sign-in'

/**
 * The exact match keeps a short name such as "OK" from finding longer ones, and taking the first
 * match avoids the strict mode error when several buttons share a name.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).first()
const chart = (page: Page, name: string) => page.getByRole('img', { name: `Chart: ${name}`, exact: true })
const tooFew = (page: Page) => page.getByText('we require at least 10 submissions')

test('a survey shows its charts from ten members on, and is found as it was left', async ({ page }) => {
  await signIn(page, 'admin@example.com')
  await page.goto('/reports/surveys')
  await expect(button(page, 'Details of How Is Work?')).toBeVisible()
  await button(page, 'Details of How Is Work?').click()
  // Nine is one short of the ten that the notice asks for, so the response time stays a pair of
  // dashes and no figure is drawn.
  await expect(tile(page, 'Total Responses')).toHaveText('9')
  await expect(tile(page, 'Response Time')).toHaveText('– / –')
  await expect(tooFew(page)).toBeVisible()
  await expect(page.locator('figure')).toHaveCount(0)

  await button(page, 'Back to List').click()
  await button(page, 'Details of The New Canteen Menu').click()
  await expect(tile(page, 'Timeframe')).toContainText('Ongoing')
  // One digit, a colon and two digits on both sides of the slash: "1:05 / 2:30" passes, while the
  // dashes of the small survey don't.
  await expect(tile(page, 'Response Time')).toHaveText(/^\s*\d:\d\d \/ \d:\d\d\s*$/)
  await expect(chart(page, 'What have you tried?').getByText('Salad bar')).toBeVisible()
  expect(await seriousFaults(page, 'main')).toEqual([])

  // The detour leaves the survey without closing it. The Events heading is awaited first, so that
  // the later heading can't be the one that was on screen before. The survey has to reappear
  // without being picked from the list again.
  await openFromMenu(page, 'Events')
  await expect(page.getByRole('heading', { name: 'Events Report' })).toBeVisible()
  await openFromMenu(page, 'Surveys')
  await expect(page.getByRole('heading', { name: 'The New Canteen Menu - Details Report' })).toBeVisible()
})

test('a recurring survey loads ten questions at a time, each of them once', async ({ page, fault }) => {
  await signIn(page, 'admin@example.com')
  await page.goto('/reports/surveys')
  await button(page, 'Details of Monthly Team Pulse').click()
  const more = page.getByRole('button', { name: 'Load more charts...' })
  await expect(page.getByText('Showing 10 / 25 Questions')).toBeVisible()

  // The failed load must not use up a page of questions: after the error is dismissed, the next
  // load has to end at 20, not 30.
  await fault({ service: 'Reports\\GetSurveyDetails', kind: 'status' })
  await more.click()
  await button(page, 'OK').click()
  // Both clicks run in one go inside the page, with no waiting between them, so the second arrives
  // before the first load can finish. Together they may add ten questions only.
  await more.evaluate((element: HTMLElement) => [element.click(), element.click()])
  await expect(page.getByText('Showing 20 / 25 Questions')).toBeVisible()
  await more.click()
  await expect(page.getByText('Showing 25 / 25 Questions')).toBeVisible()
  await expect(more).toHaveCount(0)
  // 25 questions with two figures to a question make 50. A batch that was drawn twice would push
  // the count above that.
  await expect(page.locator('figure')).toHaveCount(50)
})

test.describe('in Los Angeles', () => {
  // This zone is behind UTC, so midnight UTC on 1 January is still 31 December there. A year label
  // taken from a date read in the wrong zone would slip to the year before.
  test.use({ timezoneId: 'America/Los_Angeles' })

  test('the HealthCard names the years in which people were weighed, and nothing of three members', async ({ page }) => {
    await signIn(page, 'admin@example.com')
    await page.goto('/reports/healthcard')
    await expect(chart(page, 'Age')).toBeVisible()
    await expect(page.getByRole('group', { name: /Data Sources|Display Mode/ })).toHaveCount(0)
    await page.getByRole('combobox', { name: 'Start Date' }).click()
    for (let years = 0; years < 4; years++) await button(page, 'Previous year').press('Enter')
    // Quasar can show the old and the new month together while one slides over the other. Waiting
    // for a single set of days leaves one button for the 15th.
    await expect(page.locator('.q-date__calendar-days')).toHaveCount(1)
    await page.getByRole('button', { name: /^15 / }).click()

    await choose(page, 'Biometric', 'Weight')
    const overTime = chart(page, 'Weight Over Time')
    await expect(overTime).toBeVisible()
    // The texts are read at once without retrying, hence the wait for the chart above. Four years
    // back from 2025 is 2021, and 2021 to 2025 make five labels; a calendar that opened on an
    // earlier year gives more.
    const years = await overTime.getByText(/^20\d\d$/).allTextContents()
    // The number of milliseconds is one day, so on 1 January the last label expected is still the
    // old year.
    const lastScreening = new Date(Date.now() - 86_400_000)
    expect(years.length).toBeGreaterThanOrEqual(5)
    expect(years.at(-1)).toBe(String(lastScreening.getFullYear()))
    expect(await seriousFaults(page, 'main')).toEqual([])

    await choose(page, 'Biometric', 'Gender')
    await expect(chart(page, 'Gender').getByText(/Female: [\d.]+%/)).toBeVisible()
    await expect(page.getByRole('group', { name: 'Display Mode' })).toContainText('Percentages')
    await choose(page, 'Display Mode', 'Counts')
    // The values are a snapshot, so they are read again until the first one mentions "Female".
    await expect.poll(async () => (await valuesOf(page, 'Gender Over Time'))[0]).toContain('Female')

    await choose(page, 'Biometric', 'Blood Pressure')
    await expect(page.locator('figure')).toHaveCount(4)
    await choose(page, 'Tags', 'Safety Wardens')
    await expect(page.getByText('Insufficient data for this biometric. Check back soon!')).toBeVisible()
    await expect(page.locator('figure')).toHaveCount(0)
    await expect(page.getByText('Biometric File')).toHaveCount(0)

    await page.keyboard.press('Escape')
    await page.getByRole('tab', { name: 'Assessments' }).click()
    await button(page, 'Details of Monthly Sleep Check').click()
    // Sixty responses are far more than ten and the notice still appears, so this total isn't what
    // the limit is measured by.
    await expect(tile(page, 'Total Responses')).toHaveText('60')
    await expect(tooFew(page)).toBeVisible()
  })
})

test('staff read the history of biometric files and keep their preferences', async ({ page, context }) => {
  // The cookie is in place before signing in, so the pages load with it from the start. Without a
  // URL, Playwright needs both domain and path.
  await context.addCookies([{ name: 'kvsuperadmin', value: '1', domain: 'localhost', path: '/' }])
  await signIn(page, 'staff@example.com')
  await page.goto('/reports/healthcard')
  const [history, preferences] = [gridIn(page, 'Biometric File History'), gridIn(page, 'Biometric File Preferences')]
  await expect(history.cell(0, 'FileName')).toHaveText('screening-0590.csv')
  expect((await history.download('CSV')).name).toBe('Kestrova Biometric File History.csv')
  await preferences.create({ FileNamePattern: 'lab-*.csv' })
  await expect(preferences.cell('lab-*.csv', 'BiometricFilePrefID')).toHaveText('2')
})

test('a member gets the framed gym rates, and only an administrator the usage', async ({ page }) => {
  // Requests made this way share the cookies of the page. This one goes out before anyone has
  // signed in; the one for the usage report below carries the member's session and must get a 404
  // too.
  expect((await page.request.get('/cogs/CorporateRates?')).status()).toBe(404)
  await signIn(page, 'member@example.com')
  await page.goto('/timeline')
  await page.getByRole('link', { name: 'Gym Rates' }).click()
  await expect(page.frameLocator('#CorporateRatesIFrame').getByRole('heading', { name: 'Gym Rates for Brightwater Foods' })).toBeVisible()
  expect((await page.request.get('/cogs/UsageOverviewReport')).status()).toBe(404)

  await signIn(page, 'large@example.com')
  await page.goto('/reports/usage')
  // The number and its label are separate pieces of text that are joined without a space.
  await expect(page.frameLocator('#ReportsUsageIFrame').getByRole('article').first()).toHaveText('5,000Eligible members')
})

test('the framed usage follows the organisation that staff act for', async ({ page }) => {
  await signInAsStaff(page, 'admin@example.com')
  await page.goto('/reports/usage')
  // The locator looks into the frame afresh on each check, so it still works when the frame loads
  // another organisation's report.
  const heading = page.frameLocator('#ReportsUsageIFrame').getByRole('heading', { level: 1 })
  await expect(heading).toHaveText('Usage Overview for Brightwater Foods')
  const organization = page.getByRole('combobox', { name: 'Organization', exact: true })
  await organization.click()
  await organization.fill('Tallgrass')
  await page.getByRole('option', { name: 'Tallgrass Freight' }).click()
  await expect(heading).toHaveText('Usage Overview for Tallgrass Freight')
})
