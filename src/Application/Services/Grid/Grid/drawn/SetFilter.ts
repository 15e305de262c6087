/**
 * Offers a checkbox for each distinct value of a column and lets a row pass if the text of its
 * value is ticked. The boxes themselves are the only record of the choice: the model, the active
 * state and the test of a row are all read from them.
 */
interface SetFilterParams {
  /** The values to choose from; without them those that the rows have. */
  values?: unknown[]
  filterChangedCallback(): void
  getValue(node: object): unknown
  api: { forEachNode?(visit: (node: object) => void): void }
}

interface SetModel {
  filterType: 'set'
  values: string[]
}

/** Keeps the rows whose value is one of those ticked. */
export class SetFilter {
  private readonly element = document.createElement('fieldset')
  private params!: SetFilterParams

  init(params: SetFilterParams) {
    this.params = params
    this.element.className = 'grid-filter'
    this.list()
  }

  getGui() {
    return this.element
  }

  /** The rows may have other values by now. */
  afterGuiAttached() {
    // Listing ticks every box anew, so it is left out while a choice is in force.
    if (!this.isFilterActive()) this.list()
    this.element.querySelector('input')?.focus()
  }

  isFilterActive() {
    return this.boxes().some((box) => !box.checked)
  }

  doesFilterPass({ node }: { node: object }) {
    return this.chosen().includes(textOf(this.params.getValue(node)))
  }

  getModel(): SetModel | null {
    return this.isFilterActive() ? { filterType: 'set', values: this.chosen() } : null
  }

  setModel(model: SetModel | null) {
    // Values of the model that have no box after this are dropped, and the model read back later
    // lacks them.
    this.list()
    for (const box of this.boxes()) box.checked = !model || model.values.includes(box.value)
  }

  private boxes = () => [...this.element.querySelectorAll('input')]
  private chosen = () =>
    this.boxes()
      .filter((box) => box.checked)
      .map((box) => box.value)

  private list() {
    // Values are told apart by their text: null, undefined and an empty string share one box, and
    // so do 1 and '1'.
    const values = new Set((this.params.values ?? []).map(textOf))
    if (!this.params.values) this.params.api.forEachNode?.((node) => values.add(textOf(this.params.getValue(node))))
    this.element.replaceChildren(...[...values].sort((one, other) => one.localeCompare(other)).map((value) => this.choice(value)))
  }

  private choice(value: string) {
    const label = document.createElement('label')
    const box = document.createElement('input')
    Object.assign(box, { type: 'checkbox', value, checked: true, onchange: () => this.params.filterChangedCallback() })
    label.append(box, value || '(blank)')
    return label
  }
}

const textOf = (value: unknown) => String(value ?? '')
