/*
 * Browser tests of the data grids on the sample pages: a test opens a sample, works it with mouse
 * and keys, often through `gridIn`, and checks the drawn rows or the requests behind them. Order
 * in time is a main subject, so many tests hold a request back, let it go at a chosen moment, or
 * arrange a failure before the action that sends it. The tests of the 'editable' sample count on
 * three links at the start, with Canteen Menu at index 1 under the key 2; a new row therefore gets
 * index 3 and the key 4.
 */
import readWorkbook from 'read-excel-file/node'
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { gridIn } from './grid'
import { heldCall, lateReply, letPass } from './waits'

test.use({ viewport: { width: 1280, height: 900 } })

/** The sample alone on its page, drawn. */
async function open(page: Page, sample: string) {
  // Rows that are still loading carry `grid-row-waiting`, so this returns once a row with contents
  // is visible. A sample without rows would run into the timeout here.
  await page.goto(`/sandbox/samples/?only=${sample}`)
  await expect(page.locator('.ag-row:not(.grid-row-waiting)').first()).toBeVisible()
}

const row = (page: Page, index: number) => gridIn(page).row(index)
const cell = (page: Page, index: number, column: string) => gridIn(page).cell(index, column)

/** What the page asks of a table from now on. */
function askedOf(page: Page, table: string) {
  // The returned array goes on filling for as long as the page lives. A test reads it after
  // something on the page has shown that the request was made, or polls it.
  const asked: Record<string, unknown>[] = []
  page.on('request', (request) => {
    if (request.url().endsWith(table)) asked.push(request.postDataJSON() as Record<string, unknown>)
  })
  return asked
}

test('a hundred thousand server rows scroll with few elements on the page and one wait', async ({ page }) => {
  await open(page, 'readonly')
  await page.getByLabel('Number of rows').selectOption('all')
  await expect(page.getByText('1 to 100,000 of 100,000', { exact: true })).toBeVisible()
  // Listening starts after the first load, so the list holds the scroll's requests alone. For two
  // blocks, `asked,asked,answered,answered` fits the pattern below and
  // `asked,answered,asked,answered` doesn't.
  const order: string[] = []
  page.on('request', (request) => request.url().endsWith('EmployeeWebEvents') && order.push('asked'))
  page.on('response', (response) => response.url().endsWith('EmployeeWebEvents') && order.push('answered'))
  const held = heldCall(page, '**/EmployeeWebEvents')

  await page.locator('.ag-grid-viewport').evaluate((viewport) => (viewport.scrollTop = viewport.scrollHeight / 2))
  const block = await held
  await expect(page.locator('.grid-row-waiting').first()).toBeVisible()
  await block.continue()
  await expect(page.locator('.grid-row-waiting')).toHaveCount(0)
  // Whatever is in view is asked for together, not one block after the other.
  expect(order.join()).toMatch(/^(asked,){1,4}answered(,answered){0,3}$/)
  expect(await page.locator('.ag-cell').count()).toBeLessThan(400)
})

test('typing quickly asks once, and an older reply never replaces a newer one', async ({ page }) => {
  await open(page, 'editable')
  const asked = askedOf(page, 'ExternalLinks')
  // By the page's own time: from outside, a slow machine types too slowly.
  await page.getByPlaceholder('Search').evaluate(async (field: HTMLInputElement) => {
    // Setting `value` from a script fires no event, so each letter sends its own. Seven letters,
    // 150 ms apart, may lead to a single request with the whole word; `c` or `ca` in the list
    // would fail the comparison.
    for (const letter of 'canteen') {
      field.value += letter
      field.dispatchEvent(new InputEvent('input', { bubbles: true }))
      await new Promise((done) => setTimeout(done, 150))
    }
  })
  await expect(page.locator('.ag-row')).toHaveCount(1)
  expect(asked.map(({ search }) => (search as { text: string }).text)).toEqual(['canteen'])

  // The search for nothing is held while the one for 'planner' is answered. Its late reply would
  // bring back all three rows.
  const held = heldCall(page, '**/ExternalLinks')
  await page.getByPlaceholder('Search').fill('')
  const older = await held
  await page.getByPlaceholder('Search').fill('planner')
  await expect(page.getByText('Shift Planner')).toBeVisible()
  await older.continue()
  // Without this wait the count could be checked before the old reply arrives, and would pass for
  // the wrong reason.
  await lateReply(page, older.request())
  await expect(page.locator('.ag-row')).toHaveCount(1)
})

