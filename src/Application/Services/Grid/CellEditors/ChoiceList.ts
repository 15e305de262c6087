import { element } from '../elements'
import { FieldEditor } from './FieldEditor'

/** A choice among options, each with the text that becomes the value. A value that isn't offered shows as no choice. */
export abstract class ChoiceList extends FieldEditor {
  protected readonly field = element('select', { className: 'grid-editor' })

  protected fill(options: { id: string; label: string }[], chosen: string | undefined) {
    this.field.append(...options.map(({ id, label }) => element('option', { value: id, textContent: label })))
    this.field.selectedIndex = options.findIndex(({ id }) => id === chosen)
  }

  /** Only a list that offers nothing can be emptied. */
  protected override empty() {
    const nothing = [...this.field.options].find(({ label }) => !label)
    if (!nothing) return
    nothing.selected = true
    this.field.dispatchEvent(new Event('input', { bubbles: true }))
  }
}
