import type { AnyColumn } from '#app/Services/Grid/Grid/types'
import type { NamedMember } from '#contract/DetailReports'

/** Whom a row is about. */
export const memberColumns = <Row extends NamedMember>() =>
  [
    { field: 'FullName', headerName: 'Name', minWidth: 160 },
    { field: 'UniqueID', headerName: 'Employee ID', width: 130 },
  ] as AnyColumn<Row>[]
