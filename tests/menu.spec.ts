/*
 * Drives the main menu and the floating add button in a browser, signed in as accounts that differ
 * in what they are offered. Each test signs in and loads the dashboard before it opens anything.
 * Elements are found by role and accessible name, and the locators are looked up anew at each use,
 * so one constant serves across navigations and a second sign-in. Something that has to be there
 * is awaited first where possible, since a count of zero also holds on a page that has not loaded.
 */
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'

test('a member sees what the programme offers, and no more', async ({ page }) => {
  // No logo of the organisation, no links, and nothing that waits.
  await signIn(page, 'clinic@larkspur.test')
  await page.goto('/dashboard/')
  await page.getByRole('button', { name: 'Menu' }).click()
  const menu = page.getByRole('navigation', { name: 'Main menu' })
  await expect(menu.getByRole('button').first()).toBeFocused()
  await expect(menu.getByRole('img')).toHaveCount(1)
  await expect(menu.getByText('for', { exact: true })).toHaveCount(0)
  await expect(menu.getByRole('list')).toHaveCount(1)
  await expect(menu.locator('.badge')).toHaveCount(0)
  // This link has to be visible before the next line counts: with the menu still empty, a search
  // for staff entries would find none and pass.
  await expect(menu.getByRole('link', { name: 'My Rewards' })).toBeVisible()
  await expect(menu.getByRole('link', { name: /Manage Users|Admin/ })).toHaveCount(0)
  expect(await seriousFaults(page)).toEqual([])

  // What the menu opens keeps the menu within reach.
  await menu.getByRole('link', { name: 'Timeline' }).click()
  await expect(page).toHaveURL(/\/timeline/)
  await expect(menu).toBeHidden()
  await expect(page.getByRole('button', { name: 'Menu' })).toBeVisible()
})

test('links, logos, a badge and the staff entry show where there is something behind them', async ({ page }) => {
  await signIn(page, 'member@example.com')
  await page.goto('/dashboard/')
  await page.getByRole('button', { name: 'Menu' }).click()
  const menu = page.getByRole('navigation', { name: 'Main menu' })
  await expect(menu.getByRole('button').first()).toHaveText('for')
  await expect(menu.getByRole('link', { name: 'My Rewards' })).toContainText('1')
  await expect(menu.getByRole('link', { name: 'Canteen Menu' })).toHaveAttribute('href', 'https://www.brightwater.test/canteen')
  await page.keyboard.press('Escape')
  await expect(menu).toBeHidden()
  // Closing by keyboard hands the focus back to the button that opened the menu, so a keyboard
  // user does not start again from the top of the page.
  await expect(page.getByRole('button', { name: 'Menu' })).toBeFocused()

  await signIn(page, 'staff@example.com')
  await page.goto('/dashboard/')
  await page.getByRole('button', { name: 'Menu' }).click()
  // `menu` was made before the second sign-in, yet it finds the new page's menu, because a locator
  // holds a query and not an element.
  await expect(menu.getByRole('link', { name: 'Admin' })).toBeVisible()
})

test('the add button offers five activities and the way to the others', async ({ page }) => {
  await signIn(page, 'member@example.com')
  await page.goto('/dashboard/')
  await page.getByRole('button', { name: 'Add activity' }).click()
  const entries = page.locator('.floating-button li')
  // Six is the five activities plus the "More" entry, which comes first. So `nth(2)` below is the
  // third entry and the second activity.
  await expect(entries).toHaveCount(6)
  await expect(entries.first()).toContainText('More')
  await page.keyboard.press('Escape')
  await expect(entries).toHaveCount(0)
  await page.getByRole('button', { name: 'Add activity' }).click()
  await entries.nth(2).click()
  await expect(page).toHaveURL(/add-activity\/method\/2$/)
  await expect(page.getByRole('button', { name: 'Add activity' })).toHaveCount(0)
})
