import { reactive } from 'vue'
import { asFlag, asKey, asMoment, asNumber } from '#app/Services/Grid/columnKinds'
import { editableGrid } from '#app/Services/Grid/grids'
import { formatDate } from '#framework/dates'
import { service } from '#framework/modules'

const names = [
  'Ada Winter',
  'Ben Carver',
  'Carla Mendes',
  'David Osei',
  'Elif Kaya',
  'Femi Balogun',
  'Grace Lin',
  'Henrik Dahl',
  'Isabel Cruz',
  'Jonas Weber',
]
const KestrovaTable = service('KestrovaTable')
const api = () => service('UnifyAPI')

/** "readonly": a hundred thousand rows of the server, a page at a time. */
export const eventsTable = () =>
  new KestrovaTable(
    'readonly',
    [
      { field: 'EmployeeWebEventID', filter: 'number' },
      { field: 'EmployeeID', filter: 'number' },
      { field: 'EventType' },
      {
        headerName: 'Devices',
        headerGroupComponent: 'customHeaderGroup',
        children: [
          { field: 'EmployeeMobileDeviceID', headerName: 'Phone' },
          { field: 'EmployeeWebDeviceID', headerName: 'Browser', columnGroupShow: 'open' },
        ],
      },
      { field: 'DateAdded', sort: 'desc', filter: 'date' },
    ],
    new KestrovaDataSource('CRUD\\EmployeeWebEvents', api()),
    { onRowClicked: ({ data }) => service('UI').ShowAlert(`Event ${data.EmployeeWebEventID}`) },
  ).gridOptions

/** "editable": rows are edited in place, added and deleted. */
export const linksTable = (paginationPageSize?: number) =>
  editableGrid(
    'CRUD\\ExternalLinks',
    [
      { field: 'ExternalLinkID', ...asKey },
      { field: 'URL', minWidth: 280 },
      { field: 'Text' },
      { field: 'InWebapp', ...asFlag },
      { field: 'InMobileapp', ...asFlag },
      { field: 'SortOrder', ...asNumber },
      { field: 'EmployerID', cellEditor: 'select', cellEditorParams: { values: [null, 1, 2] } },
      { field: 'FeatureSetID', ...asNumber },
      { field: 'DateModified', ...asMoment, editable: false },
    ],
    { params: { action: 'browse-all-links' }, ...(paginationPageSize && { pagination: true, paginationPageSize }) },
  )

interface Person {
  ID: number
  Name: string
  Email: string
  BounceDetected?: string
  Points: number
  Joined: string
  Note: string
}

/** "readonlyfrontend": the screen holds ten thousand rows; the grid sorts, filters and pages them. */
export function peopleTable() {
  const { gridOptions } = new KestrovaTable<Person>('readonlyfrontend', [
    { field: 'Name' },
    { field: 'Email', cellRenderer: 'emailRenderer', tooltipField: 'BounceDetected', tooltipComponent: 'emailToolTip' },
    { field: 'Points', filter: 'number', valueFormatter: ({ value }) => Number(value).toLocaleString() },
    { field: 'Joined', filter: 'date', valueFormatter: ({ value }) => formatDate(String(value)) },
    { field: 'Note', filter: 'set' },
    { colId: 'Open', suppressMenu: true, sortable: false },
  ])
  gridOptions.setRows(
    Array.from({ length: 10_000 }, (_, index) => ({
      ID: index + 1,
      Name: `${names[index % 10]} ${index + 1}`,
      Email: `person${index + 1}@example.com`,
      BounceDetected: index % 7 === 2 ? '2026-02-03' : undefined,
      Points: (index * 7919) % 10_000,
      Joined: `2026-0${1 + (index % 9)}-1${index % 10}`,
      Note: ['=1+1', '+49 30 1234', '-', 'met "Ben", briefly', '@home'][index % 5]!,
    })),
  )
  return gridOptions
}

/** "fileexplorer": a tree by path. */
export function filesTable() {
  const { gridOptions } = new KestrovaTable<{ path: string; dateModified?: string }>('fileexplorer', [
    { field: 'dateModified', headerName: 'Changed' },
  ])
  gridOptions.setRows([
    { path: 'incoming' },
    { path: 'incoming/roster.xlsx', dateModified: '2026-02-01 08:15:00' },
    { path: 'incoming/roster.csv.pgp', dateModified: '2026-02-02 08:15:00' },
    { path: 'incoming/archive' },
    { path: 'incoming/archive/2025.csv', dateModified: '2026-01-02 10:00:00' },
    { path: 'outgoing/reports/README', dateModified: '2026-01-05 12:30:00' },
  ])
  return gridOptions
}

/** "cyberfilterbuilder": groups of people, loaded as they open, with ticks. */
export const audienceTable = () =>
  new KestrovaTable(
    'cyberfilterbuilder',
    [
      { field: 'AudienceID', hide: true },
      { field: 'Group', rowGroup: true, hide: true },
    ],
    new KestrovaDataSource('CRUD\\CyberFilters', api(), { objectvalue: 'Resource', objectids: ['standing-desks'] }),
  ).gridOptions

