/*
 * Draws a table with the grid library and carries out the operations that the table's options call
 * on it. `open` loads the components first; the constructor then builds the helpers around the
 * library's grid and ends by calling `onGridReady`, through which the options hand over columns
 * and, for server rows, the source. Rows come either from the screen through `setRows` or from the
 * server through `setRowSource`. The helpers share one list of columns and one record of edited
 * rows, and the library's events keep the count, selection, page size and empty message in step.
 */
import { createGrid, type GridApi as Library } from 'ag-grid-community'
import type { AppContext } from 'vue'
import { columnsOf, keyOf, withGroupColumn } from '../columnsOf'
import type { GridOptions } from '../KestrovaTable'
import type { AnyColumn, GridApi, GridSlots, RowNode, RowPlace, RowSource } from '../types'
import { libraryColumns } from './columns'
import { ColumnWidths } from './ColumnWidths'
import { loadComponents, type Components } from './components'
import { Cursor } from './Cursor'
import { EditedRows } from './EditedRows'
import { RowEditing } from './editing'
import { exportedRows } from './exportedRows'
import { holdFocus, leaveTabToBrowser, nameEditors, pasteIntoCell } from './keyboard'
import { libraryOptions } from './libraryOptions'
import { nodesOf } from './nodes'
import { plainPlace } from './outline'
import { ScreenRows } from './ScreenRows'
import { ServerOutline } from './ServerOutline'
import { ServerRows } from './ServerRows'
import { Ticks } from './Ticks'
import { typeAhead } from './typeAhead'

export interface Surroundings<Row extends object> {
  element: HTMLElement
  context: AppContext
  slots: GridSlots<Row>
  /** Whether rows are missing because the server didn't send them. */
  onFailed(failed: boolean): void
}

/** A grid on the page: the library's, with groups, trees, details, ticks and unsaved rows of our own. */
export class DrawnGrid<Row extends object> implements GridApi<Row> {
  private readonly library: Library<Row>
  /**
   * The helpers hold this same array, so it is changed in place and never replaced.
   */
  private readonly columns
  private readonly screenRows: ScreenRows<Row>
  private readonly marked: Ticks<Row>
  /**
   * Stays undefined for a table whose rows the screen holds, and until `setRowSource` has been
   * called.
   */
  private serverRows?: ServerRows<Row>
  private readonly edited: EditedRows<Row>
  private readonly editing: RowEditing<Row>
  private readonly widths: ColumnWidths<Row>
  /**
   * How many calls of `loading(true)` still wait for their `loading(false)`.
   */
  private loadings = 0
  private overlay?: ReturnType<typeof setTimeout>
  /** The heading that had the focus: under the overlay none can keep it. */
  private blurred?: HTMLElement
  /**
   * Compared by identity, so a column list that was changed in place does not count as new.
   */
  private drawnColumns: AnyColumn<Row>[]
  private showsAll = false

  /** Draws the table once its code is there, if it is still wanted then. */
  static async open<Row extends object>(options: GridOptions<Row>, surroundings: Surroundings<Row>, isWanted: () => boolean) {
    const components = await loadComponents(options.columnDefs, options)
    // The screen may have closed or moved on while the components loaded.
    return isWanted() ? new DrawnGrid(options, surroundings, components) : undefined
  }

  private constructor(
    private readonly options: GridOptions<Row>,
    private readonly surroundings: Surroundings<Row>,
    private components: Components,
  ) {
    // Set before `onGridReady`, which passes the same columns to `setColumns` again and would
    // otherwise have them drawn twice.
    this.drawnColumns = options.columnDefs
    this.columns = columnsOf(withGroupColumn(options.columnDefs, options))
    // Takes a function because the library's grid does not exist yet; the outline made here is
    // needed to create it.
    this.screenRows = new ScreenRows(() => this.library, this.columns, options)
    this.edited = new EditedRows((row) => keyOf(options.columnDefs, row))
    // Looks up `serverRows` at each question, since it comes only after the grid is created.
    const rowStates = { isUnsaved: this.edited.isUnsaved, isAtEnd: (row: Row) => !!this.serverRows?.isAtEnd(row) }
    this.library = createGrid<Row>(
      surroundings.element,
      libraryOptions(this.drawing, this.screenRows.outline, rowStates, () => this.emptyMessage()),
    )
    this.editing = new RowEditing(this.library, options, this.edited, () => this.serverRows, surroundings.element)
    this.widths = new ColumnWidths(this.library, surroundings.element, this.columns, options.defaultColDef)
    this.marked = new Ticks(this.library, options)
    this.library.addEventListener('sortChanged', this.screenRows.arrange)
    this.library.addEventListener('filterChanged', this.screenRows.arrange)
    this.library.addEventListener('modelUpdated', () => this.countRows())
    this.library.addEventListener('modelUpdated', () => this.dropHiddenSelection())
    this.library.addEventListener('modelUpdated', () => this.sayWhyEmpty())
    this.library.addEventListener('paginationChanged', ({ newPage }) => newPage && this.dropSelectionOffPage())
    nameEditors(this.library, surroundings.element)
    surroundings.element.addEventListener('paste', pasteIntoCell)
    if (options.suppressCellFocus) leaveTabToBrowser(this.library, surroundings.element)
    this.library.addEventListener('selectionChanged', () => options.onSelectionChanged?.({ api: this, rows: this.selectedRows() }))
    if (options.rowData) this.setRows(options.rowData)
    // Must come before `onGridReady`: the page size and anything pressed before the grid was drawn
    // are carried out there through `options.api`.
    options.api = this
    options.onGridReady({ api: this })
  }

