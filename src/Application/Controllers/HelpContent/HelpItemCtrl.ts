/*
 * Edits one help content, with a preview of its texts and a grid of the panels it stands on. The
 * preview reads the form's record, and the form in turn won't save while the preview is behind.
 * Form and grid both name helpChanged as their change, and this screen reloads its record on that
 * event.
 */
import { useItemPlace } from '#app/Controllers/Workstation/places'
import { useEditor, type Editor } from '#app/Controllers/Workstation/useEditor'
import { usePreview } from '#app/Controllers/Workstation/usePreview'
import type { CodeEditorConfig } from '#app/Directives/HTMLEditor/options'
import { asKey, asNumber } from '#app/Services/Grid/columnKinds'
import { editableGrid } from '#app/Services/Grid/grids'
import type { HelpContent, HelpContentRecord, HelpTexts } from '#contract/Help'
import { on } from '#framework/events'

/**
 * An undefined text becomes an empty string, so the preview gets all three keys; null would pass
 * through, since defaults replace undefined only.
 */
const textsOf = ({ Question = '', Answer = '', Presentation = '' }: HelpContent): HelpTexts => ({ Question, Answer, Presentation })

/**
 * A question without an answer passes as long as there is no slide. The result is undefined when
 * nothing is wrong, which lets the caller's ?? go on to the preview check.
 */
function complaintAbout({ Question, Answer, Presentation }: HelpContent) {
  if (!Question && !Answer && !Presentation) return 'Write a question with its answer, or a slide.'
  // Half a question would show in the place of the slide.
  if (Presentation && !Question !== !Answer) return 'Fill both question and answer, or empty both to keep the slide.'
}

export default function HelpItemCtrl() {
  const editor: Editor<HelpContentRecord> = useEditor('HelpContent', {
    blank: () => ({ SearchTags: [] }),
    complaint: (helpItem) => complaintAbout(helpItem) ?? (vm.freshContent && 'Refresh the preview before you save.'),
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
      // A row added here starts with the ID of this content, the same one that narrows the grid.
      newRow: () => ofContent,
      changes: ['helpChanged', 'workstationChanged'],
      noRowsMessage: 'This content is on no panel yet.',
    },
  )
  // The record's `HelpPlacements`, and with them the audience, follow the grid.
  on('helpChanged', () => void (editor.isNew || editor.form.isSaving || editor.load.refresh()))

  return { editor, vm, placementGrid, config: { lineWrapping: true } satisfies CodeEditorConfig }
}
