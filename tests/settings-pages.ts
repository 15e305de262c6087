import type { Locator, Page } from '@playwright/test'
import { test as base } from './fixtures'
import { signIn, signInAsStaff } from './sign-in'

/** On the console's port, at a desk. */
export const test = base.extend({
  baseURL: async ({ baseURL, port }, use) => use(baseURL!.replace(String(port), String(port + 1))),
  viewport: { width: 1280, height: 900 },
})

export const button = (within: Page | Locator, name: string) => within.getByRole('button', { name, exact: true })
export const region = (page: Page, name: string) => page.getByRole('region', { name, exact: true })
export const saved = (page: Page) => page.getByText('Your changes have been saved.')

/** Staff get their tools, and act for member@'s organisation. */
export async function open(page: Page, who: string, path: string) {
  await (who === 'staff' ? signInAsStaff(page, 'member@example.com') : signIn(page, `${who}@example.com`))
  await page.goto(path)
}

/** Leaves the console for the phone app. */
export async function openPhoneMenu(page: Page, port: number, who: string) {
  await signIn(page, `${who}@example.com`)
  await page.goto(`http://localhost:${port}/dashboard`)
  await button(page, 'Menu').click()
  return page.getByRole('navigation', { name: 'Main menu' })
}
