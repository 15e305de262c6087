/*
 * Checks what a table's options do, without drawing a real grid: `drawn` hands them a stubbed
 * grid, and the row source and the UI service are stubs too. The source and the UI stubs are
 * shared, so their calls are cleared before each test. Searches and refreshes run on timers, which
 * the tests move by hand. Where a test takes `gridOptions.api` away and later calls `onGridReady`,
 * it plays a grid that is drawn after the screen has already asked for something.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { provideService } from '#framework/modules'
import type { UI } from '../../UIKit/UI'
import { KestrovaTable } from './KestrovaTable'
import type { ColumnDef, GridApi, RowSource, TableSettings } from './types'

interface Row {
  ID: number | null
  Name?: string
}

const columns: ColumnDef<Row>[] = [{ field: 'ID' }, { field: 'Name' }]
/**
 * Calls its callback at once, as if the user had closed the alert immediately, so what follows an
 * alert can be checked right away.
 */
const ui = { ShowAlert: vi.fn((_message: string, _title?: string, callback?: () => void) => callback?.()), Confirm: vi.fn() }
const source = { getRows: vi.fn(), updateRow: vi.fn(), delete: vi.fn(), search: null, grid: null } as RowSource<Row> &
  Record<'updateRow' | 'delete', ReturnType<typeof vi.fn>>

/**
 * Sets `api` without calling `onGridReady`, so what a newly drawn grid takes over happens only in
 * tests that call it themselves.
 */
function drawn(type: string, settings?: TableSettings<Row>) {
  const { gridOptions } = new KestrovaTable<Row>(type, columns, source, settings)
  const api = {
    reload: vi.fn(),
    loading: vi.fn(),
    addRow: vi.fn(() => Promise.resolve()),
    // With false here, a refused row would go untold and `editAgain` would not be called.
    staysRefused: () => Promise.resolve(true),
    editAgain: vi.fn(),
    fitColumns: vi.fn(),
    saved: vi.fn(),
    forget: vi.fn(),
    setColumns: vi.fn(),
    setRowSource: vi.fn(),
    quickFilter: vi.fn(),
    setPageSize: vi.fn(),
    rowCount: () => 40,
    pageSize: () => 25,
    selectedRows: vi.fn((): Row[] => []),
    exportRows: vi.fn(() => Promise.resolve(undefined)),
  }
  gridOptions.api = api as unknown as GridApi<Row>
  return { gridOptions, api }
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  provideService('UI', ui as unknown as UI)
})
afterEach(() => void vi.useRealTimers())

test("a screen's options replace those of the type whole, and an unknown type has none", () => {
  const { gridOptions } = new KestrovaTable('readonlyfrontend', columns, null, { defaultColDef: { sortable: false }, components: {} })
  expect(gridOptions).toMatchObject({ rowHeight: 38, defaultColDef: { sortable: false }, components: {} })
  // Had the options been merged deeply, a `filter` from the type's own defaults would still stand
  // beside `sortable`.
  expect(gridOptions.defaultColDef).not.toHaveProperty('filter')
  // Every plain object inherits a property called `constructor`, so a careless lookup of the type
  // would find that instead of nothing.
  const { gridOptions: plain } = new KestrovaTable('constructor', columns)
  expect([plain.paginationPageSize, plain.rows, plain.defaultColDef]).toEqual([25, undefined, undefined])
})

test('searches once for the last long enough text', () => {
  const { gridOptions, api } = drawn('readonly')
  // "abc" has just the three letters needed and starts the wait, "abcd" replaces it, and "ab" is
  // turned down before it could cancel anything.
  for (const text of ['abc', 'abcd', 'ab']) gridOptions.search(text)
  vi.advanceTimersByTime(799)
  expect(source.search).not.toHaveProperty('text')
  // The search is due at 800 ms and the refresh first looks for the grid 100 ms later, both well
  // within these 1799 ms.
  vi.advanceTimersByTime(1000)
  expect(source.search).toEqual({ columns: ['ID', 'Name'], text: 'abcd' })
  expect(api.reload).toHaveBeenCalledOnce()
  // An empty text passes the length check, because it is how a search is taken back.
  gridOptions.search('')
  vi.advanceTimersByTime(1000)
  expect(source.search!.text).toBe('')
})

test('new columns leave alone which fields are searched, if the screen has named them', () => {
  for (const searched of [undefined, ['Name' as const]]) {
    // The added column has no field, which shows as null in the list unless `searched` was given.
    drawn('readonly', { searched }).gridOptions.setColumns([...columns, { colId: 'Active' }])
    expect(source.search!.columns).toEqual(searched ?? ['ID', 'Name', null])
  }
})

