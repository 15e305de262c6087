/*
 * Tests marketing messages and QR codes through the same calls that the app makes: who may send,
 * who is reached, when scheduled messages leave, and how long a live code's text holds. Time is
 * simulated, so the tests move the date forward instead of waiting. Most of them work with a few
 * colleagues who can be reached, and change one thing about a member or the organization. Manual
 * mails and the reset code are included where the rule covers every channel.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { UnifyRequest } from '#contract/envelope'
import type { Communication } from '#contract/Marketing'
import { textOf } from '../activities/liveCodes'
import { colleagues, personByEmail, personByID } from '../data/people'
import type { Person } from '../data/person'
import { qrCodes } from '../data/places'
import { addStatus, statusEntries } from '../data/statuses'
import { messages, pushesOf, smsSendsOf } from '../marketing/messages'
import { listedCode, livePage, qrPoster } from '../marketing/qrCodes'
import { ask, callOf } from '../server/ask'
import { answerOnce } from '../server/drafts'
import { openSession, signIn, signOutElsewhere } from '../server/sessions'
import { resetAll } from '../server/state'
import { mails, sendAllDue } from '../shares/mails'
import { day, inZone, moment } from '../tools/dates'
import { answers } from './index'

// Only Date is faked. Real timers and promises go on working, so awaited calls still finish while
// the tests move the date.
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  resetAll()
})
afterEach(() => vi.useRealTimers())

/**
 * The last five colleagues. The first four of them have a US number and the fifth has none, which
 * the test of text messages relies on.
 */
const reachable = () =>
  colleagues()
    .slice(-5)
    .map((each) => each.EmployeeID)
/**
 * A valid push that leaves at once, since SendAfter is null. Tests override just the part they are
 * about.
 */
const push: Communication = { Type: 'mobile', Title: 'Walk', Message: 'At noon.', GoToScreen: 'history', SendAfter: null }
/**
 * The defaults are worked out at each call, after the reset, so the IDs belong to the current
 * state.
 */
const send = (more: Partial<Communication>, employeeIDs = reachable(), call = callOf('admin')) =>
  ask(call, 'Marketing\\SendMessages', { communication: { ...push, ...more }, employeeIDs })

const allOff = ({ Email }: Person) =>
  ask(Email!, 'Communication\\SetCommPrefs', { prefChangesByType: { 0: 'off', 1: 'off', 2: 'off', 3: 'off' } })

test('a text message lists and reaches only those with a US number', async () => {
  const withUSNumber = reachable().slice(0, 4)
  expect((await ask('admin', 'SelectEmployees\\Choosable', { action: 'send-sms', searchText: '' })).payload).toEqual(withUSNumber)
  // Everybody is named twice, and a member without a usable number is added. One message each for
  // the four shows that duplicates and the unreachable both drop out.
  await send({ Type: 'sms' }, [...reachable(), ...reachable(), personByEmail('member@example.com')!.EmployeeID])
  expect(messages.current.map((each) => each.EmployeeID)).toEqual(withUSNumber)
})

test.each<[string, () => ReturnType<typeof send>]>([
  ['without recipients', () => send({}, [])],
  ["to another organisation's members", () => send({}, reachable(), callOf('large'))],
  ['for a member', () => send({}, reachable(), callOf('member'))],
  ['with a title too long', () => send({ Title: 'a'.repeat(51) })],
  ['to another screen', () => send({ GoToScreen: 'add-activity/self-report/6/true' as never })],
  ['at no time', () => send({ SendAfter: 'soon' })],
  ['at a time that has passed', () => send({ SendAfter: moment(-1, 'minute') })],
])('nothing is sent %s', async (_, attempt) => {
  // The reply alone would not do: the store must also be empty, so that a refused call has left
  // nothing behind.
  expect([(await attempt()).success, messages.current]).toEqual([false, []])
})

test('a message before its members begin is refused with that reason, and one after they have left is not', async () => {
  const [id] = reachable()
  const member = personByID(id!)!
  // The same member is out of reach for two reasons. Starting in three days, they could still get
  // a later message, so the reply says to schedule it. Ending on day 3, they can not get one for
  // day 5, and scheduling would not help.
  member.EligibilityStart = day(3)
  expect((await send({ Type: 'sms' }, [id!])).message).toContain('the program is not open to them yet')
  Object.assign(member, { EligibilityStart: day(-3), EligibilityEnd: day(3) })
  expect((await send({ SendAfter: `${day(5)} 09:00:00` }, [id!])).message).toContain('choose somebody whom this message can reach')
})

