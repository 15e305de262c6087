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
  private readonly refused = new WeakSet<Row>()
  private again: Row[] = []
  private touched = false
  private cancelled = false

  constructor(
    private readonly library: Library<Row>,
    private readonly options: GridOptions<Row>,
    private readonly serverRows: () => ServerRows<Row> | undefined,
    element: HTMLElement,
  ) {
    library.addEventListener('rowEditingStarted', () => this.serverRows()?.edited())
    library.addEventListener('rowEditingStopped', ({ data }) => data && void this.stopped(data))
    element.addEventListener('input', () => (this.touched = true))
    element.addEventListener('keydown', ({ key }) => (this.cancelled = key === 'Escape'), true)
    element.addEventListener('pointerdown', () => (this.cancelled = false), true)
  }

  /** The library tells of an editing only after a while, when a quick one is over. */
  noteOriginal(row: Row) {
    if (!this.originals.has(row)) this.originals.set(row, { ...row })
  }

  isUnsaved = (row: Row) => this.unsaved.has(row)
  isUnderWay = () => this.library.getEditingCells().length > 0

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

  /** Goes on with a refused record as it was entered, wherever it stands by now: at once, or when the row now being edited is done. */
  async editAgain(typed: Row) {
    await this.untilDrawn()
    if (this.library.isDestroyed() || !this.refused.has(typed)) return
    if (this.isUnderWay()) return void this.again.push(typed)
    const node = this.nodeOf(typed) ?? this.takePlaceOfCopy(typed) ?? (await this.addAtEnd(typed))
    if (node) this.edit(node)
  }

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
    this.library.startEditingCell({ rowIndex, colKey: column })
  }

  private async stopped(data: Row) {
    const isNew = !!this.serverRows()?.isNew(data)
    const isEmpty = isNew && !this.touched && !this.unsaved.has(data)
    this.touched = false

    if (!this.cancelled && !isEmpty) await this.save(data)
    else if (this.refused.delete(data) || !this.unsaved.has(data)) this.giveUp(data, isNew)

    const next = this.again.shift()
    if (next) await this.editAgain(next)
  }

  private giveUp(data: Row, isNew: boolean) {
    if (isNew) this.serverRows()!.drop(data)
    else if (this.unsaved.delete(data)) this.nodeOf(data)?.setData(this.originals.get(data)!)
  }

  private save(data: Row) {
    this.noteOriginal(data)
    this.unsaved.add(data)
    this.refused.delete(data)
    this.redraw(data)
    const key = this.keyOf(data)
    return this.saves.run(key ? [data, key] : [data], async (isLast) => {
      const sent = { ...data }
      const { id, rowIndex = null } = this.nodeOf(data) ?? {}
      const node = { id, rowIndex, data, setData: (row: Row) => this.takeAnswer(data, sent, row) }
      const saved = await this.options.onRowEditingStopped({ data, before: this.originals.get(data), node })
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
    const stoodAtEnd = !!this.keyOf(sent) && !!this.serverRows()?.isNew(data)
    this.serverRows()?.saved(data)
    if (stoodAtEnd) this.options.refresh()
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
    if (node) {
      Object.assign(typed, withTypedCells(node.data!, this.originals.get(typed) ?? ({} as Row), typed))
      this.originals.set(typed, node.data!)
    }
    node?.setData(typed)
    return node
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
