import type { GridOptions as LibraryOptions } from 'ag-grid-community'
import type { CSSProperties, VNodeChild } from 'vue'
import type { Lazy } from '#framework/modules'
import type { RowsCall } from './DataSource'
import type { ExportedRows, ExportNames } from './export'
import type { KestrovaTable } from './KestrovaTable'

export type GridType = 'readonly' | 'readonlyfrontend' | 'fileexplorer' | 'cyberfilterbuilder' | 'editable' | 'custom'

/** Where a row stands in a grid with groups, a tree or details; a plain row stands at the top. */
export interface RowPlace<Row extends object = object> {
  /** The row's own key, behind those of the groups around it. */
  key: string
  /** What a group's rows have in common, or the last part of a row's path. */
  name?: unknown
  level: number
  /** Other rows or a detail stand below it, which it shows and hides. */
  group: boolean
  expanded: boolean
  /** Nothing for a group that is there only because of its rows. */
  record?: Row
  /** The rows in this group and in the groups within it. */
  leaves: Row[]
  parent?: RowPlace<Row>
  setExpanded(expanded: boolean): void
}

/** What a column's functions and cells get. The record of a group holds the sums and averages of its columns. */
export interface CellParams<Row extends object = object, Value = unknown> {
  value: Value
  data: Row
  place: RowPlace<Row>
}

/** Draws a cell: text, or elements and components (`h(QBtn, ...)`) that may call the screen's operations. */
export type CellContent<Row extends object = object> = (params: CellParams<Row>) => VNodeChild

/**
 * What a template draws inside its `<data-grid>`: `cell-` and a column's id or field names that column's cells (in a
 * group cell what stands behind the toggle), `detail` what a row opens to.
 */
export type GridSlots<Row extends object = object> = { detail?: CellContent<Row> } & Partial<Record<`cell-${string}`, CellContent<Row>>>

/** A cell editor, renderer or other piece of the grid, written as a class; the grid makes one object per cell. */
export type GridComponentClass = new () => { init(params: never): void; getGui(): HTMLElement | undefined }

type LoadedComponent = Lazy<GridComponentClass>

/** The registered components. */
export type GridComponents = Record<
  | 'NumberEditor'
  | 'ValidationCellEditor'
  | 'BooleanEditor'
  | 'DateEditor'
  | 'DateEditorWorkstation'
  | 'InCellSelectEditor'
  | 'TypeAheadEditor'
  | 'DateRenderer'
  | 'CheckboxRenderer'
  | 'EmailRenderer'
  | 'FileCellRenderer'
  | 'BooleanFilter'
  | 'CustomHeaderGroup'
  | 'LeaderboardRenderer',
  LoadedComponent
>

declare module '#framework/modules' {
  interface Services extends GridComponents {
    KestrovaTable: typeof KestrovaTable
  }
}

/** A class, what loads it, a function that draws a cell, or the name under which a component is registered. */
export type GridComponent = GridComponentClass | { load: LoadedComponent } | CellContent<never> | keyof GridComponents

interface EditorParams {
  numberEditor: { step?: number; min?: number }
  booleanEditor: { defaultValue?: boolean }
  dateEditor: { dateFormat?: string; startView?: 'month' | 'year' | 'decade'; multidate?: boolean; noFuture?: boolean; noPast?: boolean }
  dateEditorWorkstation: { multidate?: boolean; noFuture?: boolean; noPast?: boolean }
  inCellSelectEditor: { values: object[]; dataVal: string; dataLabel: string; allowEmpty?: boolean }
  typeAheadEditor: { source: string; dataVal: string; dataLabel: string; minChars?: number }
  validationCellEditor: object
  /** The grid's own choice list. */
  select: { values: unknown[] }
}
type Editing = { [Key in keyof EditorParams]: { cellEditor: Key; cellEditorParams?: EditorParams[Key] } }[keyof EditorParams]
/** A component of the table's own map, or the grid's text editor when none is named. */
type OwnEditing = { cellEditor?: string & Record<never, never>; cellEditorParams?: object }

type RendererKey = 'dateRenderer' | 'checkboxRenderer' | 'emailRenderer' | 'fileCellRenderer' | 'leaderboardRenderer'

