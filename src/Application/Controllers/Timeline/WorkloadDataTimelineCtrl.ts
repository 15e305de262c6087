/*
 * Gives the screen two grids, of manual activities and of document envelopes, and one handler that
 * opens a row of either in its workload queue.
 */
import type { MemberRow } from '#contract/DeviceData'
import { viewWorkload } from '#app/Directives/Dashboard/taskLinks'
import { memberGrid } from './memberGrid'

/** For staff: what the member has sent to their queues. */
export default function WorkloadDataTimelineCtrl() {
  const before = [
    { colId: 'open', headerName: 'Open Workload', filter: false as const, sortable: false, suppressMenu: true, minWidth: 160 },
  ]
  return {
    ManualActivitiesGrid: memberGrid('CRUD\\ManualActivities', { newestBy: 'ManualActivityID', before }),
    DocEnvelopesGrid: memberGrid('CRUD\\EmployeeDocEnvelopes', { newestBy: 'EmployeeDocEnvelopeID', before }),
    // The ID that is filled tells the grids apart: a row with ManualActivityID 12 opens
    // manual_activities, one without it opens docs.
    openWorkload: ({ ManualActivityID, EmployeeDocEnvelopeID }: MemberRow) =>
      ManualActivityID ? viewWorkload('manual_activities', Number(ManualActivityID)) : viewWorkload('docs', Number(EmployeeDocEnvelopeID)),
  }
}