test('ten thousand rows on the page sort, filter and search at once', async ({ page }) => {
  await open(page, 'readonlyfrontend')
  await page.getByText('Points').click()
  await page.getByText('Points').click()
  await expect.poll(async () => (await gridIn(page).texts('Points'))[0]).toBe('9,999')
  // The two words are found in different columns, the name and the address. The `@` closes the
  // number, so that `person9910@` doesn't match.
  await page.getByPlaceholder('Search').fill('winter person991@')
  await expect.poll(() => gridIn(page).texts('Name')).toEqual(['Ada Winter 991'])
})

test('a refused row stays in editing until it is saved or given up', async ({ page }) => {
  await open(page, 'editable')
  const url = cell(page, 1, 'URL')
  await url.dblclick()
  await url.locator('input').fill('nonsense')
  await page.keyboard.press('Enter')
  await page.getByText('The URL must begin with').waitFor()
  await expect(row(page, 1)).toHaveClass(/grid-row-unsaved/)
  await page.getByRole('button', { name: 'OK' }).click()
  await expect(url.locator('input')).toHaveValue('nonsense')

  await page.keyboard.press('Escape')
  await expect(url).toHaveText('https://www.brightwater.test/canteen')
  await expect(row(page, 1)).not.toHaveClass(/grid-row-unsaved/)
  await url.dblclick()
  await url.locator('input').fill('https://www.brightwater.test/lunch')
  await page.keyboard.press('Enter')
  // A reload could cut off a save that is still under way, so the test waits for it first. After
  // the reload the text can only come from the server.
  await gridIn(page).saved()
  await page.reload()
  await expect(url).toHaveText('https://www.brightwater.test/lunch')
})

test('the message of a refused row waits until nobody types in the others, and takes none of their keys', async ({ page }) => {
  await open(page, 'editable')
  // The empty function is only there until the promise is made, which happens at once and puts
  // `resolve` in its place. Every call to the table waits for it; once it is called, later ones
  // pass without delay.
  let send = () => {}
  const isTyping = new Promise<void>((resolve) => (send = resolve))
  await page.route(/ExternalLinks$/, (route) => isTyping.then(() => route.continue()))
  const refusal = page.waitForResponse((response) => !!response.request().postData()?.includes('"action":"edit"'))
  await cell(page, 1, 'URL').click()
  await page.keyboard.type('nonsense')
  await page.keyboard.press('Enter')
  await cell(page, 2, 'Text').click()
  await page.keyboard.type('Plan')
  send()
  await (await refusal).finished()
  // Fifteen characters at 100 ms each keep the typing going for 1.5 seconds past the refusal. A
  // message opening in that time would take the focus, and the text in row 2 would come out short.
  await page.keyboard.type(' for all shifts', { delay: 100 })
  // Whoever has reached for the mouse goes on with the keys.
  await letPass(page, 1100)
  await cell(page, 0, 'Text').click()
  await page.keyboard.type('Help')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('alertdialog')).toContainText('The URL must begin with')
  await page.keyboard.press('Enter')
  await expect(cell(page, 2, 'Text')).toHaveText('Plan for all shifts')
  await expect(cell(page, 0, 'Text')).toHaveText('Help')
  await expect(cell(page, 1, 'URL')).toHaveText('nonsense')
  await expect(row(page, 1)).toHaveClass(/grid-row-unsaved/)
})

test('a row that is refused again before anybody has read why tells the latest reason alone', async ({ page, fault }) => {
  await open(page, 'editable')
  const held = heldCall(page, '**/ExternalLinks')
  await cell(page, 1, 'URL').click()
  await page.keyboard.type('nonsense')
  await page.keyboard.press('Enter')
  await cell(page, 2, 'Text').click()
  await page.keyboard.type('Plan')
  const refused = await held
  await refused.continue()
  await lateReply(page, refused.request())
  await cell(page, 1, 'URL').click()
  await page.keyboard.type('https://www.brightwater.test/lunch')
  // Row 2 is saved when row 1 is clicked. That save has to be over before the fault is set, or it
  // would meet the refusal meant for row 1.
  await expect(row(page, 2)).not.toHaveClass(/grid-row-unsaved/)
  await fault({ service: 'CRUD\\ExternalLinks', kind: 'refuse', message: 'Not today.' })
  await page.keyboard.press('Enter')
  await expect(page.getByRole('alertdialog')).toContainText('Not today.')
})

