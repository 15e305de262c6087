/*
 * Describes the staff's list of discount providers: its table, its buttons, its columns and the
 * screen that belongs to an item. The shared workstationList turns this into the list.
 */
import { workstationList } from '#app/Controllers/Workstation/list'
import { asKey, asNumber } from '#app/Services/Grid/columnKinds'

export default workstationList({
  title: 'Discounts',
  help: 'discounts-internal',
  buttons: ['Refresh', 'Add New'],
  table: 'CRUD\\DiscountAffiliates',
  item: 'discounts.item',
  columns: [
    { field: 'DiscountAffiliateID', headerName: 'ID', ...asKey },
    { field: 'Name', minWidth: 180 },
    { field: 'Category', minWidth: 140 },
    { field: 'Deals', ...asNumber },
    { field: 'AffiliateURL', headerName: 'URL', minWidth: 220 },
  ],
})
