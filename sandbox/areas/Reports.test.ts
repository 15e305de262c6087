/*
 * Checks what the activity and rewards reports count, whom they show it to, and whether totals
 * agree with the records beneath. The helpers lay a test's few filter fields over a default of one
 * year and return the payload alone, so tests of refusals call ask themselves. Several tests add
 * records in 2001, a time of their own, where they can state exact counts.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { recordingMechanisms, type ActivitiesFilter, type PeriodPattern, type RewardsFilter } from '#contract/Reports'
import { activityTypeByID } from '../data/activities'
import { allRecords, recordsOf } from '../data/activityRecords'
import { personByEmail, personByID } from '../data/people'
import { units } from '../data/units'
import { inUnit, sum } from '../plans/amounts'
import { addRecord } from '../plans/reckoning'
import { periodOf, periodsIn } from '../reports/periods'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'
import { day } from '../tools/dates'

const everybody = { start: day(-364), end: day(0), featureSetID: '', companyID: '' }
const byType: RewardsFilter = { ...everybody, groupBy: 'ActivityDate', xAxis: '%Y-%m', breakdownBy: 'ByActivityType' }
/**
 * These two go together: either one without the other is refused, as the cases below show.
 */
const paid = { groupBy: 'PaymentDate', breakdownBy: 'ByPaymentMethod' } as const
const asStaff = () => callOf('staff', 'member')

const activities = async (more: Partial<ActivitiesFilter>, who: Parameters<typeof ask>[0] = 'admin') =>
  (await ask(who, 'Reports\\GetActivities', { ...everybody, ...more })).payload!
const rewards = async (more: Partial<RewardsFilter>, who = 'admin') =>
  (await ask(who, 'Reports\\GetRewards', { ...byType, ...more })).payload!
/**
 * "$1,234.50" becomes 1234.5, and a missing text becomes 0.
 */
const dollars = (text = '') => Number(text.replace(/[$,]/g, ''))

beforeEach(resetAll)

test('weeks begin on Sunday, and never reach over the turn of a year', () => {
  // 25 December 2021 is a Saturday and closes week 51, and the 26th opens week 52. 1 January 2022
  // comes before the year's first Sunday and so forms week 00, and the 2nd opens week 01.
  expect(periodsIn({ start: '2021-12-25', end: '2022-01-02' }, '%Y-%U')).toEqual(['2021-51', '2021-52', '2022-00', '2022-01'])
  // 2023 begins on a Sunday, so it has no week 00, and its last day, again a Sunday, opens week
  // 53.
  expect(['2023-01-01 23:59:59', '2023-12-31'].map((date) => periodOf(date, '%Y-%U'))).toEqual(['2023-01', '2023-53'])
})

test('the reports are for administrators, and hold their own organisation alone', async () => {
  for (const name of ['Activities', 'Rewards', 'Challenges', 'Events'] as const)
    expect(await ask('member', `Reports\\Get${name}`, byType)).toEqual({ success: false, message: expect.stringContaining('not allowed') })
  expect((await ask('admin', 'CRUD\\ActivityFilePrefs', {} as never)).success).toBe(false)

  // Group 1 belongs to another organization. Asking for it is not refused, but finds nobody.
  expect((await activities({ featureSetID: '1' }, 'large')).totalCount).toBe(0)
  const earned = sum(recordsOf(personByEmail('large@example.com')!), (each) => each.BenefitAmount)
  expect(dollars((await rewards({}, 'large')).total)).toBe(earned)
  for (const name of ['Challenges', 'Events'] as const) {
    expect((await ask('large', `Reports\\Get${name}`, {})).payload).toEqual([])
    expect((await ask('admin', `Reports\\Get${name}`, {})).payload).not.toEqual([])
  }
})

