/*
 * Shows an email address, with a warning icon before it and a class of its own when the row's
 * BounceDetected is truthy; a missing address gives empty text.
 */
import { roundWarning } from '@quasar/extras/material-icons-round'
import { element, icon } from '../elements'

export default class EmailRenderer {
  private gui!: HTMLElement

  init({ value, data }: { value: string | null | undefined; data: { BounceDetected?: unknown } }) {
    const bounced = !!data.BounceDetected
    this.gui = element(
      'span',
      { className: bounced ? 'grid-bounced' : '' },
      bounced ? icon(roundWarning, 'Bounced') : undefined,
      value ?? '',
    )
  }

  getGui() {
    return this.gui
  }

  refresh = () => false
}
