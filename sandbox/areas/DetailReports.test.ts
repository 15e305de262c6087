/*
 * Tests the report answers through ask, from earnings totals and approvals to the deletion,
 * renewal and sending of disbursements. Every test starts from reset state, so it may change the
 * shared sample records directly. Several tests compare two answers about the same money, such as
 * usage with rewards, or payment rows with the payment file.
 */
import { beforeEach, expect, test } from 'vitest'
import type { IndividualUsageFilter } from '#contract/DetailReports'
import { recordsOf } from '../data/activityRecords'
import { approvals } from '../data/approvals'
import { disbursements } from '../data/disbursements'
import { personByEmail } from '../data/people'
import { inUnit, sum } from '../plans/amounts'
import { units } from '../data/units'
import { accountOf, balancesOf } from '../payouts/accounts'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'
import { mails } from '../shares/mails'
import { day } from '../tools/dates'

beforeEach(resetAll)

const filter = { start: day(-364), end: day(0), featureSetID: '', companyID: '' }
/**
 * The defaults form a valid request; more is spread last, so a test can replace a single field,
 * even with a value that must be refused.
 */
const usage = (more: Partial<IndividualUsageFilter>) =>
  ask('admin', 'Reports\\GetIndividualUsage', {
    reportStart: filter.start,
    reportEnd: filter.end,
    reportColumns: '%Y-%U',
    reportGroupBy: 'ActivityDate',
    reportSummarizeBy: 'SUM',
    ...more,
  })
const accountFor = (who: string) => accountOf(personByEmail(`${who}@example.com`)!)
/**
 * Has to be read before the disbursement is deleted, as it takes the ID from the account's first
 * payment.
 */
const runOf = (who: string) => ({ disbursementID: accountFor(who).payments[0]!.DisbursementID! })
const asMember = callOf('staff', 'member')

test.each(['ActivityDate', 'DateAdded', 'PaymentDate'] as const)('earnings by %s add up to the rewards report', async (groupBy) => {
  const breakdownBy = groupBy === 'PaymentDate' ? 'ByPaymentMethod' : 'ByGender'
  const rewards = await ask('admin', 'Reports\\GetRewards', { ...filter, groupBy, xAxis: '%Y', breakdownBy })
  const { periods, rows } = (await usage({ reportGroupBy: groupBy })).payload!
  const total = sum(rows, (row) => sum(periods, (period) => row.Values[period]))
  // Two empty reports would agree as well, so the sum must first be more than 0.
  expect(total).toBeGreaterThan(0)
  expect(inUnit(total, units.dollar)).toBe(rewards.payload!.total)
})

test.each(['reportColumns', 'reportGroupBy', 'reportSummarizeBy', 'reportEnd'])('an unknown %s is refused', async (field) => {
  expect((await usage({ [field]: 'BenefitAmount' })).success).toBe(false)
})

test('user settings name the split by kind', async () => {
  const rows = (await ask('admin', 'Reports\\GetIndividualSettings', {})).payload!
  expect(rows.find((each) => each.UniqueID === 'BW-1001')).toMatchObject({
    PayoutSplit: 'Merchandise Mall 30%, Direct Deposit 70%',
    ByEmail: true,
    BySMS: false,
  })
})

test('a decision ends the wait, and only an approval counts, on its own day', async () => {
  const waiting = async (who: string) => (await ask(who, 'Reports\\GetPendingApprovals', {})).payload!.length
  // Starting at today leaves out decisions on earlier days, so the series shows what this test
  // decides.
  const today = async () => (await ask('admin', 'Reports\\GetApprovals', { ...filter, start: day(0) })).payload!.ApprovalCount?.Series
  expect([await waiting('partner'), await waiting('large')]).toEqual([2, 0])
  await ask('admin', 'Approvals\\ReviewApproval', { approvalID: approvals.current[0]!.ApprovalID, isRejection: true })
  expect(await today()).toBeUndefined()
  await ask('admin', 'Approvals\\ReviewApproval', { approvalID: approvals.current[1]!.ApprovalID, isRejection: false })
  expect([await waiting('partner'), await today()]).toEqual([0, [{ name: 'Class Pass', data: [1] }]])
})

