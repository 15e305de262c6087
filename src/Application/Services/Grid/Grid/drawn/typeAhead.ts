import type { GridApi as Library } from 'ag-grid-community'
import { writeInto } from '#app/typedCommas'
import type { Cursor } from './Cursor'
import { choose, pastedTexts, pasteTexts } from './keyboard'

/**
 * Who types down a column from a list on paper may reach a row that is still on its way. What they type there, and all
 * keys after it, wait for the row and are then pressed anew, so that each value gets to its own row.
 */
export function typeAhead<Row extends object>(library: Library<Row>, grid: HTMLElement, cursor: Cursor<Row>, lacksRows: () => boolean) {
  let held: KeyboardEvent[] = []
  const pasted = new WeakMap<KeyboardEvent, [text: string, html: string]>()
  /** The letters that choose from a list, so far. */
  let letters = ''

  const focusedRow = () => {
    const { rowIndex = -1 } = library.getFocusedCell() ?? {}
    const element = document.activeElement?.closest('.ag-row')
    return element?.getAttribute('row-index') === String(rowIndex) ? library.getDisplayedRowAtIndex(rowIndex) : undefined
  }

  const isThere = () => !!focusedRow()?.data && !cursor.isAhead()
  const isAmongRows = () => grid.contains(document.activeElement) && !document.activeElement!.closest('.ag-header')

  async function pressAnew() {
    while (held.length) {
      await new Promise(requestAnimationFrame)
      // Nobody who has gone elsewhere wants the keys there.
      if (library.isDestroyed() || lacksRows() || !isAmongRows()) held = []
      else if (isThere()) press(held.shift()!)
    }
  }

  function press(event: KeyboardEvent) {
    const { key, code, shiftKey, metaKey } = event
    const keys = { key, code, shiftKey, metaKey, ctrlKey: event.ctrlKey && isCommand(event), bubbles: true, cancelable: true }
    const isLeftToBrowser = document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', keys))
    const field = document.activeElement as HTMLElement
    const texts = pasted.get(event)
    const writes = key.length === 1 && !isCommand(event)
    letters = writes ? letters + key.toLowerCase() : ''
    if (!isLeftToBrowser) return
    if (texts) void (pasteTexts(field, ...texts) || writeInto(field, texts[0]))
    else if (writes && field instanceof HTMLSelectElement) choose(field, (label) => label.startsWith(letters))
    else if (writes) writeInto(field, key)
    else if (key === 'Backspace') document.execCommand('delete')
  }

  const hold = (event: KeyboardEvent) => {
    const { key, isTrusted } = event
    const writes = pastes(event) || ['Delete', 'Backspace'].includes(key) || (key.length === 1 && key !== ' ' && !isCommand(event))
    if (!isTrusted || !(held.length || (writes && focusedRow() && !isThere()))) return
    // Only the browser can tell what is pasted.
    if (!pastes(event)) event.preventDefault()
    event.stopPropagation()
    held.push(event)
    if (held.length === 1) void pressAnew()
  }
  const holdPasted = (event: ClipboardEvent) => {
    const pressed = held.at(-1)
    if (!pressed || !pastes(pressed)) return
    event.preventDefault()
    event.stopPropagation()
    pasted.set(pressed, pastedTexts(event))
  }
  const drawn = new AbortController()
  const { signal } = drawn
  grid.addEventListener('keydown', hold, { capture: true, signal })
  grid.addEventListener('paste', holdPasted, { capture: true, signal })
  grid.addEventListener('pointerdown', () => (held = []), { capture: true, signal })
  library.addEventListener('gridPreDestroyed', () => drawn.abort())
}

/** Some letters are written with Ctrl and Alt. */
const isCommand = (event: KeyboardEvent) => (event.ctrlKey || event.metaKey) && !event.getModifierState('AltGraph')
const pastes = (event: KeyboardEvent) => isCommand(event) && event.key.toLowerCase() === 'v'
