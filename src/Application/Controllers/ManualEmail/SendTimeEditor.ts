import { FieldEditor } from '#app/Services/Grid/CellEditors/FieldEditor'
import type { EditorParams } from '#app/Services/Grid/CellEditors/types'
import { element } from '#app/Services/Grid/elements'
import { typedYearFirst } from '#app/Utility/typedDate'
import { dayjs, serverDate } from '#framework/dates'

export const sendPattern = 'YYYY-MM-DD h:mm a'

/** Read as UTC, a time stays as it is written, whatever the clocks do where the browser is. */
export function writtenTime(value: unknown) {
  const text = String(value ?? '')
  const time = dayjs.utc(text)
  return time.isValid() ? time.format(sendPattern) : text
}

/** Takes a time in every form that the field for new sends takes. What names none goes to the server, which says so. */
export class SendTimeEditor extends FieldEditor {
  protected readonly field = element('input', { type: 'text', className: 'grid-editor' })

  override init(params: EditorParams) {
    super.init(params)
    this.field.value = writtenTime(params.value)
  }

  protected override get entered() {
    const time = typedYearFirst(this.field.value, undefined, dayjs.utc)
    return time ? serverDate(time) : this.field.value
  }
}