test('Tab goes from field to field of the edited rows, past the cells that only show, and out after the last', async ({ page }) => {
  await open(page, 'editable')
  const field = (index: number, column: string) => cell(page, index, column).locator('input')
  await cell(page, 2, 'URL').dblclick()
  await expect(field(2, 'URL')).toBeFocused()
  // Backwards from the first field of row 2 lies the last one of row 1, so the editing moves to
  // that row and returns with Tab.
  await page.keyboard.press('Shift+Tab')
  await expect(field(1, 'FeatureSetID')).toBeFocused()
  await page.keyboard.press('Tab')
  await expect(field(2, 'URL')).toBeFocused()
  // Six steps from the first field to the last: seven fields in the row can be edited, and cells
  // that only show get no stop.
  for (let stop = 0; stop < 6; stop++) await page.keyboard.press('Tab')
  await expect(field(2, 'FeatureSetID')).toBeFocused()
  await page.keyboard.type('2')
  await page.keyboard.press('Tab')
  await expect(page.locator('.ag-cell-inline-editing')).toHaveCount(0)
  await expect(cell(page, 2, 'FeatureSetID')).toHaveText('2')
  await expect(row(page, 2)).not.toHaveClass(/grid-row-unsaved/)
})

test('one click on a cell, and what is typed, pasted or deleted there is stored', async ({ page }) => {
  await open(page, 'editable')
  const enter = async (column: string, keys: string, text: string) => {
    await cell(page, 1, column).click()
    // Up to three characters are typed as text, such as 'Bar' or '-.5'; anything longer is the
    // name of a key, such as 'Delete'. A longer text passed here would be pressed as a key and
    // fail.
    if (keys.length > 3) await page.keyboard.press(keys)
    else await page.keyboard.type(keys)
    await page.keyboard.press('Enter')
    await expect(cell(page, 1, column)).toHaveText(text)
    await gridIn(page).saved()
  }
  await enter('Text', 'Bar', 'Bar')
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await page.keyboard.press('ControlOrMeta+c')
  await cell(page, 2, 'Text').click()
  await page.keyboard.press('ControlOrMeta+v')
  await page.keyboard.press('Enter')
  // Spreadsheets put tabs between cells and line breaks after rows. Of these four values only the
  // first may land in the cell, where it is shown with its thousands comma.
  await page.evaluate(() => navigator.clipboard.writeText('1,250\t3\r\n4\t5\r\n'))
  await enter('SortOrder', 'ControlOrMeta+v', '1,250')
  await enter('SortOrder', '-.5', '-0.5')
  await enter('InMobileapp', 'No', 'No')
  // A pasted word is matched to the list's entry in spite of its small letter and the line break;
  // 'Perhaps' has no entry and is answered by a message.
  await page.evaluate(() => navigator.clipboard.writeText('yes\r\n'))
  await enter('InMobileapp', 'ControlOrMeta+v', 'Yes')
  await page.evaluate(() => navigator.clipboard.writeText('Perhaps'))
  await cell(page, 1, 'InMobileapp').click()
  await page.keyboard.press('ControlOrMeta+v')
  await expect(page.getByRole('alertdialog')).toContainText('There is no “Perhaps” under')
  await page.keyboard.press('Enter')
  await gridIn(page).saved()
  await enter('EmployerID', '2', '2')
  await enter('EmployerID', 'Backspace', '')
  await enter('FeatureSetID', '7', '7')
  await enter('FeatureSetID', 'Delete', '')

  await cell(page, 1, 'FeatureSetID').click()
  await page.keyboard.type('20')
  // A number field of the browser can step by wheel and arrow keys, which would turn 20 into 19
  // unnoticed. The value after the reload must still be 20.
  await cell(page, 1, 'FeatureSetID').hover()
  await page.mouse.wheel(0, 100)
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await gridIn(page).saved()
  await page.reload()
  await expect(row(page, 1)).toContainText('Bar')
  await expect(cell(page, 2, 'Text')).toHaveText('Bar')
  await expect(cell(page, 1, 'SortOrder')).toHaveText('-0.5')
  await expect(cell(page, 1, 'FeatureSetID')).toHaveText('20')
})

test('who sorts right after an edit finds it in the sorted rows', async ({ page }) => {
  await open(page, 'editable')
  const held = heldCall(page, '**/ExternalLinks')
  await cell(page, 1, 'Text').click()
  await page.keyboard.type('Zebra')
  // The click both ends the editing and asks for sorted rows. Rows read before the save would
  // still be sorted with Canteen Menu among them.
  await page.locator('.ag-header-cell[col-id="Text"]').click()
  const save = await held
  // Rows that didn't wait for the save would be there by then.
  await letPass(page, 1000)
  await save.continue()
  await expect.poll(() => gridIn(page).texts('Text')).toEqual(['Employee Assistance', 'Shift Planner', 'Zebra'])
})