// These zones lie at opposite ends of the day, 14 hours ahead of UTC and 11 behind. A time read in
// the wrong zone would be hours off and fail one of the checks.
test.each(['Pacific/Kiritimati', 'Pacific/Pago_Pago'])('a scheduled push waits for its time in %s', async (tz) => {
  const [recipient] = reachable()
  // SendAfter is wall-clock time in the sender's zone, so the same zone has to go along with the
  // call.
  await send({ SendAfter: inZone(moment(10, 'minute'), tz) }, [recipient!], { ...callOf('admin'), tz })
  expect(pushesOf(recipient)).toEqual([])
  // Eleven minutes carry the clock past the ten that the push waits for.
  vi.advanceTimersByTime(11 * 60_000)
  expect(pushesOf(recipient)).toEqual([{ title: 'Walk', body: 'At noon.', data: { target: 'history' } }])
})

test('a phone gets the pushes of whoever is signed in there, until they sign out or choose a new password elsewhere', async () => {
  const { EmployeeID } = personByEmail('member@example.com')!
  // Whether a push can reach the member is read from the list that an administrator chooses
  // recipients from.
  const isReachable = async () =>
    (await ask('admin', 'SelectEmployees\\Choosable', { action: 'send-push', searchText: '' })).payload!.includes(EmployeeID)
  const phone = openSession()
  const call = { ...callOf('member'), session: phone }
  const come = async (email: string) => {
    const person = personByEmail(email)!
    signIn(phone, person)
    // Both people register the same UUID, so this is one phone that changes hands, not two
    // devices.
    const deviceInfo = { EmployeeID: person.EmployeeID, Platform: 'ios', Brand: '', Model: '', Version: '', UUID: 'one', AppVersion: '' }
    await ask(call, 'MobileApp\\SetEmployeeMobileDevices', { deviceInfo })
    return isReachable()
  }
  const leave = async () => {
    await ask(call, 'Auth\\AuthLogout', {})
    return isReachable()
  }
  // The awaits in the array run from left to right, so this is before the sign-in, after it, and
  // after the sign-out.
  expect([await isReachable(), await come('member@example.com'), await leave()]).toEqual([false, true, false])
  // When the shopper signs in on the phone, the member can no longer be reached there.
  expect([await come('member@example.com'), await come('shopper@example.com')]).toEqual([true, false])

  await come('member@example.com')
  // A second session of the member ends the others, the phone's among them, without the phone
  // making a call.
  const elsewhere = openSession()
  signIn(elsewhere, personByEmail('member@example.com')!)
  signOutElsewhere(elsewhere)
  expect(await isReachable()).toBe(false)
})

test('from the day of a deactivation on no message leaves, and none is taken', async () => {
  const [recipient] = reachable()
  const SendAfter = `${day(2)} 09:00:00`
  // Both messages are for day 2 and are accepted, because the organization is still active when
  // they are planned.
  for (const Type of ['mobile', 'sms'] as const) expect((await send({ Type, SendAfter }, [recipient!])).success).toBe(true)
  await send({}, [recipient!])
  // Inactive from tomorrow: a message for day 2 is now refused, though today itself is still in
  // service.
  addStatus(1, { Status: 'Inactive', StatusStart: day(1) })
  expect((await send({ SendAfter }, [recipient!], callOf('staff', 'admin'))).success).toBe(false)
  vi.advanceTimersByTime(3 * 86_400_000)
  // An empty SendAfter means now, which after three days lies past the deactivation.
  expect((await send({ SendAfter: '' }, [recipient!], callOf('staff', 'admin'))).success).toBe(false)
  // The one push is the one sent at once before the deactivation. The planned push never arrives,
  // and the planned text is listed as Stopped.
  expect([pushesOf(recipient).length, smsSendsOf(1).map(({ Status }) => Status)]).toEqual([1, ['Stopped']])
})

const recipientLists = ['send-push', 'send-sms', 'manual-email']

