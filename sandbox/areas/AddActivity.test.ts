import { beforeEach, expect, test } from 'vitest'
import type { ReportActivityParams } from '#contract/AddActivity'
import type { Call } from '../answers'
import { personByEmail } from '../data/people'
import { moment } from '../dates'
import { resetAll } from '../state'
import { answers } from './index'

const callOf = (email: string) => ({ session: { employeeID: personByEmail(email)!.EmployeeID }, cookies: {}, files: {} }) as unknown as Call
const member = callOf('member@example.com')
const walk: ReportActivityParams = {
  activityTypeID: '2',
  whenOccur: moment(-1),
  reportingType: 'SelfReported',
  properties: [{ BaseUnitID: 5, Value: 10, Title: null }, { BaseUnitID: 6, Value: 90, Title: null }],
}
const report = (more: Partial<ReportActivityParams> = {}, call = member) => answers['AddActivity\\AddReportActivity']!({ ...walk, ...more }, call)

beforeEach(resetAll)

test('a report is on record, counted, and earns once a day', async () => {
  const before = await answers.MenuBadges!({}, member)
  const first = await report({ whenOccur: moment(-1, 'hour') })
  const second = await report({ whenOccur: moment(-1, 'hour') })
  expect(first.payload).toMatchObject({ Title: 'Walking, 10 kilometers, 90 minutes', TotalMiles: 6.21, TotalDuration: 5400, BenefitAmount: 1 })
  expect(second.payload?.BenefitAmount).toBe(0)
  expect([before, await answers.MenuBadges!({}, member)].map((reply) => reply.payload!['app.timeline'])).toEqual([0, 2])
  const history = await answers['Timeline\\GetEmpActivityHistoryAll']!({ limitActivityList: 2 }, member)
  expect(history.payload!.map((each) => each.EmployeeActivityID)).toEqual([first, second].map((reply) => reply.payload!.EmployeeActivityID))
})

const properties = (BaseUnitID: number, Value: number) => [{ BaseUnitID, Value, Title: null }, walk.properties[1]!]

test.each<[string, Partial<ReportActivityParams>, string?]>([
  ['an activity outside the plan', { activityTypeID: 99 }],
  ['an activity that is only uploaded', { activityTypeID: 8, properties: [{ BaseUnitID: 2, Value: 1, Title: null }] }],
  ['a date that is none', { whenOccur: 'yesterday' }],
  ['the future', { whenOccur: moment(2) }],
  ['long ago', { whenOccur: moment(-380) }],
  ['too much, in another unit', { properties: properties(5, 48.5) }],
  ['nothing', { properties: properties(4, 0) }],
  ['a unit of another measure', { properties: properties(9, 1) }],
  ['a missing amount', { properties: [] }],
  ['an unsigned attestation', { activityTypeID: 11, properties: [{ BaseUnitID: 2, Value: 1, Title: null }] }],
  ['others without the right to', { reportingType: 'AdminReported', empIDs: [201] }],
  ['people of another organization', { reportingType: 'AdminReported', empIDs: [109] }, 'admin@example.com'],
])('%s is refused', async (_, more, email = 'member@example.com') => {
  expect(await report(more, callOf(email))).toMatchObject({ success: false, message: expect.any(String) })
})

test('an administrator reports for colleagues', async () => {
  const admin = callOf('admin@example.com')
  expect(await report({ reportingType: 'AdminReported', empIDs: [201, 202] }, admin)).toMatchObject({ success: true })
  const past = await answers['AddActivity\\GetPastAdminReported']!({ activityTypeID: 2, realInd: false }, admin)
  expect(past.payload!.map((each) => each.FullName)).toEqual(['Ada Winter', 'Ben Carver'])
})
