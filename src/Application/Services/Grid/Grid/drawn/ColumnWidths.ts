import type { Column, GridApi as Library } from 'ag-grid-community'
import type { ColumnDef } from '../types'
import { idOf } from './values'

/** What a heading needs beside its text, in pixels. */
const room = { padding: 30, sortArrow: 24, filterButton: 22, groupArrow: 32 }

let ruler: CanvasRenderingContext2D | undefined

function textWidth(text: string) {
  ruler ??= document.createElement('canvas').getContext('2d')!
  ruler.font = `650 14px ${getComputedStyle(document.body).fontFamily}`
  return Math.ceil(ruler.measureText(text).width)
}

/** The width at which a column's heading stands whole, also while the rows are sorted by it. */
export function headingWidth<Row extends object>(column: ColumnDef<Row>) {
  const heading = column.headerValueGetter?.() ?? column.headerName ?? column.field
  if (!heading) return 0
  const lines = column.wrapHeaderText ? heading.split(' ') : [heading]
  const buttons = (column.sortable ? room.sortArrow : 0) + (column.filter && !column.suppressMenu ? room.filterButton : 0)
  return Math.max(...lines.map(textWidth)) + room.padding + buttons
}

/**
 * Columns fill the grid's width as it changes. At first none gets narrower than its heading, so that a wide table scrolls
 * sideways; once somebody has sized them, they stay as they are.
 */
export class ColumnWidths<Row extends object> {
  private manner: 'readable' | 'squeezed' | 'chosen' = 'readable'

  constructor(
    private readonly library: Library<Row>,
    private readonly element: HTMLElement,
    private readonly columns: ColumnDef<Row>[],
    private readonly defaults: Partial<ColumnDef<Row>> = {},
  ) {
    // A grid that was built while hidden takes its size when it shows.
    library.addEventListener('gridSizeChanged', this.follow)
    library.addEventListener('columnGroupOpened', this.follow)
    library.addEventListener('columnResized', ({ source }) => source === 'uiColumnResized' && (this.manner = 'chosen'))
  }

  fit() {
    if (this.manner === 'chosen') this.manner = 'readable'
    this.follow()
  }

  squeeze() {
    this.manner = 'squeezed'
    this.follow()
  }

  toContents() {
    this.manner = 'chosen'
    const shown = this.library.getAllDisplayedColumns()
    this.library.autoSizeColumns({
      colIds: shown.map((column) => column.getColId()),
      columnLimits: shown.map((column) => ({ colId: column.getColId(), minWidth: headingWidth(this.definitionOf(column)) })),
    })
  }

  readonly follow = () => {
    if (this.manner === 'chosen' || this.library.isDestroyed() || !this.element.clientWidth) return
    const shown = this.library.getAllDisplayedColumns()
    // Columns with weights fit by themselves, and would lose them.
    if (shown.every((column) => column.getFlex())) return
    const limited = this.manner === 'readable' ? shown : []
    this.library.sizeColumnsToFit({ columnLimits: limited.map((column) => ({ key: column, minWidth: this.readableWidth(column) })) })
  }

  private readableWidth(column: Column) {
    const definition = this.definitionOf(column)
    const { minWidth, width = Infinity } = definition
    // A phone has no room to spare.
    if (Environment.isMobile) return minWidth ?? Math.max(Math.min(width, 90), headingWidth(definition))
    const group = column.getParent()
    const above = group?.getColGroupDef()?.headerName
    const share = above ? (textWidth(above) + room.padding + room.groupArrow) / group.getDisplayedLeafColumns().length : 0
    return Math.max(minWidth ?? Math.min(width, 120), headingWidth(definition), Math.ceil(share))
  }

  private definitionOf = (column: Column) =>
    ({ ...this.defaults, ...this.columns.find((each) => idOf(each) === column.getColId()) }) as ColumnDef<Row>
}