interface Column<Row extends object> {
  headerName?: string
  /** For a header that changes; call `refreshHeader` of the grid's `api` afterwards. */
  headerValueGetter?: () => string
  /** The member shown. That of the first column is the rows' primary key. */
  field?: keyof Row & string
  /** Names the column in sorts and filters if it has no field or shares it. */
  colId?: string
  hide?: boolean
  /** Stays in view while a wide grid scrolls. */
  pinned?: 'left' | 'right'
  width?: number
  minWidth?: number
  /** Share of the width that is left. */
  flex?: number
  wrapHeaderText?: boolean
  cellStyle?: CSSProperties | ((params: CellParams<Row>) => CSSProperties | undefined)
  editable?: boolean | ((params: CellParams<Row>) => boolean)
  sortable?: boolean
  resizable?: boolean
  suppressMovable?: boolean
  /** No filter button in the header. */
  suppressMenu?: boolean
  /** The order at first. */
  sort?: 'asc' | 'desc'
  /** One of the grid's own filters, a component's key, or false for none. */
  filter?: 'text' | 'number' | 'date' | 'set' | 'booleanFilter' | (string & Record<never, never>) | false
  filterParams?: object
  /** A component's key, the cell that opens and closes a group, or what draws the cell. */
  cellRenderer?: RendererKey | 'groupCell' | (string & Record<never, never>) | CellContent<Row>
  cellRendererParams?: object
  tooltipComponent?: 'emailToolTip' | (string & Record<never, never>)
  tooltipField?: keyof Row & string
  valueGetter?: (params: Omit<CellParams<Row>, 'value'>) => unknown
  valueFormatter?: (params: CellParams<Row>) => string
  onCellClicked?: (params: CellParams<Row>) => void
  /** Rows with the same value form a group. */
  rowGroup?: boolean
  /** Shows the key of the groups that the named column forms. */
  showRowGroup?: string
  /** What a group shows in this column. */
  aggFunc?: 'sum' | 'avg'
}

/** One column, as screens write it. */
export type ColumnDef<Row extends object = object> = Column<Row> & (Editing | OwnEditing)

/** Columns under a common header, some of which may show only while the group is open. */
export interface ColumnGroupDef<Row extends object = object> {
  headerName: string
  children: (ColumnDef<Row> & { columnGroupShow?: 'open' | 'closed' })[]
  headerGroupComponent?: 'customHeaderGroup' | (string & Record<never, never>)
  openByDefault?: boolean
}

/** The column of groups or of a tree. */
export type GroupColumnDef<Row extends object = object> = ColumnDef<Row> & {
  cellRendererParams?: {
    /** A tick box before the value. */
    checkbox?: boolean
    /** Draws the value instead of the plain text. */
    innerRenderer?: string | CellContent<Row>
  }
}

/** What a screen may decide about its grid; each grid type comes with a choice of its own. */
export interface TableSettings<Row extends object = object> {
  /** Whether the rows come from a row source, block by block, or from the screen. */
  rows?: 'server' | 'screen'
  pagination?: boolean
  paginationPageSize?: number
  /** As many rows a page as the grid's height holds. */
  paginationAutoPageSize?: boolean
  rowHeight?: number
  headerHeight?: number
  /** What holds for every column that doesn't say otherwise. */
  defaultColDef?: Partial<ColumnDef<Row>>
  /** Editors, renderers, filters, tooltips and header groups by the keys that columns use. */
  components?: Record<string, GridComponent>
  rowSelection?: 'single' | 'multiple'
  /** The fields of server rows that "Search" looks through, if not those of all columns. */
  searched?: (keyof Row & string)[]
  /** Whether a row that is shown for the first time has its tick set. */
  isRowTicked?: (row: Row) => boolean
  /** The same for rows that stand for one thing in several groups, and so share their tick. */
  tickedAs?: (row: Row) => string
  editType?: 'fullRow'
  /** What a new row starts with, such as the key of the record that it belongs to. */
  newRow?: () => Partial<Row>
  /** The arrow keys don't move between cells; buttons and tick boxes take the focus. */
  suppressCellFocus?: boolean
  /** Rows a request, how many such blocks are kept, and how many requests run at a time. */
  cacheBlockSize?: number
  maxBlocksInCache?: number
  maxConcurrentDatasourceRequests?: number
  /** Makes a tree of the screen's rows. */
  getDataPath?: (row: Row) => string[]
  autoGroupColumnDef?: GroupColumnDef<Row>
  isGroupOpenByDefault?: (place: RowPlace<Row>) => boolean
  /** Server rows that open: by default those above the level of the innermost group. */
  isServerSideGroup?: (row: Row) => boolean
  getServerSideGroupKey?: (row: Row) => string
  /** Rows that open to a detail, which the template's slot `detail` draws. */
  isRowMaster?: (row: Row) => boolean
  /** With it a detail stays open when the rows are set anew. */
  masterID?: (row: Row) => string | number
  detailRowHeight?: number
  getRowStyle?: (params: Omit<CellParams<Row>, 'value'>) => CSSProperties | undefined
  loadingOverlayComponentParams?: { message?: string }
  /** Said in place of rows when there are none. */
  noRowsMessage?: string
  onRowClicked?: (params: Omit<CellParams<Row>, 'value'>) => void
  onSelectionChanged?: (event: SelectionEvent<Row>) => void
  /** Anything else that the grid library offers. */
  library?: LibraryOptions<Row>
}

