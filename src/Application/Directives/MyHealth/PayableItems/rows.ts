/*
 * Flattens a plan's earning conditions into rows, one per activity, with a title and an amount.
 * Positions are counted after hidden activities are dropped, so each condition's first remaining
 * row carries the amount and later titles begin with "and".
 */
import { getEarningsIPATSfromCondition, getIPATInfo } from '#app/Services/BenefitPlanUtilities/BenefitPlanUtilities'
import { titleCase } from '#app/Utility/texts'
import type { BenefitDetails, ExplainedIPAT } from '#contract/Plan'

/** A row for each activity of each earning condition. They earn together, so the first that shows names the amount. */
export const payableRows = (plan: BenefitDetails, withHidden: boolean) =>
  (plan.EarningsConditions ?? []).flatMap((condition) =>
    getEarningsIPATSfromCondition(plan, condition)
      .filter((ipat) => withHidden || !ipat.HideFromEmployee)
      .map((ipat, index) => ({
        ipat,
        isFirst: index === 0,
        title: [index > 0 && 'and', titleCase(ipat.ActivityType?.RecordAction ?? ''), ipat.Type].filter(Boolean).join(' '),
        amount: amountOf(ipat, plan, index === 0),
      })),
  )

function amountOf(ipat: ExplainedIPAT, plan: BenefitDetails, isFirst: boolean) {
  const { amt, requirement } = getIPATInfo(ipat, plan)
  // A later row stays blank unless it has both a requirement and a threshold of its own.
  if (!isFirst && !(requirement && ipat.BenefitThreshold)) return ''
  return plan.Unit && ipat.UnitSingular === plan.Unit ? ipat.UnitPlural : amt
}