// Among the wrong values are an end one day before the start and a day that does not exist.
// "constructor" and "toString" are found on any plain object, so a careless lookup by key would
// accept them.
test.each([
  { end: day(-365) },
  { start: '2026-02-30' },
  { groupBy: 'EmployeeID' },
  { xAxis: 'constructor' },
  { breakdownBy: 'toString' },
  { breakdownBy: 'ByPaymentMethod' },
  { groupBy: 'PaymentDate' },
])('%o is refused', async (wrong) => {
  expect((await ask('admin', 'Reports\\GetRewards', { ...byType, ...wrong } as RewardsFilter)).success).toBe(false)
})

describe('activities', () => {
  test('figures about three members reach staff alone', async () => {
    const wardens = { selectedTags: ['Safety Wardens'] }
    // Three members are fewer than five, so the administrator learns the count and the limit, but
    // gets no activityData at all.
    expect(await activities(wardens)).toEqual({ hideDataHipaa: true, totalCount: 3, totalCountRequired: 5, activityFileHistory: [] })
    // Staff get the figures, with the flag still set to say that others would not.
    expect(await activities(wardens, asStaff())).toMatchObject({ hideDataHipaa: true, activityData: { ActivityCount: {} } })
    // A second tag narrows the choice from three members to one: somebody must have both.
    expect((await activities({ selectedTags: ['Safety Wardens', 'Offices'] })).totalCount).toBe(1)
  })

  test('only members with activities in the figures count, up to the end of the last day', async () => {
    const range = { start: '2001-03-01', end: '2001-03-31' }
    const visit = (id: number, when: string, Title: string) =>
      addRecord(personByID(id)!, activityTypeByID(1)!, when, [{ BaseUnitID: units.visit, Value: 1, Title }], {})
    for (const id of [201, 201, 202, 203, 204]) visit(id, '2001-03-01 00:00:00', 'Harbor Pool')
    // Midnight after the last day is outside the range. That leaves four people, one of them with
    // two visits, and four are too few.
    visit(205, '2001-04-01 00:00:00', 'Harbor Pool')
    expect(await activities(range)).toMatchObject({ hideDataHipaa: true, totalCount: 4 })

    // The last second of the range still counts and brings the fifth member, which opens the
    // report. This visit is among the 6 check-ins, but its title, a street address, stays out of
    // the facilities.
    visit(205, '2001-03-31 23:59:59', '12 Elm Street')
    expect((await activities(range)).activityData).toEqual({
      totalCheckins: '6',
      averageSteps: '0',
      totalSteps: '0',
      totalDistance: '0',
      ActivityCount: { Categories: ['2001-03'], Series: [{ name: 'Gym Visit', data: [6] }] },
      topFacilities: [{ Title: 'Harbor Pool', NumVisitors: 4, NumVisits: 5 }],
      topCategories: { Pool: { Facilities: 1, Visits: 5 } },
    })
  })

  test('how far somebody goes shows only together with four others', async () => {
    const range = { start: '2001-03-01', end: '2001-03-31' }
    const add = (typeID: number, BaseUnitID: number, Value: number) => (id: number) =>
      addRecord(personByID(id)!, activityTypeByID(typeID)!, '2001-03-05 00:00:00', [{ BaseUnitID, Value, Title: null }], {})
    const shown = async (who?: Parameters<typeof ask>[0]) => {
      const { averageSteps, totalSteps, StepCount, totalDistance } = (await activities(range, who)).activityData!
      return [averageSteps, totalSteps, !!StepCount, totalDistance]
    }
    ;[201, 202, 203, 204, 205].forEach(add(6, units.minute, 20))
    ;[201, 202, 203, 204].forEach(add(5, units.step, 1000))
    // Five people have some activity, so the report itself is open. Only four of them have steps
    // and one has a distance, so each of these figures is withheld from administrators by itself.
    add(2, units.mile, 3)(201)
    expect(await shown()).toEqual(['0', '0', false, '0'])
    expect(await shown(asStaff())).toEqual(['1,000', '4,000', true, '3'])
    // The fifth person with steps opens the step figures, 5 times 1,000, while the distance still
    // rests on one person and stays 0.
    add(5, units.step, 1000)(205)
    expect(await shown()).toEqual(['1,000', '5,000', true, '0'])
  })

  test('an activity has the first of its mechanisms, and several choices mean any of them', async () => {
    // Both records are geo-located, but the first is also device-reported.
    const flags = { IsSelfReported: false, IsGeoLocated: true }
    addRecord(personByID(201)!, activityTypeByID(2)!, '2001-03-05 08:00:00', [], { ...flags, IsDeviceReported: true })
    addRecord(personByID(202)!, activityTypeByID(3)!, '2001-03-05 08:00:00', [], flags)
    const counted = async (names: string[], selectedActivityTypeIDs?: number[]) => {
      const chosen = recordingMechanisms.filter(({ name }) => names.includes(name))
      return (await activities({ start: '2001-03-05', end: '2001-03-05', recordingMechanisms: chosen, selectedActivityTypeIDs })).totalCount
    }
    // The device comes first among the mechanisms, so the first record is not found as
    // geo-located. That choice alone finds one member, both choices together find two.
    expect([await counted(['Geo-Located']), await counted(['Geo-Located', 'Device-Reported'])]).toEqual([1, 2])
    expect([await counted([], [2, 4]), await counted([], [2, 3])]).toEqual([1, 2])
  })
})

