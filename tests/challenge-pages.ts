/*
 * Shared steps and locators for the challenge specs, found by role and accessible name. The
 * locator helpers return at once, even before the element exists, while those that click or
 * navigate must be awaited. No state is kept here: the page passed in carries the session and the
 * place reached.
 */
import type { Page } from '@playwright/test'
import { challenges } from '../sandbox/data/challenges'
import { expect } from './fixtures'
import { signIn } from './sign-in'

export const idOf = (name: string) => challenges.current.find((each) => each.Name === name)!.ChallengeIDLong

/**
 * Exact, because "Launch Challenge" would otherwise also match "Launch Challenge and Edit Advanced
 * Options" and the click would be ambiguous.
 */
export const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
export const answer = (page: Page, name: string) => page.getByRole('alertdialog').getByRole('button', { name }).click()
export const status = (page: Page) => page.getByRole('list', { name: 'Status' }).getByRole('listitem')
export const openTab = (page: Page, name: string) => page.getByRole('tab', { name }).click()
export const toList = (page: Page) => page.getByRole('link', { name: 'All Challenges' }).click()

/** From the list on. */
export async function open(page: Page, name: string) {
  await page.getByRole('link', { name }).click()
  await expect(page.getByRole('heading', { level: 1, name })).toBeVisible()
}

/** Signs in and opens a challenge, on the phone or at the origin of another build. */
export async function enter(page: Page, who: string, name: string, origin = '') {
  await signIn(page, `${who}@example.com`)
  await page.goto(`${origin}/my-challenges`)
  await open(page, name)
}

/** The console, on a wide page. */
export async function desk(page: Page, port: number) {
  await page.setViewportSize({ width: 1280, height: 800 })
  return `http://localhost:${port + 1}`
}

export const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true })

/** Somebody else, on their phone. */
export async function meanwhile(page: Page, baseURL: string | undefined, who: string) {
  // A page made by the browser gets a context of its own, so this sign-in leaves the first user's
  // session alone. The caller closes it.
  const other = await page
    .context()
    .browser()!
    .newPage({ baseURL, viewport: { width: 390, height: 844 } })
  await signIn(other, `${who}@example.com`)
  return other
}
