/*
 * Declares the Docs screen as configuration alone: the shared workstation list gets one table, a
 * fixed filter to submitted rows and the columns to show. Spreads such as `asMoment` supply shared
 * column settings; what follows a spread wins, so `sort` puts the latest submission first.
 */
import { workstationList } from '#app/Controllers/Workstation/list'
import { asKey, asMoment } from '#app/Services/Grid/columnKinds'

export default workstationList({
  title: 'Docs',
  help: 'docs-internal',
  buttons: ['Refresh', 'Auto-Progress'],
  table: 'CRUD\\EmployeeDocEnvelopes',
  only: [{ property: 'IsSubmitted', value: true, type: 'equals' }],
  item: 'docs.envelope',
  columns: [
    { field: 'EmployeeDocEnvelopeID', headerName: 'ID', ...asKey },
    { field: 'EmployeeName', headerName: 'Member', minWidth: 130 },
    { field: 'EmployerName', headerName: 'Organization', minWidth: 150 },
    { field: 'Type', headerName: 'Activity', minWidth: 130 },
    { field: 'DateSubmitted', headerName: 'Submitted', ...asMoment, sort: 'desc' },
    { field: 'Status', minWidth: 125 },
    { field: 'AssignedTo', headerName: 'Assigned To' },
    { field: 'WorkedBy', headerName: 'Worked By' },
  ],
})
