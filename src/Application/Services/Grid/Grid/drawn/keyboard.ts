import type {
  CellKeyDownEvent,
  CellPosition,
  FullWidthCellKeyDownEvent,
  GridApi as Library,
  GridOptions as LibraryOptions,
  SuppressKeyboardEventParams,
} from 'ag-grid-community'
import { writeInto } from '#app/typedCommas'
import { escapeHTML } from '#app/Utility/texts'
import { service } from '#framework/modules'
import { copyText } from '#platform/clipboard'

const controls = 'button, a[href], input, select'

/** Keys pressed in a cell's own button or tick box belong to it, and those that write to the field that they open. */
export function controlKeys(pressed: SuppressKeyboardEventParams) {
  const { event, editing } = pressed
  const target = event.target as HTMLElement
  // The library would end the editing a turn later, when the next key may have been pressed in it.
  if (editing) return event.key === 'Escape'
  if (!target.matches(controls)) return opensField(pressed)
  const inCell = [...target.closest('.ag-cell')!.querySelectorAll<HTMLElement>(controls)]
  const next = inCell[inCell.indexOf(target) + (event.shiftKey ? -1 : 1)]
  return event.key === 'Tab' ? !!next : [' ', 'Enter'].includes(event.key)
}

/** The library would swallow the first character, and empty a cell without any editing. Here the browser writes or pastes into the field. */
function opensField<Row>({ event, api, node, column }: SuppressKeyboardEventParams<Row>) {
  const { key, ctrlKey, metaKey, altKey } = event
  const letter = key.toLowerCase()
  const isCommand = (ctrlKey || metaKey || altKey) && !event.getModifierState('AltGraph')
  if (isCommand && letter === 'c' && !String(getSelection())) void copyText((event.target as HTMLElement).innerText)
  const empties = key === 'Delete' || key === 'Backspace'
  const writes = isCommand ? letter === 'v' && !altKey : key.length === 1 && key !== ' '
  if (!(empties || writes) || !column.isCellEditable(node)) return false
  api.startEditingCell({ rowIndex: node.rowIndex!, colKey: column, key: empties ? key : undefined })
  if (empties) event.preventDefault()
  return true
}

export const pastedTexts = ({ clipboardData }: ClipboardEvent) =>
  ['text', 'text/html'].map((type) => clipboardData!.getData(type)) as [text: string, html: string]

export function pasteIntoCell(event: ClipboardEvent) {
  if (pasteTexts(event.target as HTMLElement, ...pastedTexts(event))) event.preventDefault()
}

/**
 * A cell takes the first of several that were copied from a workbook. Other texts may have more than one line too, and are
 * left to the browser. In a list, a text chooses the entry of that name.
 */
export function pasteTexts(field: HTMLElement, text: string, html: string) {
  const isList = field.matches('.ag-cell select')
  if (!isList && !(field.matches('.ag-cell input') && (text.includes('\t') || html.includes('<td')))) return false
  // One of several lines stands in quotes.
  const [first, quoted] = /^"((?:""|[^"])*)"(?![^\t\r\n])|^[^\t\r\n]*/.exec(text)!
  const pasted = quoted?.replaceAll('""', '"') ?? first
  if (isList) chooseNamed(field as HTMLSelectElement, pasted.trim())
  else writeInto(field, pasted)
  return true
}

function chooseNamed(list: HTMLSelectElement, name: string) {
  if (choose(list, (label) => label === name.toLowerCase())) return
  service('UI').ShowAlert(escapeHTML(`There is no “${name}” under “${list.ariaLabel}”. Please choose from the list.`))
}

/** Chooses the first entry whose label, in small letters, is the wanted one. */
export function choose(list: HTMLSelectElement, isWanted: (label: string) => boolean) {
  const entry = [...list.options].find(({ label }) => isWanted(label.toLowerCase()))
  if (!entry) return false
  entry.selected = true
  return list.dispatchEvent(new Event('input', { bubbles: true }))
}

/** The headings are one stop of the Tab key and the rows another, however many there are: arrows move within them. */
export const tabStops = <Row>(): LibraryOptions<Row> => ({
  tabToNextHeader: ({ backwards, api }) => !backwards && { headerRowIndex: -1, column: api.getAllDisplayedColumns()[0]! },
  tabToNextCell({ api, backwards, editing, previousCellPosition, nextCellPosition }) {
    if (editing) return !!nextCellPosition && nextField(api, nextCellPosition, backwards)
    return backwards && { ...previousCellPosition, rowIndex: -1 }
  },
})

