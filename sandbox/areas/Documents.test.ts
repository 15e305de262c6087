/*
 * Tests how a member's documents are sent in, credited and opened again. A submission takes its
 * calls in order: AddDocActivity opens an envelope with the answers, AddDocActivityUpload puts
 * each file in its place, and AddDocActivityComplete hands it over. Some tests call the answers
 * directly with a small made-up call, and others go through ask. Several move the clock, and have
 * to set it back so that later tests see the real time.
 */
import dayjs from 'dayjs'
import { beforeEach, expect, test, vi } from 'vitest'
import type { DocAnswer } from '#contract/Documents'
import type { Call } from '../server/answers'
import { storedDocument, withPasses } from '../activities/storedDocuments'
import { recordsOf } from '../data/activityRecords'
import { approvals } from '../data/approvals'
import { personByEmail } from '../data/people'
import { planOf } from '../data/plans'
import { day, followClock } from '../tools/dates'
import { ask } from '../server/ask'
import { openSession, signIn } from '../server/sessions'
import { resetAll } from '../server/state'
import { answers } from './index'

/**
 * Holds just a session, cookies and files, and is cast to Call for the answers under test.
 */
const callOf = (email: string, cookies = {}) =>
  ({ session: { employeeID: personByEmail(email)!.EmployeeID }, cookies, files: {} }) as unknown as Call
const member = callOf('member@example.com')
const uploaddoc = 'data:image/jpeg;base64,AAAA'

/**
 * Opens an envelope for activity type 8 with a name and a date. The default zone lies far ahead of
 * UTC, so that a mix-up of days shows.
 */
function open(date: string, call = member, name: DocAnswer['Answer'] = 1, tz = 'Pacific/Auckland') {
  const answerGroups = [
    {
      PlanActivityTypeID: 9,
      Answers: [
        { IPATDocRequirementID: 901, Answer: name },
        { IPATDocRequirementID: 902, Answer: date },
      ],
    },
  ]
  return answers['AddActivity\\AddDocActivity']!({ activityTypeID: 8, docCountTotal: 1, answerGroups, ...{ tz } }, call)
}

beforeEach(resetAll)

test('a date is the day that was picked, whether it comes as an instant or as text', async () => {
  // Noon UTC four days ago is already midnight or later on the next day in Auckland, so all three
  // forms mean the day three days ago.
  for (const sent of [`${day(-4)}T12:00:00.000Z`, day(-3), dayjs(day(-3)).format('MM/DD/YYYY')]) {
    expect((await open(sent)).payload).toMatchObject({
      EmployeeDocAnswerGroups: [{ EmployeeDocAnswers: [{ Answer: '1' }, { Answer: day(-3) }] }],
    })
  }
  // A day that the calendar does not have, one 500 days back and a name answered with 0 are each
  // refused.
  for (const refused of [open('2099-02-31'), open(day(-500)), open(day(-3), member, 0)]) expect((await refused).success).toBe(false)
})

test('a document holds no more than a report by hand', async () => {
  const bought = async (dollars: number) => {
    const Answers = [
      { IPATDocRequirementID: 1002, Answer: day(-3) },
      { IPATDocRequirementID: 1003, Answer: dollars },
      { IPATDocRequirementID: 1004, Answer: 100400 },
    ]
    const answerGroups = [{ PlanActivityTypeID: 10, Answers }]
    return (await ask('member', 'AddActivity\\AddDocActivity', { activityTypeID: 9, docCountTotal: 1, answerGroups })).success
  }
  // Both purchases differ in their amount alone, so 8900 is what gets the second one refused.
  expect([await bought(300), await bought(8900)]).toEqual([true, false])
})

test('an envelope is completed by its member alone, once, and only with all its documents', async () => {
  const params = { activityTypeID: 8, docCountTotal: 1, employeeDocEnvelopeID: (await open(day(-1))).payload!.EmployeeDocEnvelopeID }
  const complete = async (call = member) => (await answers['AddActivity\\AddDocActivityComplete']!(params, call)).success
  // Nothing has been uploaded yet, and the envelope expects one document.
  expect(await complete()).toBe(false)
  await answers['AddActivity\\AddDocActivityUpload']!({ ...params, docCount: 0, uploaddoc }, member)
  // The calls run from left to right: somebody else does not reach the envelope, its member
  // completes it, and by the third call it is no longer open.
  expect([await complete(callOf('admin@example.com')), await complete(), await complete()]).toEqual([false, true, false])
})

