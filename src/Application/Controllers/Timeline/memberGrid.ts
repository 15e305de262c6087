import { memberTables, type MemberRow, type MemberTable } from '#contract/DeviceData'
import type { ColumnDef } from '#app/Services/Grid/Grid/types'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { after } from '#framework/timers'

type Field = keyof MemberRow

interface Layout {
  newestBy: Field
  /** The columns that are filtered as numbers. */
  numbers?: Field[]
  before?: ColumnDef<MemberRow>[]
}

/** A read-only grid of the rows of the member acted as; it follows staff from one member to the next. */
export function memberGrid(table: MemberTable, { newestBy, numbers = [], before = [] }: Layout) {
  const source = new KestrovaDataSource(table, service('UnifyAPI'))
  const pin = () => (source.forcedFilters = [{ property: 'EmployeeID', value: root.RootData?.Individual?.EmployeeID, type: 'equals' }])
  const columns = memberTables[table].map((field): ColumnDef<MemberRow> => ({
    field,
    ...(field === newestBy && { sort: 'desc' }),
    ...(numbers.includes(field) && { filter: 'number' }),
  }))
  const Table = service('KestrovaTable')
  const grid = new Table<MemberRow>('readonly', [...before, ...columns], source).gridOptions

  // So many columns would all be cut short: once the first rows are drawn, they take the width of those.
  source.onAfterGetRows = () => {
    source.onAfterGetRows = null
    after(500, () => grid.autoSize())
  }
  pin()
  // At its start the grid asks by itself.
  on('rootDataReady', () => {
    pin()
    if (root.ShowKestrovaAdminTools) grid.refresh()
  })
  return grid
}
