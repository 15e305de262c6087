/*
 * Fixes the date editor to dates such as 2027-01-05 and a calendar that opens on days, whatever
 * the column asks for.
 */
import DateEditor from './DateEditor'
import type { DatePickerOptions } from './DatePicker'
import type { EditorParams } from './types'

/** Picking a date ends the editing. */
export default class DateEditorWorkstation extends DateEditor {
  override init(params: EditorParams & Partial<DatePickerOptions>) {
    super.init({ ...params, dateFormat: 'yyyy-mm-dd', startView: 'month', onPicked: params.stopEditing })
  }
}
