import { expect, test } from './fixtures'

test.use({ viewport: { width: 1280, height: 900 } })

test.beforeEach(async ({ page }) => {
  await page.goto('/sandbox/samples/')
  await expect(page.locator('#editable .ag-row')).toHaveCount(3)
})

test('a refused row stays in editing until it is saved or given up', async ({ page }) => {
  const row = page.locator('#editable .ag-row[row-index="1"]')
  const url = row.locator('[col-id=URL]')
  await url.dblclick()
  await url.locator('input').fill('nonsense')
  await page.keyboard.press('Enter')
  await page.getByText('The URL must begin with').waitFor()
  await page.getByRole('button', { name: 'OK' }).click()
  await expect(url.locator('input')).toHaveValue('nonsense')

  await page.keyboard.press('Escape')
  await expect(url).toHaveText('https://www.brightwater.test/canteen')
  await url.dblclick()
  await url.locator('input').fill('https://www.brightwater.test/lunch')
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Refresh Page' }).last().click()
  await expect(url).toHaveText('https://www.brightwater.test/lunch')
})
