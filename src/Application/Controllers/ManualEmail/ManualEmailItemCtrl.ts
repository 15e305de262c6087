/*
 * Joins the editor, the preview and the sends of one manual mail.
 */
import { useItemPlace } from '#app/Controllers/Workstation/places'
import { useEditor } from '#app/Controllers/Workstation/useEditor'
import { usePreview } from '#app/Controllers/Workstation/usePreview'
import { useSends } from './sends'

export default function ManualEmailItemCtrl() {
  const editor = useEditor('ManualEmail', { blank: () => ({ Subject: '', InkyContent: '' }) })
  const vm = usePreview('Workstation\\PreviewManualEmail', () => {
    const { record } = editor.form
    // Without a record there is nothing to preview.
    return record && { Subject: record.Subject, InkyContent: record.InkyContent }
  })

  // hasChanges goes over as a function, so the sends see its present state.
  return { editor, vm, sends: useSends(Number(useItemPlace().id), () => editor.form.hasChanges) }
}