// The last column names the lists that still offer the member. Somebody who is yet to begin stays
// in all three, since a message can be scheduled for later, while whoever has left is in none.
test.each<[string, (member: Person) => unknown, string[]]>([
  ['has switched all communications off', allOff, []],
  ['has left', (member) => (member.EligibilityEnd = day(-1)), []],
  ['has yet to begin', (member) => (member.EligibilityStart = day(1)), recipientLists],
  ['waits for the go-live', () => statusEntries.current.splice(0), recipientLists],
  ['was with an organisation that has ended', () => addStatus(1, { Status: 'Inactive', StatusStart: day(0) }), []],
])('who %s gets no push, text or mail, planned or not, but a reset code', async (_, happens, listedIn) => {
  // Noon leaves room for the two hours that pass below, so the day does not change in the middle
  // of the test.
  vi.setSystemTime(new Date().setHours(12, 0, 0))
  const [id] = reachable()
  const member = personByID(id!)!
  const staff = callOf('staff', 'admin')
  // Sends one of each kind. Push and text take null for now, but a manual mail needs a time, which
  // is given by Chicago's clock.
  const sendAll = async (isPlanned = false) => {
    const SendAfter = moment(isPlanned ? 1 : 0, 'hour')
    for (const Type of ['mobile', 'sms'] as const) await send({ Type, SendAfter: isPlanned ? SendAfter : null }, [id!], staff)
    const params = { ManualEmailID: 2, orgID: 1, Invitees: [id!], SendAfter: inZone(SendAfter, 'America/Chicago') }
    await ask(staff, 'Workstation\\AddManualEmailSends', params)
  }
  const arrived = () => {
    // Due mails have to be sent before they are counted.
    sendAllDue()
    return [pushesOf(id).length, smsSendsOf(1).filter(({ Status }) => Status === 'Sent').length, mails.current.length]
  }
  await sendAll()
  expect(arrived()).toEqual([1, 1, 1])
  // These are planned an hour ahead while the member can still be reached, so that the change
  // falls between planning and sending.
  await sendAll(true)

  await happens(member)
  vi.advanceTimersByTime(2 * 3_600_000)
  await sendAll()
  // The counts stay as they were: neither the planned messages nor the new attempts got through.
  expect(arrived()).toEqual([1, 1, 1])
  const choosable = async (action: string) => (await ask(staff, 'SelectEmployees\\Choosable', { action, searchText: '' })).payload!
  const lists = await Promise.all(recipientLists.map(choosable))
  expect(recipientLists.filter((_, place) => lists[place]!.includes(id!))).toEqual(listedIn)

  // A reset code is no such message and must arrive even with all communications off. The newest
  // mail stands first.
  await ask('member', 'Auth\\AuthForgotPassword', { employeeIDLong: member.EmployeeIDLong })
  expect(mails.current[0]).toMatchObject({ to: member.Email, subject: 'Your reset code' })
})

/**
 * Only codes with a ValidForSeconds above 0 have a text that changes.
 */
const live = () => qrCodes.current.find((each) => each.ValidForSeconds)!
const scan = (code: string) => ask('member', 'AddActivity\\AddQRActivity', { code, activityTypeID: 1 })

test('posters and live pages open for administrators and staff alone', () => {
  // Tries the poster and the live page as the given user, and turns each result into true or
  // false.
  const opens = (who: string) => [
    !!qrPoster({ id: listedCode(qrCodes.find(1)!).AppQRCodeIDLong, call: callOf(who) }),
    !!livePage(callOf(who), new URL(`http://sandbox/?code=${listedCode(live()).AppQRCodeIDLong}`)),
  ]
  expect(['admin', 'staff'].flatMap(opens)).not.toContain(false)
  expect(opens('member')).toEqual([false, false])
})

test('a code whose period is over is no longer offered', async () => {
  const offered = async () => (await ask('admin', 'Marketing\\GetQRCodes', {})).payload!.qrlist.length
  const before = await offered()
  // The last day was yesterday, so exactly this code leaves the list.
  live().EndDate = day(-1)
  expect(await offered()).toBe(before - 1)
})

test('a live text holds for its seconds and can not be made fresher', async () => {
  const old = textOf(live())
  // One second more than the text is valid for.
  vi.advanceTimersByTime((live().ValidForSeconds + 1) * 1000)
  // Puts the last 16 characters of the expired text after the front of a current one. Both parts
  // are genuine, but they do not belong together.
  const forged = textOf(live()).slice(0, -16) + old.slice(-16)
  // The code's fixed value is refused as well, as it says nothing about when it was read.
  for (const text of [old, forged, live().Code]) expect((await scan(text)).success).toBe(false)
})

// The check-in starts with the first text, the later text appears after 1500 seconds, and the call
// comes another 600 seconds on. The first text can not end it, and the total is 1500, not the 2100
// that have passed.
test('a later text ends the check-in of an earlier one, also when the call comes late', async () => {
  const first = textOf(live())
  const employeeActivityID = (await scan(first)).payload!.EmployeeActivityID
  const end = (code: string) => ask('member', 'AddActivity\\QRActivityDone', { code, duration: 1500, employeeActivityID })
  vi.advanceTimersByTime(1500_000)
  const later = textOf(live())
  vi.advanceTimersByTime(600_000)
  expect((await end(first)).success).toBe(false)
  expect((await end(later)).payload).toMatchObject({ IsCompleted: true, TotalDuration: 1500 })
})

test('after a lost reply the next text of a live code gives the check-in that runs', async () => {
  const svc = 'AddActivity\\AddQRActivity'
  // The draft key stays the same while the code's text moves on, as when a phone repeats a call
  // whose reply was lost.
  const scanAgain = async () =>
    answerOnce(
      { svc, draftKey: 'one', code: textOf(live()), activityTypeID: 1 } as unknown as UnifyRequest,
      callOf('member'),
      answers[svc] as never,
    )
  const first = await scanAgain()
  vi.advanceTimersByTime(90_000)
  // The same reply means that no second check-in was started.
  expect(await scanAgain()).toEqual(first)
})