test('who looks something up in another window goes on with the row', async ({ page }) => {
  await open(page, 'editable')
  const text = cell(page, 1, 'Text').locator('input')
  await cell(page, 1, 'Text').click()
  await page.keyboard.type('Half')
  await text.evaluate((field) => {
    // Stands in for a change of window: the field loses the focus while the document reports that
    // it has none either. `hasFocus` is replaced first, since the blur is handled at once.
    document.hasFocus = () => false
    field.blur()
  })
  // The grid would end the editing a moment later.
  await letPass(page, 300)
  await text.focus()
  // End puts the caret behind 'Half', so the rest is added and doesn't replace text that the focus
  // may have selected.
  await page.keyboard.press('End')
  await page.keyboard.type(' way')
  await expect(text).toHaveValue('Half way')
})

test('a heading keeps the focus while the rows that it sorts are on their way', async ({ page }) => {
  await open(page, 'editable')
  await cell(page, 1, 'URL').click()
  // A single click doesn't open the fields, so Shift+Tab leaves the rows for the heading instead
  // of going to the field before.
  await page.keyboard.press('Shift+Tab')
  const heading = page.locator('.ag-header-cell[col-id="URL"]')
  await expect(heading).toBeFocused()
  const held = heldCall(page, '**/ExternalLinks')
  await page.keyboard.press('Enter')
  await expect(page.getByText('Loading...')).toBeVisible()
  await (await held).continue()
  await expect(cell(page, 1, 'URL')).toBeVisible()
  await expect(heading).toBeFocused()
})

test('a new row is written by keyboard, an empty one disappears, and a selected one is deleted after a question', async ({ page }) => {
  await open(page, 'editable')
  const create = page.getByRole('button', { name: 'Create a New Row' })
  await create.click()
  await expect(cell(page, 3, 'URL').locator('input')).toBeFocused()
  await page.keyboard.press('Escape')
  await expect(page.locator('.ag-row')).toHaveCount(3)

  // What was typed in a filter is no entry either.
  await page.locator('.ag-header-cell[col-id="URL"] .ag-header-cell-filter-button').click()
  // The response is awaited from before the first key, or a quick answer could be missed. 'http'
  // is in the addresses of the three links, so they stay and the new row still gets index 3.
  await Promise.all([page.waitForResponse(/CRUD/), page.keyboard.type('http')])
  await create.click()
  await expect(cell(page, 3, 'URL').locator('input')).toBeFocused()
  await page.getByPlaceholder('Search').click()
  await expect(page.locator('.ag-row')).toHaveCount(3)

  await create.click()
  await expect(cell(page, 3, 'URL').locator('input')).toBeFocused()
  await page.keyboard.type('https://new.test/')
  await page.keyboard.press('Tab')
  await page.keyboard.type('New')
  await page.keyboard.press('Enter')
  await expect(cell(page, 3, 'ExternalLinkID')).toHaveText('4')

  await page.getByRole('button', { name: 'Delete Selected Row' }).click()
  await page.getByRole('button', { name: 'Yes' }).click()
  await expect(page.locator('.ag-row')).toHaveCount(3)
})

test('files hold every row of the filter and sort, with texts as texts', async ({ page }) => {
  await open(page, 'readonly')
  await page.getByPlaceholder('Search').fill('challenge')
  await expect(page.getByText('1 to 25 of 16,667', { exact: true })).toBeVisible()
  // The page shows 25 rows, the file has to hold all 16,667 that match, and its heading makes
  // 16,668.
  const rows = (await readWorkbook((await gridIn(page).download('Excel')).path))[0]!.data
  expect(rows).toHaveLength(16_668)
  expect(rows.slice(1).every(([id, , type]) => typeof id === 'number' && type === 'join-challenge')).toBe(true)

  await open(page, 'readonlyfrontend')
  const csv = await readFile((await gridIn(page).download('CSV')).path, 'utf8')
  // 10,000 rows, a heading, and the empty piece that `split` leaves after the last line break.
  expect(csv.split('\r\n')).toHaveLength(10_002)
  // The apostrophe in front keeps a spreadsheet from taking `=1+1` as a formula.
  expect(csv).toContain(`Ada Winter 1,person1@example.com,0,1/10/2026,'=1+1\r\n`)

  // Excel refuses a file with a longer text.
  await open(page, 'editable')
  await gridIn(page).edit(0, { Text: 'x'.repeat(40_000) })
  await gridIn(page).saved()
  const links = (await readWorkbook((await gridIn(page).download('Excel')).path))[0]!.data
  // The 40,000 letters are cut to 32,767, the most that a cell of Excel holds. The highest length
  // over the whole sheet is compared, so this one cell decides it.
  expect(Math.max(...links.flat().map((value) => String(value).length))).toBe(32_767)
})