  close() {
    // The options may already belong to a grid drawn later, whose `api` must stay.
    if (this.options.api === this) this.options.api = undefined
    this.library.destroy()
  }

  setColumns(columns: AnyColumn<Row>[]) {
    if (columns === this.drawnColumns) return
    this.drawnColumns = columns
    // Empties and refills the shared array, so that widths, outlines and exports see the new
    // columns too.
    this.columns.splice(0, Infinity, ...columnsOf(withGroupColumn(columns, this.options)))
    void loadComponents(columns, this.options).then((components) => {
      // Has to be set before `drawing` is read on the next line, which passes the components on to
      // the columns.
      this.components = components
      this.library.setGridOption('columnDefs', libraryColumns(columns, this.drawing))
      this.fitColumns()
    })
  }

  setRowSource(source: RowSource<Row>) {
    const { library, options } = this
    const grouped = this.columns.some((column) => column.rowGroup) || options.isServerSideGroup
    const outline = grouped ? new ServerOutline(source, this.columns, options, this, () => this.regroup()) : undefined
    const { element, onFailed } = this.surroundings
    const cursor = new Cursor(library, element, this.edited.isSame)
    // Kept in the field before the library gets it, because places and row states are looked up
    // there as soon as rows arrive.
    this.serverRows = new ServerRows(library, source, this, outline, onFailed, this.edited, cursor)
    library.setGridOption('datasource', this.serverRows)
    typeAhead(library, element, cursor, () => !!this.serverRows?.lacksRows)
  }

  setRows(rows: Row[], inPlace = false) {
    holdFocus(this.surroundings.element)
    // Keeps the scroll position for this exchange only; afterwards new rows scroll to the top
    // again.
    this.library.setGridOption('suppressScrollOnNewData', inPlace)
    this.screenRows.set(rows)
    this.library.setGridOption('suppressScrollOnNewData', false)
  }

  quickFilter = (text: string) => this.screenRows.quickFilter(text)
  saved = () => this.edited.saves.empty()

  async reload(inPlace = false): Promise<void> {
    // What is typed must be on its way to the server before rows are fetched, or the answer would
    // show the old values.
    await this.editing.ended()
    if (inPlace) await this.saved()
    else {
      this.loading(true)
      await this.edited.saves.settled()
      this.loading(false)
    }
    if (this.library.isDestroyed()) return
    // Somebody may have begun to edit during the waits above, so everything is waited for once
    // more.
    if (this.editing.isUnderWay()) return this.reload(inPlace)
    // A reload in place is skipped while the grid holds an unsaved row.
    if (!inPlace) this.serverRows?.reload()
    else if (!nodesOf(this.library).some(({ data }) => this.edited.isUnsaved(data!))) this.serverRows?.renew()
  }

  /**
   * Tells as long as anything still loads, unless that takes but a moment. The overlay keeps the focus from moving, though
   * keys still write where it was, so it never lies over rows: these get a line above them.
   */
  loading(on: boolean) {
    // Never falls below zero, so a surplus `loading(false)` cannot swallow the next
    // `loading(true)`.
    this.loadings = Math.max(0, this.loadings + (on ? 1 : -1))
    clearTimeout(this.overlay)
    const show = () => {
      if (this.library.isDestroyed()) return
      this.surroundings.element.ariaBusy = String(this.loadings > 0)
      // Read before the overlay changes, to tell whether the change itself took the focus. If a
      // heading had it and the page's body has it afterwards, the heading is remembered; if the
      // body had it before and after, the remembered heading gets it back.
      const { activeElement } = document
      this.library.setGridOption('loading', this.loadings > 0 && !nodesOf(this.library).length)
      if (document.activeElement !== document.body) this.blurred = undefined
      else if (activeElement === document.body) this.blurred?.focus({ preventScroll: true })
      else this.blurred = activeElement as HTMLElement
    }
    // Each call starts the wait afresh. A load that ends after 50 ms clears the timer, so its
    // overlay is never seen.
    if (this.loadings) this.overlay = setTimeout(show, 200)
    else show()
  }

  fitColumns = () => this.widths.fit()
  squeezeColumns = () => this.widths.squeeze()
  autoSizeColumns = () => this.widths.toContents()

