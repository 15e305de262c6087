/*
 * Extends the self-report controller for reporting on behalf of several people, adding a history
 * grid and a file upload. The sub-state in `state.name` decides what is in front, and the upload
 * shares that state. The history belongs to the activity type of the report, so it is loaded only
 * once the report has loaded and the history is shown.
 */
import { reactive, watch } from 'vue'
import type { PayloadOf } from '#contract/endpoints'
import type { ColumnDef } from '#app/Services/Grid/Grid/types'
import { screenGrid } from '#app/Services/Grid/grids'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { readDate } from '#framework/dates'
import { onReturn } from '#framework/lifetime'
import { stateParams } from '#framework/screens'
import AddActivitySelfReportCtrl from '../AddActivitySelfReportCtrl'
import { useActivityFile, type ReportState } from './useActivityFile'

type PastActivity = PayloadOf<'AddActivity\\GetPastAdminReported'>[number]

/** The other sub-states need people or a file, and a visit starts without either. */
const entrances: ReportState['name'][] = ['selectEmployees', 'history', 'activityFileStart']

const asLocalDay = {
  filter: 'date',
  // A missing or unreadable date leaves the cell blank.
  valueFormatter: ({ value }: { value: unknown }) =>
    readDate(value as string)
      ?.toDate()
      .toLocaleDateString() ?? '',
}
const columns: ColumnDef<PastActivity>[] = [
  { field: 'FullName', headerName: 'Name' },
  { field: 'ActivityDate', headerName: 'Activity Date', ...asLocalDay },
  { field: 'DateAdded', headerName: 'Date Reported', ...asLocalDay },
]

/** The report by hand for several people at once, its history, and the upload of a file of activities. */
export default function AddActivityAdminReportCtrl() {
  // A state name that is no entrance falls back to choosing employees, and a missing flag becomes
  // false.
  const { statename, kestrovaadmin } = stateParams<{ statename: string; kestrovaadmin: boolean }>()
  const state = reactive<ReportState>({
    name: entrances.find((name) => name === statename) ?? 'selectEmployees',
    kestrovaadmin: !!kestrovaadmin,
  })
  const report = AddActivitySelfReportCtrl({ isForOthers: true })
  // A function, because the list is read at each request; while it is empty the ID is undefined.
  const activityTypeID = () => report.ipats[0]?.ActivityTypeID

  const historyGrid = screenGrid(columns, { noRowsMessage: 'You have not reported this activity for anybody yet.' })
  const history = useLoad('AddActivity\\GetPastAdminReported', {
    params: () => ({ activityTypeID: activityTypeID(), realInd: state.kestrovaadmin }),
    cacheSeconds: 60,
    mask: false,
    quiet: true,
    show: historyGrid.setRows,
  })
  // The history can be the entrance, before the report has its activity type. Waiting for both
  // keeps the request from going out without an ID, and each later switch to the history loads it
  // again.
  watch(
    () => state.name === 'history' && report.loaded,
    (isShown) => isShown && history.load(),
  )
  // Coming back with the history still open changes nothing that the watch above observes, so the
  // load is started here.
  onReturn(() => void (state.name === 'history' && history.load()))

  // Added to the report object itself, not to a copy, so that the functions above and the screen
  // keep working on the same one.
  return Object.assign(report, {
    state,
    selectedUsers: [] as number[],
    crudparams: { action: 'add-activity', permissions: ['admin-reporting'] },
    historyGrid,
    history,
    GetPastActivities: history.load,
    upload: useActivityFile(state, activityTypeID),
  })
}
