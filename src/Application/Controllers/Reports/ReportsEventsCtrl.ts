/*
 * Shows events with their days, registrations and places, the latest first day on top. The report
 * sends no filter, and its show function passes the rows of each reply to the grid, which
 * therefore has to exist first. Both are returned side by side, without a reactive wrapper.
 */
import { asDay, asNumber } from '#app/Services/Grid/columnKinds'
import { screenGrid } from '#app/Services/Grid/grids'
import type { EventReportRow } from '#contract/Reports'
import { useReport } from './useReport'

export default function ReportsEventsCtrl() {
  const eventsReportGrid = screenGrid<EventReportRow>([
    { field: 'Name', headerName: 'Event', minWidth: 200 },
    { field: 'Status', minWidth: 150 },
    { field: 'FirstDate', headerName: 'First Day', ...asDay, sort: 'desc' },
    { field: 'LastDate', headerName: 'Last Day', ...asDay },
    { field: 'Registrants', headerName: 'Registered', ...asNumber },
    { field: 'Reservations', ...asNumber },
    { field: 'OccurrenceCount', headerName: 'Times', ...asNumber },
    { field: 'Type', minWidth: 150 },
    { field: 'Location', minWidth: 150 },
  ])
  const report = useReport('Reports\\GetEvents', { show: (events) => eventsReportGrid.setRows(events) })
  return { eventsReportGrid, report }
}
