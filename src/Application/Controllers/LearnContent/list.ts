/*
 * Describes the staff's table of library items as plain configuration for `workstationList`;
 * `item` names the screen that `LearnContent` registers as `learn_content.item`, so the two must
 * change together.
 */
import { workstationList } from '#app/Controllers/Workstation/list'
import { asDay, asKey } from '#app/Services/Grid/columnKinds'

export default workstationList({
  title: 'Learn Content',
  staffHelp: 'learn-content-internal',
  buttons: ['Refresh', 'Add New'],
  table: 'CRUD\\LearnContents',
  item: 'learn_content.item',
  columns: [
    { field: 'LearnContentID', headerName: 'ID', ...asKey },
    { field: 'Headline', minWidth: 300 },
    { field: 'Type' },
    { field: 'Author', minWidth: 200 },
    { field: 'PublishDate', headerName: 'Published', ...asDay },
  ],
})
