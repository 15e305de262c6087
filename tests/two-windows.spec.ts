import type { Page } from '@playwright/test'
import { expect } from './fixtures'
import { gridIn } from './grid'
import { open, region, saved, test } from './settings-pages'
import { closeAlert } from './workstation'

/** One record, open in two windows. Each person changes a field of their own; `shown` is what a fresh look finds of it. */
interface Case {
  who: string
  path: string
  /** Brings the record's fields on the screen, if the address doesn't. */
  enter?(page: Page): Promise<unknown>
  theirs(page: Page): Promise<unknown>
  mine(page: Page): Promise<unknown>
  save(page: Page): Promise<unknown>
  /** A second change of mine. */
  more(page: Page): Promise<unknown>
  shown(page: Page): Promise<unknown>
}

const field = (page: Page, name: string) => page.getByRole('main').getByLabel(name, { exact: true })
const fill = (name: string, text: string) => (page: Page) => field(page, name).fill(text)
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const has = (name: string, text: string) => (page: Page) => expect(field(page, name)).toHaveValue(text)
const all =
  (...steps: ((page: Page) => Promise<unknown>)[]) =>
  async (page: Page) => {
    for (const step of steps) await step(page)
  }

async function saveForm(page: Page) {
  await press(page, 'Save')
  await expect(saved(page)).toBeVisible()
}

const cells = (title: string, row: string, values: Record<string, string>) => (page: Page) => gridIn(page, title).edit(row, values)
const rowSaved = (title: string) => (page: Page) => gridIn(page, title).saved()

const cases: Record<string, Case> = {
  'an organisation profile': {
    who: 'admin',
    path: '/company-settings/profile',
    theirs: fill('Website', 'https://theirs.test'),
    mine: fill('Name', 'Mine'),
    save: saveForm,
    more: fill('Name', 'Mine too'),
    shown: all(has('Website', 'https://theirs.test'), has('Name', 'Mine too')),
  },
}

for (const [record, { who, path, enter, theirs, mine, save, more, shown }] of Object.entries(cases))
  test(`two people change ${record}, and both changes stay`, async ({ page, context }) => {
    const colleague = await context.newPage()
    for (const window of [page, colleague]) {
      await open(window, who, path)
      await enter?.(window)
    }
    await theirs(colleague)
    await save(colleague)
    await mine(page)
    await save(page)
    await more(page)
    await save(page)
    await page.reload()
    await enter?.(page)
    await shown(page)
  })
