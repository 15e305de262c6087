import type { GridApi as Library } from 'ag-grid-community'

/** The sorted columns, the most important first. */
export const sortModelOf = <Row>(library: Library<Row>) =>
  library
    .getColumnState()
    .filter(({ sort }) => sort)
    .sort((one, other) => (one.sortIndex ?? 0) - (other.sortIndex ?? 0))
    .map(({ colId, sort }) => ({ colId, sort: sort as 'asc' | 'desc' }))
