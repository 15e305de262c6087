import { reactive } from 'vue'
import type { EligibilityFileSummary, UploadType } from '#contract/EligibilityFiles'
import type { FilePreview } from '#contract/FileImport'
import { choiceError, problemOf, receivedBySupport, sendFile, tookTooLong } from '#app/Services/FileImport/upload'
import { asKey, asMoment, asNumber } from '#app/Services/Grid/columnKinds'
import type { ColumnDef } from '#app/Services/Grid/Grid/types'
import { readonlyGrid } from '#app/Services/Grid/grids'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'
import { service } from '#framework/modules'
import { stateParams } from '#framework/screens'
import { toManageUsers } from './links'

interface Process {
  state: '' | 'accepted' | 'error' | 'success'
  errors: string[]
  data?: FilePreview
}

function outcomeOf(file: EligibilityFileSummary) {
  if (file.IsWithSupport) return 'With support'
  if (file.Status !== 'succeeded') return file.Status === 'failed' ? 'Has errors' : 'Being checked'
  if (file.IsApproved) return file.IsApplied ? 'Applied' : 'Being applied'
  return file.IsExpired ? 'Expired' : 'Ready for review'
}

const inWords = { filter: false, minWidth: 150 } as const
const historyColumns: ColumnDef<EligibilityFileSummary>[] = [
  { field: 'EligibilityFileID', ...asKey, hide: true },
  { field: 'DateAdded', headerName: 'Uploaded', ...asMoment },
  { field: 'FileName', headerName: 'File', minWidth: 180 },
  { field: 'Uploader', minWidth: 140 },
  { field: 'Status', ...inWords, valueFormatter: ({ data }) => data && outcomeOf(data) },
  { field: 'EmployeeAdditions', headerName: 'Added', ...asNumber },
  { field: 'EmployeeUpdates', headerName: 'Updated', ...asNumber },
  { field: 'EmployeeDeactivations', headerName: 'Deactivated', ...asNumber },
]

export default function EligibilityUploadCtrl() {
  const ui = service('UI')
  const historyViewOnly = !!stateParams<{ historyOnly: boolean }>().historyOnly
  const draft = createDraft()
  const screen = reactive({
    step: 1,
    seeHistoryView: historyViewOnly,
    historyViewOnly,
    errorMsg: '',
    form: { uploadType: 'addUpdateUsers' as UploadType },
    files: [] as File[],
    process: { state: '', errors: [] } as Process,
    timeoutError: false,
    fileSentToSupport: false,
    /** It loads whenever it is drawn. */
    EligibilityGrid: readonlyGrid('CRUD\\EligibilityFiles', historyColumns, {
      noRowsMessage: 'No eligibility file has been uploaded yet.',
    }),
    nextStep,
    getEligibilityTemplate: (allFields: boolean) =>
      ui.masked(() => service('UnifyAPI').RequestDownload('ManageUsers\\GetEligibilityTemplate', { allFields, outputformat: 'xlsx' })),
    ParseEligibilityFile,
    SubmitEligibilityFile,
    UploadEligibilityFileToSupport,
    seeHistory: (): void => void (screen.seeHistoryView = true),
    hideHistory: (): void => void (screen.seeHistoryView = false),
    toManageUsers,
  })
  const chosen = () => ({ eligibilityFile: screen.files[0]!, uploadType: screen.form.uploadType, unifyapifileupload: true as const })
  return screen

  /** What was said of one file doesn't hold for the next. */
  function nextStep(backwards: boolean) {
    screen.step += backwards ? -1 : 1
    Object.assign(screen, { errorMsg: '', process: { state: '', errors: [] }, timeoutError: false, fileSentToSupport: false })
    draft.renew()
  }

  async function ParseEligibilityFile() {
    screen.errorMsg = choiceError(screen.files)
    if (screen.errorMsg) return
    const { reply, failure } = await ui.masked(() => sendFile('ManageUsers\\ParseEligibilityFile', chosen()))
    if (reply) {
      const errors = reply.payload?.Errors?.length ? reply.payload.Errors : [reply.message ?? []].flat()
      screen.process = { state: reply.success ? 'accepted' : 'error', errors, data: reply.payload }
    } else if (failure) {
      screen.timeoutError = tookTooLong(failure)
      if (screen.timeoutError) screen.errorMsg = problemOf(failure)
      screen.process = { state: 'error', errors: [problemOf(failure)] }
    } else return
    screen.step = 4
  }

  async function SubmitEligibilityFile() {
    if (await handIn('ManageUsers\\SubmitEligibilityFile')) screen.process.state = 'success'
  }

  async function UploadEligibilityFileToSupport() {
    screen.fileSentToSupport = await handIn('ManageUsers\\UploadEligibilityFileToSupport')
    if (screen.fileSentToSupport) ui.ShowAlert(receivedBySupport('eligibility'))
  }

  async function handIn(endpoint: `ManageUsers\\${'SubmitEligibilityFile' | 'UploadEligibilityFileToSupport'}`): Promise<boolean> {
    const reply = await maskedCall(endpoint, chosen(), { draft, quiet: true, onFailure: false })
    screen.errorMsg = reply?.success ? '' : (reply?.message ?? unanswered())
    return !!reply?.success
  }
}
