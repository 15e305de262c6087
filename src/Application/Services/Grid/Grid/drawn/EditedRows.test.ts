/*
 * Plays a user's entries against a server kept in memory, to pin down which text survives when a
 * write is slow, refused, broken off or loses its reply. `gridWith` types into a row and leaves
 * it; its saves go through `EditedRows` and a real `DataSource` to `Request`, which reads and
 * writes `links`. A test steers the server beforehand through `fault`, `isOpen` and `meanwhile`,
 * then compares the row with what is stored. The tests share these variables, so they are set anew
 * before each one.
 */
import { beforeEach, expect, test } from 'vitest'
import type { ExternalLinkRow } from '#contract/Crud'
import type { UnifyAPI } from '../../../MobileUnifyAPI/UnifyAPI'
import { keyOf } from '../columnsOf'
import { DataSource } from '../DataSource'
import { KestrovaTable } from '../KestrovaTable'
import { editOf, EditedRows } from './EditedRows'

type Row = Pick<ExternalLinkRow, 'ExternalLinkID' | 'Text' | 'URL'>
interface Sent {
  action?: 'create' | 'edit'
  body: ExternalLinkRow
  draftKey: string
  filter: { forcedFilters: { value: number }[] }
}

/** What the server holds, and the keys of what was created. */
let links: Map<number, Row>
let drafts: string[]
/** What becomes of the next write. */
let fault: 'refused' | 'lost' | 'broken' | undefined
let isOpen: Promise<unknown>
/** What happens while the answer to a write is on its way. */
let meanwhile: (() => void) | undefined
const stored = () => [...links.values()].map(({ Text, URL }) => `${Text} ${URL}`)

const Request = async (...[name, params, , , , , onFailure]: Parameters<UnifyAPI['Request']>) => {
  await isOpen
  const { action, body, draftKey, filter } = params as unknown as Sent
  if (!action) return { success: true, payload: { data: [links.get(filter.forcedFilters[0]!.value)], total: 1 } }
  // A fault strikes one write and is then used up; reads are answered above and leave it in place.
  const happens = fault
  fault = undefined
  if (happens === 'broken') throw new Error('Unreadable')
  if (happens === 'refused') return { success: false, message: 'No.' }
  if (action === 'create' && !drafts.includes(draftKey)) drafts.push(draftKey)
  // The place of the draft key decides the ID of a new row: the first key gets 2 + 0 = 2, and the
  // same key sent again gets 2 once more, so it overwrites its row instead of adding one.
  const data = { ...body, ExternalLinkID: body.ExternalLinkID ?? 2 + drafts.indexOf(draftKey) }
  links.set(data.ExternalLinkID, data)
  meanwhile?.()
  // The write is already in `links` here, which is what sets a lost reply apart from a refusal.
  return happens === 'lost' ? onFailure!(new Error('lost'), name, {}) : { success: true, payload: { data } }
}

/** A grid with this row, and somebody who types in it and leaves it by Enter or Escape. */
function gridWith(row: Row) {
  const source = new DataSource('CRUD\\ExternalLinks', { Request } as UnifyAPI)
  const { gridOptions } = new KestrovaTable<ExternalLinkRow>('editable', [{ field: 'ExternalLinkID' }, { field: 'Text' }], source)
  const rows = new EditedRows<Row>((each) => keyOf(gridOptions.columnDefs, each as ExternalLinkRow))
  const leave = () => rows.left(row, !row.ExternalLinkID)
  return {
    rows,
    async enter(cells: Partial<Row>) {
      editOf(row).fields = 'typed'
      // Must come before the cells change, since the copy it takes is handed to the save as the
      // row before the change.
      rows.noteStored(row)
      Object.assign(row, cells)
      expect(leave()).toBe('save')
      return rows.save(row, async (before, take) => {
        const reply = await source.updateRow(row as ExternalLinkRow, before as ExternalLinkRow)
        if (reply?.success) take(reply.payload!.data)
        return reply?.success
      })
    },
    escape() {
      editOf(row).fields = 'cancelled'
      return leave()
    },
    leave,
  }
}

const link = (more: Partial<Row> = {}): Row => ({ ExternalLinkID: 1, Text: 'Old', URL: 'old', ...more })