export interface SelectionEvent<Row extends object = object> {
  api: GridApi<Row>
  rows: Row[]
}

type WriteReply<Row> = { success: boolean; message?: string; payload?: { data: Row } } | null | undefined

/** What a table needs of a row source. */
export interface RowSource<Row extends object = object> {
  search: { columns: (string | null)[]; text?: string } | null
  grid: unknown
  getRows(call: RowsCall<Row>): unknown
  /** `before` is the row as the server gave it, ahead of the edits; nothing for a new one. */
  updateRow(row: Row, before: Row | undefined): Promise<WriteReply<Row>>
  delete(row: Row): Promise<WriteReply<Row>>
}

/** A row whose tick was set or taken away; `deleteThis` means taken away. */
export type Tick<Row extends object = object> = Row & { deleteThis: boolean }

/** A drawn row. */
export interface RowNode<Row extends object = object> {
  id: string | undefined
  rowIndex: number | null
  data: Row | undefined
  setData(row: Row): void
}

/** The drawn grid. */
export interface GridApi<Row extends object = object> {
  setColumns(columns: AnyColumn<Row>[]): void
  setRowSource(source: RowSource<Row>): void
  /** `inPlace` leaves the grid scrolled as it is. */
  setRows(rows: Row[], inPlace?: boolean): void
  /**
   * Drops the server's rows and asks for those in view again, once the saves under way are answered. `inPlace` leaves them
   * there until the answer, and says nothing if there is none.
   */
  reload(inPlace?: boolean): void
  /** Settles when no save is under way. */
  saved(): Promise<void>
  loading(on: boolean): void
  /** Fills the grid's width; columns that need more for their headings scroll sideways, unless they were squeezed. */
  fitColumns(): void
  /** Brings all columns into the grid's width, whatever that cuts off. */
  squeezeColumns(): void
  autoSizeColumns(): void
  refreshHeader(): void
  redrawRows(): void
  quickFilter(text: string): void
  /** All rows of the present filter. */
  rowCount(): number
  /** Those of them that the present search and filter show. */
  selectedRows(): Row[]
  ticks(): Tick<Row>[]
  clearTicks(): void
  goToFirstPage(): void
  pageSize(): number
  /** "all" follows a later, longer result. */
  setPageSize(size: number | 'all'): void
  /** Shows an unsaved row behind the server's rows. Settles when it is being edited, or can't be since rows are missing. */
  addRow(row: Row, editedField: string | undefined): Promise<void>
  /** Gives up what was typed in the row and refused. */
  forget(row: Row): void
  /** Tells whether the row is still refused once nobody types in the rows: before that, a message would take the keys. */
  staysRefused(node: RowNode<Row>): Promise<boolean>
  /** Takes the row back into editing, since it couldn't be saved. */
  editAgain(node: RowNode<Row>): void
  /**
   * Headers and every row of the present filter and sort, also those that aren't loaded; nothing if the server has refused
   * them, and said why. `asDates` writes dates for a workbook, not as they show.
   */
  exportRows(asDates: boolean): Promise<ExportedRows | undefined>
}

export type AnyColumn<Row extends object = object> = ColumnDef<Row> | ColumnGroupDef<Row>

/** The name of the files that a grid's rows are saved in, or what fetches a CSV file that the server writes. */
export type Download = string | ExportNames | (() => unknown)
