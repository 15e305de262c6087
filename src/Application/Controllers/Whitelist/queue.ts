/*
 * Describes the queue of manual check-ins for `workstationList`, sorted with the latest check-in
 * first. Unlike the list of places it has no button to add an item. `item` must equal the screen
 * name that `Whitelist` registers.
 */
import { workstationList } from '#app/Controllers/Workstation/list'
import { asKey, asMoment } from '#app/Services/Grid/columnKinds'

export default workstationList({
  title: 'Manual Activities',
  staffHelp: 'manual-activities-internal',
  buttons: ['Refresh', 'Auto-Progress'],
  table: 'CRUD\\ManualActivities',
  item: 'manual_activities.activity',
  columns: [
    { field: 'ManualActivityID', headerName: 'ID', ...asKey },
    { field: 'Title', minWidth: 170 },
    { field: 'EmployeeName', headerName: 'Member', minWidth: 130 },
    { field: 'DateAdded', headerName: 'Checked In', ...asMoment, sort: 'desc' },
    { field: 'Status', minWidth: 140 },
    { field: 'EmployerName', headerName: 'Organization', minWidth: 170 },
    { field: 'AssignedTo', headerName: 'Assigned To' },
    { field: 'WorkedBy', headerName: 'Worked By' },
  ],
})
