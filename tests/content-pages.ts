import type { Page } from '@playwright/test'
import { button } from './challenge-pages'
import { expect } from './fixtures'

export const openInWorkstation = (page: Page, port: number, path: string) => page.goto(`http://localhost:${port + 1}/workstation/${path}`)

/** Saves, and waits until a new record shows under its key. */
export async function save(page: Page) {
  await button(page, 'Save').click()
  await expect(page).toHaveURL(/\/\d+$/)
  await expect(page.getByText('Your changes have been saved.')).toBeVisible()
}
