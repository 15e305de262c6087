/*
 * Offers values as options whose ids are their positions, so that the selected position leads back
 * to the value itself, such as the number 2 and not the text '2'.
 */
import { ChoiceList } from '../../CellEditors/ChoiceList'
import type { EditorParams } from '../../CellEditors/types'

/** A choice among values, which keep their kind. */
export class SelectEditor extends ChoiceList {
  private values: unknown[] = []

  override init(params: EditorParams & { values: unknown[] }) {
    super.init(params)
    this.values = params.values
    const options = params.values.map((value, index) => ({ id: String(index), label: String(value ?? '') }))
    this.fill(options, String(params.values.indexOf(params.value)))
  }

  protected override get entered() {
    return this.values[this.field.selectedIndex]
  }
}
