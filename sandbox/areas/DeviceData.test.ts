/*
 * Checks who may read the synced device rows and which columns come back, by calling the table's
 * handler directly with a hand-made call.
 */
import { expect, test } from 'vitest'
import type { RowsRequest } from '#contract/Crud'
import type { Call } from '../server/answers'
import { personByEmail } from '../data/people'
import { answers } from './index'

const maya = personByEmail('member@example.com')!

async function routines(email: string, more: Partial<RowsRequest> = {}) {
  // The session says who is asking and the ai cookie whom they act as, here Maya for every caller.
  const call = { session: { employeeID: personByEmail(email)!.EmployeeID }, cookies: { ai: maya.EncryptedEmployeeID } } as unknown as Call
  const { payload } = await answers['CRUD\\TandrelRoutines']!({ offset: 0, limit: 500, rowGroups: [], groupKeys: [], ...more }, call)
  return payload && 'total' in payload ? payload.data : undefined
}

test('device data go to staff alone, of the member acted as, in the columns of their table', async () => {
  const rows = (await routines('staff@example.com'))!
  expect([...new Set(rows.map((row) => row.EmployeeID))]).toEqual([maya.EmployeeID])
  expect(rows[0]).not.toHaveProperty('Title')
  // Sorting by a column the table doesn't have is refused as a whole, and the refusal shows as
  // undefined.
  expect(await routines('staff@example.com', { sort: [{ property: 'Title', direction: 'asc' }] })).toBeUndefined()
  expect(await routines('admin@example.com')).toBeUndefined()
})
