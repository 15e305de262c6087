import { DatePicker, type DatePickerOptions } from './DatePicker'
import type { EditorParams, GridCellEditor } from './types'

export default class DateEditor implements GridCellEditor {
  protected picker!: DatePicker
  private cellStartedEdit = false

  init(params: EditorParams & Partial<DatePickerOptions>) {
    const { value, dateFormat = 'mm/dd/yyyy', startView = 'decade', ...options } = params
    this.cellStartedEdit = params.cellStartedEdit
    this.picker = new DatePicker(value, { ...options, dateFormat, startView })
  }

  getGui() {
    return this.picker.gui
  }

  afterGuiAttached = () => void (this.cellStartedEdit && this.focusIn())
  focusIn = () => this.picker.input.focus()
  getValue = () => this.picker.value
  destroy = () => this.picker.destroy()
}
