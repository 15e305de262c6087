import type { GridApi as Library, IRowNode } from 'ag-grid-community'
import { isBlank } from '#contract/rows'
import { withTypedCells } from '../cells'
import { columnsOf } from '../columnsOf'
import type { GridOptions } from '../KestrovaTable'
import { nodesOf } from './nodes'
import { SaveQueue } from './SaveQueue'
import type { ServerRows } from './ServerRows'

/**
 * What happens around the editing of a row. Until the server has taken a row, the row shows that it isn't saved, and
 * Escape brings back what the server holds. A new row in which nobody entered anything disappears.
 */
export class RowEditing<Row extends object> {
  readonly saves = new SaveQueue()
  /** The edited rows as the server knows them. */
  private readonly originals = new WeakMap<Row, Row>()
  private readonly unsaved = new WeakSet<Row>()
  /** Their saves are under way. */
  private readonly sent = new Set<Row>()
  /** They wait as they were typed, until somebody enters them again. */
  private readonly refused = new Set<Row>()
  private touched = false
  /** Escape ended their editing. The library tells of that only after a while. */
  private readonly cancelled = new Set<Row>()

  constructor(
    private readonly library: Library<Row>,
    private readonly options: GridOptions<Row>,
    private readonly serverRows: () => ServerRows<Row> | undefined,
    private readonly element: HTMLElement,
  ) {
    library.addEventListener('rowEditingStarted', () => this.serverRows()?.edited())
    library.addEventListener('rowEditingStopped', ({ data }) => data && void this.stopped(data))
    // What is typed in a column's filter is no entry.
    element.addEventListener('input', () => (this.touched ||= this.isUnderWay()))
    // One that only closes a field's calendar doesn't come so far.
    element.addEventListener('keydown', (event) => event.key === 'Escape' && this.isUnderWay() && this.cancel(event))
    // Who looks something up in another window goes on with the row.
    element.addEventListener('focusout', (event) => document.hasFocus() || event.stopPropagation(), true)
  }

  /** The library tells of an editing only after a while, when a quick one is over. */
  noteOriginal(row: Row) {
    if (!this.originals.has(row)) this.originals.set(row, { ...row })
  }

  isUnsaved = (row: Row) => this.unsaved.has(row)
  isUnderWay = () => !this.library.isDestroyed() && this.library.getEditingCells().length > 0
  /** Something was typed that neither is stored nor on its way. Where all rows show, a refused one may be gone: a colleague has deleted it. */
  holdsEntries(isSearched: boolean) {
    if (this.touched && this.isUnderWay()) return true
    const isLoaded = nodesOf(this.library).length >= this.library.getDisplayedRowCount()
    return [...this.refused].some((row) => isSearched || !isLoaded || this.nodeOf(row))
  }

  /** Settles when nobody edits a row. Rows that load anew would take it out of editing, and what was typed would be lost. */
  async ended() {
    if (!this.isUnderWay()) return
    await new Promise<void>((resolve) => {
      const done = () => {
        this.library.removeEventListener('rowEditingStopped', done)
        resolve()
      }
      this.library.addEventListener('rowEditingStopped', done)
    })
  }

  /** Goes on with a refused record as it was entered, wherever it stands by now, unless somebody has gone on to another field. */
  async editAgain(typed: Row) {
    await this.untilDrawn()
    if (!this.nodeOf(typed)) await this.ended()
    if (this.library.isDestroyed() || !this.refused.has(typed)) return
    const node = this.nodeOf(typed) ?? this.takePlaceOfCopy(typed) ?? (await this.addAtEnd(typed))
    if (node && !this.isUnderWay() && this.isFree(node)) this.edit(node, this.library.getFocusedCell()?.column.getColId())
  }

  /** The server's row, or what was typed in it and isn't saved. Of a row that is on its way, the answer will tell what is stored. */
  asTyped = (stored: Row) => {
    const typed = [...this.sent, ...this.refused].find((row) => this.keyOf(row) && this.keyOf(row) === this.keyOf(stored))
    if (!typed || this.sent.has(typed)) return typed ?? stored
    return this.keepTyped(typed, stored)
  }

  isUnsavedNew = (row: Row) => (this.sent.has(row) || this.refused.has(row)) && !this.keyOf(row)
  forget = (row: Row) => void this.refused.delete(row)