test('groups open and ticks are set by keyboard, and the ticks outlast a reload of the rows', async ({ page }) => {
  await open(page, 'cyberfilterbuilder')
  await expect(page.getByRole('checkbox', { name: 'Offices' })).toBeChecked()
  await page.getByRole('button', { name: 'Production' }).focus()
  await page.keyboard.press('Enter')
  await expect(page.getByRole('button', { name: 'Production', expanded: true })).toBeFocused()
  await page.keyboard.press('Tab')
  await page.keyboard.press('Tab')
  await page.keyboard.press('Space')
  await expect(page.locator('input:focus')).toBeChecked()
  // Which box the two Tabs reach isn't fixed here, so its name is read from the page to find it
  // again. Offices was ticked from the start, which makes two ticks at the end.
  const name = (await page.locator('input:focus').getAttribute('aria-label'))!

  await page.locator('.ag-header-cell').click()
  await page.locator('.ag-header-cell').click()
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(2)
  await expect(page.getByRole('checkbox', { name })).toBeChecked()
})

test('teams that are loaded again keep the focus and open at the first press', async ({ page }) => {
  await open(page, 'leaderboard')
  const team = page.getByRole('button', { name: 'Night Shift' })
  await team.focus()
  // A real click would move the focus to this button, and the test is about the focus staying on
  // the team.
  await page.getByRole('button', { name: 'Load again' }).dispatchEvent('click')
  await expect(team).toBeFocused()
  await page.keyboard.press('Enter')
  await expect(page.getByText('Carla Mendes')).toBeVisible()
})

test('slots of the template draw cells and details, with its styles, and follow their row', async ({ page }) => {
  await open(page, 'custom')
  await page.getByRole('button', { name: '41 votes' }).click()
  await expect(page.getByRole('button', { name: '42 votes' })).toBeVisible()
  await page.getByRole('button', { name: 'A map of walking routes' }).click()
  await expect(page.getByText('With distances')).toHaveCSS('padding-left', '24px')
})

/** Holds back the page's writes to the links until `release`; gives them in the order in which they were sent. */
async function holdWrites(page: Page) {
  const writes: { action: string; body: Record<string, unknown> }[] = []
  let release = () => {}
  const released = new Promise<void>((resolve) => (release = resolve))
  await page.route('**/ExternalLinks', async (route) => {
    const sent = route.request().postDataJSON() as (typeof writes)[number]
    // Only writes carry a `body`; reads go on at once. `push` returns the new length, which is at
    // least 1, so the condition holds for each write and notes it before it waits. After `release`
    // later writes are noted but no longer held.
    if (sent.body && writes.push(sent)) await released
    await route.continue()
  })
  return { writes, release }
}

test('an edit during a slow "create" waits for its key, and "Refresh" for both', async ({ page }) => {
  await open(page, 'editable')
  const { writes, release } = await holdWrites(page)
  await page.getByRole('button', { name: 'Create a New Row' }).click()
  await page.getByRole('textbox', { name: 'URL' }).fill('https://new.test/')
  await page.getByRole('textbox', { name: 'Text' }).fill('First')
  await page.keyboard.press('Enter')
  // The 'create' is held now and the new row has no key yet. The edit that follows can't be sent
  // before that key is known.
  await expect.poll(() => writes.length).toBe(1)
  await gridIn(page).edit(3, { Text: 'Second' })
  await page.getByRole('button', { name: 'Refresh Page' }).click()
  await expect(page.locator('.data-grid-place')).toHaveAttribute('aria-busy', 'true')
  // The single row that is read before its edit is sent comes by a filter.
  const reloaded = page.waitForRequest((request) => /browse-all-links(?!.*forcedFilters)/.test(request.postData() ?? ''))
  release()
  await reloaded
  await expect(cell(page, 3, 'Text')).toHaveText('Second')
  await expect(page.locator('.ag-row')).toHaveCount(4)
  // The order and the keys show the waiting: the 'create' goes with null, the 'edit' afterwards
  // with the 4 that the server gave.
  expect(writes.map(({ action, body }) => [action, body.ExternalLinkID, body.Text])).toEqual([
    ['create', null, 'First'],
    ['edit', 4, 'Second'],
  ])
})

