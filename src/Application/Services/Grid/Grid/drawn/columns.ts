/*
 * Translates the app's column definitions into those of ag-grid. Each column is merged with the
 * table's defaults, and its filter, editor and renderer settings are worked out separately and
 * spread into the result. Components are looked up by key in a map without waiting, so they must
 * have been loaded before. The callbacks ask for a row's place when they run, not when the columns
 * are built.
 */
import type { CellStyle, ColDef, ColGroupDef } from 'ag-grid-community'
import type { AppContext } from 'vue'
import { compareValues } from '#contract/rows'
import { readDate } from '#framework/dates'
import type { AnyColumn, CellContent, ColumnDef, GridComponentClass, GridSlots, RowPlace, TableSettings } from '../types'
import { isUntouched } from '../cells'
import { withGroupColumn } from '../columnsOf'
import { headingWidth } from './ColumnWidths'
import { isClass, type Components } from './components'
import { controlKeys } from './keyboard'
import { idOf, searchedText, valueOf } from './values'
import { vueCell } from './VueCell'

/**
 * Whether rows are outlined is read once, while the columns are built, so a change shows only in
 * columns built anew. The two functions are called later, as cells are read and edited.
 */
export interface Drawing<Row extends object> {
  settings: TableSettings<Row>
  components: Components
  context: AppContext
  slots: GridSlots<Row>
  placeOf(row: Row): RowPlace<Row>
  /** An editor is about to change the row. */
  beforeChange(row: Row): void
  /** The rows stand in an order and choice of our own making. */
  outlined: boolean
}

/**
 * The keys are the filter names that columns use; a filter with another name gets no options from
 * here.
 */
const comparisons = {
  text: ['contains', 'notContains', 'equals', 'notEqual', 'startsWith', 'endsWith'],
  number: ['equals', 'notEqual', 'greaterThan', 'greaterThanOrEqual', 'lessThan', 'lessThanOrEqual', 'inRange'],
  date: ['equals', 'notEqual', 'lessThan', 'greaterThan', 'inRange'],
}
/**
 * A name that isn't listed here, such as 'set', is looked up among the loaded components instead.
 */
const libraryFilters: Record<string, string> = { text: 'agTextColumnFilter', number: 'agNumberColumnFilter', date: 'agDateColumnFilter' }

/** Our columns as the grid library wants them. */
export function libraryColumns<Row extends object>(columns: AnyColumn<Row>[], drawing: Drawing<Row>): (ColDef<Row> | ColGroupDef<Row>)[] {
  return withGroupColumn(columns, drawing.settings).map((column) =>
    'children' in column
      ? {
          headerName: column.headerName,
          openByDefault: column.openByDefault,
          headerGroupComponent: column.headerGroupComponent && drawing.components.get(column.headerGroupComponent),
          children: column.children.map((child) => ({ ...libraryColumn(child, drawing), columnGroupShow: child.columnGroupShow })),
        }
      : libraryColumn(column, drawing),
  )
}

function libraryColumn<Row extends object>(given: ColumnDef<Row>, drawing: Drawing<Row>): ColDef<Row> {
  // The column's own settings win over the defaults, even a key that is present but undefined.
  const column: ColumnDef<Row> = { ...drawing.settings.defaultColDef, ...given } as ColumnDef<Row>
  const { components, placeOf, outlined } = drawing
  const paramsOf = (data: Row, value?: unknown) => ({ data, value, place: placeOf(data) })
  const { cellStyle, editable, valueFormatter, onCellClicked, headerValueGetter, tooltipField } = column

  return {
    headerName: column.headerName ?? column.field,
    headerValueGetter: headerValueGetter && (() => headerValueGetter()),
    field: column.field as ColDef<Row>['field'],
    colId: column.colId,
    hide: column.hide,
    pinned: column.pinned,
    width: column.width,
    minWidth: leastWidth(column),
    flex: column.flex,
    wrapHeaderText: column.wrapHeaderText,
    autoHeaderHeight: column.wrapHeaderText,
    resizable: column.resizable ?? false,
    sortable: column.sortable ?? false,
    suppressMovable: column.suppressMovable,
    suppressHeaderFilterButton: column.suppressMenu,
    suppressHeaderMenuButton: true,
    sort: column.sort,
    // Outlined rows come in the right order.
    comparator: outlined ? () => 0 : compareValues,
    ...filterOf(column, components),
    cellDataType: false,
    enableCellChangeFlash: true,
    // A row that hasn't arrived yet has no data, and its value stays undefined.
    valueGetter: ({ data }) => data && valueOf(column, data, placeOf(data)),
    getQuickFilterText: ({ data }) => (data ? searchedText(column, data, placeOf(data)) : ''),
    valueSetter: ({ data, newValue }) => {
      // Returning false tells the library that nothing changed. That holds for a column without a
      // field too, as there is no member to write to.
      if (!column.field || isUntouched(data[column.field], newValue)) return false
      // This has to run before the assignment, while the row still holds its old value.
      drawing.beforeChange(data)
      data[column.field] = newValue as Row[keyof Row & string]
      return true
    },
    valueFormatter: valueFormatter && (({ data, value }) => (data ? valueFormatter(paramsOf(data, value)) : '')),
    cellStyle:
      typeof cellStyle === 'function'
        ? ({ data, value }) => data && (cellStyle(paramsOf(data, value)) as CellStyle)
        : (cellStyle as CellStyle),
    editable: typeof editable === 'function' ? ({ data }) => !!data && editable(paramsOf(data)) : (editable ?? false),
    onCellClicked: onCellClicked && (({ data, value }) => data && onCellClicked(paramsOf(data, value))),
    suppressKeyboardEvent: controlKeys,
    ...editorOf(column, components),
    ...rendererOf(column, drawing),
    tooltip: tooltipField && (({ data }) => data?.[tooltipField]),
    tooltipComponent: column.tooltipComponent && components.get(column.tooltipComponent),
  }
}

