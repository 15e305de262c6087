/*
 * Lists members with their registration, the channels on which they get messages and how their
 * payouts are split. The shared member columns come first and the settings follow. The report
 * takes no parameters; its show function passes each reply to the grid, and the controller of the
 * individuals screen embeds the pair as its settings tab.
 */
import { asFlag } from '#app/Services/Grid/columnKinds'
import { screenGrid } from '#app/Services/Grid/grids'
import type { IndividualSettingsRow } from '#contract/DetailReports'
import { memberColumns } from './memberColumns'
import { useReport } from './useReport'

export function ReportsIndividualSettingsCtrl() {
  const individualSettingsReportGrid = screenGrid<IndividualSettingsRow>([
    ...memberColumns<IndividualSettingsRow>(),
    { field: 'UserGroup', headerName: 'User Group', minWidth: 150 },
    { field: 'UniqueCompanyID', headerName: 'Company ID', width: 130 },
    { field: 'IsRegistered', headerName: 'Registered', ...asFlag },
    { field: 'ByEmail', headerName: 'Gets Emails', ...asFlag },
    { field: 'ByMobile', headerName: 'Mobile Notifications', ...asFlag },
    { field: 'ByBrowser', headerName: 'Browser Notifications', ...asFlag },
    { field: 'BySMS', headerName: 'Text Messages', ...asFlag },
    { field: 'PayoutSplit', headerName: 'Payout Split', minWidth: 340 },
  ])
  const report = useReport('Reports\\GetIndividualSettings', { show: (rows) => individualSettingsReportGrid.setRows(rows) })
  return { individualSettingsReportGrid, report }
}
