import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'

test.use({ viewport: { width: 1280, height: 900 } })

/** For each sheet, whether it has any text. */
async function print(page: Page) {
  const margin = { top: '1in', right: '1in', bottom: '1in', left: '1in' }
  const file = (await page.pdf({ margin })).toString('latin1')
  return file.match(/\/Type \/Page\n.*?endobj/gs)!.map((sheet) => sheet.includes('/Font'))
}

for (const [email, path, row, most] of [
  ['admin@example.com', 'reports/individuals', '.ag-row:not(.grid-row-waiting)', 1],
  ['large@example.com', 'manage-users', '.ag-row:not(.grid-row-waiting)', 1],
  ['staff@example.com', 'workstation/docs', '.ag-row:not(.grid-row-waiting)', 1],
  ['years@example.com', 'timeline', '#timeline-activities li[id]', 5],
] as const)
  test(`${path} is printed without an empty sheet`, async ({ page, port }) => {
    await signIn(page, email)
    await page.goto(`http://localhost:${port + 1}/${path}`)
    await expect(page.locator(row).first()).toBeVisible()
    const sheets = await print(page)
    expect(sheets).not.toContain(false)
    expect(sheets.length).toBeLessThanOrEqual(most)
  })
