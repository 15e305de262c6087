import type { GridApi as Library } from 'ag-grid-community'
import { expect, test, vi } from 'vitest'
import type { RowsCall } from '../DataSource'
import type { RowSource } from '../types'
import { SaveQueue } from './SaveQueue'
import { ServerRows } from './ServerRows'

interface Row {
  Name: string
}
type Call = RowsCall<Row>

/** A grid whose first answer had these rows, while it asks for them again. Someone may edit a row before their turn has come. */
async function renewed(shown: Row[], isEditedFirst = false) {
  const calls: Call[] = []
  const source = { getRows: (call: Call) => calls.push(call) } as unknown as RowSource<Row>
  const library = {
    // The row found here is what makes the second request quiet; for an empty list the total of 0
    // does that instead.
    getDisplayedRowAtIndex: (index: number) => ({ data: shown[index] }),
    refreshInfiniteCache() {},
  } as unknown as Library<Row>
  const tellsMissing = vi.fn()
  const reload = vi.fn(async () => {})
  const edited = { asTyped: (row: Row) => row, isUnsavedNew: () => false, saves: new SaveQueue() }
  const cursor = { startAnew() {}, exchange: (_: number, __: Row[], take: () => void) => take() }
  const rows = new ServerRows(library, source, { loading() {}, reload }, undefined, tellsMissing, edited, cursor)
  const grid = { successCallback: vi.fn(), failCallback: vi.fn() }
  async function ask() {
    // The request reaches the source only after a promise has settled, so the count from before
    // tells when the new call has come in.
    const { length } = calls
    rows.getRows({ startRow: 0, endRow: 100, sortModel: [], filterModel: {}, ...grid } as never)
    await vi.waitUntil(() => calls.length > length)
  }
  await ask()
  calls[0]!.successCallback(shown, shown.length)
  // The first answer has called some of these already, and the expectations are about the second
  // one alone.
  for (const told of [tellsMissing, ...Object.values(grid)]) told.mockClear()
  rows.renew()
  // This must follow the renewal, which sets the edited flag back to false.
  if (isEditedFirst) rows.edited()
  await ask()
  return { rows, grid, call: calls[1]!, tellsMissing, reload }
}

test('rows that show are asked for again without a word, and stay if they are refused or, for now, if one was edited meanwhile', async () => {
  const old = { Name: 'Old' }
  const answered = await renewed([old])
  expect(answered.call.quiet).toBe(true)
  answered.call.successCallback([{ Name: 'New' }], 1)
  expect(answered.grid.successCallback).toHaveBeenCalledWith([{ Name: 'New' }], 1)

  const edited = await renewed([old])
  // Here the edit comes after the second request has gone out, below before it; the flag is read
  // when the answer arrives, so both are turned down.
  edited.rows.edited()
  const editedFirst = await renewed([old], true)
  for (const { call } of [edited, editedFirst]) call.successCallback([{ Name: 'New' }], 1)
  const refused = await renewed([old])
  refused.call.failCallback()
  for (const { grid, tellsMissing } of [edited, editedFirst, refused]) {
    expect(grid.successCallback).not.toHaveBeenCalled()
    expect(tellsMissing).not.toHaveBeenCalledWith(true)
  }
  // The reload is put off by 1000 ms after the answer, hence the longer wait.
  for (const { reload } of [edited, editedFirst]) await vi.waitFor(() => expect(reload).toHaveBeenCalledWith(true), 5000)
  expect(refused.reload).not.toHaveBeenCalled()

  // With a total of 0 no rows could stay, so a refusal is passed on as an empty list.
  const empty = await renewed([])
  empty.call.failCallback()
  expect(empty.grid.successCallback).toHaveBeenCalledWith([], 0)
})
