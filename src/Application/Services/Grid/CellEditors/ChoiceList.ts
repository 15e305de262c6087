import { element } from '../elements'
import type { EditorParams, GridCellEditor } from './types'

/** A choice among options, each with the text that becomes the value. */
export abstract class ChoiceList implements GridCellEditor {
  protected readonly select = element('select', { className: 'grid-editor' })
  private cellStartedEdit = false

  protected fill(
    options: { id: string; label: string }[],
    chosen: string | undefined,
    { cellStartedEdit }: Pick<EditorParams, 'cellStartedEdit'>,
  ) {
    this.select.append(...options.map(({ id, label }) => element('option', { value: id, textContent: label })))
    if (chosen !== undefined) this.select.value = chosen
    this.cellStartedEdit = cellStartedEdit
  }

  abstract init(params: never): void

  getValue(): unknown {
    return this.select.value
  }

  getGui() {
    return this.select
  }
  afterGuiAttached = () => void (this.cellStartedEdit && this.select.focus())
  focusIn = () => this.select.focus()
  isPopup = () => false
}
