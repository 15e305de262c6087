import { beforeEach, expect, test } from 'vitest'
import type { Call } from '../server/answers'
import { recordsOf } from '../data/activityRecords'
import { personByEmail } from '../data/people'
import { resetAll } from '../server/state'
import { answers } from './index'

const callOf = (email: string) => ({ session: { employeeID: personByEmail(email)!.EmployeeID }, cookies: {} }) as unknown as Call
const pending = async (email: string) => (await answers['Approvals\\GetPendingApprovals']!({}, callOf(email))).payload!

beforeEach(resetAll)

test('only its approver sees and decides a submission, once; each of its days is then on record', async () => {
  const approvalID = (await pending('admin@example.com'))[0]!.ApprovalID
  const approve = async (email: string) =>
    (await answers['Approvals\\ReviewApproval']!({ approvalID, isRejection: false }, callOf(email))).success
  for (const other of ['ben.carver@example.com', 'partner@example.com']) {
    expect([
      await pending(other),
      (await answers['Approvals\\GetApproval']!({ approvalID }, callOf(other))).success,
      await approve(other),
    ]).toEqual([[], false, false])
  }
  expect([await approve('admin@example.com'), await approve('admin@example.com')]).toEqual([true, false])
  expect(recordsOf(personByEmail('ben.carver@example.com')!).filter((each) => each.IsDocUploaded)).toHaveLength(3)
})
