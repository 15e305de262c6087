/*
 * Reads the console's reports on activities, rewards, challenges and events, and checks what
 * different accounts get to see. Filters are set with `choose`, figures are read from tiles or
 * from the table behind a chart, and `openFromMenu` moves between reports without loading the page
 * anew, so that a chosen filter can be kept. Figures arrive after the page does, so the tests wait
 * for a sign of the new state before they read a value once.
 */
import { readSheet } from 'read-excel-file/node'
import { formatDate } from '#framework/dates'
import { seriousFaults } from './axe'
import { expect } from './fixtures'
import { gridIn } from './grid'
import { choose, openFromMenu, test, tile, valuesOf } from './reports'
import { signIn } from './sign-in'

test('an administrator reads the activities, but not those of three members', async ({ page }) => {
  await signIn(page, 'admin@example.com')
  await page.goto('/reports/activities')
  const counts = page.getByRole('img', { name: 'Chart: Activity Count' })
  await expect(counts).toBeVisible()
  await expect(page.getByRole('table', { name: 'Top Facility Types' })).toContainText('1 facility')
  await expect(gridIn(page, 'Activity File History').cell('health-fair.csv', 'Status')).toHaveText('Failed')
  // The next test finds these preferences as staff.
  await expect(page.getByText('Activity File Preferences')).toHaveCount(0)
  expect(await seriousFaults(page, 'main')).toEqual([])

  const wide = page.viewportSize()!
  await page.setViewportSize({ ...wide, width: 800 })
  // True when the chart is scrolled to its right end, with less than a pixel left for fractions:
  // 1200 wide in a window of 700 and scrolled by 499.5 leaves 0.5. A chart that fits has a
  // `scrollLeft` of 0 and does not pass.
  const isAtItsAxis = (area: Element) => area.scrollLeft > 0 && area.scrollWidth - area.clientWidth - area.scrollLeft < 1
  await expect.poll(() => counts.evaluate(isAtItsAxis)).toBe(true)
  await page.setViewportSize(wide)

  await choose(page, 'Tags', 'Safety Wardens')
  await expect(page.getByText('represents only 3 individuals')).toContainText('less restrictive')
  // Three people are too few for an administrator, so charts, tiles and grids all give way to the
  // message until the tag is removed.
  await expect(page.locator('figure, .figure-tile, .ag-root')).toHaveCount(0)
  await page.locator('.q-chip__icon--remove').click()
  await expect(counts).toBeVisible()

  await choose(page, 'Recording Mechanisms', 'Self-Reported')
  await choose(page, 'Activity Types', 'Cycling')
  // Self-reported cycling has nothing but miles to show, so a single tile is left.
  await expect(page.locator('.figure-tile dt')).toHaveText(['Total Miles'])
  await expect(page.getByRole('heading', { name: 'Cardio' })).toHaveCount(0)
})

test('staff see figures about too few members marked, and keep the file preferences', async ({ page, context }) => {
  await context.addCookies([{ name: 'kvsuperadmin', value: '1', domain: 'localhost', path: '/' }])
  await signIn(page, 'staff@example.com')
  await page.goto('/reports/activities')
  const counts = page.getByRole('region', { name: 'Activity Count' })
  await expect(counts).toBeVisible()
  // Checked before the filter is set, so that the mark below can only come from the small group.
  // Unlike the administrator, staff keep the figures.
  await expect(counts).not.toHaveClass(/alert-admin/)
  await choose(page, 'User Group', 'Points program')
  await expect(page.getByText('represents only 1 individuals')).toBeVisible()
  await expect(counts).toHaveClass(/alert-admin/)

  const preferences = gridIn(page, 'Activity File Preferences')
  await preferences.create({ FileNamePattern: 'steps-*.csv' })
  // Only the pattern was entered; the column for members is filled in all the same.
  await expect(preferences.cell('steps-*.csv', 'MemberColumn')).toHaveText('Employee ID')
})