test('a refresh waits about a second for the grid', () => {
  const { gridOptions, api } = drawn('readonly')
  gridOptions.api = undefined
  gridOptions.refresh()
  // Nine looks miss the grid by now; the tenth, at 1000 ms, finds it.
  vi.advanceTimersByTime(900)
  gridOptions.api = api as unknown as GridApi<Row>
  vi.advanceTimersByTime(100)
  expect(api.reload).toHaveBeenCalledOnce()
  gridOptions.api = undefined
  gridOptions.refresh()
  // The eleventh miss ends the looking, so no timer may be left.
  vi.advanceTimersByTime(1100)
  expect(vi.getTimerCount()).toBe(0)
})

test('deletes what is selected after a question; an unsaved row only goes from the grid', async () => {
  const { gridOptions, api } = drawn('editable')
  await gridOptions.delete()
  expect(ui.ShowAlert).toHaveBeenCalledWith('Please make a selection first.')

  // The row without a key was never stored, so only ID 3 may reach the server.
  api.selectedRows.mockReturnValue([{ ID: 3 }, { ID: null }])
  ui.Confirm.mockResolvedValueOnce(false).mockResolvedValueOnce(true)
  source.delete.mockResolvedValue({ success: false, message: 'In use.' })
  await gridOptions.delete()
  expect(source.delete).not.toHaveBeenCalled()
  await gridOptions.delete()
  // Each of the two rows asks for a refresh, even after a refusal, but the later request cancels
  // the earlier one, so there is a single reload.
  await vi.advanceTimersByTimeAsync(200)
  expect(source.delete.mock.calls).toEqual([[{ ID: 3 }]])
  expect(ui.ShowAlert).toHaveBeenLastCalledWith('In use.')
  expect(api.reload).toHaveBeenCalledOnce()
})

test('a new row is added once and edited from its second column, also when the grid is drawn only later', () => {
  const { gridOptions, api } = drawn('editable', { newRow: () => ({ Name: 'New' }) })
  gridOptions.api = undefined
  gridOptions.create()
  gridOptions.api = api as unknown as GridApi<Row>
  gridOptions.onGridReady({ api: gridOptions.api })
  // The row from `onGridReady` is still being added, since its promise has not settled, so this
  // press is ignored.
  gridOptions.create()
  expect(api.addRow.mock.calls).toEqual([[{ ID: null, Name: 'New' }, 'Name']])

  new KestrovaTable('readonlyfrontend', columns).gridOptions.create()
  expect(ui.ShowAlert).toHaveBeenCalledWith('Cannot add rows to client-side grid. Please contact support.')
})

test('a download waits for a grid that is drawn only later', () => {
  const { gridOptions, api } = drawn('readonly')
  gridOptions.api = undefined
  void gridOptions.exportAsExcel({ fileName: 'Links' })
  gridOptions.api = api as unknown as GridApi<Row>
  gridOptions.onGridReady({ api: gridOptions.api })
  expect(api.exportRows).toHaveBeenCalledOnce()
})

test('a saved row shows as the server has it; a refused one goes on being edited', async () => {
  const { gridOptions, api } = drawn('editable')
  const node = { id: '1', rowIndex: 0, data: undefined, setData: vi.fn() }
  source.updateRow
    .mockResolvedValueOnce({ success: true, payload: { data: { ID: 9 } } })
    .mockResolvedValueOnce({ success: false, message: 'No.' })
  await gridOptions.onRowEditingStopped({ data: { ID: null }, before: undefined, node })
  expect(node.setData).toHaveBeenCalledWith({ ID: 9 })
  // The refusal is told in a promise callback that runs before this await goes on, so the alert
  // has been called by the next line.
  expect(await gridOptions.onRowEditingStopped({ data: { ID: 9 }, before: undefined, node })).toBe(false)
  expect(ui.ShowAlert.mock.calls[0]![0]).toBe('No.')
  expect(api.editAgain).toHaveBeenCalledWith(node)
})

test('"fit" returns to the page size before the first choice', () => {
  const { gridOptions, api } = drawn('readonlyfrontend')
  // The first choice notes the grid's own page size, 25, and "fit" goes back to that; "10" arrives
  // as text and is parsed.
  for (const choice of ['10', 'all', 'fit']) gridOptions.setNumRowsToDisplay(choice)
  expect(api.setPageSize.mock.calls).toEqual([[10], ['all'], [25]])
})

test('a grid that is drawn anew keeps its search and its rows a page', () => {
  const { gridOptions, api } = drawn('readonlyfrontend')
  gridOptions.quickFilter('ada')
  gridOptions.setNumRowsToDisplay('all')
  // Leaves only the calls that `onGridReady` makes itself.
  vi.clearAllMocks()
  gridOptions.onGridReady({ api: api as unknown as GridApi<Row> })
  expect([api.quickFilter, api.setPageSize].map((call) => call.mock.calls)).toEqual([[['ada']], [['all']]])
})
