/*
 * Edits a grid cell through a date picker with a fixed format and start view. The grid's
 * `stopEditing` becomes the picker's `onPicked`, so the picker can end the edit itself. `init` has
 * to run before the other methods, which all work on its picker.
 */
import { DatePicker, type DatePickerOptions } from './DatePicker'
import type { EditorParams, GridCellEditor } from './types'

export default class DateEditorWorkstation implements GridCellEditor {
  private picker!: DatePicker
  private cellStartedEdit = false

  init(params: EditorParams & Partial<DatePickerOptions>) {
    // Options are handed on by name, so a `dateFormat` or `startView` among the params has no
    // effect here.
    const { value, cellStartedEdit, stopEditing, multidate, noFuture, noPast, context } = params
    this.cellStartedEdit = cellStartedEdit
    this.picker = new DatePicker(value, { dateFormat: 'yyyy-mm-dd', startView: 'month', multidate, noFuture, noPast, context, onPicked: stopEditing })
  }

  getGui() {
    return this.picker.gui
  }
  /**
   * When a whole row is edited, only the cell where the edit began takes the focus.
   */
  afterGuiAttached = () => void (this.cellStartedEdit && this.focusIn())
  focusIn = () => this.picker.input.focus()
  getValue = () => this.picker.input.value
  destroy = () => this.picker.destroy()
}
