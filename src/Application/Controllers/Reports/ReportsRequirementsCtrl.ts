/*
 * Lists requirements with their dates and how many participants have met them, the latest first
 * day on top. The report fills the grid without a filter, and opening a row leads to the screen of
 * that one requirement.
 */
import { asButtons, asDay, asNumber } from '#app/Services/Grid/columnKinds'
import { screenGrid } from '#app/Services/Grid/grids'
import type { RequirementRow } from '#contract/DetailReports'
import { navigation } from '#framework/navigation'
import { lastDayInWords, lastDayOf } from './timeframe'
import { useReport } from './useReport'

export default function ReportsRequirementsCtrl() {
  const requirementsReportGrid = screenGrid<RequirementRow>([
    { colId: 'Details', ...asButtons },
    { field: 'Name', headerName: 'Requirement', minWidth: 200 },
    { field: 'Status', width: 130 },
    { field: 'StartDate', headerName: 'First Day', ...asDay, sort: 'desc' },
    {
      colId: 'LastDay',
      headerName: 'Last Day',
      ...asDay,
      // The last day is derived from the whole row, so the column has a colId in place of a field.
      // The getter supplies the value and the formatter the words shown for it.
      valueGetter: ({ data }) => lastDayOf(data),
      valueFormatter: ({ data }) => lastDayInWords(data),
    },
    { field: 'Competitors', headerName: 'Participants', ...asNumber },
    { field: 'totalMet', headerName: 'Met', ...asNumber, width: 90 },
  ])
  return {
    requirementsReportGrid,
    report: useReport('Reports\\GetRequirements', { show: (requirements) => requirementsReportGrid.setRows(requirements) }),
    // The parameter's name must match the one that ReportsRequirementCtrl reads from the route.
    open: ({ ChallengeIDLong }: RequirementRow) => navigation.go('app.reports.requirement', { challengeIDLong: ChallengeIDLong }),
  }
}