  /** Adds the row behind the server's, once it is known where they end, and edits it as soon as it is drawn. */
  async editNew(row: Row, field?: string) {
    const rows = this.serverRows()
    if (!rows) return
    await this.until(() => rows.isCounted || rows.lacksRows)
    if (this.library.isDestroyed() || !rows.isCounted) return
    const node = await this.addAtEnd(row)
    if (node) this.edit(node, field)
    else if (!this.library.isDestroyed() && rows.isNew(row)) rows.drop(row)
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

  private cancel(event: KeyboardEvent) {
    event.preventDefault()
    const [cell] = this.library.getEditingCells()
    const { data } = this.library.getDisplayedRowAtIndex(cell!.rowIndex) ?? {}
    if (data) this.cancelled.add(data)
    this.library.stopEditing(true)
  }

  private async stopped(data: Row) {
    const isCancelled = this.cancelled.delete(data)
    const isNew = !!this.serverRows()?.isNew(data)
    const isEmpty = isNew && !this.touched && !this.unsaved.has(data)
    this.touched = false

    if (!isCancelled && !isEmpty) return this.save(data)
    const wasSent = this.refused.delete(data)
    if (wasSent || !this.unsaved.has(data)) this.giveUp(data, isNew)
    // It may be stored all the same, if only the reply was lost.
    if (wasSent) void this.options.api?.reload(true)
  }

  /** Whether nobody is at another field by now. */
  private isFree(node: IRowNode<Row>) {
    const { activeElement } = document
    const row = this.element.contains(activeElement) && activeElement!.closest('.ag-row')
    return activeElement === document.body || (row && row.getAttribute('row-index') === String(node.rowIndex))
  }

  private giveUp(data: Row, isNew: boolean) {
    if (isNew) this.serverRows()!.drop(data)
    else if (this.unsaved.delete(data)) this.nodeOf(data)?.setData(this.originals.get(data)!)
  }

  private save(data: Row) {
    this.noteOriginal(data)
    this.unsaved.add(data)
    this.refused.delete(data)
    this.sent.add(data)
    this.redraw(data)
    const key = this.keyOf(data)
    return this.saves.run(key ? [data, key] : [data], async (isLast) => {
      const sent = { ...data }
      const { id, rowIndex = null } = this.nodeOf(data) ?? {}
      const node = { id, rowIndex, data, setData: (row: Row) => this.takeAnswer(data, sent, row) }
      const saved = await this.options
        .onRowEditingStopped({ data, before: this.originals.get(data), node })
        .finally(() => isLast() && this.sent.delete(data))
      if (!isLast()) return
      if (saved === false) return void this.refused.add(data)
      this.unsaved.delete(data)
      this.originals.delete(data)
      this.redraw(data)
    })
  }

  /** The record stays the same object and keeps what was typed since it was sent, so that its next save carries both. */
  private takeAnswer(data: Row, sent: Row, answer: Row) {
    const typedSince = Object.entries(data).filter(([name, value]) => value !== sent[name as keyof Row])
    Object.assign(data, answer, Object.fromEntries(typedSince))
    this.originals.set(data, { ...answer })
    const stoodAtEnd = !!this.serverRows()?.isNew(data)
    this.serverRows()?.saved(data)
    // A new row may have arrived in its place too, if the reply to its first save was lost.
    const key = this.keyOf(data)
    const hasOwnPlace = !!this.keyOf(sent) || nodesOf(this.library).some((node) => node.data !== data && this.keyOf(node.data!) === key)
    if (stoodAtEnd && hasOwnPlace) this.options.refresh()
  }

  /** Not under somebody's hands: the row is drawn when they are done. */
  private redraw(data: Row) {
    const node = this.nodeOf(data)
    if (node && !this.library.getEditingCells().some(({ rowIndex }) => rowIndex === node.rowIndex)) node.setData(data)
  }

  /** The rows may have been loaded anew since the record was sent. */
  private takePlaceOfCopy(typed: Row) {
    const key = this.keyOf(typed)
    const node = nodesOf(this.library).find(({ data }) => key && this.keyOf(data!) === key)
    node?.setData(this.keepTyped(typed, node.data!))
    return node
  }

  private keepTyped(typed: Row, stored: Row) {
    Object.assign(typed, withTypedCells(stored, this.originals.get(typed) ?? ({} as Row), typed))
    this.originals.set(typed, stored)
    return typed
  }

  private async addAtEnd(typed: Row) {
    const rows = this.serverRows()
    if (!rows) return
    if (!rows.isNew(typed)) rows.add(typed)
    if (this.options.pagination) this.library.paginationGoToLastPage()
    this.library.ensureIndexVisible(this.library.getDisplayedRowCount() - 1)
    await this.until(() => !!this.nodeOf(typed) || !rows.isNew(typed) || rows.lacksRows)
    return this.nodeOf(typed)
  }

  private untilDrawn = () => this.until(() => this.library.getRenderedNodes().every(({ data }) => data) || !!this.serverRows()?.lacksRows)

  /** Looks for as long as a call for rows can take. */
  private async until(holds: () => boolean) {
    for (let look = 0; look < 2400 && !this.library.isDestroyed() && !holds(); look++)
      await new Promise((resolve) => setTimeout(resolve, 50))
  }

  private nodeOf = (row: Row): IRowNode<Row> | undefined => nodesOf(this.library).find(({ data }) => data === row)

  /** Empty for a row that the server doesn't know. */
  private keyOf(row: Row) {
    const field = columnsOf(this.options.columnDefs)[0]?.field
    return field && !isBlank(row[field]) && row[field] !== 0 ? String(row[field]) : ''
  }
}
