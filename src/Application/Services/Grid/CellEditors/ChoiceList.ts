import { element } from '../elements'
import { FieldEditor } from './FieldEditor'

/** A choice among options, each with the text that becomes the value. */
export abstract class ChoiceList extends FieldEditor {
  protected readonly field = element('select', { className: 'grid-editor' })

  protected fill(options: { id: string; label: string }[], chosen: string | undefined) {
    this.field.append(...options.map(({ id, label }) => element('option', { value: id, textContent: label })))
    if (chosen !== undefined) this.field.value = chosen
  }

  /** Only a list that offers nothing can be emptied. */
  protected override empty() {
    const nothing = [...this.field.options].find(({ label }) => !label)
    if (nothing) nothing.selected = true
  }
}
