/*
 * Describes the list of request types; the empty `buttons` overrides the default, so not even
 * "Refresh" is offered.
 */
import { workstationList } from '#app/Controllers/Workstation/list'
import { asKey, asNumber } from '#app/Services/Grid/columnKinds'

export default workstationList({
  title: 'Wishlist Types',
  buttons: [],
  table: 'CRUD\\WishlistTypes',
  item: 'wishlist_types.item',
  columns: [{ field: 'WishlistTypeID', headerName: 'ID', ...asKey }, { field: 'Type' }, { field: 'Requests', ...asNumber }],
})
