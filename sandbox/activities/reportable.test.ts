/*
 * Checks what can still be reported for a day whose plan has since changed, and by which plan that
 * day is judged and paid. The tests set the clock, alter a plan or a person, move the clock on and
 * then ask the server what is offered and what a report brings. The order matters, because the day
 * of a change fixes the last day of the former plan: a change on Jan 10, 2027 leaves Jan 9, or an
 * earlier day if the person was away by then. Before each test the data are reset with the clock
 * at Dec 30, 2026.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { UserRow } from '#contract/ManageUsers'
import type { FeatureSet } from '#contract/Menu'
import type { Plan } from '#contract/Plan'
import { activityFiles } from '../data/activityFiles'
import { recordsOf } from '../data/activityRecords'
import { biometricTypes } from '../data/biometrics'
import { challenges } from '../data/challenges'
import { personByEmail } from '../data/people'
import { planByID, planOf } from '../data/plans'
import { units } from '../data/units'
import { finishBackgroundWork } from '../imports/background'
import { keepRewards } from '../plans/reckoning'
import { earningRuleOf, type EntryRecord } from '../plans/rules'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'
import { rowOf } from '../users/values'

const [cycling, physical, membership, pledge] = [4, 8, 10, 11]
const ben = () => personByEmail('ben.carver@example.com')!
/**
 * Without a zone the time is read as local, and noon stays clear of either midnight.
 */
const on = (day: string) => vi.setSystemTime(`${day}T12:00:00`)

beforeEach(() => {
  // Timers stay real, so that whatever waits for one while a request is answered still goes on.
  // The clock is set before the reset, so that data made relative to today start from Dec 30.
  vi.useFakeTimers({ toFake: ['Date'] })
  on('2026-12-30')
  resetAll()
})
afterEach(() => void vi.useRealTimers())

/**
 * With null and a plan of another ID this stands for a replacement; with 1 it saves over the plan
 * that Ben has.
 */
const save = (PlanID: number | null, change: Plan) =>
  ask(callOf('staff', 'admin'), 'CompanySettings\\Products\\SaveOrganizationFeatureSets', {
    featuresets: [{ FeatureSetID: ben().FeatureSetID, PlanID, Plan: change } as unknown as FeatureSet],
  })
/**
 * The change is made to a copy, so that the stored plan is still the old one when the request
 * arrives and its terms can be kept for the days before.
 */
const edited = (change: (plan: Plan) => void) => {
  const plan = structuredClone(planOf(ben())!)
  change(plan)
  return save(1, plan)
}
const without = (...types: number[]) =>
  edited((plan) => (plan.IPATs = plan.IPATs!.filter(({ ActivityTypeID }) => !types.includes(ActivityTypeID))))

/**
 * Today's entry comes without a LastDay and before those of former plans, which carry theirs.
 */
const offered = async (typeID: number) =>
  (await ask('ben.carver', 'AddActivity\\AvailableActivityTypes', {})).payload!.ipats!.filter((each) => each.ActivityTypeID === typeID)
/**
 * Gives the amount paid or else the message of the refusal, so that one expectation can tell them
 * apart. Passing empIDs changes both the caller and the reporting type: the administrator then
 * reports for these people instead of Ben for himself.
 */
async function report(activityTypeID: number, day: string, BaseUnitID = units.time, empIDs?: number[]) {
  const properties = [{ BaseUnitID, Value: 1, Title: null }]
  const reportingType = empIDs ? 'AdminReported' : 'SelfReported'
  const sent = { activityTypeID, whenOccur: `${day} 00:00:00`, properties, reportingType, empIDs } as const
  const { success, message, payload } = await ask(empIDs ? 'admin' : 'ben.carver', 'AddActivity\\AddReportActivity', sent)
  return success ? payload!.BenefitAmount : message
}

test.each<[string, () => Promise<unknown>]>([
  ['was edited', () => without(membership)],
  ['was replaced by a template', () => save(null, { ...structuredClone(planByID(5)!), PlanID: 'pNew' })],
  [
    'is that of a former user group',
    () => ask('admin', 'CRUD\\Users', { action: 'edit', body: { ...rowOf(ben()), FeatureSetName: 'Complete health' } }),
  ],
])('what a plan no longer has can be reported for the days on which it did, also after that %s', async (_, change) => {
  // All three changes fall on Jan 10, so the former plan ends on Jan 9 whichever way it was lost.
  on('2027-01-10')
  expect(await change()).toMatchObject({ success: true })
  on('2027-01-20')
  expect(await offered(membership)).toMatchObject([{ LastDay: '2027-01-09' }])
  expect(await report(membership, '2027-01-10')).toBe('Your plan had this activity until Jan 9, 2027.')
  expect(await report(membership, '2027-01-10', units.time, [ben().EmployeeID])).toMatch('not in the plan of Ben Carver on that day')
  expect([await report(membership, '2027-01-09'), await report(membership, '2026-12-31', units.time, [ben().EmployeeID])]).toEqual([20, 20])
  // 365 days after Jan 9, 2027 is Jan 9, 2028, and from that day on paidTypes counts the former
  // plan as over.
  on('2028-01-09')
  expect(await offered(membership)).toEqual([])
})

