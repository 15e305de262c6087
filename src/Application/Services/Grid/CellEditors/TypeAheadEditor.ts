/*
 * Suggests records from the server while somebody types and takes only a picked one as the new
 * value. Each input event drops the last pick and calls suggest, which asks for matches and hands
 * them to show; a click there, or Enter through onKey, ends in pick. The list is a popover placed
 * under the input, and its children tell whether there is anything to choose: without items the
 * keys go on to the grid.
 */
import type { EndpointName } from '#contract/endpoints'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { service } from '#framework/modules'
import { element } from '../elements'
import { FieldEditor } from './FieldEditor'
import type { EditorParams } from './types'

interface Choice {
  id: string
  name: string
}
type Suggestion = Record<string, unknown>
type Params = EditorParams<Choice | null> & { source?: string; dataVal?: string; dataLabel?: string; minChars?: number }

const withoutExpiry = Number.MAX_SAFE_INTEGER

export default class TypeAheadEditor extends FieldEditor<Params> {
  protected readonly field = element('input', { type: 'text', className: 'grid-editor', role: 'combobox', autocomplete: 'off' })
  private readonly list = element('ul', { className: 'grid-panel grid-suggestions', popover: 'manual', role: 'listbox' })
  private readonly gui = element('div', { className: 'grid-editor-with-panel' }, this.field, this.list)
  private picked: Choice | null = null
  /**
   * Index of the marked suggestion, or -1 for none.
   */
  private active = -1

  override init(params: Params) {
    super.init(params)
    this.field.value = params.value?.name ?? ''
    this.field.oninput = () => void this.suggest()
    this.field.onkeydown = (event) => this.onKey(event)
    this.field.onblur = () => this.close()
  }

  override getGui() {
    const { source, dataVal, dataLabel } = this.params
    // Without all three names no suggestion could be asked for or read, so the cell gets no
    // element.
    return source && dataVal && dataLabel ? this.gui : undefined
  }

  override getValue() {
    // Text that was typed but not picked doesn't count, so the old value comes back.
    return this.picked ?? this.params.value ?? null
  }

  destroy() {
    this.list.remove()
  }

  private async suggest() {
    this.picked = null
    const text = this.field.value
    // Missing or 0 means at least 2 characters.
    if (text.length < (this.params.minChars || 2)) return this.close()
    const reply = await requestAside(this.params.source as EndpointName, { searchText: text.toLowerCase() } as never, {
      cacheSeconds: withoutExpiry,
    })
    // A reply for an older text, or one that comes after the focus has left, is dropped.
    if (text !== this.field.value || document.activeElement !== this.field) return
    if (reply && !reply.success) service('UI').ShowAlert(reply.message)
    this.show(reply?.success ? (reply.payload as unknown as Suggestion[]) : [], text)
  }

  private show(suggestions: Suggestion[], text: string) {
    const { dataVal, dataLabel } = this.params
    this.active = -1
    this.list.replaceChildren(
      ...suggestions.map((suggestion) => {
        const name = String(suggestion[dataLabel!] ?? '')
        const item = element('li', { role: 'option' }, ...withWordsInBold(name, text))
        // The input keeps the focus, so that the list is still there when the click arrives.
        item.onpointerdown = (event) => event.preventDefault()
        item.onclick = () => this.pick({ id: String(suggestion[dataVal!]), name })
        return item
      }),
    )
    if (!suggestions.length) return this.close()
    this.list.showPopover()
    const { left, bottom, width } = this.field.getBoundingClientRect()
    Object.assign(this.list.style, { left: `${left}px`, top: `${bottom}px`, minWidth: `${width}px` })
  }

  private close() {
    this.list.replaceChildren()
    if (this.list.matches(':popover-open')) this.list.hidePopover()
  }

  private pick(choice: Choice) {
    this.picked = choice
    this.field.value = choice.name
    this.close()
  }

  private onKey(event: KeyboardEvent) {
    const items = [...this.list.children] as HTMLElement[]
    if (!items.length) return
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    // Goes round at the ends: with three items, down from index 2 gives (2 + 1 + 3) % 3 = 0, and
    // up from 0 gives 2.
    if (step) this.active = (this.active + step + items.length) % items.length
    else if (event.key === 'Escape') this.close()
    else if (event.key === 'Enter' && items[this.active]) items[this.active]!.click()
    else return
    items.forEach((item, index) => (item.ariaSelected = String(index === this.active)))
    items[this.active]?.scrollIntoView({ block: 'nearest' })
    // The list has used the key, so the grid must not act on it as well.
    event.preventDefault()
    event.stopPropagation()
  }
}

/** The label with every occurrence of a typed word in bold. */
function withWordsInBold(label: string, text: string): (Node | string)[] {
  const words = text.split(/\s+/).filter(Boolean)
  if (!words.length) return [label]
  // The words are escaped, so that a parenthesis is searched for as such. As the group captures,
  // split puts the matches at odd places: Green Tea with te gives 'Green ', 'Te' and 'a'.
  const pattern = new RegExp(`(${words.map((word) => word.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')).join('|')})`, 'gi')
  return label.split(pattern).map((part, index) => (index % 2 ? element('b', { textContent: part }) : part))
}
