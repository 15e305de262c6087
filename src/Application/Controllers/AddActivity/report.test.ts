/*
 * Checks the reporting of an activity: the rows made from plan entries, the checks of amount, date
 * and attestation, the ways on offer and the right to report for others. The tests share the
 * units, the type and the entries below, while `beforeEach` renews the root data and the stubbed
 * services. The real modules run against these stubs, so a row passes through the same filtering
 * and building as on the screen.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { ActivityType, BaseUnit, IPAT } from '#contract/AddActivity'
import { dayjs, serverDay } from '#framework/dates'
import { provideService } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { defineState } from '#framework/states'
import { addActivityCommon } from './AddActivityCommon'
import { amountError, attestationError, dateError } from './checks'
import { methodsFor } from './methods'
import { opensReportForOthers } from './rights'

/**
 * Gives a pair of ID and unit, the shape that `Object.fromEntries` needs for a record keyed by ID.
 */
const unit = (BaseUnitID: number, UnitPlural: string, more: Partial<BaseUnit> = {}) => [
  BaseUnitID,
  { BaseUnitID, UnitPlural, ConversionFactor: 1, ...more },
]
const distance = { BaseMeasure: 'Distance (by foot)', ActivityField: 'TotalDistance' } as const
/**
 * Units 7, 3 and 12 share a measure and so can stand in for each other. Their factors are handy
 * numbers, not real ones: 2 miles equal 5 kilometers or 1000 paces here.
 */
const BaseUnits = Object.fromEntries([
  unit(1, 'visits'),
  unit(2, 'glasses'),
  unit(7, 'miles', { ...distance, ConversionFactor: 2 }),
  unit(3, 'kilometers', { ...distance, ConversionFactor: 5 }),
  unit(12, 'paces', { ...distance, ConversionFactor: 1000 }),
  unit(4, 'dollars', { BaseMeasure: 'Currency' }),
  unit(5, 'minutes', { BaseMeasure: 'Duration' }),
]) as Record<string, BaseUnit>
/**
 * Gives three of the units a role: 1 is attendance, 4 the count and 7 the distance, with a maximum
 * of 10. Unit 5 has none, so its row shows the plain case.
 */
const type = { ActivityTypeID: 12, AttendanceUnitID: 1, CountUnitID: 4, DistanceUnitID: 7, DistanceUnitMax: 10 } as ActivityType
const ipats = [1, 7, 4, 5].map((BaseUnitID) => ({ ActivityTypeID: 12, BaseUnitID })) as IPAT[]
const rows = () =>
  addActivityCommon.GetReportableBaseUnits(addActivityCommon.FilterIPATsForState(ipats, { params: { activitytypeid: '12' } })!)

/**
 * Read when a request is made, so a test can set another reply before it builds its rows.
 */
let reply: object | null
let told = ''
// The services must be in place before `rows()` runs, because an attendance row asks for its
// places at once. The stub of `masked` simply runs the work.
beforeEach(() => {
  reply = { success: true, payload: { Titles: ['Harbor Pool'] } }
  root.RootData = { BaseUnits, ActivityTypes: [type] }
  provideService('UI', { masked: (work: () => unknown) => work(), ShowAlert: (text: string) => (told = text) } as never)
  provideService('UnifyAPI', { Request: () => Promise.resolve(reply) } as never)
})
afterEach(() => vi.useRealTimers())

test('each plan entry asks for its amount in its own way', async () => {
  const [place, walked, spent, spentTime] = rows()
  // Holds because the reply with the places can't have arrived yet: nothing has been awaited since
  // `rows()`. The wait at the end sees the label change.
  expect(place).toMatchObject({ IsAttendance: true, Label: 'Enter the name of the Location' })
  expect(walked).toMatchObject({ Label: 'Distance', Step: '0.01', BaseUnitIDChosen: 7 })
  expect(walked!.BaseUnits.map((each) => each.BaseUnitID)).toEqual([3, 7, 12])
  // Dollars are the type's count unit, but a currency isn't asked for with "How many", and its
  // step allows cents.
  expect(spent).toMatchObject({ Label: 'dollars', Step: '0.01' })
  expect(spentTime).toMatchObject({ Label: 'minutes', Step: '0.01' })
  await vi.waitFor(() =>
    expect(place).toMatchObject({ AttendanceTitles: ['Harbor Pool'], Label: 'Choose or Enter the name of the Location' }),
  )
})

test('a type that the member can not report leads to the dashboard, which says why', () => {
  const go = vi.spyOn(navigation, 'go').mockResolvedValue()
  expect(addActivityCommon.FilterIPATsForState(ipats, { params: { activitytypeid: '9' } })).toBeUndefined()
  expect(go).toHaveBeenCalledWith('app.dashboard', {}, { reload: true, replace: true })
  expect(told).toBe('This activity is not part of your program.')
  // Without an ID in the params there is nothing to refuse, so the result is an empty list and not
  // undefined.
  expect(addActivityCommon.FilterIPATsForState(ipats, { params: {} })).toEqual([])
})