/** Columns with weights are fitted by the library, which must know their headings. Others may be squeezed on request. */
function leastWidth<Row extends object>(column: ColumnDef<Row>) {
  // A heading that needs 120 gives 120 and one that needs 60 gives 90, but a minimum set on the
  // column replaces both. A weight of 0 counts as none.
  if (column.flex) return column.minWidth ?? Math.max(90, headingWidth(column))
  // A missing number becomes Infinity and so drops out: a width of 200 gives 40, a width of 30
  // gives 30. The result is never above 40, whatever minimum the column sets.
  return Math.min(column.minWidth ?? Infinity, column.width ?? Infinity, 40)
}

function filterOf<Row extends object>({ filter, filterParams }: ColumnDef<Row>, components: Components): ColDef<Row> {
  if (!filter) return { filter: false }
  const filterOptions = comparisons[filter as keyof typeof comparisons]
  // Dates arrive as text, so they need a comparison of their own: a row two days after the chosen
  // day gives 2, and a text that yields no date gives -1, which counts as earlier. For other
  // filter names this is undefined, and spreading it adds nothing.
  const own = filterOptions && {
    filterOptions,
    maxNumConditions: 2,
    inRangeInclusive: true,
    ...(filter === 'date' && { comparator: compareDays }),
  }
  // The column's own parameters come last and can replace any of these.
  return { filter: libraryFilters[filter] ?? components.get(filter), filterParams: { ...own, ...filterParams } }
}

/** Where a server's date lies from the day that somebody chose. */
const compareDays = (chosen: Date, text: string | null | undefined) => readDate(text)?.startOf('day').diff(chosen, 'day') ?? -1

function editorOf<Row extends object>({ cellEditor, cellEditorParams }: ColumnDef<Row>, components: Components): ColDef<Row> {
  // An empty object leaves both keys out, so the spread into the column adds nothing.
  return cellEditor ? { cellEditor: components.get(cellEditor), cellEditorParams } : {}
}

function rendererOf<Row extends object>(column: ColumnDef<Row>, drawing: Drawing<Row>): ColDef<Row> {
  const { cellRenderer, cellRendererParams = {} } = column
  const slot = drawing.slots[`cell-${idOf(column)}`]
  // A slot takes the place of the column's renderer, except for 'groupCell', which stays on the
  // outside and gets the slot as its inner content below.
  const component = componentFor(cellRenderer === 'groupCell' ? cellRenderer : (slot ?? cellRenderer), drawing)
  // Without a renderer the library draws the formatted value itself.
  if (!component) return {}
  // The inner renderer is taken out of the parameters because it may be only a key; the cell gets
  // the resolved component as `inner`.
  const { innerRenderer, ...params } = cellRendererParams as { innerRenderer?: string | CellContent<Row> }
  const inner = componentFor(slot ?? innerRenderer, drawing)
  return {
    // A slot may show any member of the row, also when the column's own value stays.
    ...(slot && { equals: () => false, enableCellChangeFlash: false }),
    // A row that is still on its way has nothing to draw.
    cellRendererSelector: ({ data }) => (data ? { component, params: { ...params, inner, place: drawing.placeOf(data) } } : undefined),
  }
}

function componentFor<Row extends object>(
  renderer: string | CellContent<Row> | undefined,
  { components, context }: Drawing<Row>,
): GridComponentClass | undefined {
  const component = typeof renderer === 'string' ? components.get(renderer) : renderer
  // Classes go to the library as they are, while plain functions are wrapped. Each wrapping makes
  // a new class, so the same function gives a different component every time the columns are
  // built.
  if (!component || isClass(component)) return component
  return vueCell(context, component)
}