test('the rewards are split by payment method while they go by the date paid', async ({ page }) => {
  await signIn(page, 'staff@example.com')
  await page.goto('/reports/rewards')
  // The first row of the table holds the headings, which name the series. It is a function so that
  // each poll reads them again.
  const series = async () => (await valuesOf(page, 'Rewards Report'))[0]
  await expect(tile(page, 'Total over Date Range')).toHaveText(/^\$[\d,.]+ and [\d,.]+ points$/)
  await choose(page, 'Breakdown By', 'Gender')
  await expect.poll(series).toContain('Female (dollars)')

  // By date paid the series go by payment method, and the control for the breakdown disappears.
  await choose(page, 'Group By', 'Date Paid')
  await expect(tile(page, 'Pending for Future Disbursements')).toContainText('points')
  await expect(page.getByRole('group', { name: 'Breakdown By' })).toHaveCount(0)
  expect(await series()).toContain('Payroll (dollars)')

  await choose(page, 'Group By', 'Date Earned')
  // Gender was not chosen again: the earlier breakdown comes back with the date earned.
  await expect.poll(series).toContain('Female (dollars)')
  await expect(tile(page, 'Pending')).toHaveCount(0)

  await choose(page, 'X Axis', 'Day')
  const chart = page.getByRole('img', { name: 'Chart: Rewards Report' })
  // A label further down the page would not count as in the viewport, however the chart is
  // scrolled sideways.
  await chart.scrollIntoViewIfNeeded()
  await expect(chart.getByText('$0', { exact: true })).toBeInViewport()
})

test('what a member has reported is there at the next entry, under the filter that was kept', async ({ page, browser, baseURL }) => {
  await signIn(page, 'admin@example.com')
  await page.goto('/reports/rewards')
  // Locators are looked up at each use, so these two still work after a change to another report
  // and back.
  const [total, miles] = [tile(page, 'Total over Date Range'), tile(page, 'Total Miles')]
  // Strips the dollar sign and the commas before the conversion: "$1,234.50" becomes 1234.5.
  const figureIn = async (figure: typeof total) => Number((await figure.innerText()).replace(/[$,]/g, ''))
  await expect(total).toContainText('$')
  const earned = await figureIn(total)
  await openFromMenu(page, 'Activities')
  await choose(page, 'Activity Types', 'Walking')
  // Once this tile is gone the filter has taken effect, and the miles read next are those walked.
  await expect(tile(page, 'Check-Ins')).toHaveCount(0)
  const walked = await figureIn(miles)

  // A browser context of its own has its own cookies, so the member signs in without ending the
  // administrator's session.
  const member = await (await browser.newContext({ baseURL })).newPage()
  await signIn(member, 'member@example.com')
  await member.goto('/add-activity/self-report/2/true')
  await member.getByLabel('Distance', { exact: true }).fill('3')
  await Promise.all([member.waitForResponse(/AddReportActivity/), member.getByRole('button', { name: 'Add Activity' }).click()])
  await member.context().close()

  await page.keyboard.press('Escape')
  await openFromMenu(page, 'Rewards')
  await expect.poll(() => figureIn(total)).toBeGreaterThan(earned)
  await openFromMenu(page, 'Activities')
  // The distance of 3 is added to the miles under Walking, which was chosen before and not again.
  // `toBeCloseTo` allows for the rounding of decimal sums.
  await expect.poll(() => figureIn(miles)).toBeCloseTo(walked + 3)
})

test('challenges and events are listed, searched and taken away', async ({ page }) => {
  await signIn(page, 'admin@example.com')
  await page.goto('/reports/challenges')
  const challenges = gridIn(page, 'Challenges Report')
  await expect(challenges.rows.first()).toBeVisible()
  await challenges.search('Gym Rally')
  await expect.poll(() => challenges.texts('Name')).toEqual(['Gym Rally'])
  const file = await challenges.download('Excel')
  expect(file.name).toBe('Kestrova Challenges Report.xlsx')
  const [headings, rally] = await readSheet(file.path)
  // The cell must hold a real date, as text has no `toISOString`. Its first ten characters, such
  // as 2026-03-05, are then written the way the grid shows them.
  const firstDay = rally![headings!.indexOf('First Day')] as Date
  expect(formatDate(firstDay.toISOString().slice(0, 10), 'MMM D, YYYY')).toBe((await challenges.texts('StartDate'))[0])

  await openFromMenu(page, 'Events')
  await expect(gridIn(page, 'Events Report').cell('Lunchtime yoga', 'Reservations')).toHaveText('6')
  await signIn(page, 'large@example.com')
  await page.reload()
  await expect(page.getByRole('heading', { name: 'There have not been any events yet.' })).toBeVisible()
})
