import { expect, test } from 'vitest'
import type { RowsRequest } from '#contract/Crud'
import type { Call } from '../server/answers'
import { answers } from '../areas/index'
import { externalLinks } from '../data/externalLinks'
import { personByEmail } from '../data/people'

const as = (email: string) =>
  ({ session: { handle: '', notes: {}, employeeID: personByEmail(email)!.EmployeeID }, cookies: {}, files: {} }) as Call
const links = (params: object, email = 'staff@example.com') => {
  const request: RowsRequest = { offset: 0, limit: 10, rowGroups: [], groupKeys: [], ...params }
  return answers['CRUD\\ExternalLinks']!('body' in params ? (params as never) : request, as(email))
}

test('a table sorts, filters, searches and pages by its own columns only', async () => {
  const asked = {
    sort: [{ property: 'Text', direction: 'desc' }],
    filter: {
      EmployerID: { values: [{ type: 'lessThan', value: 3 }] },
      forcedFilters: [{ property: 'EmployerID', value: 1, type: 'equals' }],
    },
    search: { columns: ['URL', null], text: 'BRIGHTWATER' },
    limit: 1,
  }
  expect(await links(asked)).toMatchObject({ success: true, payload: { total: 2, data: [{ Text: 'Employee Assistance' }] } })
  for (const params of [{ sort: [{ property: 'Password', direction: 'asc' }] }, { search: { columns: ['constructor'], text: 'a' } }]) {
    expect(await links(params)).toMatchObject({ success: false, message: expect.stringContaining('There is no column') as string })
  }
})

test('a bare day goes with "startsWith" alone', async () => {
  const dateFrom = externalLinks.current[0]!.DateAdded!.slice(0, 10)
  const onDay = (type: string) => links({ filter: { DateAdded: { values: [{ type, dateFrom }] } } })
  expect(await onDay('startsWith')).toMatchObject({
    success: true,
    payload: { data: expect.arrayContaining([externalLinks.current[0]]) as unknown },
  })
  expect(await onDay('equals')).toMatchObject({ success: false })
})

test('writes are checked, cast and kept; the server gives keys and dates', async () => {
  const body = { ExternalLinkID: null, URL: 'https://new.test', Text: 'New', InWebapp: 'false', SortOrder: '7' }
  expect(await links({ action: 'create', body }, 'member@example.com')).toMatchObject({ success: false })
  expect(await links({ action: 'create', body: { ...body, URL: 'new' } })).toMatchObject({ success: false })
  expect(await links({ action: 'create', body: { ...body, IsAdmin: true } })).toMatchObject({ success: false })
  expect(await links({ action: 'create', body })).toMatchObject({ payload: { data: { ExternalLinkID: 4, InWebapp: false, SortOrder: 7 } } })
  await links({ action: 'delete', body: { ExternalLinkID: 4 } })
  expect(externalLinks.current.map(({ ExternalLinkID }) => ExternalLinkID)).toEqual([1, 2, 3])
})