/** From here on, the next cell that can be edited: in this row or in one beside it on the page. */
function nextField<Row>(library: Library<Row>, { column, ...place }: CellPosition, backwards: boolean) {
  const inOrder = library.getAllDisplayedColumns()
  const columns = backwards ? inOrder.toReversed() : inOrder
  const [first, last] = [library.getFirstDisplayedRowIndex(), library.getLastDisplayedRowIndex()]
  for (let { rowIndex } = place; rowIndex >= first && rowIndex <= last; rowIndex += backwards ? -1 : 1) {
    const node = library.getDisplayedRowAtIndex(rowIndex)!
    const rest = rowIndex === place.rowIndex ? columns.slice(columns.indexOf(column as (typeof columns)[number])) : columns
    const field = rest.find((each) => each.isCellEditable(node))
    if (field) return { ...place, rowIndex, column: field }
  }
  return false
}

/** Where cells take no focus, the library would keep it in the headings: Tab goes on to the buttons and tick boxes of the rows. */
export function leaveTabToBrowser<Row>(library: Library<Row>, grid: HTMLElement) {
  const pass = (event: KeyboardEvent) => {
    if (event.key === 'Tab' && (event.target as HTMLElement).closest('.ag-header-row, .ag-row')) event.stopPropagation()
  }
  grid.addEventListener('keydown', pass, true)
  library.addEventListener('gridPreDestroyed', () => grid.removeEventListener('keydown', pass, true))
}

/** Keeps the focus in its row while the rows are drawn anew, for the second or so which that may take. */
export function holdFocus(grid: HTMLElement) {
  const until = Date.now() + 1000
  let held: (() => HTMLElement | undefined) | undefined
  const look = () => {
    const { activeElement } = document
    if (activeElement === document.body) held?.()?.focus()
    else held = placeOf(grid, activeElement as HTMLElement)
    if (held && Date.now() < until) requestAnimationFrame(look)
  }
  look()
}

/** Finds the element that stands where this one does, once its row is drawn anew. */
function placeOf(grid: HTMLElement, element: HTMLElement) {
  const row = grid.contains(element) && element.closest('[row-id]')
  if (!row) return
  const selector = `[row-id="${CSS.escape(row.getAttribute('row-id')!)}"]`
  const index = [...row.querySelectorAll(controls)].indexOf(element)
  return () => grid.querySelector(selector)?.querySelectorAll<HTMLElement>(controls)[index]
}

/** Enter or the space bar on a cell with buttons presses its only one, or goes to the first of several. On any other, Enter is a click. */
export function enterCell<Row>(pressed: CellKeyDownEvent<Row> | FullWidthCellKeyDownEvent<Row>) {
  const { key, target } = pressed.event as KeyboardEvent
  const cell = target as HTMLElement
  if (!['Enter', ' '].includes(key) || !cell.matches('.ag-cell:not(.ag-cell-inline-editing)')) return
  const [first, second] = cell.querySelectorAll<HTMLElement>(controls)
  if (second) first?.focus()
  else if (first) first.click()
  else if (key === 'Enter' && 'column' in pressed && !pressed.column.isCellEditable(pressed.node)) cell.click()
}

/** Where cells take no focus, a row does so only if it opens. */
export function prepareRow(row: HTMLElement, opens: boolean) {
  if (!opens) return row.removeAttribute('tabindex')
  row.tabIndex = 0
  row.addEventListener('keydown', ({ key, target }) => key === 'Enter' && target === row && row.click())
}

/** Gives the fields of a row in editing their columns' names, before a screen reader tells of the first. */
export function nameEditors<Row>(library: Library<Row>, grid: HTMLElement) {
  const name = () => {
    for (const field of grid.querySelectorAll('.ag-cell :is(.grid-editor, .ag-cell-editor input)')) {
      const column = library.getColumn(field.closest('[col-id]')!.getAttribute('col-id')!)
      if (column) field.setAttribute('aria-label', library.getDisplayNameForColumn(column, 'header'))
    }
  }
  grid.addEventListener('focusin', name)
  library.addEventListener('cellEditingStarted', name)
  library.addEventListener('gridPreDestroyed', () => grid.removeEventListener('focusin', name))
}
