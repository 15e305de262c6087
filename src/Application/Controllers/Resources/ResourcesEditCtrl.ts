import { reactive, ref, watchEffect } from 'vue'
import type { CellParams } from '#app/Services/Grid/Grid/types'
import type { Resource } from '#contract/Resources'
import { formatDate } from '#framework/dates'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { newResource, useResourceForm } from './useResourceForm'

const asDate = {
  minWidth: 190,
  filter: 'date',
  valueFormatter: ({ value }: CellParams<Resource>) => formatDate(value as string, 'MMM D, YYYY h:mm a'),
}
const asFlag = {
  width: 100,
  minWidth: 100,
  filter: 'booleanFilter',
  valueFormatter: ({ value }: CellParams<Resource>) => (value ? 'Yes' : 'No'),
}

/** The organisation's resources in a grid, and the form of one of them. */
export default function ResourcesEditCtrl() {
  const KestrovaTable = service('KestrovaTable')
  const { gridOptions } = new KestrovaTable<Resource>(
    'readonly',
    [
      { field: 'ResourceIDLong', hide: true },
      { colId: 'Edit', headerName: '', width: 66, sortable: false, filter: false },
      { field: 'Title', width: 320, minWidth: 200 },
      { field: 'StartDate', headerName: 'Start Date', ...asDate },
      { field: 'EndDate', headerName: 'End Date', ...asDate },
      { field: 'ShowInMobileApp', headerName: 'Mobile', ...asFlag },
      { field: 'ShowInWebApp', headerName: 'Web', ...asFlag },
      { field: 'SortOrder', headerName: 'Order', width: 110, minWidth: 110, filter: 'number', sort: 'asc' },
    ],
    new KestrovaDataSource('CRUD\\Resources', service('UnifyAPI')),
    { rowHeight: 35, headerHeight: 38, paginationPageSize: 20, noRowsMessage: 'There are no resources yet.' },
  )
  gridOptions.datasource!.search = { columns: ['Title', 'ContentHTML'] }

  const { form, cyberFilterCtrl } = useResourceForm(() => void (screen.editMode = false))
  const screen = reactive({
    form,
    cyberFilterCtrl,
    ResourcesGrid: gridOptions,
    editMode: false,
    searchText: '',

    onEditResource(resource = newResource()) {
      form.open(resource)
      screen.editMode = true
    },
    back() {
      form.open()
      screen.editMode = false
    },
    searchGrid: (text: string) => gridOptions.search(text),
    exportResources: () => service('UnifyAPI').RequestDownload('CompanySettings\\ExportResources'),
  })

  // The grid waits for the form to close: a failed load would lay its message over that of the save.
  const isOld = ref(false)
  on('resourcesChanged', () => (isOld.value = true))
  watchEffect(() => {
    if (!isOld.value || screen.editMode) return
    isOld.value = false
    gridOptions.refresh()
  })
  return screen
}
