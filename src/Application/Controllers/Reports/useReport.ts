import { reactive } from 'vue'
import type { Choice } from '#app/Services/Forms/choices'
import { onContext } from '#app/Services/Menu/onContext'
import { useLoad, type Load, type LoadOptions } from '#app/Services/UIKit/useLoad'
import type { EndpointName } from '#contract/endpoints'
import type { PeriodPattern, ReportFilter, RewardDate } from '#contract/Reports'
import { dayjs, serverDay } from '#framework/dates'
import { onReturn } from '#framework/lifetime'

/**
 * A report's load: it runs at each entry of the screen, and what it showed before stays when it fails. The template hands
 * it to a grid panel or a `load-area`, which masks the results meanwhile.
 */
export function useReport<Name extends EndpointName>(endpoint: Name, options: LoadOptions<Name>): Load {
  const report = useLoad(endpoint, { mask: false, tellsAtReturn: true, ...options })
  report.refusalsStand = !!options.params
  onContext(() => void report.load())
  return report
}

/** Everybody over the last twelve months, with the report's own fields. */
export function createReportFilter<Own extends object = object>(own?: Own) {
  const filter = reactive({ start: '', end: '', featureSetID: '', companyID: '', ...own }) as ReportFilter & Own
  proposeLastYear(filter, 'start', 'end')
  return filter
}

/** In a screen's set-up: two fields of a filter span the last twelve months, and while nobody chooses other days, they go along with today. */
export function proposeLastYear<Field extends string>(filter: Record<Field, string>, start: Field, end: Field) {
  const lastYear = () => [serverDay(dayjs().subtract(1, 'year').add(1, 'day')), serverDay()] as const
  const propose = () => ([filter[start], filter[end]] = proposed = lastYear())
  let proposed = lastYear()
  propose()
  onReturn(() => filter[start] === proposed[0] && filter[end] === proposed[1] && propose())
}

export const periodChoices: Choice<PeriodPattern>[] = [
  { label: 'Year', value: '%Y' },
  { label: 'Month', value: '%Y-%m' },
  { label: 'Week', value: '%Y-%U' },
  { label: 'Day', value: '%Y-%m-%d' },
]

export const dateChoices: Choice<RewardDate>[] = [
  { label: 'Date Earned', value: 'ActivityDate' },
  { label: 'Date Reported', value: 'DateAdded' },
  { label: 'Date Paid', value: 'PaymentDate' },
]
