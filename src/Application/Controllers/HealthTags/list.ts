/*
 * Describes the health tags list as plain data for workstationList. The value of item is the name
 * under which the screen for one tag is registered, so a change to either string has to be made in
 * both places.
 */
import { workstationList } from '#app/Controllers/Workstation/list'
import { asKey, asNumber } from '#app/Services/Grid/columnKinds'

export default workstationList({
  title: 'Health Tags',
  staffHelp: 'health-tags-internal',
  buttons: ['Refresh', 'Add New'],
  table: 'CRUD\\HealthTags',
  item: 'health_tags.item',
  columns: [
    { field: 'HealthTagID', headerName: 'ID', ...asKey },
    { field: 'Name', minWidth: 160 },
    { field: 'FriendlyName', headerName: 'Friendly Name', minWidth: 160 },
    { field: 'PrimaryPillar', headerName: 'Primary Pillar' },
    { field: 'ValueRank', headerName: 'Value Rank', ...asNumber },
    { field: 'Criteria', minWidth: 260 },
  ],
})
