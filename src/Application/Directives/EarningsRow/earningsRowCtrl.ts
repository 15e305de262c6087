/*
 * Turns the attributes of an earnings row into what its template draws: a label, header bars,
 * lines, a total and nested periods. The conditions are prepared once in a shared computed value,
 * from which bars, lines and total are filtered, so the three cannot disagree. A nested period can
 * become the attributes of a further row.
 */
import { computed } from 'vue'
import type { EarningsActivityRow, EarningsConditionRow, EarningsDetails } from '#contract/MyBenefits'
import { readDate } from '#framework/dates'
import { root } from '#framework/root'
import { prepareConditions } from './conditions'

export interface EarningsRowProps {
  forDate?: string
  timespan?: string
  timespanBreakdown?: EarningsDetails[]
  conditionBreakdown?: EarningsConditionRow[]
  activityBreakdown?: EarningsActivityRow[]
  displayForDate?: boolean
  /** Pixels, also of the icons. */
  progressBarHeight?: number | string
  isAccordion?: boolean
  formattedBenefit?: string
  /** Not drawn. */
  benefitAmount?: number | string
  isEligible?: boolean
  maxNumActivityIconsInline?: number | string
}

/** A period's record as the attributes of its row. */
export function earningsRowOf(period: EarningsDetails): EarningsRowProps {
  const { forDate, timespan, timespanBreakdown, conditionBreakdown, activityBreakdown, benefitAmount, formattedBenefit, isEligible } =
    period
  return { forDate, timespan, timespanBreakdown, conditionBreakdown, activityBreakdown, benefitAmount, formattedBenefit, isEligible }
}

export function earningsRowCtrl(props: EarningsRowProps) {
  // Reads the props and root data inside the computed value, so that the row follows later
  // changes. While the plan's activity types are not loaded their count is undefined, and no
  // condition passes for one over all activities.
  const conditions = computed(() => {
    const { Constants, Individual } = root.RootData ?? {}
    return prepareConditions(
      props.conditionBreakdown ?? [],
      Constants?.ConditionOperator,
      Individual?.FeatureSet?.Plan?.EarningsPlanActivityTypes?.length,
    )
  })
  return {
    label: computed(() => (props.displayForDate ? getFormattedDateFromTimespan(props.forDate, props.timespan) : undefined)),
    height: computed(() => Number(props.progressBarHeight) || 30),
    bars: computed(() => conditions.value.filter((each) => each.showInHeader)),
    lines: computed(() => conditions.value.filter((each) => each.show && !each.showInHeader)),
    /** The bar of "All Activities" says it, too. */
    total: computed(() =>
      conditions.value.some((each) => each.showInHeader && each.appliesToAllActivities) ? undefined : props.formattedBenefit,
    ),
    periods: computed(() =>
      (props.timespanBreakdown ?? []).filter((each) => each.conditionBreakdown || each.timespanBreakdown || each.activityBreakdown),
    ),
  }
}

/**
 * Gives undefined for a date that can't be read and for a timespan without a case, such as "day".
 */
export function getFormattedDateFromTimespan(text?: string, timespan?: string) {
  const date = readDate(text)
  if (!date) return undefined
  switch (timespan) {
    case 'year':
      return date.format('YYYY')
    case '6 months':
      // Months count from 0: June is 5 and gives H1, July is 6 and gives H2.
      return `H${date.month() < 6 ? 1 : 2} ${date.year()}`
    case 'quarter':
    case 'frontloaded quarter':
      // The bracketed Q is a literal letter; the second is the quarter's number, as in "Q4 2024".
      return date.format('[Q]Q YYYY')
    case 'month':
      return date.format('MMMM YYYY')
    case 'week':
      // Days 0 and 6 are the Sunday and Saturday of the date's own week.
      return `${date.day(0).format('MMM D')} - ${date.day(6).format('MMM D')}`
  }
}
