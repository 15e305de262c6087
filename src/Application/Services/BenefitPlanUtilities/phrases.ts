/*
 * Puts a plan's activities, units and periods into the words or icons that screens show. The plan
 * variant first looks up a condition's entries through the queries, then leaves the wording to
 * `GetMiniActivityIcons`. Activity names and image addresses are escaped there, because the result
 * is markup.
 */
import type { BenefitDetails, Condition, ExplainedCondition, ExplainedIPAT, PlanObjectID } from '#contract/Plan'
import { uniqueBy } from '#app/Utility/lists'
import { escapeHTML } from '#app/Utility/texts'
import { dayjs, type ConfigType } from '#framework/dates'
import { getEarningsIPATSfromCondition, getRequirementIPATSfromCondition } from './queries'

/** Callers may pass a count. */
type Switch = boolean | number
type IDs = PlanObjectID[] | null | undefined
type Entries = ExplainedIPAT[] | null | undefined

/** The named entries, one of each activity type. */
function named(ids: IDs, entries: Entries) {
  // Compared as strings, so 1 and "1" name the same entry. Null ids give an empty set, and so no
  // entries.
  const wanted = new Set(ids?.map(String))
  return uniqueBy(
    (entries ?? []).filter((entry) => wanted.has(String(entry.PlanActivityTypeID))),
    (entry) => String(entry.ActivityTypeID),
  )
}

export const GetDocRequirementPhrase = (ids: IDs, entries: Entries) =>
  named(ids, entries).find((entry) => entry.DocRequirementName)?.DocRequirementName ?? ''

/** Markup that names some of a plan's activities: in words, or by their icons. */
export function GetMiniActivityIcons(ids: IDs, entries: Entries, saythis?: Switch, allicons?: Switch, useor?: Switch, usetitles?: Switch) {
  if (!ids) return ''
  if (!allicons && saythis && ids.length === 1) return 'this activity'
  // Only the counts are compared, so `entries` must be the full list for "all" to be true. The
  // test for a single id comes first: one id of one entry is "this activity" with `saythis`, else
  // "All Activities".
  if (!allicons && ids.length === entries?.length) return saythis ? 'all activities' : 'All Activities'
  const parts = named(ids, entries).map(({ Type, ImageUrl }) => {
    const name = escapeHTML(Type)
    return usetitles ? `${name} ` : `<img src="${escapeHTML(ImageUrl)}" width="34" height="34" alt="${name}" title="${name}"> `
  })
  // Goes in before the last part, so of three parts only the last two have "or" between them.
  if (useor && parts.length > 1) parts.splice(-1, 0, ' or ')
  return parts.join('')
}

export function GetMiniActivityIconsForPlan(
  condition: ExplainedCondition,
  plan: BenefitDetails,
  saythis?: Switch,
  allicons?: Switch,
  useor?: Switch,
) {
  const earning = getEarningsIPATSfromCondition(plan, condition)
  // Requirements are looked at only where the condition finds no earning entry.
  const entries = earning.length ? earning : getRequirementIPATSfromCondition(plan, condition, false)
  // The entries passed on are just the ones found. Without this flag, two ids of a plan with three
  // earning entries would meet a list of two and be called "all activities".
  const isPartial =
    earning.length !== (plan.EarningsPlanActivityTypes?.length ?? 0) ||
    (!earning.length && entries.length !== (plan.RequirementsPlanActivityTypes?.length ?? 0))
  return GetMiniActivityIcons(condition.PlanActivityTypeIDs, entries, saythis, allicons || isPartial, useor)
}

/** The unit in which a condition counts these entries. */
export function GetVerbFromIPATSorCondition(entries: ExplainedIPAT[], { Value }: Pick<Condition, 'Value'>) {
  const [first] = entries
  // Entries of different units have none in common, and an empty list has no first entry, so both
  // end in "activity" or "activities".
  const shared = entries.every((entry) => entry.UnitSingular === first?.UnitSingular) ? first : undefined
  return Number(Value) === 1 ? shared?.UnitSingular || 'activity' : shared?.UnitPlural || 'activities'
}

export function GetArticleAndTimespan(timespan: string) {
  // A leading digit is tested first, so "1st quarter" gets "the" and not "each".
  const article = /^\d/.test(timespan) ? 'the' : timespan.includes('quarter') ? 'each' : 'a'
  return `${article} ${timespan.replace('frontloaded ', '')}`
}

/** "2024", "Mar 2024 - Dec 2024" or two days. `periodEnd` is the period's last day. */
export function formatPlanDateRangeForDisplay(eligibilityStart: ConfigType, periodStart: ConfigType, periodEnd: ConfigType) {
  const start = dayjs(eligibilityStart && dayjs(eligibilityStart).isAfter(periodStart, 'day') ? eligibilityStart : periodStart)
  const end = dayjs(periodEnd)
  // Has to come before the tests below, which would tell the same year as "Jan 2024 - Dec 2024".
  if (start.format('MM-DD') === '01-01' && end.isSame(start.endOf('year'), 'day')) return start.format('YYYY')
  // Months alone are exact only when the range starts on a first and ends on a month's last day.
  // From 15 March the days are needed.
  if (start.date() !== 1 || end.date() !== end.daysInMonth()) return `${start.format('MMM D YYYY')} - ${end.format('MMM D YYYY')}`
  return start.isSame(end, 'month') ? start.format('MMM YYYY') : `${start.format('MMM YYYY')} - ${end.format('MMM YYYY')}`
}
