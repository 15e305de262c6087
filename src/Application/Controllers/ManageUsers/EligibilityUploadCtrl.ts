/*
 * Leads through the upload of an eligibility file: choose, have it parsed, then submit it or hand
 * it to support. `screen.process` holds what came of the current file, and `goToStep` clears it
 * together with the messages. A submitted file is followed by `check` until its processing has
 * ended, and then its review opens. The same page also shows the history of uploads, alone or over
 * the wizard.
 */
import { onDeactivated, reactive } from 'vue'
import type { EligibilityFileSummary, UploadType } from '#contract/EligibilityFiles'
import type { UnifyResponse } from '#contract/envelope'
import type { FilePreview } from '#contract/FileImport'
import { followWhile } from '#app/Services/FileImport/followWhile'
import { choiceError, problemOf, receivedBySupport, sendFile, tookTooLong } from '#app/Services/FileImport/upload'
import { asKey, asMoment, asNumber } from '#app/Services/Grid/columnKinds'
import type { ColumnDef } from '#app/Services/Grid/Grid/types'
import { readonlyGrid } from '#app/Services/Grid/grids'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { stateParams } from '#framework/screens'
import { toManageUsers } from './links'

/**
 * `accepted` and `error` come from the parsing; `success` means that the file was submitted, and
 * it starts the waiting for the check.
 */
interface Process {
  state: '' | 'accepted' | 'error' | 'success'
  errors: string[]
  data?: FilePreview
}

/**
 * The order matters. Support comes before any status, and expiry counts only for a file that
 * nobody approved: one that is approved but not yet applied reads "Being applied", even if it has
 * expired.
 */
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
  // Both ways of handing in share one draft, which `goToStep` renews. Failures are left to
  // `wasTaken`, which puts them on the page.
  const handingIn = { draft, quiet: true, onFailure: false } as const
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
    nextStep: (backwards: boolean): void => goToStep(screen.step + (backwards ? -1 : 1)),
    getEligibilityTemplate: (allFields: boolean) =>
      ui.masked(() => service('UnifyAPI').RequestDownload('ManageUsers\\GetEligibilityTemplate', { allFields, outputformat: 'xlsx' })),
    ParseEligibilityFile,
    SubmitEligibilityFile,
    UploadEligibilityFileToSupport,
    seeHistory: (): void => void (screen.seeHistoryView = true),
    hideHistory: (): void => void (screen.seeHistoryView = false),
    toManageUsers,
  })
  // A function, so that each call sends the file and type chosen at that moment. It asserts a
  // first file, so `isSendable` has to come before it.
  const chosen = () => ({ eligibilityFile: screen.files[0]!, uploadType: screen.form.uploadType, unifyapifileupload: true as const })

  /** The file that was handed in on this visit. Its review opens when its check has ended. */
  let eligibilityFileID: number | undefined
  // Open history suspends the waiting, so the review doesn't pull the user away from it.
  const isWaiting = () => screen.process.state === 'success' && !screen.seeHistoryView
  const check = useLoad('ManageUsers\\GetEligibilityFile', {
    params: () => ({ eligibilityFileID }),
    show({ EligibilityFile }) {
      // `isWaiting` is asked again here, as the history may have been opened while the reply was
      // under way. A reply without a file counts as ended too.
      if (isWaiting() && EligibilityFile?.Status !== 'processing') void navigation.go('app.eligibility_uploadreview', { eligibilityFileID })
    },
  })
  followWhile(isWaiting, check)

  // The page is kept, and the menu or the browser's Back would lead to a wizard that has ended.
  onDeactivated(() => {
    // A wizard left before its submission keeps its file and its step. The state has to be read
    // first, as `goToStep` clears it.
    if (screen.process.state !== 'success') return
    Object.assign(screen, { files: [], form: { uploadType: 'addUpdateUsers' } })
    goToStep(1)
  })
  return screen

  /** What was said of one file doesn't hold for the next. */
  function goToStep(step: number) {
    Object.assign(screen, { step, errorMsg: '', process: { state: '', errors: [] }, timeoutError: false, fileSentToSupport: false })
    // A file handed in after a change of step is a new submission, while a second try on the same
    // step goes out under the same draft.
    draft.renew()
  }

  /** Whether the chosen file can be sent; if not, the page says why. */
  async function isSendable() {
    // `choiceError` gives an empty message for a usable choice, which also clears the message of
    // an earlier try.
    screen.errorMsg = await ui.masked(() => choiceError(screen.files))
    return !screen.errorMsg
  }

  async function ParseEligibilityFile() {
    if (!(await isSendable())) return
    const { reply, failure } = await ui.masked(() => sendFile('ManageUsers\\ParseEligibilityFile', chosen()))
    if (reply) {
      // Without a list of errors the message takes its place. `flat` makes a list of a single text
      // or of several, and an empty one if there is no message.
      const errors = reply.payload?.Errors?.length ? reply.payload.Errors : [reply.message ?? []].flat()
      screen.process = { state: reply.success ? 'accepted' : 'error', errors, data: reply.payload }
    } else if (failure) {
      // A timeout is marked separately and also fills `errorMsg`; other failures show only among
      // the errors of the process.
      screen.timeoutError = tookTooLong(failure)
      if (screen.timeoutError) screen.errorMsg = problemOf(failure)
      screen.process = { state: 'error', errors: [problemOf(failure)] }
    } else return
    // Reached with a refused file as well as an accepted one, since the last step shows both.
    // Neither a reply nor a failure leaves the page where it was.
    screen.step = 4
  }

  async function SubmitEligibilityFile() {
    if (!(await isSendable())) return
    const reply = await maskedCall('ManageUsers\\SubmitEligibilityFile', chosen(), handingIn)
    if (!wasTaken(reply)) return
    // Set before the state, because the state starts the waiting in which `check` sends this id.
    eligibilityFileID = reply?.payload?.EligibilityFileID
    screen.process.state = 'success'
  }

  async function UploadEligibilityFileToSupport() {
    if (!(await isSendable())) return
    screen.fileSentToSupport = wasTaken(await maskedCall('ManageUsers\\UploadEligibilityFileToSupport', chosen(), handingIn))
    if (screen.fileSentToSupport) ui.ShowAlert(receivedBySupport('eligibility'))
  }

  // Writes the message as a side effect: empty on success, else the server's words, or those of
  // `unanswered` when no message came.
  function wasTaken(reply: UnifyResponse<unknown> | undefined): boolean {
    screen.errorMsg = reply?.success ? '' : (reply?.message ?? unanswered())
    return !!reply?.success
  }
}
