/*
 * Draws a cell that shows where a row stands in a tree. `init` builds the parts once: toggle or
 * space, tick box, then the column's own component if `inner` is given, else the value as text. A
 * click on the toggle asks `place` to open or close, and `refresh` brings the button in line with
 * it. The tick box and the row's selection follow each other until `destroy`.
 */
import { element } from '../../elements'
import type { RowPlace } from '../types'

interface GroupCellParams {
  value: unknown
  place: RowPlace
  checkbox?: boolean
  inner?: new () => { init(params: object): void; getGui(): HTMLElement; destroy?(): void }
  node: {
    isSelected(): boolean | undefined
    setSelected(selected: boolean): void
    addEventListener(type: string, listener: () => void): void
    removeEventListener(type: string, listener: () => void): void
  }
}

/** A row's place among groups: the toggle that opens a group, a tick box if the column has them, and the value. */
export class GroupCell {
  private readonly element = document.createElement('div')
  private params!: GroupCellParams
  private inner?: { getGui(): HTMLElement; destroy?(): void }
  private toggleButton?: HTMLButtonElement
  private readonly box = document.createElement('input')

  init(params: GroupCellParams) {
    this.params = params
    const { place, value, checkbox, node } = params
    this.element.className = 'grid-group'
    this.element.style.setProperty('--level', String(place.level))
    this.element.append(place.group ? this.toggle(value) : element('span', { className: 'grid-toggle-space' }))
    if (checkbox) {
      this.box.type = 'checkbox'
      this.box.setAttribute('aria-label', String(value ?? ''))
      this.box.onchange = () => node.setSelected(this.box.checked)
      // The listener is an arrow function kept in a field, so that `destroy` can remove the very
      // same one. The event tells of later changes, hence the first tick is set by hand.
      node.addEventListener('rowSelected', this.showTick)
      this.showTick()
      this.element.append(this.box)
    }
    this.element.append(this.content())
  }

  getGui() {
    return this.element
  }

  /** The same row, opened or closed. */
  refresh({ place, value }: GroupCellParams) {
    this.toggleButton?.setAttribute('aria-expanded', String(place.expanded))
    // False, for another place or value, asks the grid for a new cell. A group can change
    // `expanded` within the same `place`, and then this cell and its button stay.
    return place === this.params.place && value === this.params.value
  }

  destroy() {
    this.params.node.removeEventListener('rowSelected', this.showTick)
    this.inner?.destroy?.()
  }

  private readonly showTick = () => (this.box.checked = !!this.params.node.isSelected())

  private content() {
    const { inner: Inner, value } = this.params
    if (!Inner) return element('span', { className: 'grid-name', textContent: String(value ?? '') })
    const inner = new Inner()
    inner.init(this.params)
    this.inner = inner
    return inner.getGui()
  }

  private toggle(value: unknown) {
    const { place } = this.params
    const onclick = () => place.setExpanded(!place.expanded)
    this.toggleButton = element('button', { type: 'button', className: 'grid-toggle', ariaLabel: String(value ?? ''), onclick })
    this.toggleButton.setAttribute('aria-expanded', String(place.expanded))
    return this.toggleButton
  }
}