interface Competitor {
  FullName: string
  TeamName: string
  TeamPlace: number
  PlaceInTeam: number
  Points: number
  DailyAverage?: number
}

/** "readonlyfrontend" in groups: teams with their sums and averages. */
export function leaderboard() {
  const inLocale = ({ value }: { value: unknown }) =>
    typeof value === 'number' ? value.toLocaleString(undefined, { maximumFractionDigits: 2 }) : ''
  const { gridOptions } = new KestrovaTable<Competitor>(
    'readonlyfrontend',
    [
      { colId: 'Team', headerName: 'Team Standings', flex: 2, showRowGroup: 'TeamName', cellRenderer: 'leaderboardRenderer' },
      { field: 'TeamName', rowGroup: true, hide: true },
      { field: 'TeamPlace', hide: true, sort: 'asc' },
      { field: 'Points', headerName: 'steps', flex: 1, aggFunc: 'sum', valueFormatter: inLocale },
      { field: 'DailyAverage', headerName: 'Daily Average', flex: 1, aggFunc: 'avg', valueFormatter: inLocale },
    ],
    null,
    {
      isGroupOpenByDefault: ({ name }) => name === 'Kingfishers',
      getRowStyle: ({ data }) => (data.FullName === 'Grace Lin' ? { background: '#dff0d8' } : undefined),
    },
  )
  gridOptions.setRows(competitors())
  return gridOptions
}

export function competitors(): Competitor[] {
  const teams = ['Kingfishers', 'Night Shift', 'Loaf Story', 'Dock Nine', 'The Understudies']
  return names.map((FullName, index) => ({
    FullName,
    TeamName: teams[Math.floor(index / 2)]!,
    TeamPlace: 1 + Math.floor(index / 2),
    PlaceInTeam: 1 + (index % 2),
    Points: 90_000 - index * 3111,
    DailyAverage: index % 3 ? 3000 - index * 100.125 : undefined,
  }))
}

/** "custom": the screen decides everything; here rows open to a detail, and the template draws it and the votes. */
export function wishes() {
  const { gridOptions } = new KestrovaTable<{ Title: string; Description: string; Votes: number }>(
    'custom',
    [
      { field: 'Votes', width: 130, sortable: true, sort: 'desc' },
      { field: 'Title', flex: 1, cellRenderer: 'groupCell' },
    ],
    null,
    {
      rowHeight: 50,
      isRowMaster: ({ Description }) => !!Description,
      detailRowHeight: 80,
    },
  )
  const rows = reactive([
    { Title: 'A map of walking routes', Description: 'With distances, and shade in summer.', Votes: 41 },
    { Title: 'Pictures in the team chat', Description: '', Votes: 77 },
    { Title: 'Reminders at noon', Description: 'One a day at most.', Votes: 12 },
  ])
  gridOptions.setRows(rows)
  return gridOptions
}

interface Member {
  ID: number
  Email: string
  Born: string
  Started: string
  Group: string
  Buddy: { id: string; name: string } | null
  Active: boolean
  Visits: number
}

/** "custom" with every cell editor; the screen holds the rows. */
export function editors() {
  const groups = [
    { key: 1, name: 'Offices' },
    { key: 2, name: 'Production' },
  ]
  const { gridOptions } = new KestrovaTable<Member>(
    'custom',
    [
      { field: 'ID', width: 90, editable: false },
      { field: 'Email', cellEditor: 'validationCellEditor', flex: 2 },
      { field: 'Born', cellEditor: 'dateEditor', cellEditorParams: { noFuture: true } },
      { field: 'Started', cellEditor: 'dateEditorWorkstation' },
      {
        field: 'Group',
        cellEditor: 'inCellSelectEditor',
        cellEditorParams: { values: groups, dataVal: 'key', dataLabel: 'name', allowEmpty: true },
      },
      {
        field: 'Buddy',
        valueFormatter: ({ value }) => (value as Member['Buddy'])?.name ?? '',
        cellEditor: 'typeAheadEditor',
        cellEditorParams: { source: 'Samples\\FindPeople', dataVal: 'EmployeeID', dataLabel: 'FullName' },
      },
      { field: 'Active', cellEditor: 'booleanEditor' },
      { field: 'Visits', cellEditor: 'numberEditor', cellEditorParams: { min: 0 } },
    ],
    null,
    { editType: 'fullRow', defaultColDef: { editable: true, resizable: true } },
  )
  gridOptions.setRows([
    { ID: 1, Email: 'ada@example.com', Born: '03/01/1980', Started: '2026-03-01', Group: 'Offices', Buddy: null, Active: true, Visits: 3 },
    {
      ID: 2,
      Email: 'ben@example.com',
      Born: '',
      Started: '',
      Group: '',
      Buddy: { id: '101', name: 'Maya Lindqvist' },
      Active: false,
      Visits: 0,
    },
  ])
  return gridOptions
}
