/*
 * Turns a plan into plain data for drawing: a panel of rows for each requirement and each earnings
 * condition, then a list of maxima and a sentence on when the plan restarts. `layOut` builds both
 * sets of panels through `rowsOf`, which also decides the maxima that a row tells itself. Their
 * IDs are then gathered, so the list of maxima has to come last. Nothing here changes the plan,
 * and the results depend on the arguments alone, which lets a caller compute them again whenever
 * the plan or the operators change.
 */
import type { BenefitDetails, ExplainedCondition, ExplainedGrouping, ExplainedIPAT } from '#contract/Plan'
import {
  GetArticleAndTimespan,
  GetDocRequirementPhrase,
  getEarningsIPATSfromCondition,
  GetMiniActivityIcons,
  getRequirementIPATSfromCondition,
  GetShortFormattedAmount,
  GetVerbFromIPATSorCondition,
  UniquePlanActivityTypeIDs,
} from '#app/Services/BenefitPlanUtilities/BenefitPlanUtilities'
import { capitalizeFirstLetter } from '#app/Utility/texts'
import { formatDate } from '#framework/dates'
import { IsInlineMax, isOneOf, type Operators } from './maxima'
import { amountOf, words } from './sentences'

export interface BenefitRow {
  entry: ExplainedIPAT
  /** A row that doesn't show may still begin a bunch. */
  isShown: boolean
  /** The first that shows in its panel. */
  isFirst: boolean
  /**
   * Undefined where the heading has nothing to tell, as in most later rows of a panel.
   */
  amount?: ReturnType<typeof amountOf>
  /**
   * Empty for a row that doesn't show, so that a maximum is not counted as told where nobody can
   * read it.
   */
  inlineMaxima: ExplainedGrouping[]
}

/** All that the viewer draws of a plan. The rows are decided first: what they tell is not told again below them. */
export function layOut(plan: BenefitDetails, operators: Operators, isStaff: boolean) {
  function rowsOf(entries: ExplainedIPAT[]): BenefitRow[] {
    const shows = (entry: ExplainedIPAT) => isStaff || !entry.HideFromEmployee
    // With entries hidden, shown, shown this is 1, so the second row is the first of its panel. If
    // none shows it is -1, which no index equals, and no row is first.
    const first = entries.findIndex(shows)
    // Hidden entries keep their place instead of being filtered out, because `first` is an index
    // into this same list.
    return entries.map((entry, index) => ({
      entry,
      isShown: shows(entry),
      isFirst: index === first,
      amount: amountOf(entry, plan, index === first),
      inlineMaxima: shows(entry)
        ? (entry.ConditionGroupings ?? []).filter((grouping) => IsInlineMax(plan, operators, entries, grouping))
        : [],
    }))
  }

  // `required` serves twice: for the rows, and for the verb that `requirementOf` puts at the start
  // of its text.
  const requirements = UniquePlanActivityTypeIDs(plan.RequirementConditions).map((condition) => {
    const required = getRequirementIPATSfromCondition(plan, condition, false)
    return { id: condition.ConditionID, rows: rowsOf(required), ...requirementOf(plan, operators, condition, required) }
  })
  const earnings = (plan.EarningsConditions ?? []).map((condition) => ({
    id: condition.ConditionID,
    rows: rowsOf(getEarningsIPATSfromCondition(plan, condition)),
  }))

  // Both kinds of panel count: a maximum told in a row of either is left out of the list below.
  // While `operators` is undefined no maximum is inline, so those for a day or a week stand in the
  // list until the operators come.
  const inline = [...requirements, ...earnings].flatMap((panel) => panel.rows).flatMap((row) => row.inlineMaxima)
  // As strings, since a Set compares strictly: 12 and '12' would otherwise be two different IDs.
  const InlineMaxConditionIDs = new Set(inline.map((each) => String(each.ConditionID)))
  // Leaves out maxima that are hidden from employees, have a title of their own or are told in a
  // row. The last filter runs after the mapping because it drops lines for which no activity
  // markup came back.
  const maxima = (plan.MaxConditions ?? [])
    .filter((each) => !each.HideFromEmployee && !each.BenefitTitle && !InlineMaxConditionIDs.has(String(each.ConditionID)))
    .map((condition) => maximumOf(plan, operators, condition))
    .filter((line) => line.activities)

  return { requirements, earnings, maxima, restart: restartOf(plan) }
}

function requirementOf(plan: BenefitDetails, operators: Operators, condition: ExplainedCondition, required: ExplainedIPAT[]) {
  const { PlanActivityTypeIDs, Timespan, Value } = condition
  // The same call as for `required` but with the flag turned round: these are the entries behind
  // the condition, used for its icons and for the phrase in the text.
  const unlocked = getRequirementIPATSfromCondition(plan, condition, true)
  const place = isOneOf(condition, operators?.Requirement) ? '' : GetDocRequirementPhrase(PlanActivityTypeIDs, unlocked)
  // `words` drops an empty `place`, so that with a timespan the text ends after the timespan and
  // leaves no stray blank.
  const when = Timespan
    ? words(`in ${GetArticleAndTimespan(Timespan)}`, place && `to a ${place}`)
    : words('during the timeframe of a', place)
  return {
    unlocks: GetMiniActivityIcons(PlanActivityTypeIDs, unlocked, true, true, true),
    count: Number(Value),
    text: words(GetVerbFromIPATSorCondition(required, condition), when),
    isFrontloaded: Timespan === 'frontloaded quarter',
  }
}

function maximumOf(plan: BenefitDetails, operators: Operators, condition: ExplainedCondition) {
  // A count used as a flag: undefined or 0 turns the icons off. It fills the last two arguments
  // below, which therefore change together.
  const asIcons = plan.RequirementsPlanActivityTypes?.length
  return {
    id: condition.ConditionID,
    amount: GetShortFormattedAmount(condition.Value, plan.ShortFormat),
    text: words('maximum per', condition.Timespan, 'for'),
    activities: GetMiniActivityIcons(condition.PlanActivityTypeIDs, plan.EarningsPlanActivityTypes, false, asIcons, asIcons),
    isForFamily: isOneOf(
      condition,
      operators?.MaxValueFamily,
      operators?.MaxValueFamilyProRatedDailyByEmployeeStart,
      operators?.MaxValueFamilyProRatedMonthlyByEmployeeStart,
    ),
  }
}

function restartOf({ LongestTimespanName, MaxBenefitTimespan, LongestTimespanReferenceDate }: BenefitDetails) {
  // Without a day to name, the falsy value itself is returned and there is no sentence at all,
  // rather than one that breaks off after 'every'.
  const day = formatDate(LongestTimespanReferenceDate, 'MMMM Do')
  return day && words('The', LongestTimespanName, capitalizeFirstLetter(MaxBenefitTimespan ?? ''), 'restarts every', day)
}
