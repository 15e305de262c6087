/*
 * Edits a number in a plain number input, in which an empty value shows as 0.
 */
import { element } from '../elements'
import { FieldEditor } from './FieldEditor'
import type { EditorParams } from './types'

export default class NumberEditor extends FieldEditor {
  protected readonly field = element('input', { type: 'number', className: 'grid-editor' })

  override init(params: EditorParams<number | string | null> & { step?: number; min?: number }) {
    super.init(params)
    const { value, step, min } = params
    // The browser's default step of 1 would make 1.5 invalid.
    this.field.step = String(step ?? 'any')
    if (min !== undefined) this.field.min = String(min)
    this.field.value = String(value || 0)
    // The arrow keys would otherwise change the number.
    this.field.onkeydown = (event) => {
      if (event.key === 'ArrowUp' || event.key === 'ArrowDown') event.preventDefault()
    }
  }
}
