import { groupThousands, writeAmount } from '#app/Utility/numbers'
import { isBlank } from '#contract/rows'
import { formatDate } from '#framework/dates'

// What columns of one kind share: `{ field: 'StartDate', headerName: 'Start', ...asDay }`.

type Cell = { value: unknown }

const figures = (format: Intl.NumberFormatOptions) => ({
  filter: 'number',
  cellStyle: { fontVariantNumeric: 'tabular-nums' },
  valueFormatter: ({ value }: Cell) => (isBlank(value) ? '' : Number(value).toLocaleString('en-US', format)),
})

export const asKey = { width: 90, filter: 'number', editable: false }
export const asNumber = { ...figures({ maximumFractionDigits: 2 }), width: 120, cellEditor: 'numberEditor' }
/** Of rewards, whose unit stands beside it: 37.5 dollars read "37.50". */
export const asAmount = {
  ...asNumber,
  valueFormatter: ({ value }: Cell) => (isBlank(value) ? '' : groupThousands(writeAmount(Number(value)))),
}
export const asDollars = { ...figures({ style: 'currency', currency: 'USD' }), width: 130 }

export const asDay = {
  width: 130,
  minWidth: 130,
  filter: 'date',
  cellEditor: 'dateEditorWorkstation',
  // What was refused, like "1/5", stands as it was typed.
  valueFormatter: ({ value }: Cell) => (/^\d{4}-/.test(String(value)) ? formatDate(value as string, 'MMM D, YYYY') : String(value ?? '')),
}

export const asMoment = {
  minWidth: 190,
  filter: 'date',
  valueFormatter: ({ value }: Cell) => formatDate(value as string, 'MMM D, YYYY h:mm a'),
}

export const asFlag = {
  width: 100,
  filter: 'booleanFilter',
  cellEditor: 'booleanEditor',
  // Until the server has answered, an edited flag is a text.
  valueFormatter: ({ value }: Cell) => (value && value !== 'false' && value !== '0' ? 'Yes' : 'No'),
}

/** For buttons, which the slot `cell-` and the column's `colId` draws. */
export const asButtons = { headerName: '', width: 90, sortable: false, filter: false, editable: false } as const
