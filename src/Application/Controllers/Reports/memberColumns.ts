import type { AnyColumn } from '#app/Services/Grid/Grid/types'
import type { NamedMember } from '#contract/DetailReports'

/** Whom a row is about. */
export const memberColumns = <Row extends NamedMember>() =>
  [
    { field: 'FullName', headerName: 'Name', minWidth: 160 },
    { field: 'UniqueID', headerName: 'Employee ID', width: 130 },
    // Not everybody has an ID, and two may have one name.
    { field: 'Email', minWidth: 230 },
  ] as AnyColumn<Row>[]
