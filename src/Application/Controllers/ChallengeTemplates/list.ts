/*
 * Describes the list of challenge templates. Deleted ones have a flag column, and the id of the
 * challenge behind a template stands apart from the template's own id, with a number filter.
 */
import { workstationList } from '#app/Controllers/Workstation/list'
import { asFlag, asKey, asNumber } from '#app/Services/Grid/columnKinds'

export default workstationList({
  title: 'Challenge Templates',
  help: 'challenge-templates-internal',
  buttons: ['Refresh', 'Add New'],
  table: 'CRUD\\ChallengeTemplates',
  item: 'challenge_templates.item',
  columns: [
    { field: 'ChallengeTemplateID', headerName: 'ID', ...asKey },
    { field: 'Name', minWidth: 200 },
    { field: 'IsDeleted', headerName: 'Deleted', ...asFlag },
    { field: 'ChallengeID', headerName: 'Challenge ID', filter: 'number' },
    { field: 'BillingTypeID', headerName: 'Billing Type' },
    { field: 'SortOrder', headerName: 'Sort Order', ...asNumber },
    { field: 'IsBrivance', headerName: 'Brivance', ...asFlag },
  ],
})