test('rows that load anew wait until the row being typed is done', async ({ page }) => {
  await open(page, 'editable')
  const { writes, release } = await holdWrites(page)
  await row(page, 1).click()
  await page.getByRole('button', { name: 'Delete Selected Row' }).click()
  await page.getByRole('button', { name: 'Yes' }).click()
  await page.getByRole('button', { name: 'Create a New Row' }).click()
  await expect(cell(page, 3, 'URL').locator('input')).toBeFocused()
  await page.keyboard.type('https://new')
  release()
  // Six characters at 150 ms leave 0.9 seconds for the delete to be answered and the rows to be
  // asked for again while the address is half typed.
  await page.keyboard.type('.test/', { delay: 150 })
  await page.keyboard.press('Tab')
  await page.keyboard.type('New')
  await page.keyboard.press('Enter')
  await expect(page.locator('.ag-row')).toHaveCount(3)
  expect(writes.map(({ action, body }) => [action, body.URL])).toEqual([
    ['delete', expect.any(String)],
    ['create', 'https://new.test/'],
  ])
})

// 'canteen' finds the refused record itself, so it stands alone at index 0. 'planner' finds only
// another link, and the refused one is put after it at index 1. In both cases the list has `index
// + 1` rows.
for (const [where, search, index] of [
  ['in its new place', 'canteen', 0],
  ["at the list's end", 'planner', 1],
] as const) {
  test(`a refused record waits ${where} after a search, until it is entered`, async ({ page }) => {
    await open(page, 'editable')
    const { writes, release } = await holdWrites(page)
    await gridIn(page).edit(1, { URL: 'nonsense' })
    await page.getByPlaceholder('Search').fill(search)
    await expect(page.locator('.data-grid-place')).toHaveAttribute('aria-busy', 'true')
    release()
    await page.getByRole('button', { name: 'OK' }).click()
    await expect(cell(page, index, 'URL')).toHaveText('nonsense')
    await expect(row(page, index)).toHaveClass(/grid-row-unsaved/)
    await expect(page.locator('.ag-row')).toHaveCount(index + 1)
    await gridIn(page).edit(index, { URL: 'https://canteen.test/' })
    await expect(page.locator('.ag-row:not(.grid-row-waiting, .grid-row-unsaved)')).toHaveCount(1)
    await expect.poll(() => writes.at(-1)).toMatchObject({ action: 'edit', body: { ExternalLinkID: 2, URL: 'https://canteen.test/' } })
  })
}

test('a search waits no longer for saves that hang, and their rows stand there as they were typed', async ({ page }) => {
  await open(page, 'editable')
  const { release } = await holdWrites(page)
  await gridIn(page).edit(1, { Text: 'Lunch' })
  await gridIn(page).create({ URL: 'https://new.test/', Text: 'New' })
  await page.getByPlaceholder('Search').pressSequentially('canteen')
  // Neither save has been answered, yet both rows are shown, though 'New' doesn't contain the word
  // that was searched. The longer timeout covers the time that the grid waits for them first.
  await expect.poll(() => gridIn(page).texts('Text'), { timeout: 10_000 }).toEqual(['Lunch', 'New'])
  await expect(page.locator('.grid-row-unsaved')).toHaveCount(2)
  release()
  // Once both are stored, the Lunch row still matches by its address, which ends in 'canteen', and
  // the new link drops out.
  await gridIn(page).saved()
  // The search is done again with what is stored by then.
  await expect.poll(() => gridIn(page).texts('Text')).toEqual(['Lunch'])
  await gridIn(page).search('')
  await expect.poll(() => gridIn(page).texts('Text')).toEqual(['Employee Assistance', 'Lunch', 'Shift Planner', 'New'])
})

test('a save without an answer keeps what was typed, and a hidden row is not deleted', async ({ page, fault, uncaught }) => {
  await open(page, 'editable')
  await fault({ service: 'CRUD\\ExternalLinks', kind: 'status' })
  await gridIn(page).edit(1, { Text: 'Lunch' })
  await page.getByRole('button', { name: 'OK' }).click()
  await expect(page.getByRole('textbox', { name: 'Text' })).toHaveValue('Lunch')
  await page.keyboard.press('Escape')

  // Row 1 is selected from the edit. The search hides it, and the deletion may not reach a row
  // that nobody sees.
  await page.getByPlaceholder('Search').fill('planner')
  await expect(page.locator('.ag-row')).toHaveCount(1)
  await page.getByRole('button', { name: 'Delete Selected Row' }).click()
  await expect(page.getByText('Please make a selection first.')).toBeVisible()
  await page.getByRole('button', { name: 'OK' }).click()

  // After an answer that can't be read, the stored row comes back.
  await gridIn(page).search('')
  await expect(page.locator('.ag-row')).toHaveCount(3)
  await fault({ service: 'CRUD\\ExternalLinks', kind: 'null' })
  await gridIn(page).edit(1, { Text: 'Lunch' })
  // `splice(0)` takes the errors out as it reads them, so each round sees only new ones; one
  // uncaught error is expected of the unreadable answer.
  await expect.poll(() => uncaught.splice(0)).toHaveLength(1)
  await gridIn(page).refresh()
  await expect(cell(page, 1, 'Text')).toHaveText('Canteen Menu')
})

