/*
 * Checks which uploads are taken by role, kind and content type: the administrator may upload an
 * image for the organisation but no HTML and nothing for an activity type, which staff may do.
 */
import { expect, test } from 'vitest'
import { personByEmail } from '../data/people'
import type { Call } from '../server/answers'
import { answers } from './index'

test.each([
  ['admin', 'Organization', 'image/png', true],
  ['admin', 'Organization', 'text/html', false],
  ['admin', 'ActivityType', 'image/png', false],
  ['member', 'Organization', 'image/png', false],
  ['staff', 'ActivityType', 'image/png', true],
])('%s uploads for an %s a file of %s: %s', async (who, kind, type, isTaken) => {
  const session = { employeeID: personByEmail(`${who}@example.com`)!.EmployeeID }
  // The file is empty in every case, so its content cannot decide the result.
  const call = { session, cookies: {}, files: { file: { name: 'logo.png', type, data: Buffer.from('') } } } as unknown as Call
  expect((await answers['Files\\Upload']!({ kind } as never, call)).success).toBe(isTaken)
})
