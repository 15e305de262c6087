/*
 * Edits a grid cell through a DatePicker that `init` builds. `getGui` and `getValue` read that
 * picker, so `init` has to run first.
 */
import { DatePicker, type DatePickerOptions } from './DatePicker'
import type { EditorParams, GridCellEditor } from './types'

export default class DateEditor implements GridCellEditor {
  private picker!: DatePicker

  init(params: EditorParams & Partial<DatePickerOptions>) {
    // A default applies only where the param is undefined; whatever else the params hold goes on
    // to the picker.
    const { value, dateFormat = 'mm/dd/yyyy', startView = 'decade', ...options } = params
    this.picker = new DatePicker(value, { ...options, dateFormat, startView })
  }

  getGui() {
    return this.picker.gui
  }
  getValue = () => this.picker.input.value
}
