/*
 * Backs the screen for one challenge template. The editor covers the record and its photo, while
 * the tags are edited in a grid with a table of its own; both announce `challengesChanged`.
 */
import { reactive } from 'vue'
import { useItemPlace } from '#app/Controllers/Workstation/places'
import { useEditor } from '#app/Controllers/Workstation/useEditor'
import { asKey } from '#app/Services/Grid/columnKinds'
import { editableGrid } from '#app/Services/Grid/grids'
import type { FileManager } from '#app/Utility/records'

export default function ChallengeTemplateItemCtrl() {
  const fileManager = reactive<FileManager>({})
  const editor = useEditor('ChallengeTemplate', {
    complaint: ({ Name, BillingTypeID }) => !(Name?.trim() && BillingTypeID) && 'A template needs a name and a billing type.',
    files: [{ manager: fileManager, upload: { kind: 'ChallengeTemplate', into: 'PhotoURL' } }],
    changes: ['challengesChanged'],
  })

  // The id comes from the screen's place and serves twice: it limits the grid to this template's
  // tags and is put into each new row.
  const ofTemplate = { ChallengeTemplateID: Number(useItemPlace().id) }
  const tagGrid = editableGrid(
    'CRUD\\ChallengeTemplateTags',
    [
      { field: 'ChallengeTagID', headerName: 'ID', ...asKey },
      { field: 'Name', minWidth: 260 },
    ],
    { params: ofTemplate, newRow: () => ofTemplate, changes: ['challengesChanged'], noRowsMessage: 'This template has no tags yet.' },
  )

  return { editor, fileManager, tagGrid }
}
