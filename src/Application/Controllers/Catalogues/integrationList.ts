/*
 * Describes the list of integrations with their slugs, capabilities and descriptions; rows open on
 * the `integrations.item` screen.
 */
import { workstationList } from '#app/Controllers/Workstation/list'
import { asKey } from '#app/Services/Grid/columnKinds'

export default workstationList({
  title: 'Integrations',
  help: 'integrations-internal',
  buttons: ['Refresh', 'Add New'],
  table: 'CRUD\\Integrations',
  item: 'integrations.item',
  columns: [
    { field: 'IntegrationID', headerName: 'ID', ...asKey },
    { field: 'Name', minWidth: 150 },
    { field: 'Slug' },
    { field: 'Capabilities', width: 260 },
    { field: 'Description', width: 360 },
  ],
})
