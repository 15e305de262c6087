/*
 * Opens a sample report in the sandbox with the browser's date set to 20 March 2026, then works
 * its date filter, row count, search and tags as a user would. Tests begin with `open`, which
 * returns once the first row is there, and `pick` moves one end of the date range through the
 * calendar. The expected days and row counts follow from that date, so they change together with
 * it.
 */
import type { Page } from '@playwright/test'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { gridIn } from './grid'

test.use({ viewport: { width: 1280, height: 900 } })

const service = 'Samples\\GetReport'

async function open(page: Page) {
  // The date has to be set before the page loads, because the range is reckoned from it: with 20
  // March 2026 as today the first row is 21 March 2025.
  await page.clock.setSystemTime('2026-03-20T12:00:00')
  await page.goto('/sandbox/samples/?only=report')
  const grid = gridIn(page, 'Walks')
  await expect(grid.cell(0, 'Day')).toHaveText('Mar 21, 2025')
  return grid
}

/**
 * Day buttons are matched by day and month alone, so `first` moves the calendar on to the next
 * year when the day wanted lies there.
 */
async function pick(page: Page, field: string, day: string, first?: 'Next year') {
  await page.getByRole('combobox', { name: field }).press('Enter')
  const calendar = page.getByRole('dialog', { name: field })
  if (first) await calendar.getByRole('button', { name: first }).click()
  // While the calendar slides from one view to another, both sets of days can be in the page, and
  // the click needs exactly one.
  await expect(calendar.locator('.q-date__calendar-days')).toHaveCount(1)
  await calendar.getByRole('button', { name: `${day} March` }).click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
}

test('a report loads at each entry and each change of its filter, and keeps its rows when that fails', async ({ page, fault }) => {
  const grid = await open(page)
  expect(await seriousFaults(page, '#report')).toEqual([])
  await grid.search('Apr 12')
  await expect.poll(() => grid.texts('Day')).toEqual(['Apr 12, 2025'])

  await page.getByRole('button', { name: 'Leave' }).click()
  // Set between leaving and coming back, so that it hits the request made by the new entry. The
  // row found before must outlast that failure.
  await fault({ service, kind: 'status' })
  await page.getByRole('button', { name: 'Come back' }).click()
  await expect(page.getByRole('alert')).toContainText('This could not be loaded.')
  expect(await grid.texts('Day')).toEqual(['Apr 12, 2025'])
  await page.getByRole('button', { name: 'Try Again' }).click()
  await expect(page.getByRole('alert')).toHaveCount(0)

  // The search for Apr 12 would otherwise hide the row of 25 March.
  await grid.search('')
  await pick(page, 'Start Date', '25')
  await expect(grid.cell(0, 'Day')).toHaveText('Mar 25, 2025')
})

test('a chosen number of rows stays on offer, and no rows give way to words', async ({ page }) => {
  await open(page)
  const rows = page.getByLabel('Number of rows')
  const offered = rows.getByRole('option')
  await expect(offered).toHaveText(['Fit to Screen', 'All', '10', '25', '50', '100'])
  await rows.selectOption('50')

  // From 11 to 20 March 2026 there are ten days at most, so 25 and 100 are no longer offered. 50
  // would go too, but stays because it is chosen.
  await pick(page, 'Start Date', '11', 'Next year')
  await expect(offered).toHaveText(['Fit to Screen', 'All', '10', '50'])
  await expect(rows).toHaveValue('50')

  // An end on 10 March lies before the start on 11 March, which leaves no day to show.
  await pick(page, 'End Date', '10')
  await expect(page.getByRole('heading', { name: 'There have not been any walks yet.' })).toBeVisible()
  await expect(rows).toBeHidden()
  await expect(page.getByRole('searchbox')).toBeVisible()
})

test('a chart draws each unit with its total, and a tag loads the report at once', async ({ page }) => {
  await open(page)
  const chart = page.getByRole('img', { name: 'Chart: Rewards' })
  await expect(chart.getByText('$167.50').first()).toBeVisible()
  await expect(chart.getByText('650 pts').first()).toBeVisible()

  await expect(page.getByText('less restrictive')).toHaveCount(0)
  await page.getByRole('combobox', { name: 'Tags' }).click()
  // The wait starts along with the click, since the request could otherwise be gone before
  // anything listens for it.
  const [asked] = await Promise.all([page.waitForRequest(/GetReport/), page.getByRole('listbox').getByRole('option').first().click()])
  expect(asked.postDataJSON()).toMatchObject({ end: '2026-03-20', featureSetID: '', selectedTags: [expect.any(String)] })
  await expect(page.getByText('Please update your filters to be less restrictive.')).toBeVisible()
})
