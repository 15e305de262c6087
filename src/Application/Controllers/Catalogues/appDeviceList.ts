/*
 * Describes the list of apps and devices, which reads the `TandrelServices` table. Its last three
 * columns show the default integration for web, Android and iOS, the same per-platform settings
 * that the item screen edits.
 */
import { workstationList } from '#app/Controllers/Workstation/list'
import { asFlag, asKey, asNumber } from '#app/Services/Grid/columnKinds'

export default workstationList({
  title: 'Apps Devices',
  buttons: ['Refresh', 'Add New'],
  table: 'CRUD\\TandrelServices',
  item: 'apps_devices.item',
  height: 600,
  columns: [
    { field: 'ID', ...asKey },
    { field: 'Name', minWidth: 150 },
    { field: 'IsActive', headerName: 'Active', ...asFlag },
    { field: 'SortOrderGroup', headerName: 'Sort Order', ...asNumber },
    { field: 'DefaultIntegrationWeb', headerName: 'Web' },
    { field: 'DefaultIntegrationAndroid', headerName: 'Android' },
    { field: 'DefaultIntegrationiOS', headerName: 'iOS' },
  ],
})
