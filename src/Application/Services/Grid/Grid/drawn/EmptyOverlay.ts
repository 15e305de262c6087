import { element } from '../../elements'

/** The words in a grid without rows. They may change while they stand there, such as once a late answer has no rows. */
export class EmptyOverlay {
  private message!: () => string
  private readonly gui = element('p', { className: 'grid-empty' })

  init({ message }: { message: () => string }) {
    this.message = message
    this.refresh()
  }

  refresh() {
    this.gui.textContent = this.message()
  }

  getGui() {
    return this.gui
  }
}
