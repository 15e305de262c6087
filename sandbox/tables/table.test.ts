/*
 * Runs the table code in memory, with a hand-made call for whoever asks. The first tests go
 * through the registered ExternalLinks endpoint, whose rows they share, so the one that creates a
 * row there deletes it again before it compares the keys. The later ones build a small prize table
 * of their own through answerOf and look both at the answers and at the stored rows behind them,
 * since a refusal must also leave the data alone. The last test does the same for takeOver, which
 * changes a single record.
 */
import { expect, test } from 'vitest'
import type { RowsRequest, RowWrite } from '#contract/Crud'
import type { Call } from '../server/answers'
import { answers } from '../areas/index'
import { externalLinks } from '../data/externalLinks'
import { personByEmail } from '../data/people'
import { answerOnce } from '../server/drafts'
import { isAdmin, mayManage } from '../server/who'
import { records } from './records'
import { answerOf, ownOrganization, type Table } from './table'
import { takeOver } from './takeOver'

/**
 * The address must belong to a sample person: the lookup is asserted, so an unknown one throws
 * here and not in the code under test.
 */
const as = (email: string) =>
  ({ session: { handle: '', notes: {}, employeeID: personByEmail(email)!.EmployeeID }, cookies: {}, files: {} }) as Call
/**
 * Params with a body go out as a write, untouched; all others are laid over a first page of ten
 * rows. This is the same test by which answerOf tells the two apart.
 */
const links = (params: object, email = 'staff@example.com') => {
  const request: RowsRequest = { offset: 0, limit: 10, rowGroups: [], groupKeys: [], ...params }
  return answers['CRUD\\ExternalLinks']!('body' in params ? (params as never) : request, as(email))
}

test('a table sorts, filters, searches and pages by its own columns only', async () => {
  // The column filter and the forced one must both hold, the search ignores case, and a null among
  // its columns does no harm.
  const asked = {
    sort: [{ property: 'Text', direction: 'desc' }],
    filter: {
      EmployerID: { values: [{ type: 'lessThan', value: 3 }] },
      forcedFilters: [{ property: 'EmployerID', value: 1, type: 'equals' }],
    },
    search: { columns: ['URL', null], text: 'BRIGHTWATER' },
    limit: 1,
  }
  // The total is 2 though the limit of 1 lets a single row through, so rows are counted before the
  // page is cut.
  expect(await links(asked)).toMatchObject({ success: true, payload: { total: 2, data: [{ Text: 'Employee Assistance' }] } })
  // Every plain object inherits "constructor", so a lookup that accepted inherited members would
  // take it for a column.
  for (const params of [{ sort: [{ property: 'Password', direction: 'asc' }] }, { search: { columns: ['constructor'], text: 'a' } }]) {
    expect(await links(params)).toMatchObject({ success: false, message: expect.stringContaining('There is no column') as string })
  }
})

test('a bare day goes with "startsWith" alone', async () => {
  // DateAdded holds a time as well; its first ten characters are the day.
  const dateFrom = externalLinks.current[0]!.DateAdded!.slice(0, 10)
  const onDay = (type: string) => links({ filter: { DateAdded: { values: [{ type, dateFrom }] } } })
  // Other links may have been added on the same day, so the first one needs only to be among the
  // rows.
  expect(await onDay('startsWith')).toMatchObject({
    success: true,
    payload: { data: expect.arrayContaining([externalLinks.current[0]]) as unknown },
  })
  expect(await onDay('equals')).toMatchObject({ success: false })
})

test('writes are checked, cast and kept; the server gives keys and dates', async () => {
  // The grid sends a null key for a new row, and flags and numbers as texts. "false" has to become
  // false and not a truthy text, and "7" the number 7.
  const body = { ExternalLinkID: null, URL: 'https://new.test', Text: 'New', InWebapp: 'false', SortOrder: '7' }
  expect(await links({ action: 'create', body }, 'member@example.com')).toMatchObject({ success: false })
  expect(await links({ action: 'create', body: { ...body, URL: 'new' } })).toMatchObject({ success: false })
  expect(await links({ action: 'create', body: { ...body, IsAdmin: true } })).toMatchObject({ success: false })
  // Key 4 directly follows the three samples, which shows that the refused attempts above used up
  // no key.
  expect(await links({ action: 'create', body })).toMatchObject({ payload: { data: { ExternalLinkID: 4, InWebapp: false, SortOrder: 7 } } })
  await links({ action: 'delete', body: { ExternalLinkID: 4 } })
  expect(externalLinks.current.map(({ ExternalLinkID }) => ExternalLinkID)).toEqual([1, 2, 3])
})

