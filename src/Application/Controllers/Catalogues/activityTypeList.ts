/*
 * Describes the list of activity types, with their recording methods, sort order and day of last
 * change. Both a row and a new entry belong to the `activity_types.item` screen, which has its own
 * controller.
 */
import { workstationList } from '#app/Controllers/Workstation/list'
import { asDay, asKey, asNumber } from '#app/Services/Grid/columnKinds'

export default workstationList({
  title: 'Activity Types',
  help: 'activity-types-internal',
  buttons: ['Refresh', 'Add New'],
  table: 'CRUD\\ActivityTypes',
  item: 'activity_types.item',
  columns: [
    { field: 'ActivityTypeID', headerName: 'ID', ...asKey },
    { field: 'Type', headerName: 'Name', minWidth: 170 },
    { field: 'Methods', headerName: 'Recording Methods', width: 420 },
    { field: 'SortOrder', headerName: 'Sort Order', ...asNumber },
    { field: 'DateModified', headerName: 'Modified', ...asDay },
  ],
})
