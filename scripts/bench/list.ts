/*
 * Builds the samples, opens the sandbox's list and counts the rows in the DOM once one shows.
 */
import type { Page } from 'playwright-core'
import buildSamples from '../../tests/build-samples'

export async function rowElements(page: Page) {
  await buildSamples()
  await page.goto('/sandbox/samples/?only=readonlyfrontend')
  await page.locator('.ag-row').first().waitFor()
  return page.locator('.ag-row').count()
}