test('a new row that is sent again with another entry changes the first', async () => {
  const create = (Text: string) => {
    const members = { svc: 'CRUD\\ExternalLinks', draftKey: 'one', action: 'create', body: { URL: 'https://new.test', Text } }
    return answerOnce(members as never, as('staff@example.com'), (params) => links(params as object))
  }
  // One after the other, so that each repeat finds the answer to the one before. The second is
  // identical, while the third differs and becomes an edit of the row that the first made.
  for (const text of ['First', 'First', 'Second']) await create(text)
  // An array has to match in length too, so a second row with this address would fail here.
  expect(externalLinks.current.filter(({ URL }) => URL === 'https://new.test')).toMatchObject([{ Text: 'Second' }])
})

interface Prize {
  PrizeID: number
  EmployerID: number
  RaffleID: number
  Name: string
  Count: number
  Cost: number
  Drawn: string | null
}

/**
 * Each call makes a new store with one prize, so tests can't disturb each other. What is in `more`
 * comes last and replaces a rule; `scope: undefined` switches the scope off.
 */
function prizes(more: Partial<Table<Prize>> = {}) {
  const stored = records('PrizeID', (): Prize[] => [
    { PrizeID: 1, EmployerID: 1, RaffleID: 7, Name: 'Kite', Count: 2, Cost: 9, Drawn: null },
  ])
  // RaffleID is deliberately absent from the columns: a body that has it is refused as unknown
  // unless the table names it as its parent key.
  const answer = answerOf({
    stored,
    columns: { PrizeID: 'key', EmployerID: 'number', Name: 'text', Count: 'number', Cost: 'number', Drawn: 'date' },
    mayRead: isAdmin,
    mayWrite: isAdmin,
    scope: ownOrganization,
    defaults: () => ({ Count: 1 }),
    staffOnly: ['Cost'],
    required: ['Name'],
    ...more,
  } as Table<Prize>)
  const by = (email: string) => {
    const call = as(email)
    return {
      read: (params = {}) => answer({ offset: 0, limit: 10, rowGroups: [], groupKeys: [], ...params }, call),
      // Without `edited`, each column in the body counts as changed.
      write: (action: RowWrite<Prize>['action'], body: object, edited?: string[]) => answer({ action, body: body as Prize, edited }, call),
    }
  }
  return { stored, ours: by('admin@example.com'), theirs: by('large@example.com'), staff: by('staff@example.com') }
}

test('two organisations share a table, and neither reaches the rows of the other', () => {
  const { stored, ours, theirs } = prizes()
  // An empty Count is treated as not sent when a row is created, so the default of 1 stands.
  // EmployerID comes from the scope.
  expect(ours.write('create', { Name: 'Mug', Count: '' }).payload).toMatchObject({ data: { PrizeID: 2, EmployerID: 1, Count: 1 } })
  expect(theirs.write('create', { Name: 'Cap' }).payload).toMatchObject({ data: { PrizeID: 3 } })
  expect(theirs.read().payload).toMatchObject({ total: 1, data: [{ Name: 'Cap' }] })
  expect(theirs.write('edit', { PrizeID: 2, Name: 'Ours now' }).success).toBe(false)
  expect(theirs.write('delete', { PrizeID: 2 }).success).toBe(false)
  // Their own row is found here, but with EmployerID 1 the finished row would fall outside their
  // scope.
  expect(theirs.write('edit', { PrizeID: 3, EmployerID: 1 }).success).toBe(false)
  expect(theirs.write('create', { Name: 'Planted', EmployerID: 1 }).success).toBe(false)
  theirs.write('delete', { PrizeID: 3 })
  theirs.write('create', { Name: 'Pen' })
  // The deleted key 3 is not given out again: the store remembers its last key apart from its
  // rows.
  expect(stored.current.map(({ PrizeID, Name }) => `${PrizeID} ${Name}`)).toEqual(['1 Kite', '2 Mug', '4 Pen'])
})

