import { shallowReactive } from 'vue'
import type { PayloadOf } from '#contract/endpoints'
import type { EarningsDetails, PlanPeriod } from '#contract/MyBenefits'
import { formatPlanDateRangeForDisplay } from '#app/Services/BenefitPlanUtilities/BenefitPlanUtilities'
import { onContext } from '#app/Services/Menu/onContext'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { dayjs } from '#framework/dates'
import { on } from '#framework/events'
import { root } from '#framework/root'

/** The Earnings tab. It starts with its page, which waits to learn whether there is such a tab. */
export function EarningsCtrl() {
  const tab = shallowReactive({
    earnings: undefined as EarningsDetails | undefined,
    hasNoEarnings: false,
    /** The member's plan periods, newest first. */
    forDates: [] as string[],
    forDate: '',
    /** Decided by the first reply. A failure shows the tab, which then offers to try again. */
    showEarningsTab: undefined as boolean | undefined,
    /** There is nothing to show, since nothing could be loaded. */
    hasFailed: false,
    getEarningsDetails,
  })
  /** The period whose figures show. */
  let shownDate = ''
  const loader = useLoad('MyBenefits\\EarningsDetails', {
    params: () => (tab.forDate ? { forDate: /^\d{4}$/.test(tab.forDate) ? Number(tab.forDate) : tab.forDate } : {}),
    cacheSeconds: 600,
    mask: '#tabEarnings',
    onFailure: 'Sorry, we were unable to fetch your earnings. Please try again.',
    show,
  })
  onContext(getEarningsDetails)
  on('activitiesChanged', getEarningsDetails)
  return tab

  async function getEarningsDetails(label = tab.forDate) {
    tab.forDate = label
    await loader.load()
    if (loader.loading) return
    tab.hasFailed = loader.failed && !tab.earnings
    if (!loader.failed) return
    tab.forDate = shownDate
    tab.showEarningsTab ??= true
  }

  function show({ EarningsDetails: earnings, EligibilitiyHistory }: PayloadOf<'MyBenefits\\EarningsDetails'> = {}) {
    tab.earnings = earnings
    tab.hasNoEarnings =
      !earnings?.conditionBreakdown?.length && !earnings?.activityBreakdown?.length && !earnings?.timespanBreakdown?.length
    if (!tab.forDates.length && EligibilitiyHistory) {
      tab.forDates = EligibilitiyHistory.map(labelOf).reverse()
      tab.forDate = tab.forDates[0] ?? ''
    }
    shownDate = tab.forDate
    tab.showEarningsTab ??= !!earnings?.hasActivities
  }
}

const labelOf = ({ Start, End }: PlanPeriod) =>
  formatPlanDateRangeForDisplay(root.RootData?.Individual?.EligibilityStart, Start, dayjs(End).subtract(1, 'day'))
