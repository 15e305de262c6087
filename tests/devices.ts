import type { Page } from '@playwright/test'

export const android = { platform: 'android', manufacturer: 'Google', model: 'Pixel 8', version: '14' }

export const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
export const row = (page: Page, name: string) => page.getByRole('main').getByRole('button', { name: new RegExp(`^${name}`) })

/** Presses a button of the connect page and says yes to its question. */
export async function confirm(page: Page, name: 'Start Auto Syncing' | 'Stop Auto Syncing') {
  await button(page, name).click()
  await button(page, 'Yes').click()
}
