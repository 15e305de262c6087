/*
 * Reports on recorded activities, with a grid of the files that were sent and an editable grid of
 * the file preferences. Every load sends a copy of the filter, and its reply is written onto the
 * reactive screen object, while the history grid is handed its rows separately.
 */
import { shallowReactive } from 'vue'
import { asKey } from '#app/Services/Grid/columnKinds'
import { editableGrid, screenGrid } from '#app/Services/Grid/grids'
import {
  recordingMechanisms,
  type ActivitiesReportData,
  type ActivityFilePref,
  type ActivityFileRow,
  type RecordingMechanism,
} from '#contract/Reports'
import { filePrefColumns, newFilePref, sentFileColumns } from './fileColumns'
import { createReportFilter, useReport } from './useReport'

/** What an organisation's members have recorded. */
export default function ReportsActivitiesCtrl() {
  const formData = createReportFilter({ recordingMechanisms: [] as RecordingMechanism[] })
  const ActivityFileHistoryGrid = screenGrid(
    sentFileColumns<ActivityFileRow>({ field: 'ActivityType', headerName: 'Activity', minWidth: 130 }),
  )

  const report = useReport('Reports\\GetActivities', {
    params: () => ({ ...formData }),
    show({ activityData, hideDataHipaa, totalCount, totalCountRequired, activityFileHistory }): void {
      // These properties must be replaced whole: screen is shallow, so a change inside a plain
      // object that it holds would not be noticed. As screen is declared further down, show must
      // not run before this function has got there.
      Object.assign(screen, { activityData, hideDataHipaa, totalCount, totalCountRequired, activityFileHistory })
      ActivityFileHistoryGrid.setRows(activityFileHistory)
    },
  })

  const screen = shallowReactive({
    formData,
    recordingMechanisms,
    report,
    refreshActivitiesReport: report.load,
    activityData: undefined as ActivitiesReportData | undefined,
    hideDataHipaa: false,
    totalCount: 0,
    totalCountRequired: 0,
    activityFileHistory: [] as ActivityFileRow[],
    ActivityFileHistoryGrid,
    ActivityFilePrefGrid: editableGrid(
      'CRUD\\ActivityFilePrefs',
      filePrefColumns<ActivityFilePref>({ field: 'ActivityFilePrefID', headerName: 'ID', ...asKey }),
      { newRow: newFilePref },
    ),
  })
  return screen
}