test('an edit changes only what it sends, and nothing if a value is wrong', () => {
  const { stored, ours } = prizes()
  // One value for each way to fail: no number, a day that dayjs would roll over into March, a
  // required name of spaces, and an object where text belongs.
  for (const wrong of [{ Count: 'abc' }, { Drawn: '2026-02-30' }, { Name: ' ' }, { Name: {} }]) {
    expect(ours.write('edit', { PrizeID: 1, Count: 5, ...wrong }).success).toBe(false)
  }
  ours.write('edit', { PrizeID: 1, Drawn: '2026-02-28' })
  // Count is still 2, so the valid 5 that came along with some of the wrong values was not kept
  // either.
  expect(stored.find(1)).toMatchObject({ Name: 'Kite', Count: 2, Drawn: '2026-02-28' })
})

test('a row that is sent whole takes back nothing that somebody has saved since it was read', () => {
  const { stored, ours } = prizes()
  ours.write('edit', { PrizeID: 1, Name: 'Drone' })
  // The name and the date are what this grid read earlier. Since only Count is named as edited,
  // the newer "Drone" survives, and "3" is kept as a number.
  ours.write('edit', { PrizeID: 1, Name: 'Kite', Count: '3', Drawn: null }, ['Count'])
  expect(stored.find(1)).toMatchObject({ Name: 'Drone', Count: 3 })
})

test('columns for staff are neither sent to others, nor written or probed by them', () => {
  const { ours, staff } = prizes({ scope: undefined })
  // The cost is dropped from the write without a refusal, and the answer must not mention the
  // column either.
  expect(JSON.stringify([ours.write('edit', { PrizeID: 1, Cost: 0 }), ours.read()])).not.toContain('Cost')
  // A filter would let them find the cost by trying values, even though the column is not shown.
  expect(ours.read({ filter: { Cost: { values: [{ type: 'equals', value: 9 }] } } }).success).toBe(false)
  // It is still 9, so the 0 sent above had no effect.
  expect(staff.read().payload).toMatchObject({ data: [{ Cost: 9 }] })
})

test('rows that belong to a record go by the rights to it, and stay with it', () => {
  // Raffles 7 and 8 both belong to organisation 1.
  const raffles = new Map([7, 8].map((id) => [id, 1]))
  const allows = (id: unknown, call: Call) => mayManage(call, raffles.get(Number(id)))
  const { stored, ours, theirs } = prizes({ scope: undefined, parent: { key: 'RaffleID', allows } })
  expect(ours.write('create', { Name: 'Mug' }).success).toBe(false)
  expect(theirs.write('create', { Name: 'Mug', RaffleID: 8 }).success).toBe(false)
  // The body names no raffle; the rights are judged by the one in the stored row.
  expect(theirs.write('delete', { PrizeID: 1 }).success).toBe(false)
  // The first names no raffle at all, the second one that isn't theirs.
  expect([ours.read().success, theirs.read({ RaffleID: 7 }).success]).toEqual([false, false])
  ours.write('create', { Name: 'Mug', RaffleID: '8' })
  // The new raffle is ignored and the prize stays in 7, as the last line of the test confirms.
  ours.write('edit', { PrizeID: 1, RaffleID: 8 })
  expect(ours.read({ RaffleID: 8 }).payload).toMatchObject({ total: 1, data: [{ Name: 'Mug' }] })
  expect(stored.current.map(({ RaffleID }) => RaffleID)).toEqual([7, 8])
})

test('of a sent record only the named fields count, those of staff only from staff, and none with a complaint', () => {
  const stored = { Name: 'Kite', Note: 'red', Cost: 9, EmployerID: 1 }
  const complaint = ({ Name }: typeof stored) => (Name ? undefined : 'It needs a name.')
  const send = (email: string, sent: object) =>
    takeOver(stored, sent, as(email), { fields: ['Name', 'Note'], staffFields: ['Cost'], complaint })
  // Name is taken. Cost is skipped because an administrator is not staff, and EmployerID because
  // no list names it.
  send('admin@example.com', { Name: 'Mug', Cost: 0, EmployerID: 2 })
  // The complaint is about the name, but the cost of 1 has to be held back with it.
  expect(send('staff@example.com', { Name: '', Cost: 1 })).toBe('It needs a name.')
  expect(stored).toEqual({ Name: 'Mug', Note: 'red', Cost: 9, EmployerID: 1 })
  send('staff@example.com', { Cost: 0 })
  expect(stored.Cost).toBe(0)
})
