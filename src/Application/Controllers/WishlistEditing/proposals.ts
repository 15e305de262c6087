/*
 * Describes the staff's list of proposals, sorted with the latest `DateAdded` first; a row opens
 * its proposal by `WishlistProposalID`, and "Add New" starts one on a member's behalf.
 */
import { workstationList } from '#app/Controllers/Workstation/list'
import { asDay, asKey } from '#app/Services/Grid/columnKinds'

export default workstationList({
  title: 'Wishlist Proposals',
  buttons: ['Refresh', 'Add New'],
  table: 'CRUD\\WishlistProposals',
  item: 'wishlist_proposals.item',
  columns: [
    { field: 'WishlistProposalID', headerName: 'ID', ...asKey },
    { field: 'Title', minWidth: 220 },
    { field: 'Status', minWidth: 110 },
    { field: 'Type', minWidth: 130 },
    { field: 'EmployeeName', headerName: 'Member', minWidth: 130 },
    { field: 'DateAdded', headerName: 'Proposed', ...asDay, sort: 'desc' },
  ],
})
