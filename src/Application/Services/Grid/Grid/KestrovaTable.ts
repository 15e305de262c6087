import { markRaw, shallowReactive, shallowRef } from 'vue'
import { isBlank } from '#contract/rows'
import { useReturn } from '#framework/lifetime'
import { service } from '#framework/modules'
import { after, every } from '#framework/timers'
import { columnsOf } from './columnsOf'
import { saveRows, type ExportNames } from './export'
import { settingsFor } from './presets'
import type { AnyColumn, GridApi, GridType, RowNode, RowSource, SelectionEvent, TableSettings, Tick } from './types'

/** What a screen keeps of its table: binds it to a `<data-grid>`, and calls its operations. */
export interface GridOptions<Row extends object = object> extends TableSettings<Row> {
  columnDefs: AnyColumn<Row>[]
  /** The row source of server rows, under both its names. */
  datasource?: RowSource<Row>
  store?: RowSource<Row>
  /** The drawn grid, once there is one. */
  api?: GridApi<Row>
  /** The rows that the screen set last; nothing before its first load. */
  readonly rowData: Row[] | undefined
  /** How many rows the grid holds; templates see it change. */
  readonly rowCount: number
  /** What the controls around the grid show, also when they are drawn anew. */
  readonly controls: { searchText: string; numRowsToDisplay: string }

  /** Replaces the columns, whether the table is drawn yet or not. */
  setColumns(columns: AnyColumn<Row>[]): void
  /** Replaces the rows of a table whose rows the screen holds, whether it is drawn yet or not. */
  setRows(rows: Row[]): void
  sizeToScreen(): void
  sizetoscreen(): void
  autoSize(): void
  autosize(): void
  setNumRowsToDisplay(choice: 'fit' | 'all' | number | string): void
  /** Searches the server for an empty text, or one of at least `minLength` letters, once typing rests. */
  search(text: string, minLength?: number, delay?: number): void
  /** Keeps the screen's rows that hold the text in any column. */
  quickFilter(text: string): void
  refresh(): void
  create(): void
  insertNew(): void
  delete(): Promise<void>
  /** The rows whose ticks are set, and those whose ticks were taken away. */
  ticks(): Tick<Row>[]
  /** Forgets what was ticked and unticked since the rows came from the server. */
  clearTicks(): void
  exportAsCsv(names: ExportNames): Promise<void>
  exportAsExcel(names: ExportNames): Promise<void>
  showLoading(on: boolean): void

  onGridReady(event: { api?: GridApi<Row> }): void
  /** Saves the row, which was `before` until it was edited; false when the server has not taken it. */
  onRowEditingStopped(event: { data: Row; before: Row | undefined; node: RowNode<Row> }): Promise<boolean | void>
  onRowCountChanged(count: number): void
}

/**
 * The one way to a data grid. A screen keeps `gridOptions`:
 *
 *     const links = new KestrovaDataSource('CRUD\\ExternalLinks', service('UnifyAPI'), { action: 'browse-links' })
 *     const { gridOptions } = new KestrovaTable('editable', [{ field: 'ExternalLinkID', editable: false }, { field: 'URL' }], links)
 */
export class KestrovaTable<Row extends object = object> {
  readonly gridOptions: GridOptions<Row>
  /** Called with each change of the selection in a table of the type "editable". */
  onSelectionChanged?: (this: KestrovaTable<Row>, event: SelectionEvent<Row>) => void

  constructor(
    gridType: GridType | (string & Record<never, never>),
    columnDefs: AnyColumn<Row>[],
    dataSource?: RowSource<Row> | null,
    customOptions?: TableSettings<Row>,
  ) {
    const settings = settingsFor(gridType, customOptions)
    if (gridType === 'editable') settings.onSelectionChanged = (event) => this.onSelectionChanged?.(event)
    const source = settings.rows === 'server' ? dataSource : undefined
    this.gridOptions = markRaw(withOperations(settings, columnDefs, source ?? undefined))
    markRaw(this)
    if (!source) return
    source.search = { columns: settings.searched ?? fieldsOf(columnDefs) }
    source.grid = this
  }
}

const fieldsOf = <Row extends object>(columnDefs: AnyColumn<Row>[]) => columnsOf(columnDefs).map(({ field }) => field ?? null)

