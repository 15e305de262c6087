/*
 * Shared steps for tests of the staff screens, built on Playwright's roles and mouse.
 */
import type { Locator, Page } from '@playwright/test'
import { expect } from './fixtures'

export const workstation = (port: number, path: string) => `http://localhost:${port + 1}/workstation/${path}`
export const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

export async function closeAlert(page: Page, text: string) {
  await expect(page.getByRole('alertdialog')).toContainText(text)
  await button(page, 'OK').click()
  // Waits until the alert is gone, so that the next step can't meet it.
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
}

/** By so many pixels to the right and down. */
export async function drag(page: Page, what: Locator, right: number, down: number) {
  // Scrolls the element into view and rests on its middle, from where the distance is counted.
  await what.hover()
  const { x, y, width, height } = (await what.boundingBox())!
  await page.mouse.down()
  await page.mouse.move(x + width / 2 + right, y + height / 2 + down, { steps: 4 })
  await page.mouse.up()
}