test('a new row that was stored without a reply stands there once, whether it is entered again or given up', async ({ page, fault }) => {
  await open(page, 'editable')
  const ok = page.getByRole('button', { name: 'OK' })
  await fault({ service: 'CRUD\\ExternalLinks', kind: 'lost', times: 2 })
  await gridIn(page).create({ URL: 'https://new.test/', Text: 'New' })
  await ok.click()
  // Ends the editing, and so sends the row again.
  await gridIn(page).refresh()
  await ok.click()
  // Three links, the stored copy that the refresh brought, and the row whose save is still in
  // doubt. After the next save the two have become one.
  await expect(page.locator('.ag-row')).toHaveCount(5)
  await gridIn(page).edit(4, { Text: 'Newer' })
  await expect.poll(() => gridIn(page).texts('Text')).toEqual(['Employee Assistance', 'Canteen Menu', 'Shift Planner', 'Newer'])

  await fault({ service: 'CRUD\\ExternalLinks', kind: 'lost' })
  await gridIn(page).create({ URL: 'https://last.test/', Text: 'Last' })
  await ok.click()
  await expect(cell(page, 4, 'Text').locator('input')).toBeFocused()
  // Giving up drops only the entry on the page; the server has stored the link, so it must still
  // appear in the list.
  await page.keyboard.press('Escape')
  await gridIn(page).saved()
  await expect.poll(() => gridIn(page).texts('Text')).toContain('Last')
})

test('"Create New" works behind a full page', async ({ page }) => {
  await open(page, 'paged')
  await page.getByRole('button', { name: 'Create a New Row' }).click()
  await expect(cell(page, 3, 'URL').locator('input')).toBeFocused()
  await expect(page.getByRole('combobox', { name: 'InWebapp' })).toBeVisible()
})

test('a row on a page that has been left is not deleted', async ({ page }) => {
  await open(page, 'paged')
  await page.getByRole('button', { name: 'Create a New Row' }).click()
  await cell(page, 3, 'URL').locator('input').fill('https://example.com')
  await cell(page, 3, 'Text').locator('input').fill('Fourth')
  const saved = page.waitForResponse(/ExternalLinks/)
  await page.keyboard.press('Enter')
  await saved
  await expect(page.locator('.ag-row-selected').first()).toContainText('Fourth')
  await page.getByRole('button', { name: 'Previous Page' }).click()
  await page.getByRole('button', { name: 'Delete Selected Row' }).click()
  await expect(page.getByText('Please make a selection first.')).toBeVisible()
})

test('a row opens by Enter, and the filter of a day asks for all that start with it', async ({ page }) => {
  await open(page, 'readonly')
  await cell(page, 0, 'EventType').focus()
  await page.keyboard.press('Enter')
  await expect(page.getByText(/^Event \d+$/)).toBeVisible()
  await page.getByRole('button', { name: 'OK' }).click()

  // The cell shows more than the day; its first ten characters are the day in the form that a date
  // field accepts. That is why the filter asked for below compares by the start of the value.
  const day = (await cell(page, 0, 'DateAdded').innerText()).slice(0, 10)
  const asked = askedOf(page, 'EmployeeWebEvents')
  await page.locator('.ag-header-cell[col-id="DateAdded"] .ag-header-cell-filter-button').click()
  await page.locator('.ag-filter input[type="date"]').first().fill(day)
  await expect.poll(() => asked.at(-1)?.filter).toEqual({ DateAdded: { values: [{ type: 'startsWith', dateFrom: day }] } })
  await expect(cell(page, 0, 'DateAdded')).toContainText(day)
})

test('no heading is cut: a wide grid scrolls sideways until it is fitted to the screen', async ({ page }) => {
  await open(page, 'editable')
  const grid = gridIn(page)
  const overflow = () => page.locator('.ag-grid-viewport').evaluate((view) => view.scrollWidth - view.clientWidth)
  await page.getByText('ExternalLinkID').click()
  await expect.poll(overflow).toBeGreaterThan(100)
  await expect.poll(grid.cutHeadings).toEqual([])
  // Headings out of view aren't on the page, so the check for cut ones is made again after
  // scrolling to this column.
  await grid.reveal('DateModified')
  await expect.poll(grid.cutHeadings).toEqual([])

  await grid.view('Fit to Screen Width')
  await expect.poll(overflow).toBeLessThan(2)
})

