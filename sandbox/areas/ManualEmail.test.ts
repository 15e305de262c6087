/*
 * Tests the planning and sending of manual mails: when a mail leaves, whom it may go to, and what
 * is fixed once it has left. The tests plan sends as staff, move the simulated clock, and count
 * the mails that arrive. State and clock are put back around each test, because both are shared.
 */
import dayjs from 'dayjs'
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { ManualEmailSend } from '#contract/ManualEmail'
import { sendDue, sends } from '../data/manualEmails'
import { membersOf, personByID } from '../data/people'
import { ask } from '../server/ask'
import { resetAll } from '../server/state'
import { mails } from '../shares/mails'
import { day, followClock } from '../tools/dates'

beforeEach(resetAll)
// The clock is module state that resetAll is not relied on to restore, so a moved clock would leak
// into the next test.
afterEach(() => followClock(0))

const maya = 101
/**
 * Three years ahead, so that the planned time is still to come when the mail is planned.
 */
const year = new Date().getFullYear() + 3
const plan = (SendAfter: string, Invitees = [maya], orgID = 1) =>
  ask('staff', 'Workstation\\AddManualEmailSends', { ManualEmailID: 1, orgID, Invitees, SendAfter })
const arrived = () => mails.current.filter(({ subject }) => subject.includes('screening'))

/**
 * Takes a UTC instant, moves the clock there in seconds, and returns how many mails have arrived
 * so far in the test, not just new ones.
 */
function arrivedAt(instant: string) {
  followClock(Date.parse(instant) / 1000)
  sendDue()
  return arrived().length
}

// Nine in Chicago is 15:00 UTC in January and 14:00 UTC in July, so each row looks one minute
// before and one minute after.
test.each([
  ['01-15', '14:59', '15:01'],
  ['07-15', '13:59', '14:01'],
])('a mail for 9:00 on %s leaves by the clocks of Chicago, and once', async (day, before, after) => {
  await plan(`${year}-${day} 09:00:00`)
  // The later time is asked twice: a count that stays at 1 shows that a second run sends nothing
  // again.
  expect([before, after, after].map((time) => arrivedAt(`${year}-${day}T${time}Z`))).toEqual([0, 1, 1])
  expect(arrived()[0]!.html).toMatch(/<td.*Hello Maya,.*<a href="https:\/\/example.com\/"/s)
})

const write = (action: 'create' | 'edit' | 'delete', body: Partial<ManualEmailSend>) =>
  ask('staff', 'CRUD\\ManualEmailSends', { action, body: body as ManualEmailSend })

test('a send for a day on which its member has no open account is refused', async () => {
  personByID(maya)!.EligibilityStart = day(10)
  // With an account that opens on day 10, a send without a time and one for day 11 pass, and the
  // one for day 8 is refused.
  const planned = [undefined, `${day(8)} 09:00:00`, `${day(11)} 09:00:00`]
  const replies = await Promise.all(planned.map((SendAfter) => write('create', { ManualEmailID: 1, EmployeeID: maya, SendAfter })))
  expect(replies.map((each) => each.message)).toEqual([undefined, expect.stringContaining('not open on that day'), undefined])
})

test('who begins today gets a mail also while it is yesterday in Chicago', async () => {
  // Half past midnight tomorrow by local time, when clocks further west may still show the day
  // before.
  followClock(dayjs().add(1, 'day').startOf('day').add(30, 'minute').unix())
  personByID(maya)!.EligibilityStart = day(0)
  await plan('2020-01-01 09:00:00')
  expect(arrived()).toHaveLength(1)
})

test('a send needs a member with an address and a time, and stays as it is once it has left', async () => {
  const past = '2020-01-01 09:00:00'
  await write('create', { ManualEmailID: 1, EmployeeID: maya })
  await write('create', { ManualEmailID: 1, SendAfter: past })
  // The first write lacks a time, the second a member, and the plan names an organization that
  // Maya is not in, so nothing may arrive.
  expect((await plan(past, [maya], 2)).success).toBe(false)
  expect(arrived()).toEqual([])

  // One invitee without an address does not stop the others: Maya's mail is added and Otto is
  // returned by name.
  const otto = membersOf(1).find(({ Email }) => !Email)!
  expect((await plan(past, [maya, otto.EmployeeID])).payload).toEqual({ added: 1, leftOut: [otto.FullName] })
  expect(arrived()).toHaveLength(1)
  const { ManualEmailSendID } = sends.current.at(-1)!
  for (const action of ['edit', 'delete'] as const) expect((await write(action, { ManualEmailSendID })).message).toMatch(/has been sent/)
})