  refreshHeader() {
    this.library.refreshHeader()
    this.widths.follow()
  }

  redrawRows = () => this.library.redrawRows()

  rowCount = () => this.library.getDisplayedRowCount()
  /**
   * Goes through the nodes the grid holds now, so it can be empty while the library still counts a
   * selected node; `dropHiddenSelection` relies on that.
   */
  selectedRows = () => nodesOf(this.library).flatMap((node) => (node.isSelected() ? [node.data!] : []))
  ticks = () => this.marked.all()
  clearTicks = () => this.marked.clear()

  goToFirstPage = () => this.library.paginationGoToFirstPage()
  pageSize = () => this.library.paginationGetPageSize()

  setPageSize(size: number | 'all') {
    this.showsAll = size === 'all'
    // While the library works out the page size from the height, it ignores a given one.
    this.library.setGridOption('paginationAutoPageSize', false)
    // An empty grid would give a page size of 0, so it gets 1 until rows come and `countRows` sets
    // it again.
    this.library.setGridOption('paginationPageSize', size === 'all' ? Math.max(1, this.rowCount()) : size)
  }

  addRow = (row: Row, field?: string) => this.editing.editNew(row, field)
  forget = (row: Row) => this.edited.abandon(row)
  holdsEntries = () => !this.library.isDestroyed() && this.editing.holdsEntries(this.isSearched)
  staysRefused = (node: RowNode<Row>) => this.editing.staysRefused(node.data!)
  editAgain = (node: RowNode<Row>) => void this.editing.editAgain(node.data!)

  exportRows(asDates: boolean) {
    const { datasource } = this.options
    return exportedRows(this.library, this.columns, this.placeOf, asDates, datasource && { source: datasource, api: this })
  }

  /**
   * Asks the outline of the screen's rows first, then the server's; a row that neither knows lies
   * in no group or tree.
   */
  private readonly placeOf = (row: Row): RowPlace<Row> =>
    this.screenRows.outline?.placeOf(row) ?? this.serverRows?.placeOf(row) ?? (plainPlace as RowPlace<Row>)

  /**
   * Put together anew at each reading, so that components loaded later are included.
   */
  private get drawing() {
    const { options, components, placeOf } = this
    const { context, slots } = this.surroundings
    const { noteStored: beforeChange } = this.edited
    return { settings: options, components, context, slots, placeOf, beforeChange, outlined: !!this.screenRows.outline }
  }

  private emptyMessage() {
    // Without a source, `rowData` is undefined until the screen's first load, and then nothing is
    // said rather than claiming there are no rows.
    const { noRowsMessage = 'There is nothing here yet.', datasource, rowData } = this.options
    if (this.isSearched) return 'Nothing matches.'
    return datasource || rowData ? noRowsMessage : ''
  }

  private sayWhyEmpty() {
    // The library then has the words that stand there written anew.
    if (!this.library.isDestroyed()) this.library.setGridOption('overlayComponentParams', {})
  }

  private get isSearched() {
    return !!this.options.datasource?.search?.text || this.screenRows.isSearched || this.isFiltered
  }

  /** The library asks already while it draws the grid for the first time. */
  private get isFiltered() {
    return Object.keys((this.library as Library<Row> | undefined)?.getFilterModel() ?? {}).length > 0
  }

  private regroup() {
    holdFocus(this.surroundings.element)
    // Only an outline calls this, and `setRowSource` makes it together with `serverRows`.
    this.serverRows!.changed()
  }

  /** A row that a search has hidden is selected no longer. Ticks stay. */
  private dropHiddenSelection() {
    // The library tells of its rows a moment later, when the screen may have closed.
    if (this.options.rowSelection !== 'single' || this.library.isDestroyed() || !this.library.getSelectedNodes().length) return
    // A place without data is still loading and may yet bring the selected row, so the selection
    // is kept for now.
    const isLoading = this.library.getRenderedNodes().some(({ data }) => !data)
    if (!isLoading && !this.selectedRows().length) this.library.deselectAll()
  }

  private dropSelectionOffPage() {
    const { library } = this
    // Pages count from zero: with 25 rows a page, row 30 is on page 1. A node without an index
    // becomes -1, which lies on no page, so its selection is dropped.
    const isOnPage = (index: number | null) =>
      Math.floor((index ?? -1) / library.paginationGetPageSize()) === library.paginationGetCurrentPage()
    if (this.options.rowSelection === 'single' && !library.getSelectedNodes().every(({ rowIndex }) => isOnPage(rowIndex)))
      library.deselectAll()
  }

  private countRows() {
    const count = this.rowCount()
    // Rows that the screen holds are counted when it sets them, so only server rows are reported
    // here.
    if (this.options.datasource) this.options.onRowCountChanged(count)
    // With "all" chosen, the page grows with the rows: when 40 become 41, the page size follows to
    // 41 instead of opening a second page.
    if (this.showsAll && count !== this.pageSize()) this.setPageSize('all')
  }
}
