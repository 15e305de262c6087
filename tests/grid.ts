import type { Locator, Page } from '@playwright/test'
import { expect } from './fixtures'
import { letPass } from './waits'

/** Drives the grid and the tools in a part of the page, or in the panel of this title. Columns go by their field or id. */
export function gridIn(place: Page | Locator, title?: string) {
  const page = 'page' in place ? place.page() : place
  const panel = title ? place.getByRole('region', { name: title, exact: true }) : place
  const rows = panel.locator('.ag-row:not(.grid-row-waiting)')
  const tool = (name: string) => panel.getByRole('button', { name, exact: true })

  /** By its place, or by a text in it. */
  const row = (which: number | string) =>
    typeof which === 'number' ? panel.locator(`.ag-row[row-index="${which}"]`) : rows.filter({ hasText: which })
  const cell = (which: number | string, column: string) => row(which).locator(`[col-id="${column}"]`)

  /** Columns out of view are not on the page until the grid is scrolled to them. */
  async function reveal(column: string) {
    const heading = panel.locator(`.ag-header-cell[col-id="${column}"]`)
    await expect(async () => {
      if (await heading.count()) return
      await panel.locator('.ag-grid-viewport').evaluate((view) => {
        const isAtEnd = view.scrollLeft + view.clientWidth >= view.scrollWidth - 1
        view.scrollLeft = isAtEnd ? 0 : view.scrollLeft + view.clientWidth / 2
      })
      // A slow page draws the columns later; who scrolls on before that never meets them.
      await letPass(page, 200)
      expect(await heading.count()).toBe(1)
    }).toPass({ intervals: [0], timeout: 20_000 })
  }

  /** As a person does: one click on each cell, then the keys, and Enter at last. A list takes the text of its entry. */
  async function enter(index: number, values: Record<string, string>) {
    for (const [column, value] of Object.entries(values)) {
      await reveal(column)
      await cell(index, column).click()
      // In a row that is edited already, the click leaves the old text, and opens a list.
      const [isOpenText, isOpenList] = await Promise.all(['input', 'select'].map((field) => cell(index, column).locator(field).count()))
      if (isOpenText) await page.keyboard.press('ControlOrMeta+A')
      if (value) await page.keyboard.type(value.slice(0, 200))
      else await page.keyboard.press('Delete')
      // Nobody types a text of that length.
      if (value.length > 200) await page.keyboard.insertText(value.slice(200))
      if (isOpenList) await page.keyboard.press('Enter')
    }
    await page.keyboard.press('Enter')
  }

  async function choose(menu: string, entry: string) {
    await tool(menu).click()
    await page.getByRole('menuitem', { name: entry }).click()
  }

  return {
    rows,
    row,
    cell,
    reveal,
    /** The texts of a column's drawn cells, from the top. */
    texts: (column: string) =>
      rows.evaluateAll(
        (drawn, column) =>
          drawn
            .sort((one, other) => Number(one.getAttribute('row-index')) - Number(other.getAttribute('row-index')))
            .map((each) => each.querySelector<HTMLElement>(`[col-id="${column}"]`)?.innerText),
        column,
      ),
    cutHeadings: () =>
      panel
        .locator('.ag-header-cell-text')
        .evaluateAll((texts) => texts.filter((text) => text.scrollWidth > text.clientWidth).map((text) => text.textContent)),
    search: (text: string) => panel.getByRole('searchbox', { name: 'Search' }).fill(text),
    view: (entry: 'Fit to Screen Width' | 'Show all Columns') => choose('Change View', entry),
    refresh: () => tool('Refresh Page').click(),

    async edit(which: number | string, values: Record<string, string>) {
      await enter(Number(await row(which).getAttribute('row-index')), values)
    },
    async create(values: Record<string, string>, button = 'Create a New Row') {
      await tool(button).click()
      const edited = panel.locator('.ag-row:has(.ag-cell-inline-editing :focus)')
      await enter(Number(await edited.getAttribute('row-index')), values)
    },
    /** Until the server has taken what was entered. The grid notices a turn later that the editing has ended. */
    async saved() {
      await page.evaluate(() => new Promise((done) => setTimeout(done)))
      await expect(panel.locator('.ag-cell-inline-editing, .grid-row-unsaved')).toHaveCount(0)
    },
    async delete(which: number | string) {
      await row(which).locator('.ag-cell').first().click()
      await tool('Delete Selected Row').click()
      await page.getByRole('button', { name: 'Yes' }).click()
    },
    async download(kind: 'Excel' | 'CSV') {
      const [file] = await Promise.all([page.waitForEvent('download'), choose('Download', `Download as ${kind}`)])
      return { name: file.suggestedFilename(), path: await file.path() }
    },
  }
}
