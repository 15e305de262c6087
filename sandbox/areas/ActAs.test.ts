/*
 * Checks who may stand in for whom, who can be searched for, and what somebody acting for another
 * gets to see. The first tests hand the endpoints a hand-made call with a session and little else;
 * the others go through ask, which takes an account or a call that callOf built for two people.
 * All state is reset before each test, so the seeded people and orders are the starting point
 * every time.
 */
import { beforeEach, expect, test } from 'vitest'
import type { Call } from '../server/answers'
import { personByEmail } from '../data/people'
import { ask, callOf as as } from '../server/ask'
import { resetAll } from '../server/state'
import { answers } from './index'

beforeEach(resetAll)

/**
 * Only the session, the cookies and the files are there, and the cast hides the rest: an endpoint
 * that reads more, such as the time zone, gets undefined.
 */
const callOf = (email: string) => ({ session: { employeeID: personByEmail(email)!.EmployeeID }, cookies: {}, files: {} }) as unknown as Call

// The same clinic account is closed to the partner and open to staff, so the two rows differ only
// in who asks.
test.each([
  ['member@example.com', 'admin@example.com', false],
  ['admin@example.com', 'member@example.com', false],
  ['partner@example.com', 'sso@harbortransit.test', true],
  ['partner@example.com', 'clinic@larkspur.test', false],
  ['staff@example.com', 'clinic@larkspur.test', true],
])('%s acts as %s: %s', async (who, other, allowed) => {
  const reply = await answers.Spoof!({ individual: personByEmail(other)!.EmployeeID }, callOf(who))
  expect(reply.success).toBe(allowed)
})

test('an administrator finds employees by name all the same, and nobody else', async () => {
  const find = (searchText: string, organization: number) => ask('admin', 'IndividualSearch', { searchText, organization })
  expect((await find('maya', 1)).payload).toEqual([{ EmployeeID: 101, FullName: 'Maya Lindqvist' }])
  // The administrator has the right to search, so a foreign organisation gives an empty list and
  // no refusal.
  expect((await find('', 2)).payload).toEqual([])
})

test('whoever runs an organisation stands for it; a member finds nobody', async () => {
  const { payload } = await answers.Spoof!({ organization: 1 }, callOf('staff@example.com'))
  expect(payload?.EncryptedEmployeeId).toBe(personByEmail('admin@example.com')!.EncryptedEmployeeID)
  expect((await answers.IndividualSearch!({ searchText: 'maya' }, callOf('member@example.com'))).success).toBe(false)
})

// Comparing the two whole replies covers the message too: an id that exists and -1 must be
// indistinguishable.
test('a refusal tells neither the name behind an id nor whether there is one', async () => {
  const spoof = (individual: number) => answers.Spoof!({ individual }, callOf('member@example.com'))
  expect(await spoof(personByEmail('admin@example.com')!.EmployeeID)).toEqual(await spoof(-1))
})

test("only staff find people for the samples, and get no more than a person's id and name", async () => {
  const find = (email: string) => answers['Samples\\FindPeople']!({ searchText: 'maya lind' }, callOf(email))
  expect((await find('admin@example.com')).success).toBe(false)
  expect((await find('staff@example.com')).payload).toEqual([{ EmployeeID: 101, FullName: 'Maya Lindqvist' }])
})

test.each([
  ['the member', undefined, true],
  ['our staff, acting for the member,', 'staff', true],
  ['no partner, acting for the member,', 'partner', false],
])("%s reads a gift card's code, and sees and withdraws waiting documents", async (_, by, allowed) => {
  // With two arguments the first is the real person and the second the one acted for; without "by"
  // the member asks in person.
  const call = (member: string) => (by ? as(by, member) : as(member))
  const orders = (await ask(call('shopper'), 'MerchMall\\GetMerchOrderHistory', {})).payload!
  // The partner still gets all three orders and only the card's code is held back.
  expect([orders.length, JSON.stringify(orders).includes('Card Number')]).toEqual([3, allowed])

  const ben = 'ben.carver@example.com'
  const waiting = async (who: Call) =>
    (await ask(who, 'Dashboard\\GetEmpNotifications', {})).payload!.find(({ Category }) => Category === 'DocReview')
  // The id is fetched as the member, so the partner's attempt to withdraw fails on the right and
  // not for want of a task.
  const { TaskID: taskID } = (await waiting(as(ben)))!
  expect(!!(await waiting(call(ben)))).toBe(allowed)
  expect((await ask(call(ben), 'Dashboard\\CancelSubmission', { taskID })).success).toBe(allowed)
})
