/*
 * Charts what members have earned or were paid, by period and broken down by a chosen property.
 * The filter is sent with each load, and the reply sets the totals, the chart and its number
 * format on the shallow screen in one go.
 */
import { shallowReactive } from 'vue'
import type { Choice } from '#app/Services/Forms/choices'
import type { ReportChartData, RewardsBreakdown, RewardsFilter } from '#contract/Reports'
import { createReportFilter, dateChoices, periodChoices, useReport } from './useReport'

const breakdownChoices: Choice<RewardsBreakdown>[] = [
  { label: 'Activity Type', value: 'ByActivityType' },
  { label: 'Gender', value: 'ByGender' },
  { label: 'Recording Mechanism', value: 'ByRecordingMechanism' },
]

/** What an organisation's members have earned, or were paid. */
export default function ReportsRewardsCtrl() {
  const formData = createReportFilter<Pick<RewardsFilter, 'groupBy' | 'xAxis' | 'breakdownBy'>>({
    groupBy: 'ActivityDate',
    xAxis: '%Y-%m',
    breakdownBy: 'ByActivityType',
  })

  // With groupBy 'PaymentDate' and breakdownBy 'ByGender', the request says 'ByPaymentMethod'
  // while formData keeps 'ByGender'. The override must come after the spread to win.
  const report = useReport('Reports\\GetRewards', {
    // The hidden choice stays in the filter, for when it shows again.
    params: (): RewardsFilter => ({ ...formData, ...(formData.groupBy === 'PaymentDate' && { breakdownBy: 'ByPaymentMethod' }) }),
    show({ total, unpaid, categories, series, format }): void {
      const chart = { Categories: categories, Series: series }
      // As showsDays is set along with the chart, choosing another period does not change it until
      // a reply is shown.
      Object.assign(screen, { total, unpaid, chart, format, showsDays: formData.xAxis === '%Y-%m-%d' })
    },
  })

  const screen = shallowReactive({
    formData,
    dateChoices,
    periodChoices,
    breakdownChoices,
    report,
    refreshRewardsReport: report.load,
    total: undefined as string | undefined,
    unpaid: undefined as string | undefined,
    chart: undefined as ReportChartData | undefined,
    format: '{value}',
    showsDays: false,
  })
  return screen
}
