import { asDay } from '#app/Services/Grid/columnKinds'
import { editableGrid, readonlyGrid } from '#app/Services/Grid/grids'

const table = 'CompanySettings\\Fulfillment\\ScheduledDisbursements'

/** The listed run dates of a fulfilment: for staff to edit, or for administrators to read. */
export const scheduleGrid = (CustomerFulfillmentPrefID: number, isEditable: boolean) =>
  (isEditable ? editableGrid : readonlyGrid)(
    table,
    [
      { field: 'ScheduledDisbursementID', hide: true },
      { field: 'DisbursementDate', headerName: 'Run Date', ...asDay, sort: 'asc' },
      { field: 'SettlementDate', headerName: 'Settlement Date', ...asDay },
    ],
    {
      params: { CustomerFulfillmentPrefID },
      newRow: () => ({ CustomerFulfillmentPrefID }),
      changes: ['payoutsChanged'],
      noRowsMessage: 'No dates are listed yet.',
    },
  )
