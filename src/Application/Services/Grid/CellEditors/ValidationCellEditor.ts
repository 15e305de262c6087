import { roundCheckCircle, roundHighlightOff } from '@quasar/extras/material-icons-round'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { after } from '#framework/timers'
import { element, icon } from '../elements'
import type { EditorParams, GridCellEditor } from './types'

export default class ValidationCellEditor implements GridCellEditor {
  private params!: EditorParams<unknown, object>
  private readonly input = element('input', { type: 'text', className: 'grid-editor' })
  private readonly mark = element('span', { className: 'grid-validity', role: 'status' })
  private readonly gui = element('div', { className: 'grid-validated' }, this.input, this.mark)
  private cancelCheck = () => {}
  private checks = 0

  init(params: EditorParams<unknown, object>) {
    this.params = params
    this.input.value = this.startText
    this.input.addEventListener('input', this.onInput)
  }

  getGui() {
    return this.gui
  }
  afterGuiAttached = () => void (this.params.cellStartedEdit && this.focusIn())
  focusIn = () => this.input.focus()
  getValue = () => this.input.value

  destroy() {
    this.cancelCheck()
    this.input.removeEventListener('input', this.onInput)
  }

  private get startText() {
    return String(this.params.value ?? '')
  }

  private readonly onInput = () => {
    this.cancelCheck()
    this.checks++
    if (this.input.value.startsWith("'")) {
      this.input.value = this.startText
      this.mark.replaceChildren()
      return
    }
    this.mark.replaceChildren(element('span', { className: 'grid-busy', ariaLabel: 'Checking' }))
    this.cancelCheck = after(500, () => void this.check())
  }

  private async check() {
    const check = ++this.checks
    const { data: ind, column } = this.params
    const value = encodeURIComponent(this.input.value)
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
