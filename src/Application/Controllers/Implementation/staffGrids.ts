/*
 * Builds the two grids in which staff edit an organisation's set-up tasks and its status entries.
 * Each grid names its own event as its change, and the implementation screen listens for these to
 * renew what it shows.
 */
import { asDay, asFlag, asKey, asNumber } from '#app/Services/Grid/columnKinds'
import { editableGrid } from '#app/Services/Grid/grids'
import { root } from '#framework/root'

/**
 * This merges into the framework's Events interface, so that both names pass the type check where
 * they are sent and heard. The empty tuples mean that they carry no data.
 */
declare module '#framework/events' {
  interface Events {
    /** Staff have edited an organisation's set-up tasks, or its status entries. */
    implementationTasksChanged: []
    organizationStatusChanged: []
  }
}

/**
 * Called once for each screen, which thus gets a grid of its own.
 */
export const tasksGrid = () =>
  editableGrid(
    'CRUD\\ImplementationTasks',
    [
      { field: 'ImplementationTaskID', headerName: 'ID', ...asKey },
      { field: 'Category', minWidth: 150 },
      { field: 'Text', minWidth: 200 },
      { field: 'Status', width: 120 },
      { field: 'SortOrder', headerName: 'Order', ...asNumber, width: 100 },
      { field: 'UserCompletable', headerName: 'User Completable', ...asFlag },
      { field: 'Subtext', minWidth: 260 },
      { field: 'CompletionDate', headerName: 'Completed', ...asDay },
      { field: 'CompletedByText', headerName: 'Completed By' },
      { field: 'AutoCompleteAction', headerName: 'Auto-Complete Action' },
    ],
    { newRow: () => ({ Status: 'Available', UserCompletable: true }), changes: ['implementationTasksChanged'] },
  )

/**
 * The choices for Status are read once, when the grid is built. If the constants aren't there by
 * then, the select of this grid has no choices.
 */
export const statusGrid = () =>
  editableGrid(
    'CRUD\\OrganizationStatuses',
    [
      { field: 'OrganizationStatusID', headerName: 'ID', ...asKey },
      {
        field: 'Status',
        cellEditor: 'select',
        cellEditorParams: { values: Object.values(root.RootData?.Constants?.OrganizationStatus ?? {}) },
      },
      { field: 'StatusStart', headerName: 'Start', ...asDay },
      { field: 'ClearHistory', headerName: 'Clear History', ...asFlag },
    ],
    { newRow: () => ({ ClearHistory: false }), changes: ['organizationStatusChanged'] },
  )
