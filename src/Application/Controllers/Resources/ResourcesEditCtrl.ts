/*
 * Joins a grid of resources with the form that edits one of them. `editMode` says which of the two
 * is in use: opening a row or a new resource sets it, and saving or going back clears it. The form
 * and its filters come from `useResourceForm`, and `resourcesChanged` links a save to the grid.
 */
import { reactive } from 'vue'
import { asButtons, asFlag, asMoment, asNumber } from '#app/Services/Grid/columnKinds'
import { readonlyGrid } from '#app/Services/Grid/grids'
import { refreshAfterEdit } from '#app/Services/Grid/refreshAfterEdit'
import { service } from '#framework/modules'
import { newResource, useResourceForm } from './useResourceForm'

/** The organisation's resources in a grid, and the form of one of them. */
export default function ResourcesEditCtrl() {
  const gridOptions = readonlyGrid(
    'CRUD\\Resources',
    [
      { field: 'ResourceIDLong', hide: true },
      { field: 'Title', width: 320, minWidth: 200 },
      { field: 'StartDate', headerName: 'Start Date', ...asMoment },
      { field: 'EndDate', headerName: 'End Date', ...asMoment },
      { field: 'ShowInMobileApp', headerName: 'Mobile', ...asFlag },
      { field: 'ShowInWebApp', headerName: 'Web', ...asFlag },
      { field: 'SortOrder', headerName: 'Order', ...asNumber, sort: 'asc' },
      { colId: 'Edit', ...asButtons, headerName: 'Edit', width: 70, pinned: 'right' },
    ],
    {
      searched: ['Title', 'ContentHTML'],
      rowHeight: 35,
      headerHeight: 38,
      paginationPageSize: 20,
      noRowsMessage: 'There are no resources yet.',
    },
  )

  // `screen` is declared further down, which works because this callback runs after a save, not
  // during set-up.
  const { form, cyberFilterCtrl, mayClose } = useResourceForm(() => void (screen.editMode = false))
  const screen = reactive({
    form,
    cyberFilterCtrl,
    ResourcesGrid: gridOptions,
    editMode: false,

    // Called without a row it starts a new resource.
    onEditResource(resource = newResource()) {
      form.open(resource)
      screen.editMode = true
    },
    // The question comes first: whoever decides to stay finds the form and the editor as they
    // were.
    async back() {
      if (!(await mayClose())) return
      form.open()
      screen.editMode = false
    },
    exportResources: () => service('UnifyAPI').RequestDownload('CompanySettings\\ExportResources'),
  })

  // Passed as a function, so that the current `editMode` is read and not the one at set-up.
  refreshAfterEdit(gridOptions, 'resourcesChanged', () => screen.editMode)
  return screen
}
