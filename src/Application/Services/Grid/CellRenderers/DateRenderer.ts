/*
 * Shows a date as MM/DD/YYYY in a span, which stays empty for null.
 */
import { formatDate } from '#framework/dates'
import { element } from '../elements'

export default class DateRenderer {
  private gui!: HTMLElement

  init({ value }: { value: string | null | undefined }) {
    this.gui = element('span', { textContent: formatDate(value, 'MM/DD/YYYY') })
  }

  getGui() {
    return this.gui
  }

  refresh = () => false
}
