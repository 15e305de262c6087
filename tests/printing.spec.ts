/*
 * Prints pages of the console to PDF and checks that no sheet comes out empty and that there are
 * not too many. A table gives each page its sign-in, the row to wait for and the largest number of
 * sheets. The last test checks that a scrolled list keeps its place in the print layout.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { signIn, signInAsStaff } from './sign-in'

// Text that is still fading in would not be found.
test.use({ viewport: { width: 1280, height: 900 }, contextOptions: { reducedMotion: 'reduce' } })

/** For each sheet, whether it has any text. */
async function print(page: Page, margin: string) {
  // Latin-1 turns each byte into one character, so the binary file can be searched as a string
  // without losing anything.
  const file = (await page.pdf({ margin: { top: margin, right: margin, bottom: margin, left: margin } })).toString('latin1')
  // A page object that names a font has text on it. The s flag lets the dot cross line breaks, and
  // the lazy match ends at the page's own endobj.
  return file.match(/\/Type \/Page\n.*?endobj/gs)!.map((sheet) => sheet.includes('/Font'))
}

// Entries that stop early get a margin of 1in and the ordinary sign-in. The products entry spells
// out 1in just to reach the sixth place.
for (const [email, path, row, most, margin = '1in', enter = signIn] of [
  ['admin@example.com', 'reports/individuals', '.ag-row:not(.grid-row-waiting)', 1],
  ['large@example.com', 'manage-users', '.ag-row:not(.grid-row-waiting)', 1],
  ['staff@example.com', 'workstation/docs', '.ag-row:not(.grid-row-waiting)', 1],
  ['staff@example.com', 'workstation/manual_activities/5', '.review', 1, '1cm'],
  ['admin@example.com', 'company-settings/products', '.ag-row:not(.grid-row-waiting)', 2, '1in', signInAsStaff],
  ['years@example.com', 'timeline', '#timeline-activities li[id]', 5],
] as const)
  test(`${path} is printed without an empty sheet`, async ({ page, port }) => {
    await enter(page, email)
    await page.goto(`http://localhost:${port + 1}/${path}`)
    // Rows still waiting for their data are ruled out by the selector, so printing starts with
    // real content in place.
    await expect(page.locator(row).first()).toBeVisible()
    const sheets = await print(page, margin)
    expect(sheets).not.toContain(false)
    expect(sheets.length).toBeLessThanOrEqual(most)
  })

test('a list that was scrolled down is printed from there', async ({ page, port }) => {
  await signIn(page, 'large@example.com')
  await page.goto(`http://localhost:${port + 1}/manage-users`)
  const row = (index: number) => page.locator(`.ag-row[row-index="${index}"]`)
  await expect(row(0)).toContainText('large@')
  const { height } = (await row(0).boundingBox())!
  // The wheel acts on what lies under the pointer, so the pointer must be over the list first.
  await row(0).hover()
  await page.mouse.wheel(0, 100 * height)
  await expect(row(100)).toContainText('driver100@')
  // This switches to the print styles without making a file, so the position of row 100 can still
  // be asked of the page.
  await page.emulateMedia({ media: 'print' })
  await expect(row(100)).toBeInViewport()
})
