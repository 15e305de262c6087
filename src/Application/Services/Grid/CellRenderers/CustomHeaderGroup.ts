/*
 * Draws the heading of a column group with a button that opens or closes it. A click only asks for
 * the change through setExpanded; the button is redrawn when the group reports expandedChanged.
 * The state therefore stays with the group, and changes made elsewhere show here too.
 */
import { element } from '../elements'

interface Params {
  displayName: string
  columnGroup: {
    getProvidedColumnGroup(): {
      isExpanded(): boolean
      addEventListener(event: 'expandedChanged', listener: () => void): void
      removeEventListener(event: 'expandedChanged', listener: () => void): void
    }
  }
  setExpanded(expanded: boolean): void
}

export default class CustomHeaderGroup {
  private params!: Params
  private readonly button = element('button', { type: 'button' })
  private gui!: HTMLElement

  init(params: Params) {
    this.params = params
    this.gui = element('div', { className: 'grid-header-group' }, `${params.displayName}... `, this.button)
    this.button.addEventListener('click', this.toggle)
    this.group.addEventListener('expandedChanged', this.show)
    this.show()
  }

  getGui() {
    return this.gui
  }

  destroy() {
    // Removal needs the very functions that init added, so toggle and show are arrow functions
    // kept in fields.
    this.button.removeEventListener('click', this.toggle)
    this.group.removeEventListener('expandedChanged', this.show)
  }

  private get group() {
    return this.params.columnGroup.getProvidedColumnGroup()
  }

  private readonly toggle = () => this.params.setExpanded(!this.group.isExpanded())

  private readonly show = () => {
    const expanded = this.group.isExpanded()
    this.button.className = `grid-header-arrow ${expanded ? 'expanded' : 'collapsed'}`
    this.button.ariaExpanded = String(expanded)
    this.button.ariaLabel = expanded ? 'Fewer columns' : 'More columns'
  }
}
