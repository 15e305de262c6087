/*
 * Words the sentences of a row: the amount in its heading and the rules on earning and reporting
 * beneath it. `amountOf` joins the figure with the threshold from `thresholdOf`. `rulesOf` sorts
 * the condition groupings of an entry by operator and hands each kind to its own wording. `words`
 * underlies most of the texts, since it lets a part be left out by being falsy.
 */
import type { Amount, BenefitDetails, ExplainedGrouping, ExplainedIPAT } from '#contract/Plan'
import { getIPATInfo, GetShortFormattedAmount, ipatInfoText } from '#app/Services/BenefitPlanUtilities/BenefitPlanUtilities'
import { isOneOf, ThisOrTheseActivities, type Operators } from './maxima'

/** The parts that are there, with blanks between them. */
export const words = (...parts: (string | false | null | undefined)[]) => parts.filter(Boolean).join(' ')

/** What stands in a row's heading. Later rows of a panel earn what its first does, so that only a required threshold is left to tell. */
export function amountOf(entry: ExplainedIPAT, plan: BenefitDetails, isFirst: boolean) {
  const info = getIPATInfo(entry, plan)
  // A later row is kept just for a requirement with a threshold; any other would repeat the first.
  if (!isFirst && !(info.requirement && entry.BenefitThreshold)) return undefined
  // Where the entry is counted in the plan's own unit, the plural of the unit stands in place of a
  // figure. `plan.Unit` is tested first, or two missing units would count as equal.
  if (plan.Unit && entry.UnitSingular === plan.Unit) return { figure: entry.UnitPlural ?? '', text: '' }
  const text = words(ipatInfoText(info).trim(), thresholdOf(entry, info.requirement))
  return info.amt || text ? { figure: info.amt, text } : undefined
}

/**
 * Example: a threshold of 3 visits per week with a fixed earning alone gives 'for 3 or more visits
 * per week'; with an earning per activity alone it gives 'after 3 visits per week'.
 */
function thresholdOf(entry: ExplainedIPAT, isRequirement: boolean) {
  if (!entry.BenefitThreshold) return ''
  const count = Number(entry.BenefitThreshold)
  const units = words(count > 1 ? entry.UnitPlural : entry.UnitSingular, 'per', entry.BenefitThresholdTimespan)
  // Made numbers before they are tested, because the text '0' would count as true. Both kinds of
  // earning run on beyond the threshold, hence 'after'.
  const startsAfter = Number(entry.BenefitPerActivity) || Number(entry.BenefitStepEarning)
  const isPaidFor = Number(entry.BenefitFixedEarning)
  // Both parts can apply at once and then follow one another.
  if (startsAfter || isPaidFor) return words(!!startsAfter && `after ${count} ${units}`, !!isPaidFor && `for ${count} or more ${units}`)
  // Reached when the entry earns nothing by itself: a requirement still has to name its threshold,
  // anything else has nothing to add.
  return isRequirement ? `Requires ${count} or more ${units} for credit` : ''
}

/** Read in this order. Only `activities` is markup. */
export interface Rule {
  start: string
  /**
   * Has to be rendered as HTML, whereas the other parts are plain text and should be shown as
   * such.
   */
  activities?: string
  end?: string
  deadline?: string | null
}

const times = (count: Amount) => (Number(count) === 1 ? 'once' : `${Number(count)} times`)
const days = (count: number) => `${count} ${count === 1 ? 'day' : 'days'}`

export function rulesOf(entry: ExplainedIPAT, inlineMaxima: ExplainedGrouping[], plan: BenefitDetails, operators: Operators): Rule[] {
  // The operator IDs tell what a grouping means, so there are no rules to word without them.
  if (!operators) return []
  const of = (operatorID: number) => (entry.ConditionGroupings ?? []).filter((each) => isOneOf(each, operatorID))
  // Takes the wording first and the grouping later, so that it can be passed to `map`. With 'up
  // to', a value of 3 and a week, `end` reads 'up to 3 times per week'; a value of 1 reads 'once'.
  const count = (start: string, bound: string) => (grouping: ExplainedGrouping) => ({
    start,
    activities: ThisOrTheseActivities(plan, grouping),
    end: words(bound, times(grouping.Value), 'per', grouping.Timespan),
  })
  // A check-in is on record as it happens.
  const canBeLate =
    entry.AllowSelfReportedActivity || entry.AllowDeviceReportActivity || entry.AllowDocUploadActivity || entry.AllowAdminReportedActivity
  // The order here is the order of reading. Grace periods are told only for activities that can be
  // reported later, and a negative number of days is skipped, so `gracePeriod` needs no wording
  // for it.
  return [
    ...inlineMaxima.map((grouping) => ({
      start: `You can earn up to ${GetShortFormattedAmount(grouping.Value, plan.ShortFormat)} per ${grouping.Timespan} for`,
      activities: ThisOrTheseActivities(plan, grouping),
    })),
    ...of(operators.MaxRecordings).map(count('You can earn credit for', 'up to')),
    ...of(operators.MinRecordings).map(count('To receive credit, report', 'at least')),
    ...of(operators.GracePeriodDays)
      .filter(({ Value }) => canBeLate && Number(Value) >= 0)
      .map((grouping) => gracePeriod(grouping, plan)),
    ...of(operators.NoEarningsDays).map(noEarnings),
  ]
}

function gracePeriod({ Value, Timespan, DeadlineFormatted }: ExplainedGrouping, { LongestTimespanName }: BenefitDetails): Rule {
  // False at 0 days, which picks the other wording below. For a day, 5 gives 'within 5 days after
  // completing it' and 0 gives 'on the same day as completing it'; for longer timespans, 0 gives
  // 'before the end of the' and the timespan.
  const within = Number(Value) > 0 && `within ${days(Number(Value))} after`
  const when =
    Timespan === 'day'
      ? words(within || 'on the same day as', 'completing it')
      : words(within || 'before', 'the end of the', LongestTimespanName, Timespan)
  return { start: `To receive credit, this activity must be reported ${when}`, deadline: DeadlineFormatted }
}

function noEarnings({ Value, Timespan, DeadlineFormatted }: ExplainedGrouping): Rule {
  // The sign tells which end of the timespan is meant and the size tells the days: -7 is 'within 7
  // days of the end', 7 is 'within 7 days of the beginning'. The deadline turns with it, to
  // 'after' or 'before' the date.
  const isAtEnd = Number(Value) < 0
  return {
    start: `No credit will be granted for activities within ${days(Math.abs(Number(Value)))} of the ${isAtEnd ? 'end' : 'beginning'} of the ${Timespan}`,
    deadline: DeadlineFormatted && `${isAtEnd ? 'after' : 'before'} ${DeadlineFormatted}`,
  }
}
