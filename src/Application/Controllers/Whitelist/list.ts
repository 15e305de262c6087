/*
 * Describes the list of places for `workstationList`, which builds it from this table, these
 * buttons and columns. `item` must equal the screen name that `Whitelist` registers.
 */
import { workstationList } from '#app/Controllers/Workstation/list'
import { asDay, asFlag, asKey } from '#app/Services/Grid/columnKinds'

export default workstationList({
  title: 'Add/Update Whitelist',
  buttons: ['Refresh', 'Add New', 'Auto-Progress'],
  table: 'CRUD\\ActivityWhitelists',
  item: 'whitelist.item',
  columns: [
    { field: 'ActivityWhitelistID', headerName: 'ID', ...asKey },
    { field: 'Title', minWidth: 190 },
    { field: 'Address', minWidth: 150 },
    { field: 'City', minWidth: 110 },
    { field: 'Active', ...asFlag },
    { field: 'Review', headerName: 'To Review', minWidth: 130 },
    { field: 'DateReviewed', headerName: 'Reviewed', ...asDay },
  ],
})
