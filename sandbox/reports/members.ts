/*
 * Builds the rows of two reports on individual members: their settings, and what they earned or
 * did in each period. For usage, every member's payments or activity records become pairs of a
 * date and an amount, which are narrowed to the filter's range, grouped by period label and added
 * up. A filter should pass usageRefusal first, since individualUsage doesn't check it again. The
 * small helpers for names and units keep both parts of a row in the same form.
 */
import type { IndividualSettingsRow, IndividualUsageFilter, IndividualUsageRow, NamedMember } from '#contract/DetailReports'
import type { ReportFilter } from '#contract/Reports'
import { recordsOf } from '../data/activityRecords'
import { preferencesOf } from '../data/commPrefs'
import { hasFailed } from '../data/payoutAccounts'
import { kindOf, typeByID } from '../data/payoutTypes'
import type { Person } from '../data/person'
import { unitByID } from '../data/units'
import { accountOf } from '../payouts/accounts'
import { sum } from '../plans/amounts'
import { groupBy } from '../tools/groupBy'
import { dateBy, isInRange } from './filter'
import { isPeriodPattern, periodOf, periodsIn } from './periods'
import { rewardDates, rewardUnitOf } from './rewards'

export const named = ({ FullName, UniqueID, Email }: Person): NamedMember => ({ FullName, UniqueID, Email: Email ?? '' })

export const unitNameOf = (member: Person) => unitByID(rewardUnitOf(member))!.UnitPlural

function splitOf(member: Person) {
  // Without AllowBenefit there are no shares, and the column ends up as an empty string. Shares of
  // zero are dropped.
  const shares = Object.entries(member.AllowBenefit ? accountOf(member).split : {}).filter(([, share]) => share)
  // Types of one kind are added together: shares of 30 and 20 in the same kind are written as a
  // single 50%. A type without a known kind falls under Other.
  const byKind = groupBy(shares, ([id]) => kindOf(typeByID(Number(id)) ?? {})?.Name ?? 'Other')
  return [...byKind].map(([kind, own]) => `${kind} ${sum(own, ([, share]) => share)}%`).join(', ')
}

export function settingsRow(member: Person): IndividualSettingsRow {
  const { types } = preferencesOf(member)[0]!
  // A mode that is missing or has no current setting counts as off.
  const isOn = (mode: keyof typeof types) => types[mode]?.curSetting?.value === 'on'
  return {
    ...named(member),
    UserGroup: member.FeatureSet?.Name ?? '',
    UniqueCompanyID: member.UniqueCompanyID,
    IsRegistered: !!member.IsRegistered,
    ByEmail: isOn('email'),
    ByMobile: isOn('mobile'),
    ByBrowser: isOn('browser'),
    BySMS: isOn('sms'),
    PayoutSplit: splitOf(member),
  }
}

export function usageRefusal({ reportColumns, reportGroupBy, reportSummarizeBy }: IndividualUsageFilter) {
  // periodOf calls a function that it looks up by this pattern, so an unknown one would throw
  // there. A filter without faults returns undefined.
  if (!isPeriodPattern(reportColumns)) return 'This is no length of a period.'
  if (!rewardDates.includes(reportGroupBy)) return 'Earnings can not be grouped by this date.'
  if (!['SUM', 'COUNT'].includes(reportSummarizeBy)) return 'Earnings can not be summarized in this way.'
}

/** Prizes are rewards alone. */
const activitiesOf = (member: Person) => recordsOf(member).filter((each) => each.IsCompleted && !each.PrizeOf)

/** An activity counts with the first payment that it is part of. */
function paidOf(member: Person, counts: boolean) {
  // The set is needed for counting alone. An activity paid in several parts enters it with its
  // first part only.
  const first = new Set(counts ? activitiesOf(member).map((each) => each.EmployeeActivityPayments?.[0]?.EmployeeActivityPaymentID) : [])
  return accountOf(member)
    .payments.filter((each) => !hasFailed(each))
    .map(({ PaymentDate, Amount, EmployeeActivityPaymentIDs = [] }) => {
      // A payment for parts 7, 8 and 9, where 9 is the second part of some activity, counts as 2.
      return { date: PaymentDate, amount: counts ? EmployeeActivityPaymentIDs.filter((id) => first.has(id)).length : Amount }
    })
}

export function individualUsage(filter: IndividualUsageFilter & ReportFilter, members: Person[], timeZone?: string) {
  const { reportColumns, reportGroupBy } = filter
  const counts = filter.reportSummarizeBy === 'COUNT'
  // Sums by an activity's date take in all records, prizes included; counts take completed
  // activities that are no prizes, one each.
  const entriesOf = (member: Person) =>
    reportGroupBy === 'PaymentDate'
      ? paidOf(member, counts)
      : (counts ? activitiesOf : recordsOf)(member).map((each) => ({
          date: dateBy(each, reportGroupBy, timeZone),
          amount: counts ? 1 : each.BenefitAmount,
        }))

  const rows = members.map((member): IndividualUsageRow => {
    // Entries of zero are dropped, so a period without earnings is absent from Values rather than
    // 0. The full list of columns is returned as periods.
    const entries = entriesOf(member).filter(({ date, amount }) => amount && isInRange(date, filter))
    const byPeriod = groupBy(entries, ({ date }) => periodOf(date, reportColumns))
    return {
      ...named(member),
      Unit: counts ? 'activities' : unitNameOf(member),
      Total: sum(entries, (each) => each.amount),
      Values: Object.fromEntries([...byPeriod].map(([period, own]) => [period, sum(own, (each) => each.amount)])),
    }
  })
  return { periods: periodsIn(filter, reportColumns), rows }
}