test('"Create New" waits for rows that are slow, and an editable grid is searched from the first letter', async ({ page }) => {
  await open(page, 'editable')
  const grid = gridIn(page, 'Links to edit')
  const held = heldCall(page, '**/ExternalLinks')
  await grid.refresh()
  // Awaited before the press, so that the reload is surely under way when the new row is asked
  // for.
  const rows = await held
  await page.getByRole('button', { name: 'Create a New Row' }).click()
  await letPass(page, 3000)
  await rows.continue()
  await expect(grid.cell(3, 'URL').locator('input')).toBeFocused()
  await grid.edit(3, { URL: 'https://new.test/', Text: 'Quiz', FeatureSetID: '', InWebapp: 'Yes' })
  await grid.saved()
  await expect(grid.cell(3, 'InWebapp')).toHaveText('Yes')

  await grid.search('q')
  await expect.poll(() => grid.texts('Text')).toEqual(['Quiz'])
  await grid.delete('Quiz')
  await expect(page.getByText('Nothing matches.').first()).toBeVisible()
})

test('"Create New" opens its row right after "Refresh Page" too, and ahead of the message of a row that is refused meanwhile', async ({
  page,
  fault,
}) => {
  await open(page, 'editable')
  const firstField = cell(page, 3, 'URL').locator('input')
  // Quicker than a test presses from outside.
  await page.evaluate(() => {
    for (const selector of ['[aria-label="Refresh Page"]', '.grid-tools button:first-child'])
      document.querySelector<HTMLElement>(selector)!.click()
  })
  await expect(firstField).toBeFocused()
  await page.keyboard.press('Escape')

  await cell(page, 1, 'Text').click()
  await page.keyboard.type('Lunch')
  await letPass(page, 1000)
  // Set while Lunch is still being typed. Pressing 'Create' ends that edit, so its save meets the
  // refusal; the new row has to be typed to its end all the same, as Quiz shows.
  await fault({ service: 'CRUD\\ExternalLinks', kind: 'refuse', message: 'No.' })
  await gridIn(page).create({ URL: 'https://new.test/', Text: 'Quiz' })
  await expect(page.getByRole('alertdialog')).toContainText('No.')
  await expect(cell(page, 3, 'Text')).toHaveText('Quiz')
})

test('a quick choice from a menu leaves the focus with the row that is begun next', async ({ page }) => {
  await open(page, 'editable')
  // Quicker than a test presses from outside.
  await page.evaluate(async () => {
    for (const selector of ['[aria-label="Change View"]', '[role=menuitem]', '.grid-tools button:first-child']) {
      let control: HTMLElement | null
      // Looks once per frame until the control is there. `click()` from a script doesn't move the
      // focus as a real press does, hence `focus()` before it.
      while (!(control = document.querySelector(selector))) await new Promise(requestAnimationFrame)
      control.focus()
      control.click()
    }
  })
  await expect(page.locator('.ag-cell-inline-editing :focus')).toBeVisible()
  await expect(page.getByRole('menu')).toHaveCount(0)
  await page.keyboard.type('https://new.test/')
  await expect(page.locator('.ag-cell-inline-editing :focus')).toHaveValue('https://new.test/')
})

for (const [sample, throughRows] of [
  ['readonly', '.ag-cell'],
  ['editable', '.ag-cell'],
  ['cyberfilterbuilder', '.ag-row input'],
  ['fileexplorer', '.ag-row button'],
] as const) {
  test(`Tab leads through the grid "${sample}" and out of it, both ways`, async ({ page }) => {
    await open(page, sample)
    // Two buttons of the test's own give a fixed place to start from and one to arrive at,
    // whatever else the page holds.
    await page.locator('.data-grid').evaluate((grid) => {
      grid.insertAdjacentHTML('beforebegin', '<button id="before">Before</button>')
      grid.insertAdjacentHTML('afterend', '<button id="after">After</button>')
    })
    const hasFocus = (selector: string) => page.evaluate((selector) => document.activeElement!.matches(selector), selector)
    await page.locator('#before').focus()
    for (const [key, goal] of [
      ['Tab', throughRows],
      ['Tab', '#after'],
      ['Shift+Tab', '#before'],
    ] as const) {
      // Stops as soon as the goal has the focus. A grid that holds the focus fast would use up the
      // 40 presses and fail at the check below, which names key and goal.
      for (let presses = 0; presses < 40 && !(await hasFocus(goal)); presses++) await page.keyboard.press(key)
      expect(await hasFocus(goal), `${key} reaches ${goal}`).toBe(true)
    }
  })
}
