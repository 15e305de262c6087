/*
 * Gathers what the grid shows as a list of headers and a matrix of cell values. The columns are
 * settled first, then the rows come either from the library's own filtered and sorted nodes or,
 * with a server, from requests made one after another. Each cell then goes through its column's
 * value and formatter. The result is undefined where a failed request says that it has been told
 * of; any other failure rejects.
 */
import type { GridApi as Library } from 'ag-grid-community'
import { formatDate } from '#framework/dates'
import type { FilterModel } from '../filterModel'
import type { ColumnDef, GridApi, RowPlace, RowSource } from '../types'
import { sortModelOf } from './sortModel'
import { idOf, valueOf } from './values'

const rowsPerRequest = 1000

/** The columns in view that show a value, with every row that passes the filter, in the order in view. */
export async function exportedRows<Row extends object>(
  library: Library<Row>,
  columns: ColumnDef<Row>[],
  placeOf: (row: Row) => RowPlace<Row>,
  asDates: boolean,
  server: { source: RowSource<Row>; api: Pick<GridApi<Row>, 'loading'> } | undefined,
) {
  const shown = library
    .getAllDisplayedColumns()
    .map((column) => ({
      header: library.getDisplayNameForColumn(column, null),
      column: columns.find((each) => idOf(each) === column.getColId()),
    }))
    .filter((each): each is { header: string; column: ColumnDef<Row> } => !!(each.column?.field || each.column?.valueGetter))
  const rows = server ? await allServerRows(library, server) : shownRows(library)
  if (!rows) return
  // Numbers stay numbers even where the column formats them, so a workbook can still calculate
  // with them. A date column falls back to its shown text when no date text results.
  const cellOf = (column: ColumnDef<Row>, data: Row) => {
    const place = placeOf(data)
    const value = valueOf(column, data, place)
    if (!column.valueFormatter || typeof value === 'number') return value
    const text = column.valueFormatter({ value, data, place })
    return (asDates && column.filter === 'date' && dateFor(value, text)) || text
  }
  return { headers: shown.map(({ header }) => header), rows: rows.map((row) => shown.map(({ column }) => cellOf(column, row))) }
}

/** The text that a workbook takes for a date, with a time where the column shows one. */
const dateFor = (value: unknown, shown: string) => formatDate(value as string, shown.includes(':') ? 'YYYY-MM-DD HH:mm' : 'YYYY-MM-DD')

function shownRows<Row extends object>(library: Library<Row>) {
  const rows: Row[] = []
  library.forEachNodeAfterFilterAndSort(({ data }) => data && rows.push(data))
  return rows
}

async function allServerRows<Row extends object>(
  library: Library<Row>,
  { source, api }: { source: RowSource<Row>; api: Pick<GridApi<Row>, 'loading'> },
) {
  // Read once before the first request, so that every page follows the same order and filter even
  // if somebody changes them meanwhile.
  const asked = { sortModel: sortModelOf(library), filterModel: library.getFilterModel() as FilterModel }
  const rows: Row[] = []
  let total = Infinity
  // Each request starts at the count of rows received: a total of 2500 in full pages takes starts
  // at 0, 1000 and 2000.
  while (rows.length < total) {
    const page = await new Promise<{ data: Row[]; total: number } | undefined>((resolve, reject) =>
      source.getRows({
        ...asked,
        startRow: rows.length,
        endRow: rows.length + rowsPerRequest,
        api,
        successCallback: (data, total) => resolve({ data, total }),
        failCallback: (isTold) => (isTold ? resolve(undefined) : reject(new Error('Rows are missing.'))),
      }),
    )
    if (!page) return
    rows.push(...page.data)
    // An empty page ends the loop whatever total it names, as the same range would otherwise be
    // asked for without end.
    total = page.data.length ? page.total : rows.length
  }
  return rows
}
