import { computed, reactive } from 'vue'
import type { DataSource } from '#app/Services/Grid/Grid/DataSource'
import type { AnyColumn } from '#app/Services/Grid/Grid/types'
import { readonlyGrid } from '#app/Services/Grid/grids'
import type { RowOf, TableName } from '#contract/endpoints'
import type { StateName } from '#contract/states'
import { broadcast, on } from '#framework/events'
import { navigation } from '#framework/navigation'
import { listAround, openItem, openNextCase } from './places'

export interface ListRecord<Name extends TableName> {
  title: string
  /** The id of a help panel: shown always, or only with the staff's tools. */
  help?: string
  staffHelp?: string
  /** Only "Refresh" if not given. */
  buttons?: ('Refresh' | 'Add New' | 'Auto-Progress')[]
  table: Name
  /** Where the table holds more than the list shows. */
  only?: DataSource['forcedFilters']
  /** The first one's field is the rows' key. */
  columns: AnyColumn<RowOf<Name>>[]
  /** The state that a row opens. */
  item?: StateName
  /** The grid's, in pixels; else it fills the page. */
  height?: number
}

/** Makes a list's controller of its record. */
export const workstationList =
  <Name extends TableName>({ table, only = null, columns, item, buttons = ['Refresh'], ...heading }: ListRecord<Name>) =>
  () => {
    const list = listAround()
    const key = (columns[0] as { field: string }).field
    const gridOptions = readonlyGrid(table, columns, {
      staysAtReturn: true,
      ...(item && {
        onRowClicked: ({ data }) => void openItem(item, (data as Record<string, number>)[key]!),
        getRowStyle: () => ({ cursor: 'pointer' }),
      }),
    })
    Object.assign(gridOptions.datasource!, { forcedFilters: only })
    const isCurrent = () => navigation.current.name === list
    const isProgressing = () => isCurrent() && !!navigation.current.params.autoProgress

    on('workstationChanged', gridOptions.refresh)
    on('viewAfterEnter', () => isProgressing() && void openNextCase(item!, { replace: true }))

    return reactive({
      ...heading,
      buttons,
      gridOptions,
      isHidden: computed(() => !isCurrent() || isProgressing()),
      /** The menu's numbers go along. */
      refresh: () => broadcast('workstationChanged'),
      onAddNew: () => openItem(item!, 'new'),
      onAutoProgressChange: (isOn: boolean) => (isOn ? openNextCase(item!) : navigation.go(list)),
    })
  }

export type ListScreen = ReturnType<ReturnType<typeof workstationList>>
