/*
 * Exercises the sandbox page of interface parts (messages, questions, dialogs, tabs, panels and
 * carousels) by key and by mouse. Each test starts on a fresh load of that page at a fixed window
 * size. The controls are sought inside #kit, but dialogs and messages on the whole page.
 */
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'

test.beforeEach(async ({ page }) => {
  await page.setViewportSize({ width: 1280, height: 800 })
  await page.goto('/sandbox/samples/?only=kit')
})

test('messages and questions are answered by keyboard, and hold markup that does no harm', async ({ page }) => {
  const kit = page.locator('#kit')
  const box = page.getByRole('alertdialog')
  await kit.getByRole('button', { name: 'Tell' }).press('Enter')
  await expect(box.getByRole('listitem')).toHaveText(['The first thing', 'The second'])
  expect(await seriousFaults(page)).toEqual([])
  await page.keyboard.press('Escape')
  await expect(kit.getByText('Read')).toBeVisible()
  await expect(page).not.toHaveTitle('broken')

  // Escape is no answer.
  for (const [answer, key, outcome] of [
    ['Yes', 'Enter', 'Deleted'],
    ['Yes', 'Escape', 'Deleted'],
    ['No', 'Enter', 'Kept'],
  ] as const) {
    await kit.getByRole('button', { name: 'Ask' }).press('Enter')
    await expect(box.getByRole('button', { name: 'Yes' })).toBeFocused()
    await box.getByRole('button', { name: answer }).press(key)
    await expect(box).toBeHidden()
    // The Escape round expects the text that the "Yes" round before it has left, so the order of
    // the cases counts: after the "No" round, "Kept" would be standing there.
    await expect(kit.getByText(outcome)).toBeVisible()
  }
})

test('a dialog with a form outlasts a click beside it, and the Escape that closes a message over it', async ({ page }) => {
  const dialog = page.getByRole('dialog', { name: 'A dialog' })
  await page.locator('#kit').getByRole('button', { name: 'Open', exact: true }).click()
  // A hover waits until the button stands still and can be reached, so the click in the corner
  // comes when the dialog is fully open.
  await dialog.getByRole('button', { name: 'Check' }).hover()
  await page.mouse.click(5, 5)
  await dialog.getByRole('button', { name: 'Check' }).click()
  await expect(page.getByRole('alertdialog')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('alertdialog')).toBeHidden()
  // This also shows that the dialog is still there: the Escape has closed the message alone.
  await dialog.getByRole('combobox').click()
  await page.getByRole('option', { name: 'Two' }).click()
  // The list has to be gone first, or the next Escape could be spent on it instead of on the
  // dialog.
  await expect(page.getByRole('listbox')).toBeHidden()
  await page.keyboard.press('Escape')
  await expect(dialog).toBeHidden()
})

test('tabs wait for their data and open the one asked for', async ({ page }) => {
  const tabs = page.locator('#kit').getByRole('tab')
  await expect(tabs).toHaveText(['Activities', 'Devices'])
  await page.getByRole('button', { name: 'Orders arrive' }).click()
  await expect(page.getByRole('tabpanel', { name: 'Orders' })).toHaveText('What you ordered')
  // The key press focuses the Orders tab, the arrow moves on to its neighbour and Enter opens that
  // one. The last locator names no panel and accepts a single match, so the Orders panel must have
  // gone.
  await tabs.filter({ hasText: 'Orders' }).press('ArrowRight')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('tabpanel')).toHaveText('What you connected')
})

test('panels open one at a time, and slides turn by themselves alone', async ({ page }) => {
  const kit = page.locator('#kit')
  const [first, second] = [kit.getByRole('button', { name: 'Order 41' }), kit.getByRole('button', { name: 'Order 42' })]
  await first.click()
  await second.click()
  // Text is read from hidden elements too, so both details are found although one panel is closed.
  // Which one is open shows in aria-expanded.
  await expect(kit.getByText('Details of order')).toHaveText(['Details of order 41', 'Details of order 42'])
  await expect(first).toHaveAttribute('aria-expanded', 'false')
  // A click on the open panel closes it, so it is allowed that none is open.
  await second.click()
  await expect(second).toHaveAttribute('aria-expanded', 'false')

  const [one, other] = [kit.locator('.carousel').first(), kit.locator('.carousel').last()]
  await expect(one.getByRole('button')).toHaveText([''])
  await other.getByRole('button', { name: 'Previous' }).click()
  await expect(other.getByText('Slide 2')).toBeVisible()
  // Only the second carousel was turned; the first must not follow it.
  await expect(one.getByText('Slide 1')).toBeVisible()
  expect(await seriousFaults(page, '#kit')).toEqual([])
})
