/*
 * Builds an editable grid over the organisation's contacts, in which the record's ID is a hidden
 * column and the four visible columns are also the searched ones.
 */
import { editableGrid } from '#app/Services/Grid/grids'

export default function CompanyContactsCtrl() {
  const ContactsGrid = editableGrid(
    'CRUD\\OrganizationContacts',
    [
      { field: 'OrganizationContactID', hide: true },
      { field: 'Name', minWidth: 150 },
      { field: 'Role', minWidth: 160 },
      { field: 'Email', minWidth: 220 },
      { field: 'Phone' },
    ],
    { searched: ['Name', 'Role', 'Email', 'Phone'], noRowsMessage: 'There are no contacts to show.' },
  )
  return { ContactsGrid }
}