beforeEach(() => {
  links = new Map([[1, link()]])
  drafts = []
  fault = undefined
  isOpen = Promise.resolve()
  meanwhile = undefined
})

test('what is typed while a row is on its way goes with its next save, over what a colleague has stored', async () => {
  const row = link()
  const { rows, enter, escape } = gridWith(row)
  let open = () => {}
  isOpen = new Promise<void>((resolve) => (open = resolve))
  // Both entries run up to their first wait before a request starts, so the second text is in the
  // row while the first save is still pending.
  const saves = [enter({ Text: 'First' }), enter({ Text: 'Second' })]
  expect([rows.isUnsaved(row), rows.asTyped(link()), escape()]).toEqual([true, row, 'leave'])
  links.set(1, link({ URL: 'theirs' }))
  open()
  // The first save gives false because a later one of the same row still waits, and the row counts
  // as unsaved until that is answered.
  expect(await Promise.all(saves)).toEqual([false, true])
  expect(stored()).toEqual(['Second theirs'])
  expect([row, rows.isUnsaved(row)]).toEqual([link({ Text: 'Second', URL: 'theirs' }), false])
})

test('an answer that comes between the change of a cell and its save leaves the change to be stored', async () => {
  const row = link()
  const { rows, enter } = gridWith(row)
  // This falls between the server's write and its answer. 'mine' was not in what was sent, so the
  // answer must not put 'old' back over it.
  meanwhile = () => {
    rows.noteStored(row)
    row.URL = 'mine'
  }
  await enter({ Text: 'First' })
  await enter({})
  expect(stored()).toEqual(['First mine'])
})

test.each(['refused', 'lost'] as const)(
  'a %s row waits as it was typed, and takes over what others store in its other cells',
  async (what) => {
    const row = link()
    const { rows, enter, escape } = gridWith(row)
    fault = what
    expect(await enter({ Text: 'Mine' })).toBe(false)
    const theirs = { ...links.get(1)!, URL: 'theirs' }
    links.set(1, theirs)
    expect([rows.refused(), rows.asTyped(theirs)]).toEqual([[row], row])
    expect(row).toEqual(link({ Text: 'Mine', URL: 'theirs' }))

    // A text that may be stored can be taken back.
    expect(await enter({ Text: 'Old' })).toBe(true)
    expect(stored()).toEqual(['Old theirs'])
    fault = what
    await enter({ Text: 'Mine' })
    // Giving up returns to the last row known as stored, with the Text 'Old', also where the reply
    // was lost.
    expect([escape(), rows.giveUp(row), rows.isUnsaved(row)]).toEqual(['give up', link({ URL: 'theirs' }), false])
  },
)

test('a new row disappears while it is empty, and is created once, whatever becomes of the replies', async () => {
  const row = link({ ExternalLinkID: null as never, Text: '' })
  const { rows, enter, leave } = gridWith(row)
  expect(leave()).toBe('give up')
  fault = 'lost'
  await enter({ Text: 'New' })
  expect(rows.isUnsavedNew(row)).toBe(true)
  // Nothing is typed this time either, but a row that was sent before is no longer taken for
  // empty.
  expect(leave()).toBe('save')
  fault = 'refused'
  await enter({ Text: 'Newer' })
  await enter({ Text: 'Newest' })
  await enter({ URL: 'new' })
  expect(stored()).toEqual(['Old old', 'Newest new'])
  expect(row.ExternalLinkID).toBe(2)
})

test('rows that load anew take the place of one that is to be deleted, or whose save broke off', async () => {
  const row = link()
  const { rows, enter, escape } = gridWith(row)
  // Such a row stays unsaved, but is not among the refused, and a fresh row is shown in its place.
  const isGivenWay = () => [rows.isUnsaved(row), rows.refused(), rows.asTyped(link()) === row]
  fault = 'refused'
  await enter({ Text: 'Mine' })
  rows.abandon(row)
  expect(isGivenWay()).toEqual([true, [], false])
  fault = 'broken'
  await expect(enter({ Text: 'Mine' })).rejects.toThrow('Unreadable')
  expect(isGivenWay()).toEqual([true, [], false])
  expect([escape(), rows.giveUp(row)]).toEqual(['give up', link()])
})
