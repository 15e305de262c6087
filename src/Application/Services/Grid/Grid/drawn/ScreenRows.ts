import type { GridApi as Library } from 'ag-grid-community'
import { toRaw } from 'vue'
import type { FilterModel } from '../filterModel'
import type { ColumnDef, TableSettings } from '../types'
import { Outline } from './outline'
import { sortModelOf } from './sortModel'

/** Rows that the screen holds. The library sorts and filters them itself, unless they stand in groups. */
export class ScreenRows<Row extends object> {
  readonly outline?: Outline<Row>
  private words: string[] = []

  constructor(
    private readonly library: () => Library<Row>,
    columns: ColumnDef<Row>[],
    settings: TableSettings<Row>,
  ) {
    if (settings.rows !== 'server' && Outline.isNeeded(columns, settings))
      this.outline = new Outline(columns, settings, (key) => this.toggled(key))
  }

  set(rows: Row[]) {
    const raw = toRaw(rows).map((row) => toRaw(row))
    if (!this.outline) return this.library().setGridOption('rowData', raw)
    this.outline.setRows(raw)
    this.arrange()
    // The grid leaves cells whose value stayed the same, though their row may now open other rows.
    this.library().refreshCells({ force: true, suppressFlash: true })
  }

  private toggled(key: string) {
    this.arrange()
    const node = this.library().getRowNode(key)
    if (node) this.library().refreshCells({ rowNodes: [node], force: true, suppressFlash: true })
  }

  get isSearched() {
    return this.words.length > 0
  }

  quickFilter(text: string) {
    this.words = text.toLowerCase().split(/\s+/).filter(Boolean)
    if (this.outline) this.arrange()
    else this.library().setGridOption('quickFilterText', text)
  }

  /** Brings groups and their rows into the order that the headers ask for. */
  arrange = () => {
    if (!this.outline) return
    const library = this.library()
    const rows = this.outline.arrange({ sort: sortModelOf(library), filter: library.getFilterModel() as FilterModel, words: this.words })
    library.setGridOption('rowData', rows)
  }
}