test('what is reported and approved early in our day belongs to the evening before where the caller is', async () => {
  // The sign in this zone name is reversed: Etc/GMT+12 lies twelve hours behind UTC. 01:00 on 2
  // March UTC is 13:00 on 1 March there, so the range of that one day has to find it.
  const caller = { ...callOf('admin'), tz: 'Etc/GMT+12' }
  const range = { ...filter, start: '2001-03-01', end: '2001-03-01' }
  const early = '2001-03-02 01:00:00'
  approvals.current.find(({ decision }) => decision?.IsApproved)!.decision!.DateReviewed = early
  const [activity, prize] = recordsOf(personByEmail('member@example.com')!).filter((each) => each.BenefitAmount)
  activity!.DateAdded = early
  // That is a reward alone.
  Object.assign(prize!, { DateAdded: early, PrizeOf: 1 })
  const { ApprovalCount } = (await ask(caller, 'Reports\\GetApprovals', range)).payload!
  expect(ApprovalCount).toMatchObject({ Categories: ['2001-03-01'], Series: [{ data: [1] }] })
  const byDay = { groupBy: 'DateAdded', xAxis: '%Y-%m-%d', breakdownBy: 'ByGender' } as const
  expect((await ask(caller, 'Reports\\GetRewards', { ...range, ...byDay })).payload!.series).toMatchObject([{ data: [expect.any(Number)] }])
  const form = {
    reportStart: range.start,
    reportEnd: range.end,
    reportColumns: '%Y-%m-%d',
    reportGroupBy: 'DateAdded',
    reportSummarizeBy: 'COUNT',
  } as const
  const { rows } = (await ask(caller, 'Reports\\GetIndividualUsage', form)).payload!
  // Two records bear this day, but the count is 1 because the prize is no activity. Rows with a
  // Total of 0 are left out first.
  expect(rows.filter((each) => each.Total)).toMatchObject([{ Values: { '2001-03-01': 1 } }])
})

test('only staff delete a disbursement, and its amount is pending again', async () => {
  const balance = () => sum(balancesOf(personByEmail('member@example.com')!), (each) => each.Balance)
  const [run, before] = [runOf('member'), balance()]
  for (const command of ['Delete', 'Regenerate', 'Resend'] as const)
    expect((await ask('admin', `Reports\\${command}Disbursement`, run)).success).toBe(false)
  expect((await ask(asMember, 'Reports\\DeleteDisbursement', run)).success).toBe(true)
  expect([accountFor('member').payments, disbursements.find(run.disbursementID)]).toEqual([[], undefined])
  // The payments of 25 and 2.50 make up the 27.50 that is pending again; the comparison is a close
  // one because of floating point sums.
  expect(balance()).toBeCloseTo(before + 27.5)
})

test('one payment that must stay keeps all of them', async () => {
  // The second payment is the one that must stay, so a deletion that checked as it went would
  // already have lost the first.
  accountFor('member').payments[1]!.IsDeletable = false
  expect((await ask(asMember, 'Reports\\DeleteDisbursement', runOf('member'))).success).toBe(false)
  expect(accountFor('member').payments).toHaveLength(2)
})

test('a deleted payment leaves the rows at once, and the file when it is made again', async () => {
  const run = runOf('member')
  const file = async () => (await ask('admin', 'Reports\\DownloadDisbursementFile', run)).body!.data
  await ask(asMember, 'MyBenefits\\PaymentDelete', { employeePaymentID: 702 })
  const { rows } = (await ask('admin', 'Reports\\GetDisbursements', { ...run, groupByPeriod: '%Y-%m-%d' })).payload!
  // The rows follow the account and show 25 right after payment 702 is gone, while the file keeps
  // its 27.50 until it is regenerated.
  expect(rows).toMatchObject([{ Period: day(-12), Amount: 25 }])
  expect(await file()).toContain('27.50')
  await ask(asMember, 'Reports\\RegenerateDisbursement', run)
  expect(await file()).toBe('BW-1001,Maya Lindqvist,25.00\r\n')
})

test('a payroll file goes to its recipients again', async () => {
  await ask('staff', 'Reports\\ResendDisbursement', runOf('staff'))
  expect(mails.current.map((each) => each.to)).toEqual(['payroll@example.com'])
})

test("nobody reads another organisation's records", async () => {
  const [requirement] = (await ask('admin', 'Reports\\GetRequirements', {})).payload!
  // large fails by organization, member by lacking an admin's rights within the same one.
  for (const who of ['large', 'member']) {
    const replies = await Promise.all([
      ask(who, 'Reports\\GetRequirement', { challengeIDLong: requirement!.ChallengeIDLong }),
      ask(who, 'Reports\\RunCustomReport', { customReportPrefID: 1 }),
      ask(who, 'Reports\\DownloadDisbursementFile', runOf('member')),
    ])
    expect(replies.map((each) => each.success)).toEqual([false, false, false])
  }
  // large may ask for disbursements, so a foreign ID isn't refused here but yields no rows.
  expect((await ask('large', 'Reports\\GetDisbursements', { ...runOf('member'), groupByPeriod: '%Y' })).payload!.rows).toEqual([])
})
