/*
 * Lists an organisation's custom reports and, on a second tab, its exports with their editable
 * preferences. Opening a report stores its ID and name, empties the grid they share and then
 * loads; the reply brings the columns as well as the rows. The ID on the screen object is what the
 * request is made from, so it has to be set before a load.
 */
import { shallowReactive } from 'vue'
import { asButtons, asFlag, asKey, asMoment, asNumber } from '#app/Services/Grid/columnKinds'
import { editableGrid, screenGrid } from '#app/Services/Grid/grids'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { CustomExport, CustomReport, CustomReportPref } from '#contract/DetailReports'
import { root } from '#framework/root'
import { useReport } from './useReport'

/** The reports and exports that were made for one organisation. */
export default function ReportsCustomCtrl() {
  const customReportPrefsGrid = screenGrid<CustomReportPref>([
    { colId: 'Open', ...asButtons },
    { field: 'Name', headerName: 'Report', minWidth: 230, sort: 'asc' },
    { field: 'Description', minWidth: 440 },
  ])
  // Starts without columns, since they differ by report and come with the reply.
  const customReportGrid = screenGrid<CustomReport['rows'][number]>([])

  const customReport = useLoad('Reports\\RunCustomReport', {
    mask: false,
    // The ID is read when a load starts, not when the controller is made. openCustomReport sets it
    // before its load, which is what the assertion relies on.
    params: (): { customReportPrefID: number } => ({ customReportPrefID: screen.customReportPrefID! }),
    show({ columns, rows }) {
      // Spreading false adds nothing, so a column with isNumber false keeps just its field and
      // heading, while one with isNumber true also gets the settings of asNumber.
      customReportGrid.setColumns(columns.map(({ field, headerName, isNumber }) => ({ field, headerName, ...(isNumber && asNumber) })))
      customReportGrid.setRows(rows)
    },
  })

  const screen = shallowReactive({
    active: 0,
    tablist: { reports: { index: 0 }, exports: { index: 1 } },
    customReportPrefsGrid,
    customReportPrefs: useReport('Reports\\GetCustomReportPrefs', { show: (rows) => customReportPrefsGrid.setRows(rows) }),
    customReportPrefID: undefined as number | undefined,
    customReportName: '',
    customReportGrid,
    customReport,
    openCustomReport,
    refreshCustomReport: customReport.load,
    // The grid keeps its old rows here, as openCustomReport empties it before the next report.
    closeCustomReport: (): void => void (screen.customReportPrefID = undefined),
    ...useCustomExports(),
  })
  return screen

  function openCustomReport({ CustomReportPrefID, Name }: CustomReportPref): void {
    // Must come before the load below, whose params read customReportPrefID from screen.
    Object.assign(screen, { customReportPrefID: CustomReportPrefID, customReportName: Name })
    // Nothing of the report before may stand under this one's name.
    customReportGrid.controls.searchText = ''
    // The text of the search and the filter that is applied are reset separately.
    customReportGrid.quickFilter('')
    customReportGrid.setRows([])
    customReportGrid.setColumns([])
    void customReport.load()
  }
}

function useCustomExports() {
  const customExportsGrid = screenGrid<CustomExport>([
    { field: 'Name', headerName: 'Export', minWidth: 160 },
    { field: 'FileName', headerName: 'File', minWidth: 200 },
    { field: 'DateAdded', headerName: 'Produced', ...asMoment, sort: 'desc' },
    { field: 'Recipients', headerName: 'Sent To', minWidth: 210 },
    { field: 'RowCount', headerName: 'Rows', ...asNumber },
  ])
  // Spread into the screen above, so these names must not clash with the ones there.
  return {
    customExportsGrid,
    customExports: useReport('Reports\\GetCustomExports', { show: (rows) => customExportsGrid.setRows(rows) }),
    CustomExportsPrefsGrid: editableGrid(
      'CRUD\\CustomExportPrefs',
      [
        { field: 'CustomExportPrefID', headerName: 'ID', ...asKey },
        { field: 'Name', minWidth: 160 },
        { field: 'FileNameTemplate', headerName: 'File Name', minWidth: 200 },
        { field: 'Schedule', width: 130, cellEditor: 'select', cellEditorParams: { values: root.RootData?.Constants?.Schedules ?? [] } },
        { field: 'Recipients', minWidth: 210 },
        { field: 'IsActive', headerName: 'Active', ...asFlag },
      ],
      { newRow: () => ({ Schedule: 'monthly', IsActive: true }) },
    ),
  }
}
