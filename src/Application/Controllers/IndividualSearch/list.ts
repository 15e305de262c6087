/*
 * Describes the list of found individuals for workstationList, with no item screen and no buttons
 * of its own. The hidden FullName column must stay although nobody sees it: a search for "Ana
 * Ruiz" matches neither the first name "Ana" nor the last name "Ruiz" as a whole.
 */
import { workstationList } from '#app/Controllers/Workstation/list'
import { asDay, asFlag, asKey } from '#app/Services/Grid/columnKinds'

export default workstationList({
  title: 'Individual Search',
  help: 'individual-search-internal',
  table: 'CRUD\\FoundIndividuals',
  columns: [
    { field: 'EmployeeID', headerName: 'ID', ...asKey, minWidth: 100 },
    { field: 'FirstName', headerName: 'First Name' },
    { field: 'LastName', headerName: 'Last Name' },
    // So that the search finds a whole name.
    { field: 'FullName', hide: true },
    { field: 'Email', minWidth: 220 },
    { field: 'EmployerName', headerName: 'Organization', minWidth: 190 },
    { field: 'EligibleAndActive', headerName: 'Eligible', ...asFlag },
    { field: 'EligibilityStart', headerName: 'Eligibility Start', ...asDay },
    { field: 'EligibilityEnd', headerName: 'Eligibility End', ...asDay },
    { field: 'UniqueID', headerName: 'Unique ID' },
    { field: 'UniqueCompanyID', headerName: 'Company ID' },
    { field: 'EmployerID', headerName: 'Organization ID', ...asKey },
  ],
})
