import type { GridApi as Library } from 'ag-grid-community'
import { writeInto } from '#app/typedCommas'

/**
 * Who types down a column from a list on paper may reach a row that is still on its way. What they type there, and all
 * keys after it, wait for the row and are then pressed anew, so that each value gets to its own row.
 */
export function typeAhead<Row>(library: Library<Row>, grid: HTMLElement, lacksRows: () => boolean) {
  let held: KeyboardEvent[] = []

  const focusedRow = () => {
    const { rowIndex = -1 } = library.getFocusedCell() ?? {}
    const element = document.activeElement?.closest('.ag-row')
    return element?.getAttribute('row-index') === String(rowIndex) ? library.getDisplayedRowAtIndex(rowIndex) : undefined
  }

  async function pressAnew() {
    while (held.length) {
      await new Promise(requestAnimationFrame)
      // Nobody who has gone elsewhere wants the keys there.
      if (library.isDestroyed() || lacksRows() || !grid.contains(document.activeElement)) held = []
      else if (focusedRow()?.data) press(held.shift()!)
    }
  }

  function press(event: KeyboardEvent) {
    const isLeftToBrowser = document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', event))
    if (!isLeftToBrowser) return
    if (event.key.length === 1) writeInto(document.activeElement, event.key)
    else if (event.key === 'Backspace') document.execCommand('delete')
  }

  const hold = (event: KeyboardEvent) => {
    const { key, ctrlKey, metaKey, isTrusted } = event
    const writes = key.length === 1 && key !== ' ' && !ctrlKey && !metaKey
    const row = focusedRow()
    if (!isTrusted || !(held.length || (writes && row && !row.data))) return
    event.preventDefault()
    event.stopPropagation()
    held.push(event)
    if (held.length === 1) void pressAnew()
  }
  const drawn = new AbortController()
  const { signal } = drawn
  grid.addEventListener('keydown', hold, { capture: true, signal })
  grid.addEventListener('pointerdown', () => (held = []), { capture: true, signal })
  library.addEventListener('gridPreDestroyed', () => drawn.abort())
}
