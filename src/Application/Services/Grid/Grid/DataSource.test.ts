/*
 * Checks the data source against a mocked server call and UI: which params a grid request becomes,
 * how replies reach the grid, and how rows are written. Saving a row that has a key takes two
 * calls, a read and then a write, so tests queue their replies in that order. A call without a
 * queued reply gets a successful empty page.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { ExternalLinkRow } from '#contract/Crud'
import { on } from '#framework/events'
import { provideService } from '#framework/modules'
import type { UI } from '../../UIKit/UI'
import type { UnifyAPI } from '../../MobileUnifyAPI/UnifyAPI'
import { DataSource, type BlockRequest } from './DataSource'
import { KestrovaTable } from './KestrovaTable'

const ui = { ShowMask: vi.fn(), HideMask: vi.fn(), ShowAlert: vi.fn() }
const Request = vi.fn()
/**
 * The table is built for its effect on the source: it gives the source its columns and search. The
 * first column, ExternalLinkID, serves as the key.
 */
const sourceWith = (forcedParams?: Record<string, unknown>) => {
  const source = new DataSource('CRUD\\ExternalLinks', { Request } as unknown as UnifyAPI, forcedParams)
  new KestrovaTable<ExternalLinkRow>('readonly', [{ field: 'ExternalLinkID' }, { field: 'Text' }], source)
  return source
}
const answers = () => ({ successCallback: vi.fn(), failCallback: vi.fn() })
const firstPage: BlockRequest = { startRow: 0, endRow: 25 }

beforeEach(() => {
  // Tests read recorded calls by index, so those of earlier tests must be gone.
  vi.clearAllMocks()
  provideService('UI', ui as unknown as UI)
  Request.mockResolvedValue({ success: true, payload: { data: [], total: 0 } })
})

// Each case adds something to the first page and names the params that must come of it. With
// 'equals', a dateFrom at midnight means the whole day and becomes 'startsWith', while 08:00 stays
// an exact moment.
test.each<[string, Partial<BlockRequest>, object]>([
  ['a plain page', {}, {}],
  ['sorted columns in their order', { sortModel: [{ colId: 'Text', sort: 'desc' }] }, { sort: [{ property: 'Text', direction: 'desc' }] }],
  [
    'one condition without a joining word',
    { filterModel: { Text: { filterType: 'text', type: 'equals', filter: 'Ada' } } },
    { filter: { Text: { values: [{ type: 'equals', value: 'Ada' }] } } },
  ],
  [
    'several conditions, an empty one left out; 0 is a value',
    {
      filterModel: {
        SortOrder: {
          operator: 'OR',
          conditions: [
            { type: 'equals', filter: '' },
            { type: 'inRange', filter: 0, filterTo: 5 },
          ],
        },
      },
    },
    { filter: { SortOrder: { values: [{ type: 'inRange', value: 0, valueTo: 5 }], operator: 'OR' } } },
  ],
  [
    'a whole day',
    { filterModel: { DateAdded: { type: 'equals', dateFrom: '2026-03-01 00:00:00', dateTo: 'null null' } } },
    { filter: { DateAdded: { values: [{ type: 'startsWith', dateFrom: '2026-03-01' }] } } },
  ],
  [
    'a moment',
    { filterModel: { DateAdded: { type: 'equals', dateFrom: '2026-03-01 08:00:00' } } },
    { filter: { DateAdded: { values: [{ type: 'equals', dateFrom: '2026-03-01 08:00:00' }] } } },
  ],
  [
    'chosen values',
    { filterModel: { Text: { filterType: 'set', values: ['a', 'b'] } } },
    { filter: { Text: { values: [{ value: ['a', 'b'], type: 'set' }] } } },
  ],
])('asks the server for %s', async (_, request, expected) => {
  const source = sourceWith({ action: 'browse-links' })
  await source.getRows({ request: { ...firstPage, ...request }, ...answers() })
  // An extra key would fail here, so the plain page also proves that an empty sort, filter or
  // search isn't sent.
  expect(Request.mock.calls[0]![1]).toEqual({
    action: 'browse-links',
    offset: 0,
    limit: 25,
    rowGroups: [],
    groupKeys: [],
    ...expected,
  })
  // These params are reused for each request, so building one must not write into them.
  expect(source.forcedParams).toEqual({ action: 'browse-links' })
})

test('pinned filters and the search text go with each request', async () => {
  const source = sourceWith()
  // An empty list still counts as set and is sent; null would leave the filter out.
  source.forcedFilters = []
  source.search!.text = 'ada'
  await source.getRows({ ...firstPage, startRow: 10, ...answers() })
  // The limit is the size of the block: 25 - 10 = 15.
  expect(Request.mock.calls[0]![1]).toMatchObject({
    offset: 10,
    limit: 15,
    filter: { forcedFilters: [] },
    search: { columns: ['ExternalLinkID', 'Text'], text: 'ada' },
  })
})