describe('rewards', () => {
  test.each(['admin', 'staff'])('the columns of %s add up to the total of each unit, however they are split', async (who) => {
    const { EmployerID } = personByEmail(`${who}@example.com`)!
    // Makes sure that somebody falls under "Not Given", whose rewards must not vanish from a split
    // by gender.
    personByEmail(`${who}@example.com`)!.GenderID = null
    const splits: Partial<RewardsFilter>[] = [
      {},
      { breakdownBy: 'ByGender' },
      { breakdownBy: 'ByRecordingMechanism', groupBy: 'DateAdded' },
      paid,
    ]
    for (const xAxis of ['%Y', '%Y-%m', '%Y-%U', '%Y-%m-%d'] satisfies PeriodPattern[]) {
      for (const split of splits) {
        const { total, series } = await rewards({ xAxis, ...split }, who)
        const columns = (unit: string) => series.flatMap((each) => (each.unit === unit ? each.data : []))
        const written = (unit: string, id: number) => inUnit(sum(columns(unit), Number), id)
        // Dollars and points are never added together: staff's organization has both, so its total
        // names two sums.
        expect(total).toBe(written('dollars', units.dollar) + (who === 'staff' ? ` and ${written('points', units.point)}` : ''))
      }
    }
    // Going back 3000 days takes in the organization's whole history, so the columns can be
    // compared with all its records.
    const { series } = await rewards({ breakdownBy: 'ByGender', start: day(-3000) }, who)
    const own = allRecords().filter((each) => personByID(each.EmployeeID)!.EmployerID === EmployerID)
    expect(series.map(({ name }) => name)).toContain('Not Given')
    expect(sum(series, ({ data }) => sum(data, Number))).toBe(sum(own, (each) => each.BenefitAmount))
  })

  test('a deleted payment moves from the total to what is pending', async () => {
    const before = await rewards(paid)
    await ask(asStaff(), 'MyBenefits\\PaymentDelete', { employeePaymentID: 701 })
    const after = await rewards(paid)
    // The deleted payment was worth 25, which must leave the paid total and turn up in full as
    // unpaid.
    expect(dollars(before.total) - dollars(after.total)).toBeCloseTo(25)
    expect(dollars(after.unpaid) - dollars(before.unpaid)).toBeCloseTo(25)
    // What is pending does not depend on the range: a single day in 2001 gives the same amount.
    expect((await rewards({ ...paid, start: '2001-01-01', end: '2001-01-01' })).unpaid).toBe(after.unpaid)
  })

  test('a mall order is a payment, and a failed payment is none', async () => {
    const { total, series } = await rewards({ ...paid, featureSetID: '8' }, 'staff')
    expect(total).toBe('2,200 points')
    expect(series.map(({ name }) => name)).toEqual(['Direct Deposit', 'Merchandise Mall', 'Charitable Donation'])
  })
})
