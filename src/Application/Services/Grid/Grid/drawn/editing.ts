import type { GridApi as Library, IRowNode } from 'ag-grid-community'
import type { GridOptions } from '../KestrovaTable'
import { editOf, type EditedRows } from './EditedRows'
import { nodesOf } from './nodes'
import type { ServerRows } from './ServerRows'

/**
 * Takes rows into editing and out of it. Until the server has taken a row, the row shows that it isn't saved, and Escape
 * brings back what the server holds. A new row in which nobody entered anything disappears.
 */
export class RowEditing<Row extends object> {
  private readonly onceEnded: (() => void)[] = []
  private restsFrom = 0
  /** The latest refusal of each row: an earlier one has been corrected since, or is told again. */
  private readonly refusals = new WeakMap<Row, symbol>()
  /** A new row is on its way. */
  private isOpening = false

  constructor(
    private readonly library: Library<Row>,
    private readonly options: GridOptions<Row>,
    private readonly edited: EditedRows<Row>,
    private readonly serverRows: () => ServerRows<Row> | undefined,
    private readonly element: HTMLElement,
  ) {
    library.addEventListener('rowEditingStarted', () => this.serverRows()?.edited())
    library.addEventListener('rowEditingStopped', ({ data }) => {
      if (data) void this.stopped(data)
      for (const go of this.onceEnded.splice(0)) go()
    })
    // What is typed in a column's filter is no entry.
    element.addEventListener('input', () => {
      const row = this.rowUnderWay()
      if (row) editOf(row).fields ??= 'typed'
    })
    for (const act of ['keydown', 'pointerdown']) element.addEventListener(act, () => (this.restsFrom = Date.now() + 1000), true)
    // One that only closes a field's calendar doesn't come so far.
    element.addEventListener('keydown', (event) => event.key === 'Escape' && this.isUnderWay() && this.cancel(event))
    // Who looks something up in another window goes on with the row.
    element.addEventListener('focusout', (event) => document.hasFocus() || event.stopPropagation(), true)
  }

  isUnderWay = () => !this.library.isDestroyed() && this.library.getEditingCells().length > 0

  /** Something was typed that neither is stored nor on its way. Where all rows show, a refused one may be gone: a colleague has deleted it. */
  holdsEntries(isSearched: boolean) {
    const row = this.rowUnderWay()
    if (row && editOf(row).fields === 'typed') return true
    const isLoaded = nodesOf(this.library).length >= this.library.getDisplayedRowCount()
    return this.edited.refused().some((row) => isSearched || !isLoaded || this.nodeOf(row))
  }

  /** Settles when nobody edits a row. Rows that load anew would take it out of editing, and what was typed would be lost. */
  ended = () => new Promise<void>((resolve) => (this.isUnderWay() ? this.onceEnded.push(resolve) : resolve()))

  /** Waits until nobody edits a row, or is about to go on with the next one. */
  async staysRefused(row: Row) {
    const refusal = Symbol()
    this.refusals.set(row, refusal)
    do {
      await this.until(() => !this.isOpening)
      await this.ended()
      await new Promise((resolve) => setTimeout(resolve, this.restsFrom - Date.now()))
    } while (this.isUnderWay() || this.isOpening || Date.now() < this.restsFrom)
    return editOf(row).state === 'refused' && this.refusals.get(row) === refusal
  }

  /** Goes on with a refused record as it was entered, wherever it stands by now, unless somebody has gone on to another field. */
  async editAgain(typed: Row) {
    await this.until(() => this.library.getRenderedNodes().every(({ data }) => data) || !!this.serverRows()?.lacksRows)
    if (!this.nodeOf(typed)) await this.ended()
    if (this.library.isDestroyed() || editOf(typed).state !== 'refused') return
    const node = this.nodeOf(typed) ?? (await this.addAtEnd(typed))
    if (node && !this.isUnderWay() && this.isFree(node)) this.edit(node, this.library.getFocusedCell()?.column.getColId())
  }

  /** Adds the row behind the server's, once it is known where they end, and edits it as soon as it is drawn. */
  async editNew(row: Row, field?: string) {
    const rows = this.serverRows()
    if (!rows) return
    this.isOpening = true
    await this.until(() => rows.isCounted || rows.lacksRows)
    const node = this.library.isDestroyed() || !rows.isCounted ? undefined : await this.addAtEnd(row)
    this.isOpening = false
    if (node) this.edit(node, field)
    else if (!this.library.isDestroyed() && rows.isAtEnd(row)) rows.drop(row)
  }

