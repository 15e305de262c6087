/*
 * Describes the list of uploaded biometric forms, newest upload first, where an item opens on the
 * `biometric_forms.form_lines` screen. Its buttons refresh and auto-progress; there is none for
 * adding a form, unlike in the catalogue lists.
 */
import { workstationList } from '#app/Controllers/Workstation/list'
import { asKey, asMoment } from '#app/Services/Grid/columnKinds'

export default workstationList({
  title: 'Biometric Forms',
  help: 'biometric-forms-internal',
  buttons: ['Refresh', 'Auto-Progress'],
  table: 'CRUD\\EmployeeBiometricForms',
  item: 'biometric_forms.form_lines',
  columns: [
    { field: 'EmployeeBiometricFormID', headerName: 'ID', ...asKey },
    { field: 'EmployeeName', headerName: 'Member', minWidth: 130 },
    { field: 'EmployerName', headerName: 'Organization', minWidth: 150 },
    { field: 'DateAdded', headerName: 'Uploaded', ...asMoment, sort: 'desc' },
    { field: 'Status', minWidth: 110 },
    { field: 'AssignedTo', headerName: 'Assigned To' },
    { field: 'WorkedBy', headerName: 'Worked By' },
  ],
})