function withOperations<Row extends object>(
  settings: TableSettings<Row>,
  columnDefs: AnyColumn<Row>[],
  source: RowSource<Row> | undefined,
) {
  const count = shallowRef(0)
  const onServer = settings.rows === 'server'
  const rows = shallowRef<Row[]>()
  const controls = shallowReactive({ searchText: '', numRowsToDisplay: 'fit' })
  let cancelSearch = () => {}
  let cancelRefresh = () => {}
  /** At the return to a kept screen, what shows is loaded again without disturbing it. */
  const isReturning = useReturn()
  let fittedPageSize: number | undefined
  let quickText = ''
  let isAdding = false
  /** What was pressed before there was a grid to do it. */
  let onceDrawn: (() => unknown) | undefined
  const fields = () => columnsOf(options.columnDefs).map(({ field }) => field)
  const exportAs = async (format: 'csv' | 'xlsx', names: ExportNames) => {
    const { api } = options
    onceDrawn = api ? undefined : () => exportAs(format, names)
    if (!api) return
    api.loading(true)
    await saveRows(format, names, () => api.exportRows(format === 'xlsx'))
    api.loading(false)
  }

  const options: GridOptions<Row> = {
    ...settings,
    columnDefs,
    controls,
    ...(source && { datasource: source, store: source }),
    get rowData() {
      return rows.value
    },
    get rowCount() {
      return count.value
    },

    setColumns(columns) {
      options.columnDefs = columns
      if (source && !settings.searched) source.search = { ...source.search, columns: fieldsOf(columns) }
      options.api?.setColumns(columns)
    },

    setRows(newRows) {
      rows.value = newRows
      count.value = newRows.length
      options.api?.setRows(newRows, isReturning())
    },

    sizeToScreen: () => options.api?.squeezeColumns(),
    sizetoscreen: () => options.api?.squeezeColumns(),
    autoSize: () => options.api?.autoSizeColumns(),
    autosize: () => options.api?.autoSizeColumns(),

    setNumRowsToDisplay(choice) {
      const { api } = options
      controls.numRowsToDisplay = String(choice)
      if (!api) return
      fittedPageSize ??= api.pageSize()
      api.setPageSize(choice === 'fit' ? fittedPageSize : choice === 'all' ? 'all' : parseInt(String(choice)))
      api.fitColumns()
    },

    search(text, minLength, delay) {
      if (!source || (text && text.length < (minLength || 3))) return
      cancelSearch()
      cancelSearch = after(delay || 800, () => {
        source.search = { ...source.search!, text }
        options.refresh()
      })
    },

    quickFilter(text) {
      quickText = text
      options.api?.quickFilter(text)
    },

    refresh() {
      if (!onServer) return
      const inPlace = isReturning()
      cancelRefresh()
      cancelRefresh = whenReady(() => options.api && (options.api.reload(inPlace), true))
    },

    create() {
      if (!onServer) return service('UI').ShowAlert('Cannot add rows to client-side grid. Please contact support.')
      options.insertNew()
    },

    insertNew() {
      const { api } = options
      onceDrawn = api ? undefined : options.insertNew
      // One press too many would take the first new row out of editing, and so away.
      if (!api || isAdding) return
      isAdding = true
      const [primaryKey, edited] = fields()
      void api.addRow({ ...(primaryKey && { [primaryKey]: null }), ...options.newRow?.() } as Row, edited).finally(() => (isAdding = false))
    },

    async delete() {
      const { api } = options
      if (!api) return
      // A new row has no key before the server has answered.
      await api.saved()
      const selected = api.selectedRows()
      if (!selected.length) return service('UI').ShowAlert('Please make a selection first.')
      const sure = await service('UI').Confirm('Are you sure you want to delete the selected record(s)?', 'Delete Record(s)')
      if (!sure) return
      const [primaryKey] = fields()
      for (const row of selected) {
        api.forget(row)
        const isSaved = !primaryKey || !isBlank(row[primaryKey])
        const deletion = isSaved ? source?.delete(row) : undefined
        void Promise.resolve(deletion)
          .then((reply) => reply?.success === false && service('UI').ShowAlert(reply.message))
          .then(options.refresh, options.refresh)
      }
    },

    ticks: () => options.api?.ticks() ?? [],
    clearTicks: () => options.api?.clearTicks(),
    exportAsCsv: (names) => exportAs('csv', names),
    exportAsExcel: (names) => exportAs('xlsx', names),
    showLoading: (on) => options.api?.loading(on),

    onGridReady({ api }) {
      if (!api) return console.log('Unable to fetch GridReady resuls. Please refresh the grid and try again.')
      api.setColumns(options.columnDefs)
      if (source) api.setRowSource(source)
      // A grid that is drawn anew shows what its controls still say.
      if (quickText) api.quickFilter(quickText)
      if (controls.numRowsToDisplay !== 'fit') options.setNumRowsToDisplay(controls.numRowsToDisplay)
      void onceDrawn?.()
    },

    async onRowEditingStopped({ data, before, node }) {
      if (!source) return
      const reply = await source.updateRow(data, before)
      if (reply?.success) {
        if (reply.payload?.data) node.setData(reply.payload.data)
        return true
      }
      const tell = () => service('UI').ShowAlert(reply?.message, undefined, () => options.api?.editAgain(node))
      const isToTell = options.api?.staysRefused(node) ?? Promise.resolve(true)
      if (reply) void isToTell.then((is) => is && tell())
      return false
    },

    onRowCountChanged: (newCount) => void (count.value = newCount),
  }
  return options
}

/** From 100 ms on, looks every 100 ms whether `act` could do its work, and gives up after the 11th miss. */
function whenReady(act: () => unknown) {
  let misses = 0
  const stop: () => void = every(100, () => (act() || ++misses >= 11) && stop())
  return stop
}
