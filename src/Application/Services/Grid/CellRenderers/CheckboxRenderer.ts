import { element } from '../elements'

interface Params {
  value: unknown
  /** Called when the box is ticked or unticked; the row itself stays as it is. */
  changeListener?: (event: Event, params: Params) => void
}

export default class CheckboxRenderer {
  private gui!: HTMLElement

  init(params: Params) {
    const text = String(params.value ?? '')
    const onchange = (event: Event) => params.changeListener?.(event, params)
    this.gui = element(
      'label',
      { className: 'grid-checkbox' },
      element('input', { type: 'checkbox', checked: params.value === true, onchange }),
      text,
    )
  }

  getGui() {
    return this.gui
  }

  refresh = () => false
}
