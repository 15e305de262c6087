import { isBlank } from '#contract/rows'
import type { AnyColumn, ColumnDef, TableSettings } from './types'

/** The columns, without the common headers over them. */
export const columnsOf = <Row extends object>(columnDefs: AnyColumn<Row>[]) =>
  columnDefs.flatMap((column): ColumnDef<Row>[] => ('children' in column ? column.children : [column]))

/** What the server knows the row by; empty for a new one. */
export function keyOf<Row extends object>(columnDefs: AnyColumn<Row>[], row: Row) {
  const field = columnsOf(columnDefs)[0]?.field
  return field && !isBlank(row[field]) && row[field] !== 0 ? String(row[field]) : ''
}

/** The columns behind that of the groups, if the table has one. */
export function withGroupColumn<Row extends object>(
  columnDefs: AnyColumn<Row>[],
  { autoGroupColumnDef }: TableSettings<Row>,
): AnyColumn<Row>[] {
  if (!autoGroupColumnDef) return columnDefs
  return [
    { colId: 'group', valueGetter: ({ place }) => place.name, cellRenderer: 'groupCell', ...autoGroupColumnDef } as ColumnDef<Row>,
    ...columnDefs,
  ]
}
