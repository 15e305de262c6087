/*
 * Joins two tabs: the submissions that still wait, which a nested controller reports on by itself,
 * and the past approvals, which are loaded here with a copy of the filter. Their reply replaces
 * approvalsData whole, because the shallow screen tracks only assignments to its own properties.
 */
import { shallowReactive } from 'vue'
import type { ApprovalsData } from '#contract/DetailReports'
import { ReportsPendingApprovalsCtrl } from './ReportsPendingApprovalsCtrl'
import { createReportFilter, useReport } from './useReport'

/** Which submissions wait, and how many were approved. */
export default function ReportsApprovalsCtrl() {
  const formData = createReportFilter()
  const report = useReport('Reports\\GetApprovals', {
    params: () => ({ ...formData }),
    show: (approvalsData): void => void (screen.approvalsData = approvalsData),
  })

  const screen = shallowReactive({
    active: 0,
    tablist: { pending: { index: 0 }, past: { index: 1 } },
    pending: ReportsPendingApprovalsCtrl(),
    formData,
    report,
    refreshApprovalsReport: report.load,
    approvalsData: {} as ApprovalsData,
  })
  return screen
}
