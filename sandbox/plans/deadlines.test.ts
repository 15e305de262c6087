import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { takeReadings } from '../activities/healthReadings'
import { countsFor } from '../challenges/scores'
import { recordsOf } from '../data/activityRecords'
import { approvals } from '../data/approvals'
import { challenges } from '../data/challenges'
import { personByEmail } from '../data/people'
import { units } from '../data/units'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'

const member = () => personByEmail('points@example.com')!
const atEight = (date: string) => vi.setSystemTime(`${date}T20:00:00-08:00`)

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  atEight('2026-12-16')
  resetAll()
})
afterEach(() => void vi.useRealTimers())

test('what must be reported on the same day has until midnight by the clock of its member', async () => {
  const drink = async () => {
    const properties = [{ BaseUnitID: units.glass, Value: 4, Title: null }]
    const report = { activityTypeID: 7, whenOccur: '2026-12-16 00:00:00', properties, reportingType: 'SelfReported' } as const
    const call = { ...callOf('points'), tz: 'America/Los_Angeles' }
    return (await ask(call, 'AddActivity\\AddReportActivity', report)).payload!.BenefitAmount
  }
  expect(await drink()).toBe(2)
  atEight('2026-12-17')
  expect(await drink()).toBe(0)
})

test('a day that a device sends again, and a document that is approved late, count as handed in the first time', async () => {
  const start = Date.now()
  const sync = (meters: number) => {
    takeReadings(member(), 'Watch', [{ kind: 'Running', start, meters }], 'America/Los_Angeles')
    return recordsOf(member()).at(-1)!
  }
  const { envelope, ApprovalID: approvalID } = approvals.current[0]!
  envelope.DateSubmitted = '2026-12-16 20:00:00'
  const run = sync(8000)
  atEight('2026-12-30')
  await ask('admin', 'Approvals\\ReviewApproval', { approvalID, isRejection: false })
  const document = recordsOf(envelope).findLast((each) => each.IsDocUploaded)!
  const grown = sync(9000)
  expect([run, grown, document].map((each) => each.HandedIn)).toEqual(Array(3).fill('2026-12-16 20:00:00'))
  expect(grown.GracePeriodNote).toBeUndefined()

  const over = { ...challenges.current[0]!, EndDate: '2026-12-17 00:00:00', AfterChallengeSyncMinutes: 0 }
  const [period] = over.periods
  expect([grown].filter(countsFor(over, [{ ...period!, StartDate: '2026-12-01 00:00:00', EndDate: '2026-12-17 00:00:00' }]))).toHaveLength(
    1,
  )
})
