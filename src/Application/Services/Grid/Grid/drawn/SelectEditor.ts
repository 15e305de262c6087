import { ChoiceList } from '../../CellEditors/ChoiceList'
import type { EditorParams } from '../../CellEditors/types'

/** A choice among values, which keep their kind. A value that isn't offered stays until another is chosen. */
export class SelectEditor extends ChoiceList {
  private values: unknown[] = []
  private value: unknown

  override init(params: EditorParams & { values: unknown[] }) {
    super.init(params)
    this.values = params.values
    this.value = params.value
    const options = params.values.map((value, index) => ({ id: String(index), label: String(value ?? '') }))
    this.fill(options, String(params.values.indexOf(params.value)))
  }

  override getValue() {
    return this.field.selectedIndex < 0 ? this.value : this.values[this.field.selectedIndex]
  }
}
