/*
 * Puts a DatePicker into a grid cell: the picker's input is the field, and the picker's value is
 * what counts as entered.
 */
import { DatePicker, type DatePickerOptions } from './DatePicker'
import { FieldEditor } from './FieldEditor'
import type { EditorParams } from './types'

export default class DateEditor extends FieldEditor {
  private picker!: DatePicker

  override init(params: EditorParams & Partial<DatePickerOptions>) {
    const { value, dateFormat = 'mm/dd/yyyy', startView = 'decade', ...options } = params
    // The picker comes first, because super.init already asks for field.
    this.picker = new DatePicker(value, { ...options, dateFormat, startView })
    super.init(params)
  }

  protected get field() {
    return this.picker.input
  }

  override getGui() {
    return this.picker.gui
  }

  protected override get entered() {
    return this.picker.value
  }

  destroy() {
    this.picker.destroy()
  }
}
