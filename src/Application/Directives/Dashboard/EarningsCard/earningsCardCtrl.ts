/*
 * Fills one card from two independent requests, the earnings of the period and the payment
 * preferences, each with its own condition and ready event. The payouts come from `createPayouts`,
 * whose `show` takes the second reply directly.
 */
import { reactive } from 'vue'
import type { EarningsDetails } from '#contract/MyBenefits'
import { createPayouts } from '#app/Controllers/Benefit/usePayouts'
import { formatPlanDateRangeForDisplay } from '#app/Services/BenefitPlanUtilities/BenefitPlanUtilities'
import { formatDate, serverDay } from '#framework/dates'
import { root } from '#framework/root'
import { asking, loadCard } from '../loadCard'

/** What the member has earned in this period, and what waits to be paid. */
export default function earningsCardCtrl() {
  const { payouts, show } = createPayouts()
  const card = reactive({
    /** Only one with conditions to show. */
    period: undefined as EarningsDetails | undefined,
    payouts,
    isNew: true,
  })
  const earnings = asking('MyBenefits\\EarningsDetails', {
    when: () => root.RootData?.Individual?.AllowBenefit,
    params: () => ({ cardView: true, forDate: serverDay() }),
    cacheSeconds: 600,
    // An empty breakdown counts as no period at all.
    show: ({ EarningsDetails } = {}) => (card.period = EarningsDetails?.conditionBreakdown?.length ? EarningsDetails : undefined),
  })
  const payment = asking('MyBenefits\\BenefitsPaymentPrefs', {
    when: () => root.RootData?.Individual?.FeatureSet?.AllowBenefit,
    cacheSeconds: 600,
    show,
  })
  const loads = { 'earnings-card-earnings-ready': earnings, 'earnings-card-payment-ready': payment }
  // `isNew` holds until both loads have ended, though each sends its ready event as soon as it is
  // done.
  loadCard('earnings-card', card, loads, { changedBy: ['activitiesChanged', 'payoutsChanged'] })
  return card
}

/**
 * For a start on 1 April 2024, a quarter reads "Q2 2024" and a month "Apr 2024". Only a year needs
 * the end date and the eligibility start; another timespan gives an empty label.
 */
export function periodLabel({ timespan, planPeriodStartDate, planPeriodEndDate }: EarningsDetails, eligibilityStart: string | undefined) {
  if (timespan === 'year') return formatPlanDateRangeForDisplay(eligibilityStart, planPeriodStartDate, planPeriodEndDate)
  if (timespan === 'quarter') return formatDate(planPeriodStartDate, '[Q]Q YYYY')
  return timespan === 'month' ? formatDate(planPeriodStartDate, 'MMM YYYY') : ''
}