// Ben's service begins on Jan 10, the day after the former plan's last. A ride on Jan 9 was over
// by then, but a membership that began on Jan 9 runs on into his service, as lastDayCovered
// reckons with its ForcedDuration. That is why a report for a day before his start is paid.
test('whoever joined after a change is offered of the former plan only what still lasted then', async () => {
  on('2027-01-10')
  ben().EligibilityStart = '2027-01-10'
  await without(cycling, membership)
  expect([await offered(cycling), await offered(membership)].map((entries) => entries.some((each) => each.LastDay))).toEqual([false, true])
  expect(await report(membership, '2027-01-09')).toBe(20)
})

// Ben is away from Jan 4 to Jan 19. The plan without cycling that held on Jan 10 and 11 began and
// ended in that time, so it is passed over, and the plan before it ends for him on Jan 3, his last
// day of service, instead of Jan 9.
test('what a plan lost while somebody was away can be reported for the days before they left, and biometrics too', async () => {
  const change = (dates: Partial<UserRow>) => ask('admin', 'CRUD\\Users', { action: 'edit', body: { ...rowOf(ben()), ...dates } })
  challenges.current.length = 0
  on('2027-01-04')
  await change({ EligibilityEnd: '2027-01-03' })
  on('2027-01-10')
  await without(cycling)
  on('2027-01-12')
  await without(physical)
  on('2027-01-20')
  await change({ EligibilityStart: '2027-01-20', EligibilityEnd: '' })
  // The lengths of the lists are compared, too: the membership must be offered once, as today's
  // plan still has it and a former entry would repeat it.
  expect([await offered(cycling), await offered(membership)]).toMatchObject([[{ LastDay: '2027-01-03' }], [{}]])
  expect([await report(cycling, '2027-01-05', units.mile), await report(cycling, '2027-01-03', units.mile)]).toEqual([
    'The activity lies outside the time of eligibility.',
    expect.any(Number),
  ])
  // The three days tried below are the last before he left, the first of his absence and the day
  // of his return.
  const weigh = async (whenOccur: string) => {
    const { BiometricTypeID, BaseUnitID: OriginalBaseUnitID = null } = biometricTypes[0]!
    const biometrics = [{ BiometricTypeID, Value: 60, OriginalBaseUnitID }]
    return (await ask('ben.carver', 'AddActivity\\AddReportBiometric', { biometrics, whenOccur })).success
  }
  expect([await weigh('2027-01-03'), await weigh('2027-01-04'), await weigh('2027-01-20')]).toEqual([true, false, true])
})

