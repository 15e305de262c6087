/*
 * Describes the help content list for workstationList. In the ID column the width comes after the
 * spread of asKey, so 130 wins over a width set there.
 */
import { workstationList } from '#app/Controllers/Workstation/list'
import { asKey } from '#app/Services/Grid/columnKinds'

export default workstationList({
  title: 'Help Content',
  staffHelp: 'help-content-internal',
  buttons: ['Refresh', 'Add New'],
  table: 'CRUD\\HelpContents',
  item: 'help.item',
  columns: [
    { field: 'HelpContentID', headerName: 'ID', ...asKey, width: 130 },
    { field: 'Heading', headerName: 'Question or Slide', minWidth: 300 },
    { field: 'Panels', minWidth: 220 },
    { field: 'Tags', headerName: 'Search Tags', minWidth: 200 },
  ],
})
