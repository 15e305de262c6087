import type { AnyColumn, ColumnDef, TableSettings } from './types'

/** The columns, without the common headers over them. */
export const columnsOf = <Row extends object>(columnDefs: AnyColumn<Row>[]) =>
  columnDefs.flatMap((column): ColumnDef<Row>[] => ('children' in column ? column.children : [column]))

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
