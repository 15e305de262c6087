import type { Page } from '@playwright/test'
import { test as base } from './fixtures'
import { lateReply } from './waits'

/** On the console. */
export const test = base.extend({
  baseURL: async ({ baseURL, port }, use) => use(baseURL!.replace(String(port), String(port + 1))),
  viewport: { width: 1280, height: 900 },
})

/** The figure of the tile with this caption. */
export const tile = (page: Page, caption: string) => page.locator('.figure-tile', { hasText: caption }).getByRole('definition')

/** Picks an entry of a control of a report's filter. */
export async function choose(page: Page, control: string, entry: string) {
  await page.getByRole('group', { name: control }).locator('.q-field').click()
  await page.getByRole('listbox').getByRole('option', { name: entry, exact: true }).click()
}

/** The page is there first, and has nothing to choose from until they have come. */
export async function openDisbursements(page: Page) {
  const [asked] = await Promise.all([page.waitForRequest(/GetDisbursements$/), page.goto('/reports/disbursements')])
  await lateReply(page, asked)
}

/** The rows of the table that stands for a chart, with its headings first. */
export const valuesOf = (page: Page, chart: string) =>
  page
    .getByRole('table', { name: chart, exact: true })
    .locator('tr')
    .evaluateAll((rows) => rows.map((row) => [...row.children].map((cell) => cell.textContent)))

export const openFromMenu = (page: Page, name: string) =>
  page.getByRole('navigation').locator('a[href^="/reports/"]', { hasText: name }).click()
