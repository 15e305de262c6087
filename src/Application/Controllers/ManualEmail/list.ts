/*
 * Describes the list of manual mails as plain data for workstationList. The name under item must
 * be the one that ManualEmail.ts registers for the item screen.
 */
import { workstationList } from '#app/Controllers/Workstation/list'
import { asKey, asNumber } from '#app/Services/Grid/columnKinds'

export default workstationList({
  title: 'Manual Email',
  help: 'manual-email-internal',
  buttons: ['Refresh', 'Add New'],
  table: 'CRUD\\ManualEmails',
  item: 'manual_email.item',
  columns: [
    { field: 'ManualEmailID', headerName: 'ID', ...asKey },
    { field: 'Subject', minWidth: 360 },
    { field: 'SentCount', headerName: 'Sent', ...asNumber },
    { field: 'PlannedCount', headerName: 'Planned', ...asNumber },
  ],
})
