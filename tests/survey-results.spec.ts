/*
 * Checks what members get to see of their answers: results with charts and tables on a phone's
 * screen, the files the chart frame saves, and a signed attestation on its way to the timeline.
 * The tests measure what is drawn, with positions, overlaps and scrolling, besides reading its
 * text. The attestation test also collects the requests the page sends, to compare the signature
 * on screen with the one that goes out.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { opaqueID } from '../sandbox/tools/ids'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'

test.use({ viewport: { width: 390, height: 844 }, hasTouch: true })

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const results = (sample: number) => `/my-health/results/${opaqueID('submission', sample)}`

test('results stand by category, with charts and a table of the ticks', async ({ page }) => {
  await signIn(page, 'member@example.com')
  await page.goto(results(3))
  await expect(page.locator('.accordion-header')).toHaveText(['Biometrics', 'Your Body', 'Your Habits', 'Your Mind'])
  await button(page, 'Biometrics').click()
  await expect(page.getByText('Body Mass Index: Healthy')).toBeVisible()
  await button(page, 'Your Habits').click()
  await expect(page.getByRole('table', { name: 'Do you use tobacco?' }).locator('td:last-child')).toHaveText(['Yes', 'No', 'No'])
  const ticks = page.locator('.table').first()
  // The table has to be scrolled to its right end. With 700 pixels of content in a width of 360
  // that is a scrollLeft of 340, give or take a fraction. The first condition makes sure that
  // there is something to scroll.
  await expect
    .poll(() => ticks.evaluate((area) => area.scrollLeft > 0 && area.scrollWidth - area.clientWidth - area.scrollLeft < 1))
    .toBe(true)
  await expect(page.getByRole('row', { name: /Cycling/ }).getByRole('img', { name: 'Chosen' })).toHaveCount(2)
  await expect(button(page, 'Download')).toHaveCount(0)
  expect(await seriousFaults(page)).toEqual([])
})

test('sixty answers in five years can be read on a phone', async ({ page }) => {
  await signIn(page, 'years@example.com')
  await page.goto(results(63))
  for (const name of [/hours do you sleep/, /regular bedtime/]) {
    const labels = page.getByRole('img', { name }).locator('svg text')
    // Waits for at least six labels, as a chart not yet drawn would have no overlaps to find.
    await expect(labels.nth(5)).toBeAttached()
    // A DOMRect would lose its values on the way out of the browser, so toJSON copies them into a
    // plain object.
    const boxes = await labels.evaluateAll((all) => all.map((each) => each.getBoundingClientRect().toJSON() as DOMRect))
    // Two boxes collide when they overlap both across and down, with up to 2 pixels of height
    // forgiven. Boxes from 10 to 24 and from 23 to 37 pass, since 23 + 2 is not less than 24.
    const covers = (one: DOMRect, other: DOMRect) =>
      one !== other && one.left < other.right && other.left < one.right && one.top + 2 < other.bottom && other.top + 2 < one.bottom
    expect(boxes.filter((one) => boxes.some((other) => covers(one, other)))).toEqual([])
  }
  const chart = page.getByRole('img', { name: /hours do you sleep/ })
  const latest = await page
    .getByRole('table', { name: /hours do you sleep/ })
    .locator('td')
    .last()
    .textContent()
  // Of all the points drawn, the one furthest to the right is the latest, which the last cell of
  // the table holds as well.
  const point = (
    await chart
      .locator('svg path[transform^=matrix]')
      .evaluateAll((all) => all.map((each) => each.getBoundingClientRect().toJSON() as DOMRect))
  ).reduce((one, other) => (other.x > one.x ? other : one))
  // x and y are the corner of the point's box, so the tap goes slightly inside it.
  await page.touchscreen.tap(point.x + 1, point.y + 2)
  await expect(chart.locator('b')).toHaveText(latest!)
  expect(latest).toMatch(/^\d\.\d$/)
})

test('the chart frame saves pictures and data', async ({ page, port }) => {
  await page.goto(`http://localhost:${port + 1}/sandbox/samples/?only=surveys`)
  // The tags must show up as plain characters, which proves that a label is not taken for markup.
  await expect(page.getByRole('img', { name: 'Activities by month' })).toContainText('<b>Sales</b>')
  // In the CSV a quote stands before =Depot, which keeps a spreadsheet from reading the label as a
  // formula.
  for (const [entry, content] of [
    ['as PNG', 'PNG'],
    ['as SVG', 'February'],
    ['Data as Excel', 'workbook'],
    ['Data as CSV', "'=Depot\r\nJanuary,42,30"],
  ]) {
    const download = page.waitForEvent('download')
    await button(page, 'Download').click()
    await page.getByRole('menuitem', { name: `Download ${entry}` }).click()
    // latin1 turns each byte into one character, so the same search works in a picture and in
    // text.
    expect(await readFile(await (await download).path(), 'latin1')).toContain(content)
    await expect(page.getByRole('menuitem')).toHaveCount(0)
  }
  const table = page.getByRole('table', { name: 'Activities by month' })
  const entry = (name: string) => page.getByRole('menuitem', { name })
  await button(page, 'Download').press('Enter')
  await expect(entry('Download as PNG')).toBeFocused()
  // Going up from the first entry wraps round to the last.
  await page.keyboard.press('ArrowUp')
  await expect(entry('Show Data')).toBeFocused()
  expect(await seriousFaults(page, 'body > :has([role=menu])')).toEqual([])
  // Choosing by key closes the menu and hands the focus back to its button, while the table of
  // data opens.
  await page.keyboard.press('Enter')
  await expect(button(page, 'Download')).toBeFocused()
  await table.scrollIntoViewIfNeeded()
  await expect(table).toBeInViewport({ ratio: 0.9 })
})

test('an attestation goes out signed and right, and shows in the timeline', async ({ page, phone }) => {
  // Gathers the body of each attestation sent. Exactly one is expected at the end, so the refused
  // attempts must have sent nothing.
  const sent: { signatureObj: { data: string } }[] = []
  page.on(
    'request',
    (request) => request.url().endsWith('/AddReportActivity') && sent.push(request.postDataJSON() as (typeof sent)[number]),
  )
  const isRefusedWith = async (message: string) => {
    await button(page, 'Submit Attestation').click()
    await expect(page.locator('form').getByRole('alert')).toHaveText(message)
  }
  await signIn(page, 'admin@example.com')
  await page.goto('/dashboard/')
  await expect(page.locator('#todo-card')).toBeVisible()
  await phone.send('pushTap', { actionId: 'tap', notification: { data: { target: 'add-activity/self-report/11/true' } } })
  await expect(page.getByText('Please sign the attestation')).toBeVisible()

  await button(page, 'Type Signature').click()
  const name = page.getByLabel('Please type name here:')
  const signature = page.getByRole('img', { name: 'Your signature' })
  // Makes a valid signature first, so that the next name would be caught out if the old picture
  // were still counted.
  await name.fill('A')
  await expect(signature).toBeVisible()
  await name.fill('张伟')
  await expect(page.getByText('Our script lacks some letters')).toBeVisible()
  await isRefusedWith('Please sign the attestation')
  await name.fill('A')
  await expect(signature).toBeVisible()
  await name.fill('')
  await isRefusedWith('Please sign the attestation')

  await button(page, 'Sign Signature').click()
  // A single dot is enough of a signature. The complaint moves on to the questions, even with the
  // typing side open again.
  await page.locator('#signature-pad').tap()
  await button(page, 'Type Signature').click()
  await isRefusedWith('Please answer all attestation questions')
  // False is accepted as an answer but not as an attestation, so the message now asks for a
  // change.
  await button(page, 'False').click()
  await button(page, 'For this year at least').click()
  await isRefusedWith('Please revise attestation question response(s)')
  await button(page, 'True').click()
  await name.fill('Maya Lindqvist')
  await expect(signature).toHaveAttribute('src', /%3Csvg%20viewBox/)
  await button(page, 'Submit Attestation').click()
  await expect(page).toHaveURL(/done/)
  // What goes out is plain SVG, not the encoded address of the picture. The name is drawn as a
  // path, so it needs no font to be shown.
  expect(sent.map(({ signatureObj }) => signatureObj.data)).toEqual([
    expect.stringMatching(/^<svg viewBox="0 0 [\d.]+ [\d.]+" .* d="[MLQCZ\d. -]+"/),
  ])

  await page.goto('/timeline')
  await page.getByRole('button', { name: 'Tobacco-Free Pledge' }).first().click()
  await expect(page.locator('li.chosen')).toContainText(['True', 'For this year at least'])
  // The locator is looked up afresh on this page, where the timeline's picture bears the same
  // name.
  await expect(signature).toBeVisible()
})