test('a maximum holds in the chosen unit', () => {
  const walked = rows()[1]!
  const errorOf = (Value: number, BaseUnitIDChosen: number) => amountError([{ ...walked, Value, BaseUnitIDChosen }])
  // 25 kilometers are 25 / 5 * 2 = 10 miles, exactly the maximum, which is still allowed. A
  // maximum of 0 sets no limit, so 99 passes.
  expect([
    errorOf(10, 7),
    errorOf(25, 3),
    amountError([{ ...walked, ipat: { ...walked.ipat, ActivityType: { ...type, DistanceUnitMax: 0 } }, Value: 99 }]),
  ]).toEqual([undefined, undefined, undefined])
  // 25.5 kilometers are 10.2 miles, just over the maximum of 10. The message names the chosen
  // unit, not the type's own.
  expect(errorOf(25.5, 3)).toBe('The amount of kilometers you entered is too large')
})

test('a report counts for a day within the last year and the eligibility', () => {
  // Months count from 0 here, so today is 31 March 2026. Noon keeps the day well away from
  // midnight.
  vi.useFakeTimers({ now: new Date(2026, 2, 31, 12) })
  const errorOf = (text: string | null, more: Partial<ActivityType> = {}, start?: string) =>
    dateError(text === null ? null : dayjs(text).toDate(), { ...type, ...more }, start)
  expect(errorOf(null)).toBe('Please enter a date for this activity')
  expect(errorOf('soon')).toBe('Please enter a valid date')
  expect(errorOf('2026-04-01')).toBe('You may not log activities in the future')
  // The same date a year ago is already too old; the day after it is the first one allowed.
  expect(errorOf('2025-03-31')).toBe('You may only report activities within the last year')
  expect(errorOf('2025-04-01')).toBeUndefined()
  // The first day of eligibility counts: 1 March is refused and 2 March accepted.
  expect(errorOf('2026-03-01', {}, '2026-03-02')).toBe('You may only report activities when you were eligible')
  expect(errorOf('2026-03-02', {}, '2026-03-02')).toBeUndefined()
  const month = { ForcedDuration: 30 * 86400 }
  // Without the forced duration both would be refused, the first as older than a year and the
  // second as before the eligibility.
  expect([errorOf('2024-03-01', month), errorOf('2026-02-10', month, '2026-03-02')]).toEqual([undefined, undefined])
  expect(errorOf(serverDay())).toBeUndefined()
})

test('an attestation is signed first, then answered, then right', () => {
  const question = { AttestationQuestionID: 1, SurveyQuestion: { Question: '', Type: 'yes_no' as const } }
  const signed = { data: '<svg/>' }
  expect(attestationError([question], {})).toBe('Please sign the attestation')
  expect(attestationError([question], signed)).toBe('Please answer all attestation questions')
  // Only an explicit false asks for a revision. The last case leaves `answerCorrect` undefined and
  // passes.
  expect(attestationError([{ ...question, answered: true, answerCorrect: false }], signed)).toBe(
    'Please revise attestation question response(s)',
  )
  expect(attestationError([{ ...question, answered: true }], signed)).toBeUndefined()
})

test('the ways to report follow the entries, each once', () => {
  const byHand = { AllowSelfReportedActivity: true }
  const entries = [
    { ...byHand, DocName: null },
    { ...byHand, AllowDeviceReportActivity: true },
    { AllowDocUploadActivity: true, DocName: 'gym receipt' },
  ]
  const offered = () => methodsFor(entries as IPAT[]).map(({ Name }) => Name)
  // Embedded pages know no devices.
  expect(offered()).toEqual(['Manually Report It', 'Upload a Gym Receipt'])
  // Nothing takes this state back, so the expectation without devices has to come first. The
  // device way then lands second, since the first entry offers only the manual one.
  defineState('app.devices', {})
  expect(offered()).toEqual(['Manually Report It', 'Sync a Fitness Tracker / App', 'Upload a Gym Receipt'])
})

test.each([
  ['an administrator', ['admin-reporting'], false, [true, false]],
  ['staff', [], true, [false, true]],
  ['a member', [], false, [false, false]],
])('%s reports for others in the mode that is theirs', (_, EmployeePermissionList, ShowKestrovaAdminTools, opens) => {
  // `beforeEach` renews `RootData` but not `ShowKestrovaAdminTools`, so each case sets both.
  Object.assign(root, { RootData: { Individual: { EmployeePermissionList } }, ShowKestrovaAdminTools })
  // The first value is for the ordinary mode and the second for the staff's. Neither right opens
  // the other's mode.
  expect([{}, { kestrovaadmin: true }].map(opensReportForOthers)).toEqual(opens)
})
