import { useItemPlace } from '#app/Controllers/Workstation/places'
import { useEditor, type Editor } from '#app/Controllers/Workstation/useEditor'
import { usePreview } from '#app/Controllers/Workstation/usePreview'
import type { CodeEditorConfig } from '#app/Directives/HTMLEditor/options'
import { asKey, asNumber } from '#app/Services/Grid/columnKinds'
import { editableGrid } from '#app/Services/Grid/grids'
import type { HelpContent, HelpContentRecord, HelpTexts } from '#contract/Help'
import { on } from '#framework/events'

const textsOf = ({ Question = '', Answer = '', Presentation = '' }: HelpContent): HelpTexts => ({ Question, Answer, Presentation })

/** Half a question would show in the place of the slide. */
const isTorn = ({ Question, Answer, Presentation }: HelpContent) => !!Presentation && !Question !== !Answer

export default function HelpItemCtrl() {
  const editor: Editor<HelpContentRecord> = useEditor('HelpContent', {
    blank: () => ({ SearchTags: [] }),
    isComplete: (helpItem): boolean => !vm.freshContent && Object.values(textsOf(helpItem)).some(Boolean) && !isTorn(helpItem),
    changes: ['helpChanged'],
  })
  const vm = usePreview('Workstation\\PreviewHelpContent', () => editor.form.record && textsOf(editor.form.record))

  const ofContent = { HelpContentID: Number(useItemPlace().id) }
  const placementGrid = editableGrid(
    'CRUD\\HelpPlacements',
    [
      { field: 'HelpPlacementID', headerName: 'ID', ...asKey },
      { field: 'HelpPanelID', headerName: 'Help Panel ID', minWidth: 280 },
      // Left empty, the content comes last.
      { field: 'Rank', ...asNumber, cellEditor: undefined },
    ],
    {
      params: ofContent,
      newRow: () => ofContent,
      changes: ['helpChanged', 'workstationChanged'],
      noRowsMessage: 'This content is on no panel yet.',
    },
  )
  // The record's `HelpPlacements`, and with them the audience, follow the grid.
  on('helpChanged', () => void (editor.isNew || editor.form.isSaving || editor.load.refresh()))

  return { editor, vm, placementGrid, isTorn, config: { lineWrapping: true } satisfies CodeEditorConfig }
}
