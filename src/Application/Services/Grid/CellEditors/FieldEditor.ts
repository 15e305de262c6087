import type { EditorParams, GridCellEditor } from './types'

/**
 * What all editors share. The editing begins with the whole text selected, so that the key that began it takes its place;
 * after Delete or Backspace it begins with nothing. Enter, Tab and Escape are the grid's. Each cell of an edited row has
 * an editor, so one in which nobody has entered anything gives back the very value that it got.
 */
export abstract class FieldEditor<Params extends EditorParams = EditorParams> implements GridCellEditor {
  protected abstract readonly field: HTMLInputElement | HTMLSelectElement
  protected params!: Params
  private isTouched = false

  init(params: Params) {
    this.params = params
    this.field.addEventListener('input', () => (this.isTouched = true))
  }

  getGui(): HTMLElement | undefined {
    return this.field
  }

  /** In a row that is edited whole, the focus belongs to the cell where the editing began. */
  afterGuiAttached() {
    const { cellStartedEdit, eventKey } = this.params
    if (!cellStartedEdit) return
    if (eventKey === 'Delete' || eventKey === 'Backspace') this.empty()
    this.focusIn()
  }

  focusIn() {
    this.field.focus()
    if ('select' in this.field) this.field.select()
  }

  getValue(): unknown {
    return this.isTouched ? this.entered : this.params.value
  }

  isPopup = () => false

  protected get entered(): unknown {
    return this.field.value
  }

  protected empty() {
    this.field.value = ''
    this.field.dispatchEvent(new Event('input', { bubbles: true }))
  }
}
