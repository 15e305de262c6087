/*
 * Tests two samples in the sandbox: lists whose entries can be moved, and a wizard that starts
 * from a template. The first test reads the result from a line that spells out all lists, divided
 * by bars, with a count in brackets that grows with each move. The second compares positions on
 * the screen, which is one reason why the window size is fixed.
 */
import type { Locator } from '@playwright/test'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'

test.use({ viewport: { width: 1280, height: 900 } })

test('entries move by keys, by menu and by dragging, also into an empty list; a hidden one stays', async ({ page }) => {
  // The wait starts before the page loads but is awaited only before the first drag: keys and menu
  // are tried without relying on the library.
  const library = page.waitForResponse(/sortable\.esm/)
  await page.goto('/sandbox/samples/?only=sortable')
  const order = page.locator('[data-order]')
  const grip = (name: string) => page.getByRole('button', { name: `Move ${name}` })

  await grip('Running').focus()
  // The second press finds the entry at the top already and changes nothing, so the count stands
  // at 1 after two keys.
  for (const key of ['ArrowUp', 'ArrowUp']) await page.keyboard.press(key)
  await expect(order).toHaveText('Running Walking Rowing Cycling | | Yoga (1)')
  await grip('Cycling').focus()
  // Three presses, three moves: into the empty second list, then before Yoga in the third, then
  // behind it. The count goes from 1 to 4.
  for (const key of ['ArrowDown', 'ArrowDown', 'ArrowDown']) await page.keyboard.press(key)
  await expect(order).toHaveText('Running Walking Rowing | | Yoga Cycling (4)')
  await expect(grip('Cycling')).toBeFocused()

  await grip('Cycling').click()
  await expect(page.getByRole('menuitem', { name: 'Move Down' })).toBeDisabled()
  await page.getByRole('menuitem', { name: 'Move Up' }).click()
  await expect(order).toHaveText('Running Walking Rowing | | Cycling Yoga (5)')
  await expect(page.getByRole('menu')).toBeHidden()
  await expect(grip('Cycling')).toBeFocused()
  expect(await seriousFaults(page, '#sortable')).toEqual([])

  await library
  // Drags an entry by its grip to the middle of the target's height, 30 pixels in from its left
  // edge: a box at x 100, y 200 with height 40 gives 130, 220. The move is split into steps so
  // that the page sees movement and not one jump. The button is released only when the placeholder
  // stands at the wanted place, counted from 0 among the entries shown.
  const drag = async (name: string, onto: Locator, list: string, place: number) => {
    await grip(name).hover()
    const { x, y, height } = (await onto.boundingBox())!
    await page.mouse.down()
    await page.mouse.move(x + 30, y + height / 2, { steps: 8 })
    const entries = page.getByRole('list', { name: list }).getByRole('listitem')
    await expect(entries.nth(place)).toHaveClass(/sortable-ghost/)
    await page.mouse.up()
  }
  await drag('Walking', grip('Running'), 'Outdoors', 0)
  await expect(order).toHaveText('Walking Running Rowing | | Cycling Yoga (6)')
  // An empty list has no entry to aim at, so the list itself is the target.
  await drag('Yoga', page.getByRole('list', { name: 'Indoors' }), 'Indoors', 0)
  await expect(order).toHaveText('Walking Running Rowing | Yoga | Cycling (7)')
  // Rowing still stands in the order above but is not among the entries shown; moving the others
  // around it must not lose it.
  await expect(page.getByRole('listitem')).toHaveText(['Walking', 'Running', 'Yoga', 'Cycling'])
  // A click on a grip opens the menu; the release that ends a drag must not.
  await expect(page.getByRole('menu')).toBeHidden()
})

test('a template opens below its row and starts the wizard, whose steps check their fields', async ({ page }) => {
  await page.goto('/sandbox/samples/?only=wizard')
  const card = (name: string) => page.getByRole('group', { name })
  const top = async (part: Locator) => (await part.boundingBox())!.y
  const details = page.getByRole('region', { name: /^Details of/ })
  const step = page.locator('[aria-current=step]')

  await card('Custom').click()
  await expect(details.getByRole('button', { name: 'Setup' })).toBeVisible()
  await expect(details).not.toContainText('Duration')
  // Equal tops mean that the two cards still share a row, so the details have opened below that
  // row and pushed only the next one down.
  expect(await top(card('Around the World'))).toBe(await top(card('Custom')))
  expect(await top(card('Sleep Well'))).toBeGreaterThan(await top(details))
  await page.getByLabel('Search:').fill('Marathon')
  await expect(page.getByText('No template matches')).toBeVisible()
  await page.getByLabel('Search:').clear()

  await card('Spring Steps').getByRole('button', { name: 'Details' }).press('Enter')
  await expect(details).toContainText('The rules of Spring Steps')
  expect(await seriousFaults(page, '#wizard')).toEqual([])
  await details.getByRole('button', { name: 'Use this template' }).click()
  await expect(step).toBeFocused()
  await page.getByLabel('Name').clear()
  await page.getByRole('button', { name: 'Next Step: Preview' }).click()
  // With the name empty the wizard stays at its second step; with a name it goes on, which is why
  // "Back" can lead here again below.
  await expect(step).toHaveText('2 Setup')
  await page.getByLabel('Name').fill('Ours')
  await page.getByRole('button', { name: 'Next Step: Preview' }).click()
  await page.getByRole('button', { name: 'Back' }).click()
  await expect(step).toHaveText('2 Setup')
})