// The number is what a self-report for Jan 2, a day of the new plan, brings. The document for Dec
// 20 brings 50 in all three cases, since it goes by the plan of its own day.
test.each<[string, () => Promise<unknown>, number]>([
  ['lacks its activity', () => without(physical), 0],
  [
    'wants no document',
    () =>
      edited((plan) => {
        const entry = plan.IPATs!.find((each) => each.ActivityTypeID === physical)!
        Object.assign(entry, { AllowDocUploadActivity: false, AllowSelfReportedActivity: true })
      }),
    50,
  ],
  [
    'wants no document and pays less',
    () =>
      edited((plan) => {
        // The cast lets earningRuleOf take the entry of the copied plan; the lower value then
        // reaches the server with the save.
        const entry = plan.IPATs!.find((each) => each.ActivityTypeID === physical)! as EntryRecord
        Object.assign(entry, { AllowDocUploadActivity: false, AllowSelfReportedActivity: true, IPATDocRequirements: [] })
        earningRuleOf(entry)!.Value = 40
      }),
    40,
  ],
])('a document of last year is taken and paid until its deadline, but none for a day of a plan that %s', async (_, change, now) => {
  on('2027-01-01')
  await change()
  // Goes through the three requests in their order: the first opens an envelope, whose ID the
  // upload and the completion need. The amount is read from the record afterwards.
  const handIn = async (day: string) => {
    const { PlanActivityTypeID, AskedIPATDocRequirements } = (await offered(physical)).find((each) => each.AllowDocUploadActivity)!
    // The day reaches the server as the answer to the requirement that asks for the activity date,
    // for the request has no field of its own for it.
    const Answers = AskedIPATDocRequirements!.map(({ IPATDocRequirementID, DocRequirement: { IsActivityDate } }) => ({
      IPATDocRequirementID,
      Answer: IsActivityDate ? day : 1,
    }))
    const sent = { activityTypeID: physical, docCountTotal: 1, answerGroups: [{ PlanActivityTypeID, Answers }] }
    const call = callOf('staff', 'ben.carver')
    const { payload, message } = await ask(call, 'AddActivity\\AddDocActivity', sent)
    // A refused day gets no envelope, so there is nothing to upload and the message is the result.
    if (!payload) return message
    const { EmployeeDocEnvelopeID: employeeDocEnvelopeID } = payload
    const opened = { ...sent, employeeDocEnvelopeID }
    await ask(call, 'AddActivity\\AddDocActivityUpload', { ...opened, docCount: 0, uploaddoc: 'data:image/jpeg;base64,AAAA' })
    await ask(call, 'AddActivity\\AddDocActivityComplete', opened)
    return recordsOf(ben()).find((each) => each.ActivityTypeID === physical)!.BenefitAmount
  }
  // Jan 30 is 30 days after the plan's last day and still in time. On Jan 31, checked at the end,
  // the former entry is no longer offered.
  on('2027-01-30')
  expect([await handIn('2027-01-01'), await handIn('2026-12-20')]).toEqual(['Your plan had this activity until Dec 31, 2026.', 50])
  // A requirement counts physicals, too, also without a document.
  expect(await report(physical, '2026-12-20')).toMatch('Please upload a document.')
  expect(await report(physical, '2027-01-02')).toBe(now)
  on('2027-01-31')
  expect((await offered(physical)).filter((each) => each.LastDay)).toEqual([])
})

// Self-reporting is closed from Jan 3 to Jan 9. While it is closed, Jan 5 is refused and Jan 2
// named as the last day. Once it is open again, Jan 5 is paid, although the plan of that day did
// not allow it. Days that asked for a document are treated otherwise, as the test above shows for
// Dec 20.
test('a way to report that was forgotten holds for the days before, too', async () => {
  const openToMembers = (AllowSelfReportedActivity: boolean) =>
    edited(
      (plan) =>
        void Object.assign(
          plan.IPATs!.find((each) => each.ActivityTypeID === membership)!,
          { AllowSelfReportedActivity },
        ),
    )
  on('2027-01-03')
  await openToMembers(false)
  on('2027-01-10')
  expect(await report(membership, '2027-01-05')).toMatch('until Jan 2, 2027')
  await openToMembers(true)
  expect(await report(membership, '2027-01-05')).toBe(20)
})

test('an administrator reports for others by their plans, also what the own one lacks', async () => {
  const [fair, health] = [13, planByID(3)!]
  const listed = async (typeID: number) =>
    (await ask('admin', 'AddActivity\\AvailableActivityTypes', {})).payload!.ipats!.filter((each) => each.ActivityTypeID === typeID)
  const forBen = (typeID: number, day: string) => report(typeID, day, units.time, [ben().EmployeeID])
  expect(await forBen(fair, '2026-12-29')).toMatch('could not be reported by others for Ben Carver')
  await ask('admin', 'CRUD\\Users', { action: 'edit', body: { ...rowOf(ben()), FeatureSetName: 'Complete health' } })
  on('2027-01-10')
  // The entry comes from a colleague's plan, so it is open for reporting on others but not for the
  // administrator's own use.
  expect(await listed(fair)).toContainEqual(expect.objectContaining({ AllowAdminReportedActivity: true, AllowSelfReportedActivity: false }))
  expect(await forBen(fair, '2027-01-09')).toBe(10)

  // The administrator's own service now begins after the fair has left the plan. It must still be
  // listed, because for others the plans of colleagues count and not the administrator's days.
  personByEmail('admin@example.com')!.EligibilityStart = '2027-01-15'
  // The plan is changed in place here, without a save request, so its terms have to be kept first.
  // Otherwise nothing would be left to tell that it had the fair until Jan 9.
  keepRewards(health)
  health.IPATs = health.IPATs.filter((each) => each.ActivityTypeID !== fair)
  on('2027-01-20')
  expect(await listed(fair)).toContainEqual(expect.objectContaining({ AllowAdminReportedActivity: true, LastDay: '2027-01-09' }))
  expect(await forBen(fair, '2027-01-08')).toBe(10)
  expect(await forBen(fair, '2027-01-10')).toMatch('not in the plan of Ben Carver on that day')
})

