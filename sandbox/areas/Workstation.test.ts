/*
 * Tests the workstation's endpoints through `ask`, in the name of sample people such as staff,
 * reviewer and member. It covers who may call them, how a biometric form is decided and reopened,
 * which case comes next, and how QR codes are stored and scanned. State is reset before each test,
 * so the ids and counts named here are those of the sample data. The helpers of each group send a
 * complete request, of which a test varies the part it is about.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import type { AppQRCode } from '#contract/Whitelist'
import { biometricForms } from '../data/biometricForms'
import { measurements } from '../data/biometrics'
import { personByEmail } from '../data/people'
import { qrCodes } from '../data/places'
import { units } from '../data/units'
import { ask } from '../server/ask'
import { resetAll } from '../server/state'
import { noticesOf } from '../shares/notices'
import { day } from '../tools/dates'

beforeEach(resetAll)

test.each([
  'CRUD\\FoundIndividuals',
  'CRUD\\AppQRCodes',
  'CRUD\\EmployeeBiometricForms',
  'Workstation\\GetAppQRCode',
  'Workstation\\SaveAppQRCode',
  'Workstation\\GetEmployeeBiometricForm',
  'Workstation\\UnworkEmployeeBiometricForm',
  'Workstation\\UnworkedCounts',
  'Workstation\\GetNextCase',
  'Workstation\\GetFeedbackSurvey',
] as const)('%s is for staff alone', async (endpoint) => {
  // One set of params serves all these endpoints: code 1 for those about QR codes, form 94 for the
  // others.
  const id = endpoint.includes('QR') ? 1 : 94
  const params = { id, list: 'biometric_forms', record: qrCodes.find(1), offset: 0, limit: 1, rowGroups: [], groupKeys: [] }
  // Staff succeed with the very params that the admin is refused for, so the refusal is about the
  // caller and not the request.
  expect((await ask('admin', endpoint, params as never)).success).toBe(false)
  expect((await ask('staff', endpoint, params as never)).success).toBe(true)
})

describe('biometric forms', () => {
  // Sends seven measurements, of which only type 1, Systolic, has a value. The others are marked
  // as not in the document, so that they don't count as missing.
  const submit = (who: string, id: number, first: number | null, ScreeningDate: string | null = day(-7)) =>
    ask(who, 'Workstation\\AcceptEmployeeBiometricForm', {
      id,
      TimeTaken: 12,
      ScreeningDate,
      BiometricFormLines: [1, 2, 3, 4, 5, 6, 7].map((BiometricTypeID) => ({
        BiometricTypeID,
        Value: BiometricTypeID === 1 ? first : null,
        NotInDocument: BiometricTypeID !== 1,
      })),
    })
  const unwork = (id: number) => ask('staff', 'Workstation\\UnworkEmployeeBiometricForm', { id })
  // Reads the stored measurements themselves, to see what a decision leaves behind.
  const valuesOf = (id: number) => measurements.current.filter((each) => each.EmployeeBiometricFormID === id).map(({ Value }) => Value)

  test('a form is decided once, and each later decision replaces the values', async () => {
    expect((await submit('staff', 98, null, null)).message).toBe('Still missing: Screening Date, Systolic.')
    expect((await submit('staff', 98, 1180)).message).toBe('Please check Systolic: 1,180 is more than 300 mmHg.')
    expect((await submit('staff', 98, 118, day(300))).message).toBe('The screening date lies in the future.')
    // Zero is a value and not a missing one, so the form is accepted and 0 is stored.
    expect((await submit('staff', 98, 0)).payload).toMatchObject({ IsWorked: true, TimeTaken: 12 })
    expect((await submit('reviewer', 98, 130)).message).toBe('Sofia Brandt has already decided this case.')
    expect(valuesOf(98)).toEqual([0])

    // Without this the reviewer would be refused as above. The next decision then leaves [130] and
    // not [0, 130].
    await unwork(98)
    await submit('reviewer', 98, 130)
    expect(valuesOf(98)).toEqual([130])
    await unwork(98)
    // A rejection also takes away the values of the decision before it.
    await ask('staff', 'Workstation\\RejectEmployeeBiometricForm', { id: 98, TimeTaken: 1, code: 'BiometricFormRejected-Duplicated' })
    expect(valuesOf(98)).toEqual([])
    expect((await unwork(98)).payload).toMatchObject({ IsWorked: false, RejectionReason: null })
  })

  test("the member's notice stands while the form is open", async () => {
    // A function, so that the notices are read again after the form is decided.
    const isTold = () => noticesOf(personByEmail('ines@juniper.test')!, false).some(({ Category }) => Category === 'BiometricFormReview')
    expect(isTold()).toBe(true)
    await submit('staff', 98, 120)
    expect(isTold()).toBe(false)
  })

  test('nobody decides a withdrawn form, nor any without the permission', async () => {
    expect((await submit('staff', 96, 120)).message).toContain('withdrawn')
    // Changes the stored person, leaving a single permission that doesn't cover these forms.
    personByEmail('reviewer@example.com')!.EmployeePermissionList = ['kestrova-admin-tools']
    expect((await submit('reviewer', 98, 120)).success).toBe(false)
    expect(biometricForms.find(98)!.IsWorked).toBe(false)
  })

  test("the next case is the oldest that isn't somebody else's", async () => {
    const next = async (who: string) => (await ask(who, 'Workstation\\GetNextCase', { list: 'biometric_forms' })).payload!.id
    const assign = (who: string) =>
      ask('staff', 'Workstation\\AssignEmployeeBiometricForm', { id: 98, EmployeeID: personByEmail(`${who}@example.com`)!.EmployeeID })
    // The calls run from left to right, so 98 is already held for staff when the reviewer asks.
    expect([await next('staff'), await next('reviewer')]).toEqual([98, 97])
    // The caller is staff here and the admin is the one to get the case, so the refusal is about
    // whom it goes to.
    expect((await assign('admin')).success).toBe(false)
    await assign('reviewer')
    // 98 now belongs to the reviewer, who was also given 97 above, so staff gets neither.
    expect(await next('staff')).toBe(99)
  })
})

test('auto-progress keeps a case that it has given to somebody from others for some minutes', async () => {
  const next = async (who: string) => (await ask(who, 'Workstation\\GetNextCase', { list: 'docs' })).payload!.id
  // Staff gets 97 twice, since a case is kept from others and not from the one who has it.
  expect([await next('staff'), await next('reviewer'), await next('staff')]).toEqual([97, 98, 97])
  // The inner `Date.now()` still gives the real time, as the mock value is set after it. Fifteen
  // minutes exceed the ten for which a case is kept.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 15 * 60_000)
  expect(await next('reviewer')).toBe(97)
  vi.restoreAllMocks()
})

describe('QR codes', () => {
  // The test's own fields come last and so override the defaults.
  const save = (record: Partial<AppQRCode>) =>
    ask('staff', 'Workstation\\SaveAppQRCode', {
      record: { ActivityTypeID: 1, ValidForSeconds: 0, IsActive: true, ...record } as AppQRCode,
    })
  const scan = ({ Code }: AppQRCode) => ask('member', 'AddActivity\\AddQRActivity', { code: Code, activityTypeID: 1 })

  // The last of these ends a day before it starts.
  test.each([{ ActivityTypeID: 999 }, { ActivityWhitelistID: 999 }, { BaseUnitID: 999 }, { StartDate: day(1), EndDate: day(0) }])(
    'a code with %o is not stored',
    async (wrong) => {
      expect((await save(wrong)).success).toBe(false)
      // The sample data has four codes, so a fifth would show that the wrong one was stored.
      expect(qrCodes.current).toHaveLength(4)
    },
  )

  test.each([
    [{ IsActive: false }, 'not in use'],
    [{ StartDate: day(1) }, 'not valid yet'],
    [{ EndDate: day(-1) }, 'no longer valid'],
    [{ ActivityTypeID: 14 }, 'another activity'],
  ])('a scan of a code with %o is refused', async (record, why) => {
    // These codes can be saved, and only the scan is refused. The last one is for activity 14,
    // while `scan` asks for activity 1.
    expect((await scan((await save(record)).payload!)).message).toContain(why)
  })

  test('a running check-in is ended with a code that was switched off since', async () => {
    // Starts and ends today, which shows that both days count as valid.
    const code = (await save({ StartDate: day(0), EndDate: day(0) })).payload!
    const { EmployeeActivityID, IsCompleted } = (await scan(code)).payload!
    expect(IsCompleted).toBe(false)
    await save({ ...code, IsActive: false })
    const ended = await ask('member', 'AddActivity\\QRActivityDone', {
      code: code.Code,
      employeeActivityID: EmployeeActivityID,
      duration: 1,
    })
    expect(ended.payload).toMatchObject({ IsCompleted: true })
  })

  test('a code without a minimum stay records its amount at once', async () => {
    const code = (await save({ Count: 45, BaseUnitID: units.minute, ForceZeroMinimumSeconds: true })).payload!
    // 45 minutes are recorded in seconds, as 2,700.
    expect((await scan(code)).payload).toMatchObject({ IsCompleted: true, TotalDuration: 45 * 60 })
  })
})
