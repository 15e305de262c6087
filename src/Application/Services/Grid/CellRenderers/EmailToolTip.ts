/*
 * Builds a bounce tip for a truthy value; otherwise getGui returns undefined.
 */
import { element } from '../elements'

export default class EmailToolTip {
  private gui?: HTMLElement

  init({ value }: { value: unknown }) {
    if (value) this.gui = element('div', { className: 'grid-bounce-tip', textContent: `Bounce Detected on: ${String(value)}` })
  }

  getGui() {
    return this.gui
  }
}