test('an administrator whose plan asks for miles reports nothing for somebody who is paid by the minute', async () => {
  const running = 3
  await ask('admin', 'CRUD\\Users', { action: 'edit', body: { ...rowOf(ben()), FeatureSetName: 'Complete health' } })
  const forBen = () => report(running, '2027-01-09', units.mile, [ben().EmployeeID])
  on('2027-01-10')
  // The same report succeeds before the unit changes, which shows that the later refusal comes
  // from the unit alone.
  expect(await forBen()).toBeGreaterThan(0)
  // No terms are kept before this change, so minutes count for Jan 9 as well.
  for (const each of planByID(3)!.IPATs) if (each.ActivityTypeID === running) each.BaseUnitID = units.minute
  expect(await forBen()).toMatch('was counted in another unit for Ben Carver')
})

test('each row of a file goes by the plan of its day', async () => {
  on('2027-01-10')
  await without(membership)
  const data = Buffer.from('Email,Date\nben.carver@example.com,2027-01-09\nben.carver@example.com,2027-01-10')
  // The content travels in the call's files; the Blob in the body is empty and just fills the
  // field.
  const call = { ...callOf('admin'), files: { activityFile: { name: 'members.csv', type: '', data } } }
  const sent = { activityFile: new Blob(), unifyapifileupload: true, activityTypeID: membership, realInd: false } as const
  expect(await ask(call, 'AddActivity\\SubmitActivityFile', sent)).toMatchObject({ success: true })
  // The rows are handled after the reply, so the notes are complete only when this work is done.
  finishBackgroundWork()
  // The headings are row 1, so Jan 9 is row 2 and passes, while Jan 10 is row 3 and gives the one
  // note.
  expect(activityFiles.current.at(-1)!.ErrorNotes).toEqual([expect.stringMatching(/^Row 3: .*not in the plan of Ben Carver/)])
})

test('a day is reported in the unit by which its plan paid, also where the new one has the activity', async () => {
  on('2027-01-10')
  challenges.current.length = 0
  await edited((plan) => (plan.IPATs!.find((each) => each.ActivityTypeID === cycling)!.BaseUnitID = units.minute))
  expect(await report(cycling, '2027-01-09', units.minute)).toBe('The amount of the activity is not valid.')
  expect(await report(cycling, '2027-01-09', units.mile)).toBeGreaterThan(0)
  expect(await report(cycling, '2027-01-10', units.minute)).toBeGreaterThan(0)
  // It was a slip.
  on('2027-01-12')
  // Now there are three spans: miles until Jan 9, minutes on Jan 10 and 11, miles from Jan 12. A
  // former plan is compared with the one that followed it, not just with today's, so the slip
  // keeps its two days.
  await edited((plan) => (plan.IPATs!.find((each) => each.ActivityTypeID === cycling)!.BaseUnitID = units.mile))
  expect(await report(cycling, '2027-01-08', units.mile)).toBeGreaterThan(0)
  expect(await report(cycling, '2027-01-11', units.minute)).toBeGreaterThan(0)
  expect(await report(cycling, '2027-01-12', units.mile)).toBeGreaterThan(0)
})

test('each day asks the attestation of its own plan', async () => {
  on('2027-01-10')
  await edited((plan) => {
    const entry = plan.IPATs!.find((each) => each.ActivityTypeID === pledge)!
    Object.assign(entry, { AllowAdminReportedActivity: !entry.AllowAdminReportedActivity })
    // Of two questions one is left, hence the lengths 1 and 2 below.
    entry.AttestationQuestions = entry.AttestationQuestions!.slice(1)
    earningRuleOf(entry as EntryRecord)!.Value = 40
  })
  const { ipats, attestationQuestions } = (await ask('ben.carver', 'AddActivity\\AvailableActivityTypes', {})).payload!
  // Relies on today's entry coming first. Its questions are looked up by PlanActivityTypeID,
  // whereas the former entry carries its own.
  const [today, former] = ipats!.filter((each) => each.ActivityTypeID === pledge)
  expect([attestationQuestions![today!.PlanActivityTypeID], former!.AttestationQuestions].map((asked) => asked!.length)).toEqual([1, 2])
})
