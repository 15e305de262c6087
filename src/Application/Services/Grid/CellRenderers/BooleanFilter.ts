/*
 * Filters rows by one flag, with two radio buttons and a clear button. A choice is stored first
 * and then told through the callback given to init, so doesFilterPass and getModel already answer
 * for the new choice when the callback runs. With no choice, each row passes and the model is
 * null.
 */
import { element } from '../elements'

interface Model {
  filterType: 'boolean'
  type: 'equals'
  filter: 'true' | 'false'
  value: 'true' | 'false'
}

/**
 * Radio buttons that share a name untick each other, so each filter on the page needs a name of
 * its own.
 */
let count = 0

export default class BooleanFilter {
  private value: boolean | null = null
  private changed!: () => void
  private gui!: HTMLElement
  private readonly name = `boolean-filter-${++count}`

  init({ filterChangedCallback }: { filterChangedCallback(): void }) {
    this.changed = filterChangedCallback
    const clear = element('button', { type: 'button', textContent: 'Clear', onclick: () => this.choose(null) })
    this.gui = element('fieldset', { className: 'grid-filter' }, this.choice('True', true), this.choice('False', false), clear)
  }

  getGui() {
    return this.gui
  }

  afterGuiAttached = () => this.gui.querySelector('input')?.focus()

  isFilterActive = () => this.value !== null

  doesFilterPass({ data }: { data: { CyberFiltered?: unknown } }) {
    const { CyberFiltered: filtered } = data
    if (this.value === null) return true
    // True accepts true and 1; false accepts false, 0, '0' and the empty string. A null or missing
    // flag passes neither.
    return this.value ? filtered === true || filtered === 1 : [false, 0, '0', ''].includes(filtered as string)
  }

  getModel(): Model | null {
    if (this.value === null) return null
    const value = this.value ? 'true' : 'false'
    return { filterType: 'boolean', type: 'equals', filter: value, value }
  }

  setModel(model: Model | null) {
    if (!model) this.choose(null)
  }

  private choice(text: string, value: boolean) {
    return element('label', {}, element('input', { type: 'radio', name: this.name, onchange: () => this.choose(value) }), text)
  }

  private choose(value: boolean | null) {
    this.value = value
    // Unticking by script fires no change event, so the callback still runs once for a clear.
    if (value === null) for (const input of this.gui.querySelectorAll('input')) input.checked = false
    this.changed()
  }
}
