/*
 * Shows the payments of one selected disbursement by period, and lets it be downloaded, deleted,
 * made again or sent again. The selection and the period live in one reactive object that the
 * request is built from, and every reply renews both the list and the selection. Actions read the
 * ID and name once at their start, then ask the server, then refresh the report, so that the
 * screen follows what the server holds.
 */
import { shallowReactive } from 'vue'
import { asAmount } from '#app/Services/Grid/columnKinds'
import type { AnyColumn } from '#app/Services/Grid/Grid/types'
import { screenGrid } from '#app/Services/Grid/grids'
import { asText } from '#app/Services/UIKit/asText'
import { createDraft, type Draft } from '#app/Services/UIKit/draft'
import { deleteRecord } from '#app/Services/UIKit/deleteRecord'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'
import type { DisbursementRow } from '#contract/DetailReports'
import type { Disbursement } from '#contract/Fulfillment'
import type { PeriodPattern } from '#contract/Reports'
import { service } from '#framework/modules'
import { memberColumns } from './memberColumns'
import { useReport } from './useReport'

/**
 * The Record type makes the compiler demand a heading for each pattern that PeriodPattern allows.
 */
const columnNames: Record<PeriodPattern, string> = { '%Y': 'Yearly', '%Y-%m': 'Monthly', '%Y-%U': 'Weekly', '%Y-%m-%d': 'Daily' }

/**
 * The first heading depends on the period, so the columns are built anew for each reply: '%Y-%U'
 * puts "Weekly" above the Period column.
 */
const columnsFor = (period: PeriodPattern): AnyColumn<DisbursementRow>[] => [
  { field: 'Period', headerName: columnNames[period], width: 120 },
  ...memberColumns<DisbursementRow>(),
  { field: 'Amount', ...asAmount },
  { field: 'Unit', width: 110 },
  { field: 'PaidTo', headerName: 'Paid To', minWidth: 170 },
]

/** What each payout has paid to whom. */
export default function ReportsDisbursementsCtrl() {
  const ui = service('UI')
  // Reactive in its own right, because the shallow screen object below would not track changes
  // within it.
  const data = shallowReactive({ selectedDisbursement: undefined as Disbursement | undefined, groupByPeriod: '%Y-%m' as PeriodPattern })
  const disbursementsReportGrid = screenGrid(columnsFor(data.groupByPeriod), {
    noRowsMessage: 'Select a disbursement to see its payments.',
  })
  /** By disbursement: a file whose reply was lost doesn't go out a second time, unless it has been made again. */
  const resends = new Map<number, Draft>()

  const report = useReport('Reports\\GetDisbursements', {
    cacheSeconds: 300,
    // Without a selection the ID is undefined, and the reply still fills the list to choose from.
    params: () => ({ disbursementID: data.selectedDisbursement?.ID, groupByPeriod: data.groupByPeriod }),
    show({ disbursements, rows }): void {
      screen.disbursements = disbursements
      // Swaps the selection for the record with the same ID in the new list. If 7 was selected and
      // the reply holds only 5 and 9, nothing is selected any more.
      data.selectedDisbursement = disbursements.find(({ ID }) => ID === data.selectedDisbursement?.ID)
      disbursementsReportGrid.setColumns(columnsFor(data.groupByPeriod))
      disbursementsReportGrid.setRows(rows)
    },
  })

  /** A colleague may have deleted the disbursement. */
  const findOut = report.refresh

  const screen = shallowReactive({
    disbursements: undefined as Disbursement[] | undefined,
    data,
    disbursementsReportGrid,
    report,
    refreshDisbursementReport: report.load,
    async downloadFormattedFile() {
      const params = { disbursementID: data.selectedDisbursement!.ID }
      await ui.masked(() => service('UnifyAPI').RequestDownload('Reports\\DownloadDisbursementFile', params))
      // A download doesn't say whether it was refused.
      void findOut()
    },
    DeleteDisbursement,
    RegenerateDisbursement,
    ResendDisbursement,
  })
  return screen

  async function DeleteDisbursement() {
    // Taken before the question is asked, so a selection that changes meanwhile can't alter which
    // disbursement is deleted.
    const { ID, Name } = data.selectedDisbursement!
    const question = `Delete the disbursement "${Name}" with all of its payments? Their amounts will be pending again: whoever has received the money already gets it a second time.`
    if (!(await ui.Confirm(asText(question), 'Delete Disbursement'))) return
    const isGone = await deleteRecord(
      'Reports\\DeleteDisbursement',
      { disbursementID: ID },
      {
        draft: createDraft(),
        changes: ['payoutsChanged'],
        // The refresh has show replace the list before it is searched. If the refresh gives no
        // success, the old list proves nothing and the answer is no.
        isGone: async () => (await report.refresh()) && !screen.disbursements!.some((each) => each.ID === ID),
      },
    )
    if (!isGone) return
    // Assigns a new array, since removing an item in place would not be noticed by the shallow
    // screen.
    screen.disbursements = screen.disbursements?.filter((each) => each.ID !== ID)
    // Cleared before the load, so that its params don't ask for the deleted ID.
    data.selectedDisbursement = undefined
    disbursementsReportGrid.setRows([])
    await report.load()
  }

  async function RegenerateDisbursement() {
    const { ID, Name } = data.selectedDisbursement!
    const reply = await maskedCall('Reports\\RegenerateDisbursement', { disbursementID: ID }, { findOut, changes: ['payoutsChanged'] })
    if (!reply?.success) return
    void findOut()
    // Only a successful reply gets here. After a failure the old draft stays, and another resend
    // still counts as the same one.
    resends.delete(ID)
    ui.ShowAlert(asText(`The file of "${Name}" has been made again.`), 'File Regenerated')
  }

  async function ResendDisbursement() {
    const { ID, Name } = data.selectedDisbursement!
    const question = `Send the file of "${Name}" to its recipients again? A file that is sent twice may be paid twice.`
    if (!(await ui.Confirm(asText(question), 'Resend Disbursement File'))) return
    // With ID 7, the first resend makes a draft and later ones pass that same draft along. Once
    // the file is made again the entry is gone, and the next resend starts with a new draft.
    if (!resends.has(ID)) resends.set(ID, createDraft())
    const reply = await maskedCall(
      'Reports\\ResendDisbursement',
      { disbursementID: ID },
      {
        draft: resends.get(ID),
        findOut,
        onFailure: unanswered('The file may have been sent. You can try again: it will not go out twice.'),
      },
    )
    if (reply?.success) ui.ShowAlert(asText(`The file of "${Name}" has been sent again.`), 'File Sent')
  }
}
