/*
 * Builds two editable grids, one of triggers and one of contents, that share the parameters naming
 * their challenge. The trigger columns depend on the time spans in the root data, so a watcher
 * sets them again when those change. The content columns stay as they are first given.
 */
import { watch } from 'vue'
import { editableGrid } from '#app/Services/Grid/grids'
import { triggerColumns } from '#app/Services/Triggers/columns'
import { contentKeys, contentOwners } from '#contract/ChallengeEditing'
import { challengeTriggerValues } from '#contract/Triggers'
import { root } from '#framework/root'

/** The staff's grids of what hangs on a challenge. */
export function messageGrids(ChallengeIDLong: string) {
  const params = { action: 'browse-challenge', ChallengeIDLong }
  // A function, so that each call reads the time spans of that moment; without root data the list
  // is empty.
  const columns = () => triggerColumns(challengeTriggerValues(root.RootData?.Constants?.Timespans ?? []))
  const TriggersGrid = editableGrid('CRUD\\Triggers', columns(), { params, pagination: true })
  // Joined into a string, the spans are compared by content: a new array with the same entries
  // doesn't reset the columns.
  watch(
    () => root.RootData?.Constants?.Timespans.join(),
    () => TriggersGrid.setColumns(columns()),
  )

  const ContentsGrid = editableGrid(
    'CRUD\\ChallengeContents',
    [
      { field: 'ChallengeContentID', editable: false },
      { field: 'ObjectName', cellEditor: 'select', cellEditorParams: { values: contentOwners } },
      { field: 'ObjectID', cellEditor: 'numberEditor', filter: 'number' },
      { field: 'ContentKey', minWidth: 240, cellEditor: 'select', cellEditorParams: { values: contentKeys } },
      { field: 'Content', minWidth: 300 },
      { field: 'DateModified', editable: false },
      { field: 'DateAdded', editable: false },
    ],
    { params },
  )
  return { TriggersGrid, ContentsGrid }
}
