import { shallowRef } from 'vue'
import type { EmployeeWebEvent } from '#contract/Crud'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { after } from '#framework/timers'
import type { GridOptions } from '#app/Services/Grid/Grid/KestrovaTable'

/** For staff: what the server has recorded of the member's use of the app and the console. */
export function createWebEvents() {
  const source = new KestrovaDataSource('CRUD\\EmployeeWebEvents', service('UnifyAPI'))
  const grid = shallowRef<GridOptions<EmployeeWebEvent>>()

  function createWebEventsGrid() {
    const Table = service('KestrovaTable')
    const columns = [
      'EmployeeWebEventID',
      'EmployeeID',
      'EventType',
      'EmployeeMobileDeviceID',
      'EmployeeWebDeviceID',
      'DateModified',
    ] as const
    return new Table<EmployeeWebEvent>('readonly', [...columns.map((field) => ({ field })), { field: 'DateAdded', sort: 'desc' }], source)
      .gridOptions
  }

  /** Shows the rows of the present member, if the staff's tools are on. */
  function show() {
    if (!root.ShowKestrovaAdminTools) return
    source.forcedFilters = [{ property: 'EmployeeID', value: root.RootData?.Individual?.EmployeeID, type: 'equals' }]
    if (grid.value) grid.value.refresh()
    else grid.value = createWebEventsGrid()
    after(500, () => grid.value?.autosize())
  }

  on('showAdminToolsUpdated', show)
  return { grid, show }
}
