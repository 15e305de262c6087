import { element } from '../../elements'

/** The words in a grid without rows. */
export class EmptyOverlay {
  private gui!: HTMLElement

  init({ message }: { message: string }) {
    this.gui = element('p', { className: 'grid-empty', textContent: message })
  }

  getGui() {
    return this.gui
  }
}
