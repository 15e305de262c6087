/*
 * Builds the settings of a table from three layers: defaults, the preset of its grid type, and the
 * screen's own options. The layers are merged one level deep, so a screen that passes `components`
 * or `defaultColDef` has to repeat what it wants to keep. Presets and defaults are functions,
 * which gives each table fresh objects. The two helpers at the end serve the preset whose rows
 * carry an `Employee`.
 */
import type { GridComponent, GridType, TableSettings } from './types'

/** The components that columns name by key. */
const components = {
  inCellSelectEditor: 'InCellSelectEditor',
  numberEditor: 'NumberEditor',
  dateEditor: 'DateEditor',
  dateEditorWorkstation: 'DateEditorWorkstation',
  validationCellEditor: 'ValidationCellEditor',
  checkboxRenderer: 'CheckboxRenderer',
  emailRenderer: 'EmailRenderer',
  emailToolTip: { load: () => import('../CellRenderers/EmailToolTip') },
  typeAheadEditor: 'TypeAheadEditor',
  fileCellRenderer: 'FileCellRenderer',
  dateRenderer: 'DateRenderer',
  booleanEditor: 'BooleanEditor',
  booleanFilter: 'BooleanFilter',
  customHeaderGroup: 'CustomHeaderGroup',
  leaderboardRenderer: 'LeaderboardRenderer',
} satisfies Record<string, GridComponent>

/**
 * Spread first into the `defaultColDef` of each preset, so that what follows it there wins.
 */
const sortedAndFiltered = { sortable: true, filter: 'text', editable: false } as const

/** Each table gets records of its own, so that none changes another's. */
const defaults = (): TableSettings => ({
  paginationPageSize: 25,
  components: { ...components },
})

/**
 * The type demands a preset for each grid type but `custom`. As these are functions,
 * `Environment.isMobile` is read when a table is made, not when the module loads.
 */
const presets: Record<Exclude<GridType, 'custom'>, () => TableSettings> = {
  readonly: () => ({
    rows: 'server',
    pagination: true,
    rowHeight: 28,
    headerHeight: 28,
    defaultColDef: { ...sortedAndFiltered, resizable: true },
  }),

  readonlyfrontend: () => ({
    pagination: true,
    paginationAutoPageSize: true,
    rowHeight: 38,
    headerHeight: 38,
    defaultColDef: { ...sortedAndFiltered, resizable: !Environment.isMobile },
  }),

  fileexplorer: () => ({
    // The path "docs/a.txt" gives ["docs", "a.txt"], a file one level below its folder. A leading
    // slash would add a level with an empty name.
    getDataPath: (row) => (row as { path: string }).path.split('/'),
    isGroupOpenByDefault: () => true,
    suppressCellFocus: true,
    autoGroupColumnDef: { headerName: 'Files', width: 250, cellRendererParams: { innerRenderer: 'fileCellRenderer' } },
    defaultColDef: { ...sortedAndFiltered, resizable: true },
    loadingOverlayComponentParams: { message: 'Fetching Rows. This may take awhile...' },
  }),

  cyberfilterbuilder: () => ({
    rows: 'server',
    cacheBlockSize: 1000,
    maxBlocksInCache: 2,
    maxConcurrentDatasourceRequests: 2,
    rowSelection: 'multiple',
    suppressCellFocus: true,
    // A row without an `Employee` starts unticked.
    isRowTicked: (row) => !!employeeOf(row)?.isSelected,
    tickedAs: (row) => (row as { AudienceID: string }).AudienceID,
    searched: ['Group', 'Employee'] as never[],
    autoGroupColumnDef: {
      colId: 'Employee',
      headerName: 'Group',
      width: 1000,
      valueGetter: ({ data }) => nameOf(employeeOf(data)),
      cellRendererParams: { checkbox: true },
    },
    defaultColDef: { ...sortedAndFiltered, resizable: true },
  }),

  // `editable: true` has to stay behind the spread, which sets it to false.
  editable: () => ({
    rows: 'server',
    rowSelection: 'single',
    editType: 'fullRow',
    defaultColDef: { ...sortedAndFiltered, editable: true, resizable: true, suppressMovable: true },
  }),
}

/** A member of the screen's own options replaces that of the type whole, and that of the type the default. */
export function settingsFor<Row extends object>(gridType: string, customOptions: TableSettings<Row> = {}): TableSettings<Row> {
  // `custom` and unknown names get no preset. Asking for own members keeps a name like "toString"
  // from finding an inherited function.
  const preset = Object.hasOwn(presets, gridType) ? presets[gridType as keyof typeof presets]() : {}
  return { ...defaults(), ...preset, ...customOptions } as TableSettings<Row>
}

/** Whom a row of the audience stands for: a group of the population, or a person. */
interface AudienceEmployee {
  FirstName: string
  LastName: string
  isSelected?: boolean
  notActive?: boolean
}

const employeeOf = (row: object) => (row as { Employee?: AudienceEmployee }).Employee

/**
 * The mark needs both flags: Ann Lee reads "Ann Lee [Archived]" only if she is selected and not
 * active. Without an employee the text is empty.
 */
const nameOf = (employee: AudienceEmployee | undefined) =>
  employee ? `${employee.FirstName} ${employee.LastName}${employee.isSelected && employee.notActive ? ' [Archived]' : ''}` : ''
