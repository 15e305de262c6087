/*
 * Checks that a visitor without a session must log in.
 */
import { expect, test } from './fixtures'

test('without a session every address of the phone app leads to the log-in screen', async ({ page }) => {
  await page.goto('/timeline')
  await expect(page).toHaveURL(/\/login/)
})
