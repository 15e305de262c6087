/*
 * Describes the staff's list of requests for `workstationList`: a click on a row opens that
 * request by its `WishlistItemID`, and "Add New" opens a blank one.
 */
import { workstationList } from '#app/Controllers/Workstation/list'
import { asKey, asNumber } from '#app/Services/Grid/columnKinds'

export default workstationList({
  title: 'Wishlist Items',
  buttons: ['Refresh', 'Add New'],
  table: 'CRUD\\WishlistItems',
  item: 'wishlist_items.item',
  columns: [
    { field: 'WishlistItemID', headerName: 'ID', ...asKey },
    { field: 'Title', minWidth: 220 },
    { field: 'Type', minWidth: 130 },
    { field: 'Status', minWidth: 120 },
    { field: 'Votes', ...asNumber },
    { field: 'Proposals', ...asNumber },
  ],
})
