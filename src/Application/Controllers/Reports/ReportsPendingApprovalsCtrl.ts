/*
 * Lists the submissions that wait for approval, the longest waiting on top, with the member, the
 * activity and the approver. An empty reply leaves the grid with its own message. No filter is
 * sent, and the approvals controller embeds the returned grid and report as its pending tab.
 */
import { asMoment, asNumber } from '#app/Services/Grid/columnKinds'
import { screenGrid } from '#app/Services/Grid/grids'
import type { PendingApprovalRow } from '#contract/DetailReports'
import { memberColumns } from './memberColumns'
import { useReport } from './useReport'

export function ReportsPendingApprovalsCtrl() {
  const pendingApprovalsReportGrid = screenGrid<PendingApprovalRow>(
    [
      ...memberColumns<PendingApprovalRow>(),
      { field: 'ActivityType', headerName: 'Activity', minWidth: 130 },
      { field: 'ActivityCount', headerName: 'Days', ...asNumber },
      { field: 'DateSubmitted', headerName: 'Submitted', ...asMoment, sort: 'asc' },
      { field: 'Approver', minWidth: 150 },
    ],
    { noRowsMessage: 'No submission is waiting for approval.' },
  )
  const report = useReport('Reports\\GetPendingApprovals', { show: (rows) => pendingApprovalsReportGrid.setRows(rows) })
  return { pendingApprovalsReportGrid, report }
}
