/*
 * Shows challenges with their dates, teams and participation, the latest first day on top. The
 * grid is made before the report, whose show function hands it the rows of each reply. No filter
 * is sent along, so the reply alone decides what is listed.
 */
import { asDay, asNumber } from '#app/Services/Grid/columnKinds'
import { screenGrid } from '#app/Services/Grid/grids'
import type { ChallengeReportRow } from '#contract/Reports'
import { useReport } from './useReport'

export default function ReportsChallengesCtrl() {
  const challengesReportGrid = screenGrid<ChallengeReportRow>([
    { field: 'Name', headerName: 'Challenge', minWidth: 210 },
    { field: 'Status', minWidth: 160 },
    { field: 'StartDate', headerName: 'First Day', ...asDay, sort: 'desc' },
    { field: 'LastDay', headerName: 'Last Day', ...asDay },
    { field: 'InviteeCount', headerName: 'Invited', ...asNumber },
    { field: 'Competitors', headerName: 'Joined', ...asNumber },
    { field: 'Participation', headerName: 'Joined (%)', ...asNumber },
    { field: 'TeamCount', headerName: 'Teams', ...asNumber },
    { field: 'Creator', headerName: 'Created By', minWidth: 150 },
  ])
  const report = useReport('Reports\\GetChallenges', { show: (challenges) => challengesReportGrid.setRows(challenges) })
  return { challengesReportGrid, report }
}