test('hands the rows on; a reply without any is a failure, and only a refusal is told', async () => {
  const source = sourceWith()
  const call = answers()
  const order: string[] = []
  source.onAfterGetRows = () => order.push('hook')
  call.successCallback.mockImplementation(() => order.push('grid'))
  Request.mockResolvedValueOnce({ success: true, payload: { data: [{ Text: 'a' }], total: 7 } })
  await source.getRows({ ...firstPage, ...call })
  expect(call.successCallback).toHaveBeenCalledWith([{ Text: 'a' }], 7)
  // The hook sees the reply before the grid gets the rows.
  expect(order).toEqual(['hook', 'grid'])

  Request.mockResolvedValueOnce({ success: false, message: 'No.' })
  await source.getRows({ ...firstPage, ...call })
  for (const reply of [null, { success: true, payload: { data: null, total: 0 } }]) {
    Request.mockResolvedValueOnce(reply)
    await source.getRows({ ...firstPage, ...call })
  }
  // The argument tells whether the reply carried a message, which only the refusal did.
  expect(call.failCallback.mock.calls).toEqual([[true], [false], [false]])
  // The successful reply without rows passes no message to the alert, so empty arguments are
  // dropped before comparing.
  expect(ui.ShowAlert.mock.calls.flat().filter(Boolean)).toEqual(['No.'])
  // No api is given, so the page mask is used, and it must be lifted after failures too.
  expect(ui.HideMask).toHaveBeenCalledTimes(4)
})

// Both keys are falsy and so mean a row that isn't stored yet. The single expected call shows that
// nothing is read first.
test.each([null, 0])('a row with the key %s is created', async (ExternalLinkID) => {
  const row = { ExternalLinkID, Text: 'a' } as ExternalLinkRow
  await sourceWith({ action: 'browse-links' }).updateRow(row, undefined)
  expect(Request.mock.calls.map((call) => call.slice(0, 2))).toEqual([
    ['CRUD\\ExternalLinks', { action: 'create', body: row, draftKey: expect.any(String) }],
  ])
})

test('an edited row is read again, whatever the page leaves out, and keeps what others have saved in its other cells', async () => {
  const link = (more: object) => ({ ExternalLinkID: 17, Text: 'Old', URL: 'old', SortOrder: 1, PartnerID: null, InWebapp: true, ...more })
  // The row as this person loaded it, and as the server holds it after someone else's save.
  const [before, theirs] = [link({}), link({ URL: 'theirs', SortOrder: 3, PartnerID: 5, InWebapp: false })] as ExternalLinkRow[]
  // Some editors leave a text where nobody has typed.
  const row = link({ Text: 'Mine', SortOrder: '1', InWebapp: 'true' }) as unknown as ExternalLinkRow
  const source = sourceWith({ action: 'browse-links' })
  // Must be missing from the read below: a row that the page's filter now hides could otherwise
  // not be found and saved.
  source.filters = { activeOnly: true }
  const stored = (...data: ExternalLinkRow[]) => Request.mockResolvedValueOnce({ success: true, payload: { data, total: data.length } })
  // Reads have no body, so this keeps the writes.
  const written = () => Request.mock.calls.flatMap(([, params]) => ('body' in params ? [params.body] : []))

  stored()
  expect(await source.updateRow(row, before)).toEqual({ success: false, message: 'This record no longer exists.' })
  Request.mockResolvedValueOnce({ success: false, message: 'No.' })
  // The array is evaluated in order, so the writes are listed after the refused read; neither
  // failed read may lead to one.
  expect([await source.updateRow(row, before), written()]).toEqual([{ success: false, message: 'No.' }, []])
  expect(Request.mock.calls[0]![1]).toEqual({
    action: 'browse-links',
    offset: 0,
    limit: 1,
    rowGroups: [],
    groupKeys: [],
    filter: { forcedFilters: [{ property: 'ExternalLinkID', value: 17, type: 'equals' }] },
  })

  // The first save goes through without a reply, and its text is taken back.
  stored(theirs!)
  // Answers the write, not the read. Without a yes, the source remembers the cells it sent as
  // unconfirmed.
  Request.mockResolvedValueOnce(null)
  await source.updateRow(row, before)
  stored({ ...theirs!, Text: 'Mine' })
  // Text is back at its first value and looks untouched, but the server already holds 'Mine'. Only
  // the remembered cells make the source send 'Old' again.
  Object.assign(row, { Text: 'Old', URL: 'mine' })
  await source.updateRow(row, before)
  // SortOrder '1' and InWebapp 'true' are the old values as text and count as untouched, so the
  // other person's 3 and false stay.
  expect(written()).toEqual([
    { ...theirs, Text: 'Mine' },
    { ...theirs, Text: 'Old', URL: 'mine' },
  ])
  // Compared with the row just read: Text goes from 'Mine' to 'Old', URL from 'theirs' to 'mine'.
  expect(Request.mock.lastCall![1]).toMatchObject({ edited: ['Text', 'URL'] })
})

test('a write tells its facts unless the server has refused it', async () => {
  const source = sourceWith()
  source.changes = ['resourcesChanged']
  const told = vi.fn()
  const off = on('resourcesChanged', told)
  const row = { ExternalLinkID: 1 } as ExternalLinkRow
  Request.mockResolvedValueOnce({ success: false, message: 'No.' })
  await source.delete(row)
  expect(told).not.toHaveBeenCalled()

  await source.delete(row)
  Request.mockResolvedValueOnce({ success: true, payload: { data: [row] } })
  // The read has taken the reply queued above, so this one meets the write. It calls the failure
  // handler, the last argument, and what that returns becomes the reply.
  Request.mockImplementationOnce((...[name, , , , , , onFailure]) => onFailure(new Error('lost'), name, {}))
  await source.updateRow(row, row)
  // Once for the delete that went through and once for the lost write, which the server may have
  // carried out.
  expect(told).toHaveBeenCalledTimes(2)
  off()
})
