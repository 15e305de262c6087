import type { CellPosition, GridApi as Library } from 'ag-grid-community'
import { nodesOf } from './nodes'

/**
 * The grid library keeps the focused cell by its row's number. When rows load anew, the cursor goes with its row, wherever
 * that stands by then, and leaves the grid with one that has gone.
 */
export class Cursor<Row extends object> {
  /** What stands at each place. */
  private rows: Row[] = []
  /** What stood there before all were asked for anew. Who goes to a place that is still blank means that row. */
  private earlier: Row[] = []
  private awaited?: { row: Row; rowIndex: number }

  constructor(
    private readonly library: Library<Row>,
    private readonly grid: HTMLElement,
    private readonly isSame: (one: Row, other: Row) => boolean,
  ) {}

  /** Whether its row is still on its way, though another may have come to its place. */
  isAhead = () => !!this.awaited && this.awaited.rowIndex === this.library.getFocusedCell()?.rowIndex

  startAnew() {
    if (this.rows.length) this.earlier = this.rows
    this.rows = []
  }

  /** Has the grid take these rows from there on. */
  exchange(startRow: number, rows: Row[], take: () => void) {
    const cell = this.isInGrid() ? this.library.getFocusedCell() : null
    const row = cell && (this.isAhead() ? this.awaited!.row : (this.rows[cell.rowIndex] ?? this.earlier[cell.rowIndex]))
    for (const [index, each] of rows.entries()) this.rows[startRow + index] = each
    take()
    // The rows may have come after their screen has gone.
    if (this.library.isDestroyed()) return
    const isLoading = this.library.getRenderedNodes().some(({ data }) => !data)
    if (!isLoading) this.earlier = []
    this.awaited = undefined
    if (row) this.follow(row, cell, isLoading)
  }

  private isInGrid = () => this.grid.contains(document.activeElement) && !!document.activeElement!.closest('.ag-row')

  private follow(row: Row, { column, rowIndex }: CellPosition, isLoading: boolean) {
    const node = nodesOf(this.library).find(({ data }) => this.isSame(data!, row))
    if (!node && isLoading) this.awaited = { row, rowIndex }
    else if (!node) this.leave()
    else if (node.rowIndex !== this.library.getFocusedCell()?.rowIndex) {
      this.library.ensureIndexVisible(node.rowIndex!)
      this.library.setFocusedCell(node.rowIndex!, column)
    }
  }

  private leave() {
    this.library.clearFocusedCell()
    if (this.isInGrid()) (document.activeElement as HTMLElement).blur()
  }
}
