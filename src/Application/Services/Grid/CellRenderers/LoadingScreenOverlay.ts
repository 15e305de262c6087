/*
 * Builds a loading panel with a line, a message and four dots. Its status role lets screen readers
 * announce it, and a message left out becomes 'Loading...'.
 */
import { element } from '../elements'

export class LoadingScreenOverlay {
  private gui!: HTMLElement

  init({ message = 'Loading...' }: { message?: string }) {
    const dots = element('span', { className: 'grid-loading-dots' }, ...Array.from({ length: 4 }, () => element('i')))
    this.gui = element(
      'div',
      { className: 'grid-loading', role: 'status' },
      element('div', { className: 'grid-loading-line' }),
      message,
      dots,
    )
  }

  getGui() {
    return this.gui
  }

  refresh = () => false
}
