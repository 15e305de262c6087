/*
 * Describes the QR code list: its table, columns and buttons, at a set height. Activity type and
 * place appear by name, and the period by its first and last day. The `item` value must match the
 * screen that `QRCodes` registers.
 */
import { workstationList } from '#app/Controllers/Workstation/list'
import { asDay, asFlag, asKey } from '#app/Services/Grid/columnKinds'

export default workstationList({
  title: 'QR Codes',
  staffHelp: 'qr-codes-internal',
  buttons: ['Refresh', 'Add New'],
  table: 'CRUD\\AppQRCodes',
  item: 'qr_codes.item',
  height: 600,
  columns: [
    { field: 'AppQRCodeID', headerName: 'ID', ...asKey },
    { field: 'Code', minWidth: 190 },
    { field: 'ActivityTypeName', headerName: 'Activity Type' },
    { field: 'PlaceTitle', headerName: 'Place', minWidth: 160 },
    { field: 'IsActive', headerName: 'Active', ...asFlag },
    { field: 'StartDate', headerName: 'Start', ...asDay },
    { field: 'EndDate', headerName: 'End', ...asDay },
  ],
})
