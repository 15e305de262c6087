import { element } from '../elements'
import type { EditorParams, GridCellEditor } from './types'

export default class NumberEditor implements GridCellEditor {
  private readonly input = element('input', { type: 'number', className: 'grid-editor' })

  private cellStartedEdit = true

  init({ value, step, min, cellStartedEdit }: EditorParams<number | string | null> & { step?: number; min?: number }) {
    this.cellStartedEdit = cellStartedEdit
    this.input.step = String(step ?? 'any')
    if (min !== undefined) this.input.min = String(min)
    this.input.value = String(value || 0)
  }

  getGui() {
    return this.input
  }

  /** In a row that is edited whole, the focus belongs to the cell where the editing began. */
  afterGuiAttached = () => void (this.cellStartedEdit && this.focusIn())

  focusIn() {
    this.input.focus()
    this.input.select()
  }

  getValue = () => this.input.value
}