test('what a reviewer hands in for a member is credited at once, but no day to come by the clock of their call', async () => {
  // Sets the clock of the call three days ahead, so that day(0) below is a day still to come by
  // the machine's own clock.
  followClock(Date.now() / 1000 + 3 * 86_400)
  const maya = personByEmail('member@example.com')!
  // The cookie opens Maya's account for the staff member: the envelope is hers, while the real
  // caller remains staff.
  const staff = callOf('staff@example.com', { ai: maya.EncryptedEmployeeID })
  const handIn = async (date: string) => {
    const params = { activityTypeID: 8, docCountTotal: 1, employeeDocEnvelopeID: (await open(date, staff)).payload!.EmployeeDocEnvelopeID }
    await answers['AddActivity\\AddDocActivityUpload']!({ ...params, docCount: 0, uploaddoc }, staff)
    return (await answers['AddActivity\\AddDocActivityComplete']!(params, staff)).payload
  }
  // Today's document is credited at once. The one dated 300 days ahead is accepted as a submission
  // but left for review.
  expect([await handIn(day(0)), await handIn(day(300))]).toEqual([{ IsWorked: true }, { IsWorked: false }])
  expect(recordsOf(maya).at(-1)).toMatchObject({ ActivityTypeID: 8, IsDocUploaded: true, BenefitAmount: 50 })
  followClock(0)
})

test('a document that is asked for no date counts for the day on which it came, by the clock of who sent it', async () => {
  // Two in the morning UTC on New Year's Day is still six in the evening of 31 December in Los
  // Angeles.
  vi.setSystemTime('2027-01-01T02:00:00Z')
  // The state was reset under the real clock before the test began, so it is built again under the
  // new one.
  resetAll()
  const maya = personByEmail('member@example.com')!
  // With no requirements left there is no date to answer, and an empty list of answer groups is
  // enough.
  planOf(maya)!.IPATs.find((each) => each.ActivityTypeID === 8)!.IPATDocRequirements = []
  const staff = { ...callOf('staff@example.com', { ai: maya.EncryptedEmployeeID }), tz: 'America/Los_Angeles' }
  const sent = { activityTypeID: 8, docCountTotal: 1, answerGroups: [] }
  const { EmployeeDocEnvelopeID: employeeDocEnvelopeID } = (await ask(staff, 'AddActivity\\AddDocActivity', sent)).payload!
  await ask(staff, 'AddActivity\\AddDocActivityUpload', { ...sent, employeeDocEnvelopeID, docCount: 0, uploaddoc })
  await ask(staff, 'AddActivity\\AddDocActivityComplete', { ...sent, employeeDocEnvelopeID })
  expect(recordsOf(maya).find((each) => each.ActivityTypeID === 8)).toMatchObject({ ActivityDate: '2026-12-31 00:00:00' })
  vi.useRealTimers()
})

test('a document opens for its member, the approver and staff; with an address from the phone for some hours', async () => {
  const ben = personByEmail('ben.carver@example.com')!
  const address = approvals.current.find((each) => each.envelope.EmployeeID === ben.EmployeeID)!.envelope.EmployeeDocs[0]!.CloudPath
  // Tells whether a path opens in a fresh session. An empty email leaves the session without
  // anybody signed in.
  const opens = (email: string, path = address) => {
    const session = openSession()
    if (email) signIn(session, personByEmail(email)!)
    return !!storedDocument({ url: new URL(path, 'http://sandbox'), form: new URLSearchParams(), cookies: { s: session.handle } })
  }
  const readers = [ben.Email!, 'admin@example.com', 'staff@example.com', 'member@example.com', 'partner@example.com', '']
  expect(readers.map((each) => opens(each))).toEqual([true, true, true, false, false, false])

  // The plain member may not open Ben's document, so the address comes back without a pass. For
  // Ben it gets one.
  expect(withPasses({ address }, member)).toEqual({ address })
  const given = withPasses({ address }, callOf(ben.Email!)).address
  // The pass opens the document without a sign-in, but not once a single digit has been added to
  // it.
  expect([opens('', given), opens('', given.replace('pass=', 'pass=9'))]).toEqual([true, false])
  vi.setSystemTime(Date.now() + 5 * 3_600_000)
  // Five hours later the same address has run out.
  expect(opens('', given)).toBe(false)
  vi.useRealTimers()
})
