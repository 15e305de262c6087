/*
 * Edits a text and shows beside it whether the server accepts it. An input marks the text as being
 * checked and starts the wait of half a second anew; check then asks and puts the result into the
 * mark. The mark only informs: getValue gives back an entered text whatever the server said.
 */
import { roundCheckCircle, roundHighlightOff } from '@quasar/extras/material-icons-round'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { after } from '#framework/timers'
import { element, icon } from '../elements'
import { FieldEditor } from './FieldEditor'
import type { EditorParams } from './types'

export default class ValidationCellEditor extends FieldEditor<EditorParams<unknown, object>> {
  protected readonly field = element('input', { type: 'text', className: 'grid-editor' })
  private readonly mark = element('span', { className: 'grid-validity', role: 'status' })
  private readonly gui = element('div', { className: 'grid-validated' }, this.field, this.mark)
  private cancelCheck = () => {}
  /**
   * Raised by each input and each check, so that a reply counts only if the number is still the
   * one its check got.
   */
  private checks = 0

  override init(params: EditorParams<unknown, object>) {
    super.init(params)
    this.field.value = this.startText
    this.field.addEventListener('input', this.onInput)
  }

  override getGui() {
    return this.gui
  }

  destroy() {
    // A check that is still waiting must not start once the editor is gone.
    this.cancelCheck()
    this.field.removeEventListener('input', this.onInput)
  }

  private get startText() {
    return String(this.params.value ?? '')
  }

  private readonly onInput = () => {
    this.cancelCheck()
    this.checks++
    if (this.field.value.startsWith("'")) {
      // Setting the text here sends no input event, so no check follows.
      this.field.value = this.startText
      // What is typed on stands alone, not behind the old text.
      this.field.select()
      this.mark.replaceChildren()
      return
    }
    this.mark.replaceChildren(element('span', { className: 'grid-busy', ariaLabel: 'Checking' }))
    this.cancelCheck = after(500, () => void this.check())
  }

  private async check() {
    const check = ++this.checks
    const { data: ind, column } = this.params
    // The text a&b goes out as a%26b.
    const value = encodeURIComponent(this.field.value)
    const reply = await requestAside('ManageUsers\\EditUserValidator', { ind, value, field: column.getColId() })
    // The text has changed meanwhile.
    if (check !== this.checks) return
    // Without a reply the text is neither.
    if (!reply) return this.mark.replaceChildren()
    const valid = icon(roundCheckCircle, 'Valid', 'var(--accent)')
    const invalid = element('span', { className: 'grid-invalid' }, icon(roundHighlightOff), 'Invalid')
    this.mark.replaceChildren(reply.success ? valid : invalid)
  }
}
