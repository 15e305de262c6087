import type { GridOptions as LibraryOptions, RowStyle } from 'ag-grid-community'
import { LoadingScreenOverlay } from '../../CellRenderers/LoadingScreenOverlay'
import { columnsOf } from '../columnsOf'
import type { GridOptions } from '../KestrovaTable'
import { libraryColumns, type Drawing } from './columns'
import { EmptyOverlay } from './EmptyOverlay'
import { enterCell, prepareRow, tabStops } from './keyboard'
import { theme } from './modules'
import type { Outline } from './outline'
import { vueCell } from './VueCell'

/** A table's settings as the grid library wants them. */
export function libraryOptions<Row extends object>(
  drawing: Drawing<Row> & { settings: GridOptions<Row> },
  outline: Outline<Row> | undefined,
  { isUnsaved, isAtEnd }: Record<'isUnsaved' | 'isAtEnd', (row: Row) => boolean>,
  /** Said where rows would be. */
  emptyMessage: () => string,
): LibraryOptions<Row> {
  const { settings, context, placeOf } = drawing
  const paramsOf = (data: Row) => ({ data, place: placeOf(data) })
  const onServer = settings.rows === 'server'
  return {
    // Texts stand in the middle of rows that are higher than the theme's.
    theme: settings.rowHeight ? theme.withParams({ rowHeight: settings.rowHeight }) : theme,
    columnDefs: libraryColumns(settings.columnDefs, drawing),
    suppressFieldDotNotation: true,
    rowHeight: settings.rowHeight,
    headerHeight: settings.headerHeight,
    animateRows: true,
    cacheQuickFilter: true,
    tooltipShowDelay: 0,
    suppressCellFocus: settings.suppressCellFocus,
    // Then the Tab key goes from button to button, in the order of the page.
    ...(settings.suppressCellFocus && {
      ensureDomOrder: true,
      processRowPostCreate: ({ eRow }) => prepareRow(eRow, !!settings.onRowClicked),
    }),
    onCellKeyDown: enterCell,
    ...tabStops<Row>(),
    context,

    ...(onServer ? serverSettings(settings) : { rowData: [], alwaysPassFilter: outline && (() => true) }),
    getRowId: rowKey(settings, placeOf, outline, isAtEnd),

    pagination: settings.pagination,
    paginationPageSize: settings.paginationPageSize,
    paginationAutoPageSize: settings.paginationAutoPageSize,
    paginationPageSizeSelector: false,

    editType: settings.editType,
    // The fields of a column that leaves the page would take along what was typed in them.
    suppressColumnVirtualisation: !!settings.editType,
    stopEditingWhenCellsLoseFocus: true,
    rowSelection: settings.rowSelection && selections[settings.rowSelection],

    loading: false,
    overlayComponentSelector: ({ overlayType }) =>
      overlayType === 'loading'
        ? { component: LoadingScreenOverlay, params: settings.loadingOverlayComponentParams }
        : { component: EmptyOverlay, params: { message: emptyMessage } },

    getRowStyle: settings.getRowStyle && (({ data }) => data && (settings.getRowStyle!(paramsOf(data)) as RowStyle)),
    rowClassRules: { 'grid-row-waiting': ({ data }) => !data, 'grid-row-unsaved': ({ data }) => !!data && isUnsaved(data) },
    onRowClicked: settings.onRowClicked && (({ data }) => data && settings.onRowClicked!(paramsOf(data))),

    ...(outline && drawing.slots.detail && details(drawing, outline)),
    ...settings.library,
  }
}

const selections = {
  single: { mode: 'singleRow', checkboxes: false, enableClickSelection: true },
  multiple: { mode: 'multiRow', checkboxes: false, headerCheckbox: false },
} as const

function serverSettings<Row extends object>(settings: GridOptions<Row>): LibraryOptions<Row> {
  return {
    rowModelType: 'infinite',
    cacheBlockSize: settings.cacheBlockSize ?? (settings.pagination ? settings.paginationPageSize : 1000),
    maxBlocksInCache: settings.maxBlocksInCache,
    // While somebody scrolls past, only the rows where the scrolling rests are worth a request.
    maxConcurrentDatasourceRequests: settings.maxConcurrentDatasourceRequests ?? 10,
    blockLoadDebounceMillis: 80,
  }
}

/** Rows that can be selected, edited or opened are known by their key, whatever loads or moves. */
function rowKey<Row extends object>(
  settings: GridOptions<Row>,
  placeOf: Drawing<Row>['placeOf'],
  outline: Outline<Row> | undefined,
  isAtEnd: (row: Row) => boolean,
): LibraryOptions<Row>['getRowId'] {
  const keys = new WeakMap<Row, string>()
  let newRows = 0
  if (outline) return ({ data }) => (outline.masterOf(data) ? `detail of ${placeOf(outline.masterOf(data)!).key}` : placeOf(data).key)
  const primaryKey = columnsOf(settings.columnDefs)[0]?.field
  if (!settings.rowSelection || !primaryKey) return undefined
  return ({ data }) => {
    // A refused record that waits at the list's end may also arrive in its own place.
    const own = isAtEnd(data) ? undefined : data[primaryKey]
    const known = placeOf(data).key || String(keys.get(data) ?? own ?? `new row ${++newRows}`)
    keys.set(data, known)
    return known
  }
}

function details<Row extends object>({ settings, placeOf, context, slots }: Drawing<Row>, outline: Outline<Row>): LibraryOptions<Row> {
  const { detailRowHeight = 100, rowHeight } = settings
  return {
    isFullWidthRow: ({ rowNode }) => !!rowNode.data && !!outline.masterOf(rowNode.data),
    getRowHeight: ({ data }) => (data && outline.masterOf(data) ? detailRowHeight : rowHeight),
    fullWidthCellRenderer: vueCell(context, ({ data }: { data: Row }) => {
      const master = outline.masterOf(data)!
      return slots.detail!({ data: master, value: undefined, place: placeOf(master) })
    }),
  }
}
