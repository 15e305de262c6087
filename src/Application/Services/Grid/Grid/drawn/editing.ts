import type { GridApi as Library, IRowNode } from 'ag-grid-community'
import type { GridOptions } from '../KestrovaTable'
import type { RowNode } from '../types'
import type { ServerRows } from './ServerRows'

/**
 * What happens around the editing of a row. Until the server has taken a row, the row shows that it isn't saved, and
 * Escape brings back what the server holds. A new row in which nobody entered anything disappears.
 */
export class RowEditing<Row extends object> {
  /** The edited rows as the server knows them. */
  private readonly originals = new WeakMap<Row, Row>()
  private readonly unsaved = new WeakSet<Row>()
  private again: RowNode<Row>[] = []
  private touched = false
  private cancelled = false

  constructor(
    private readonly library: Library<Row>,
    private readonly options: GridOptions<Row>,
    private readonly serverRows: () => ServerRows<Row> | undefined,
    element: HTMLElement,
  ) {
    library.addEventListener('rowEditingStarted', ({ data }) => {
      if (data && !this.unsaved.has(data)) this.originals.set(data, { ...data })
    })
    library.addEventListener('rowEditingStopped', ({ node }) => void this.stopped(node))
    element.addEventListener('input', () => (this.touched = true))
    element.addEventListener('keydown', ({ key }) => (this.cancelled = key === 'Escape'), true)
    element.addEventListener('pointerdown', () => (this.cancelled = false), true)
  }

  isUnsaved = (row: Row) => this.unsaved.has(row)

  /** Goes on with the row as it was entered, at once or when the row now being edited is done. */
  editAgain(node: RowNode<Row>) {
    if (this.library.isDestroyed() || node.rowIndex === null) return
    if (this.library.getEditingCells().length) this.again.push(node)
    else this.edit(node.rowIndex)
  }

  /** False while the row isn't there yet. */
  edit(rowIndex: number, field?: string) {
    const node = this.library.getDisplayedRowAtIndex(rowIndex)
    if (!node?.data) return false
    const editable = this.library.getAllDisplayedColumns().filter((column) => column.isCellEditable(node))
    const column = editable.find((each) => each.getColId() === field) ?? editable[0]
    if (!column) return true
    this.library.ensureIndexVisible(rowIndex)
    if (this.options.rowSelection) node.setSelected(true, true)
    this.library.startEditingCell({ rowIndex, colKey: column })
    return true
  }

  private async stopped(node: IRowNode<Row>) {
    const { data } = node
    if (!data) return
    const isNew = !!this.serverRows()?.isNew(data)
    const isEmpty = isNew && !this.touched && !this.unsaved.has(data)
    this.touched = false

    if (!this.cancelled && !isEmpty) await this.save(node, data)
    else if (isNew) this.serverRows()!.drop(data)
    else if (this.unsaved.delete(data)) node.setData(this.originals.get(data)!)

    const next = this.again.shift()
    if (next) this.editAgain(next)
  }

  private async save(node: IRowNode<Row>, data: Row) {
    this.unsaved.add(data)
    // Has the row draw its state.
    node.setData(data)
    const setData = (row: Row) => {
      this.serverRows()?.saved(data)
      node.setData(row)
    }
    const saved = await this.options.onRowEditingStopped({ data, node: { id: node.id, rowIndex: node.rowIndex, data, setData } })
    if (saved === false || !this.unsaved.delete(data)) return
    if (node.data === data) node.setData(data)
  }
}
