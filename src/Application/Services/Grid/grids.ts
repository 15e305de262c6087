import type { RowOf, TableName } from '#contract/endpoints'
import { onReturn } from '#framework/lifetime'
import { service } from '#framework/modules'
import type { Fact } from '../MobileUnifyAPI/staleAfter'
import { DataSource } from './Grid/DataSource'
import { KestrovaTable } from './Grid/KestrovaTable'
import type { AnyColumn, TableSettings } from './Grid/types'

interface ServerSettings<Row extends object> extends TableSettings<Row> {
  /** Go with every request for rows. They are read each time, so getters and reactive records follow the screen. */
  params?: Record<string, unknown>
  /** What the page leaves out at the moment, read like `params`. A row is found without them before it is saved. */
  filters?: Record<string, unknown>
  /** What saving or deleting a row changes. */
  changes?: Fact[]
  /** At the return to its kept screen it isn't loaded again: there is "Refresh". */
  staysAtReturn?: boolean
}

const serverGrid =
  (type: 'readonly' | 'editable') =>
  <Name extends TableName>(table: Name, columns: AnyColumn<RowOf<Name>>[], settings: ServerSettings<RowOf<Name>> = {}) => {
    const { params, filters = null, changes = [], staysAtReturn, ...own } = settings
    const source = new DataSource(table, service('UnifyAPI'), params)
    Object.assign(source, { filters, changes })
    const { gridOptions } = new KestrovaTable(type, columns, source, own)
    if (!staysAtReturn) onReturn(gridOptions.refresh)
    return gridOptions
  }

/** A table of the server to read, a page at a time. */
export const readonlyGrid = serverGrid('readonly')

/** A table of the server whose rows are edited in place. The first column's field is their key. */
export const editableGrid = serverGrid('editable')

/** A grid of rows that the screen loads itself and hands over with `setRows`. */
export const screenGrid = <Row extends object>(columns: AnyColumn<Row>[], settings?: TableSettings<Row>) =>
  new KestrovaTable('readonlyfrontend', columns, null, settings).gridOptions
