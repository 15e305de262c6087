/*
 * Builds the rewards chart with its totals, either from payments or from activities, depending on
 * the date that the filter groups by. Both sources become the same entries of member, date, name
 * and amount, so all later steps are shared. These entries are split by the unit of their member
 * before seriesOf adds them up by period. A filter must pass rewardsRefusal first, as the lookups
 * behind it rely on a valid pattern and breakdown.
 */
import type { RewardsBreakdown, RewardsFilter, RewardsReport } from '#contract/Reports'
import type { ActivityRecord } from '../data/activityRecords'
import { hasFailed, methodOf } from '../data/payoutAccounts'
import { personByID } from '../data/people'
import { genders, type Person } from '../data/person'
import { planOf } from '../data/plans'
import { unitByID, units } from '../data/units'
import { accountOf, balancesOf } from '../payouts/accounts'
import { inUnit, sum } from '../plans/amounts'
import { activitiesFor, dateBy, isInRange, mechanismOf } from './filter'
import { isPeriodPattern, periodsIn, seriesOf, type Entry } from './periods'

interface Amount {
  member: Person
  amount: number
}

/** The BaseUnitID of what a member earns and is paid. */
export const rewardUnitOf = (member: Person) => planOf(member)?.BaseUnitID ?? units.dollar

/**
 * The first text is in plain quotes, so nothing is filled in here: it is a dollar sign followed by
 * the placeholder {value}. In the second, only the unit's name is inserted.
 */
const formatOf = (unit: number) => (unit === units.dollar ? '${value}' : `{value} ${unitByID(unit)!.UnitPlural}`)

const breakdowns: Partial<Record<RewardsBreakdown, (activity: ActivityRecord, member: Person) => string>> = {
  ByActivityType: (activity) => activity.ActivityTypeName,
  ByGender: (_, { GenderID }) => genders.find((each) => each.GenderID === GenderID)?.Name ?? 'Not Given',
  ByRecordingMechanism: mechanismOf,
}

export const rewardDates = ['ActivityDate', 'DateAdded', 'PaymentDate']

export function rewardsRefusal({ groupBy, xAxis, breakdownBy }: RewardsFilter) {
  if (!rewardDates.includes(groupBy)) return 'Rewards can not be grouped by this date.'
  if (!isPeriodPattern(xAxis)) return 'This is no length of a period.'
  // Payments can be broken down by their method alone, activities by the keys of breakdowns alone.
  // Checking own keys also refuses inherited names such as toString.
  const isOffered = groupBy === 'PaymentDate' ? breakdownBy === 'ByPaymentMethod' : Object.hasOwn(breakdowns, breakdownBy)
  if (!isOffered) return 'Rewards can not be broken down in this way.'
}

function rewardsOf(filter: RewardsFilter, members: Person[], timeZone?: string): (Entry & Amount)[] {
  const { groupBy, breakdownBy } = filter
  if (groupBy === 'PaymentDate') {
    return members.flatMap((member) =>
      accountOf(member)
        .payments.filter((payment) => !hasFailed(payment) && isInRange(payment.PaymentDate, filter))
        .map((payment) => ({ member, date: payment.PaymentDate, name: methodOf(payment), amount: payment.Amount })),
    )
  }
  // Activities without a benefit are left out, so no series arises from zeros.
  return activitiesFor(filter, members, groupBy, timeZone)
    .filter((activity) => activity.BenefitAmount)
    .map((activity) => {
      const member = personByID(activity.EmployeeID)!
      const date = dateBy(activity, groupBy, timeZone)
      return { member, date, name: breakdowns[breakdownBy]!(activity, member), amount: activity.BenefitAmount }
    })
}

/** Dollars and points are never added up: each unit has its own series and its own total. */
export function rewardsReport(filter: RewardsFilter, members: Person[], timeZone?: string): RewardsReport {
  const rewards = rewardsOf(filter, members, timeZone)
  const categories = periodsIn(filter, filter.xAxis)
  // Without members, dollars stand in, so that there is still a total to write and a format to
  // return. The comparison is numeric because a plain sort would put 10 before 2.
  const usedUnits = members.length ? [...new Set(members.map(rewardUnitOf))].sort((one, other) => one - other) : [units.dollar]
  const ofUnit = <Each extends Amount>(amounts: Each[], unit: number) => amounts.filter(({ member }) => rewardUnitOf(member) === unit)
  const totalOf = (amounts: Amount[], unit: number) => sum(ofUnit(amounts, unit), (each) => each.amount)
  // With two units in use, this gives two amounts joined by "and", in the order of usedUnits.
  const written = (amounts: Amount[]) => usedUnits.map((unit) => inUnit(totalOf(amounts, unit), unit)).join(' and ')
  const balanceOf = (member: Person) => ({ member, amount: sum(balancesOf(member), (each) => each.Balance) })

  // A name that occurs in two units yields two series, each with its own format.
  const series = usedUnits.flatMap((unit) =>
    seriesOf(ofUnit(rewards, unit), categories, filter.xAxis).map((each) => {
      return { ...each, unit: unitByID(unit)!.UnitPlural, format: formatOf(unit) }
    }),
  )
  // The unpaid balances are the members' whole balances, not limited to the filter's range, and
  // appear only beside payments. Without any series, the format is that of the first unit.
  return {
    total: written(rewards),
    unpaid: filter.groupBy === 'PaymentDate' ? written(members.map(balanceOf)) : undefined,
    categories,
    series,
    format: series[0]?.format ?? formatOf(usedUnits[0]!),
  }
}
