/*
 * Builds the editable grids for the records that belong to one billing preference. They share a
 * `params` object that looks up the preference's ID whenever it is read, so the grids can be
 * created before a preference is loaded. Discounts and commissions also name `billingChanged` as a
 * change, the event on which the invoice list loads again; billing changes and contracts do not.
 */
import { asDay, asDollars, asFlag, asKey, asNumber } from '#app/Services/Grid/columnKinds'
import { editableGrid } from '#app/Services/Grid/grids'

declare module '#framework/events' {
  interface Events {
    /** An organisation's discounts, commissions or invoices have changed. */
    billingChanged: []
  }
}

/**
 * The name and `hide` follow the spread, so they win over the same settings in `asKey`.
 */
const key = { ...asKey, headerName: 'ID', hide: true }
const period = [
  { field: 'StartDate', headerName: 'Start', ...asDay },
  { field: 'EndDate', headerName: 'End', ...asDay },
] as const

/** What staff keep beside a billing preference. */
export function createBillingGrids(preferenceID: () => number | undefined) {
  // A getter, because a plain value would fix the ID at what it was when the grids were created.
  const params = {
    get CustomerBillingPreferenceID() {
      return preferenceID()
    },
  }
  // `params` is handed on as the object itself and stays live, while the spread in `newRow` runs
  // the getter and stores the ID of that moment in the row.
  const settings = (rows: string) => ({ params, newRow: () => ({ ...params }), noRowsMessage: `There are no ${rows}.` })

  return {
    BillingChangesGrid: editableGrid(
      'CRUD\\BillingChanges',
      [
        { field: 'BillingChangeID', ...key },
        { field: 'EffectiveDate', headerName: 'Effective', ...asDay },
        { field: 'Description', minWidth: 220, flex: 1 },
      ],
      settings('billing changes'),
    ),
    BillingDiscountsGrid: editableGrid(
      'CRUD\\CustomerBillingDiscounts',
      [
        { field: 'CustomerBillingDiscountID', ...key },
        { field: 'Name', minWidth: 120 },
        { field: 'PercentOff', headerName: '% Off', ...asNumber },
        { field: 'Amount', headerName: '$ Off', ...asDollars, cellEditor: 'numberEditor' },
        ...period,
      ],
      { ...settings('discounts'), changes: ['billingChanged'] },
    ),
    BillingCommissionsGrid: editableGrid(
      'CRUD\\BillingCommissionRecipients',
      [
        { field: 'BillingCommissionRecipientID', ...key },
        { field: 'Name', minWidth: 180, flex: 1 },
        { field: 'Percent', ...asNumber },
      ],
      { ...settings('commissions'), changes: ['billingChanged'] },
    ),
    CustomerContractsGrid: editableGrid(
      'CRUD\\CustomerContracts',
      [
        { field: 'CustomerContractID', ...key },
        { field: 'Name', minWidth: 155, flex: 1 },
        ...period,
        { field: 'AutoRenews', headerName: 'Renews', ...asFlag },
        { field: 'Notes', minWidth: 110, flex: 1 },
      ],
      settings('contracts'),
    ),
  }
}