  private edit(node: IRowNode<Row>, field?: string) {
    const rowIndex = node.rowIndex!
    const editable = this.library.getAllDisplayedColumns().filter((column) => column.isCellEditable(node))
    const column = editable.find((each) => each.getColId() === field) ?? editable[0]
    if (!column) return
    this.library.ensureIndexVisible(rowIndex)
    if (this.options.rowSelection) node.setSelected(true, true)
    // The next click would seem to come from another row, and end the editing.
    this.library.setFocusedCell(rowIndex, column)
    this.library.startEditingCell({ rowIndex, colKey: column })
  }

  private rowUnderWay() {
    const [cell] = this.isUnderWay() ? this.library.getEditingCells() : []
    return cell && this.library.getDisplayedRowAtIndex(cell.rowIndex)?.data
  }

  private cancel(event: KeyboardEvent) {
    event.preventDefault()
    const row = this.rowUnderWay()
    // The library tells only after a while that the editing has ended, and not why.
    if (row) editOf(row).fields = 'cancelled'
    this.library.stopEditing(true)
  }

  private async stopped(row: Row) {
    const isAtEnd = !!this.serverRows()?.isAtEnd(row)
    const next = this.edited.left(row, isAtEnd)
    if (next === 'save') return this.save(row)
    if (next === 'leave') return
    if (isAtEnd) this.serverRows()!.drop(row)
    if (!this.edited.isUnsaved(row)) return
    const stored = this.edited.giveUp(row)
    if (!isAtEnd) this.nodeOf(row)?.setData(stored)
    // It may be stored all the same, if only the reply was lost.
    void this.options.api?.reload(true)
  }

  /** Whether nobody is at another field or screen by now. A row that is opened out of sight has no focus to lose, and would stay open. */
  private isFree(node: IRowNode<Row>) {
    const { activeElement } = document
    const row = this.element.contains(activeElement) && activeElement!.closest('.ag-row')
    if (activeElement === document.body) return this.element.getClientRects().length > 0
    return row && row.getAttribute('row-index') === String(node.rowIndex)
  }

  private async save(data: Row) {
    const saved = this.edited.save(data, (before, take) => {
      const { id, rowIndex = null } = this.nodeOf(data) ?? {}
      const wasNew = !this.edited.keyOf(data)
      const setData = (answer: Row) => {
        take(answer)
        this.place(data, wasNew)
      }
      return this.options.onRowEditingStopped({ data, before, node: { id, rowIndex, data, setData } })
    })
    this.redraw(data)
    if (await saved) this.redraw(data)
  }

  /** The server has the row now, as the last of its rows or in its own place: a new one too, if the reply to its first save was lost. */
  private place(row: Row, wasNew: boolean) {
    const rows = this.serverRows()
    if (!rows?.isAtEnd(row)) return
    rows.saved(row)
    const { keyOf } = this.edited
    const isTwice = nodesOf(this.library).some(({ data }) => data !== row && keyOf(data!) === keyOf(row))
    if (!wasNew || isTwice) this.options.refresh()
  }

  /** Not under somebody's hands: the row is drawn when they are done. */
  private redraw(data: Row) {
    const node = this.nodeOf(data)
    if (node && !this.library.getEditingCells().some(({ rowIndex }) => rowIndex === node.rowIndex)) node.setData(data)
  }

  private async addAtEnd(row: Row) {
    const rows = this.serverRows()!
    if (!rows.isAtEnd(row)) rows.add(row)
    if (this.options.pagination) this.library.paginationGoToLastPage()
    this.library.ensureIndexVisible(this.library.getDisplayedRowCount() - 1)
    await this.until(() => !!this.nodeOf(row) || !rows.isAtEnd(row) || rows.lacksRows)
    return this.nodeOf(row)
  }

  /** Looks for as long as a call for rows can take. */
  private async until(holds: () => boolean) {
    for (let look = 0; look < 2400 && !this.library.isDestroyed() && !holds(); look++)
      await new Promise((resolve) => setTimeout(resolve, 50))
  }

  private nodeOf = (row: Row): IRowNode<Row> | undefined => nodesOf(this.library).find(({ data }) => data === row)
}
