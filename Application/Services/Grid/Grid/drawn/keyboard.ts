import type { CellKeyDownEvent, SuppressKeyboardEventParams } from 'ag-grid-community'

const controls = 'button, a[href], input, select'

/** Keys pressed in a cell's own button or tick box belong to it. */
export function controlKeys({ event, editing, api }: SuppressKeyboardEventParams) {
  const target = event.target as HTMLElement
  if (editing || !target.matches(controls)) return false
  const inCell = [...target.closest('.ag-cell')!.querySelectorAll<HTMLElement>(controls)]
  const next = inCell[inCell.indexOf(target) + (event.shiftKey ? -1 : 1)]
  return event.key === 'Tab' ? !!next || !!api.getGridOption('suppressCellFocus') : [' ', 'Enter'].includes(event.key)
}

/**
 * Keeps the focus on a row's toggle while the rows are drawn anew around it, for the second or so which that may take.
 */
export function holdFocus(grid: HTMLElement) {
  const held = document.activeElement
  const key = grid.contains(held) && held!.closest('[row-id]')?.getAttribute('row-id')
  if (!key) return
  const until = Date.now() + 1000
  const look = () => {
    const { activeElement } = document
    if (activeElement === document.body) grid.querySelector<HTMLElement>(`[row-id="${CSS.escape(key)}"] .grid-toggle`)?.focus()
    else if (activeElement !== held) return
    if (Date.now() < until) requestAnimationFrame(look)
  }
  look()
}

/** Enter or the space bar on a cell with buttons presses its only one, or goes to the first of several. */
export function enterCell({ event }: Pick<CellKeyDownEvent, 'event'>) {
  const { key, target } = event as KeyboardEvent
  const cell = target as HTMLElement
  if (!['Enter', ' '].includes(key) || !cell.matches('.ag-cell:not(.ag-cell-inline-editing)')) return
  const [first, second] = cell.querySelectorAll<HTMLElement>(controls)
  if (second) first?.focus()
  else first?.click()
}
