/*
 * Describes the recommendation list: its table, columns and buttons. The `item` value has to match
 * the screen name that `Recommendations` registers.
 */
import { workstationList } from '#app/Controllers/Workstation/list'
import { asKey } from '#app/Services/Grid/columnKinds'

export default workstationList({
  title: 'Recommendations',
  staffHelp: 'recommendations-internal',
  buttons: ['Refresh', 'Add New'],
  table: 'CRUD\\Recommendations',
  item: 'recommendations.item',
  columns: [
    { field: 'RecommendationID', headerName: 'ID', ...asKey },
    { field: 'Title', minWidth: 240 },
    { field: 'Category' },
    { field: 'Criteria', minWidth: 280 },
  ],
})
