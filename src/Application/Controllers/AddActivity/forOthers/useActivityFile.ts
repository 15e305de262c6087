/*
 * Takes an activity file from its choice through parsing to its submission, or to support.
 * `state.name` is the step on show and `upload` holds the files, errors and notices; the functions
 * here change both. Parsing renews the draft, whose key goes along with the submission or the
 * handover to support. Once a file is known to be submitted, `follow` starts the poll that waits
 * for the end of its check.
 */
import { reactive } from 'vue'
import type { ActivityFilePreview, ActivityFileSummary } from '#contract/ActivityFiles'
import { choiceError, problemOf, receivedBySupport, sendFile } from '#app/Services/FileImport/upload'
import { onContext } from '#app/Services/Menu/onContext'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { createDraft } from '#app/Services/UIKit/draft'
import { useInView } from '#framework/lifetime'
import { service } from '#framework/modules'
import { pollActivityFile } from './pollActivityFile'

export interface ReportState {
  name:
    | 'selectEmployees'
    | 'addActivity'
    | 'history'
    | 'activityFileStart'
    | 'activityFileAccepted'
    | 'activityFileProblems'
    | 'ActivityFileSuccess'
    | 'activityFileWithSupport'
  /** The staff's mode. */
  kestrovaadmin: boolean
}

const beingChecked =
  'You recently uploaded a file that is currently being checked for errors. You will be notified when it is ready for review and approval.'

/**
 * Undefined means that no list came back, which callers must tell apart from an empty list: no
 * file in process.
 */
const filesInProcess = async () => (await requestAside('AddActivity\\ActivityFilesInProcess'))?.payload?.ActivityFilesInProcess

/** From the choice of an activity file to the moment when the server checks it, or support has it. */
export function useActivityFile(state: ReportState, activityTypeID: () => number | undefined) {
  const ui = service('UI')
  const isInView = useInView()
  const draft = createDraft()
  /** The files in process before the first try to hand in the chosen one. */
  let earlier: string[] | undefined
  const upload = reactive({
    files: [] as File[],
    errorMsg: '',
    errors: [] as string[],
    data: undefined as ActivityFilePreview | undefined,
    isParsing: false,
    isActivityFileInProcess: false,
    activityFileInProcessMsg: '',
    /** The notice leads to the review. */
    isReadyForReview: false,
    activityFileInProgressLongID: '',
    ParseActivityFile,
    SubmitActivityFile,
    UploadActivityFileToSupport,
  })
  // Takes the first file unchecked, so callers run `isSendable` before they build what they send.
  const chosen = () => ({ activityFile: upload.files[0]!, unifyapifileupload: true as const })
  const handedIn = () => ({ ...chosen(), activityTypeID: activityTypeID(), draftKey: draft.key })

  onContext(() => void lookForFiles())
  return upload

  async function lookForFiles() {
    const files = await filesInProcess()
    // Without a list the present notice stays. A submission may also have gone through while the
    // list was loading, and what `follow` has set must not be overwritten by it.
    if (!files || upload.activityFileInProgressLongID) return
    // An empty list counts as checked too, because undefined isn't 'processing'. That clears the
    // message, and the test of the length keeps `isReadyForReview` false.
    const isChecked = files[0]?.Status !== 'processing'
    upload.isActivityFileInProcess = files.length > 0
    upload.isReadyForReview = files.length > 0 && isChecked
    upload.activityFileInProcessMsg = isChecked ? '' : beingChecked
  }

  /** Whether the chosen file can be sent; if not, the first step says why. */
  async function isSendable() {
    upload.errorMsg = await choiceError(upload.files)
    if (upload.errorMsg) state.name = 'activityFileStart'
    return !upload.errorMsg
  }

  async function ParseActivityFile() {
    if (upload.isParsing) return
    // Set before the first `await`, so that a second call made meanwhile returns at once. Each way
    // out from here has to reset it.
    upload.isParsing = true
    if (!(await isSendable())) return void (upload.isParsing = false)
    Object.assign(upload, { errors: [], data: undefined })
    // Each parse starts a new draft, so its key and the list in `earlier` belong to this choice
    // alone and not to a file handed in before.
    draft.renew()
    earlier = undefined
    const { reply, failure } = await sendFile('AddActivity\\ParseActivityFile', chosen())
    upload.isParsing = false
    if (failure) return errorHandler(failure)
    if (!reply) return
    upload.data = reply.payload
    if (!reply.success && reply.message) upload.errors = [reply.message]
    state.name = reply.success ? 'activityFileAccepted' : 'activityFileProblems'
  }

  function SubmitActivityFile() {
    return ui.masked(async () => {
      if (!(await isSendable())) return
      // Fixed before the requests, so that `isSent` compares with what was really sent, even if
      // the choice changes meanwhile.
      const sent = { ...handedIn(), realInd: state.kestrovaadmin }
      // `??=` keeps the list from the first try. Say that try got file X on record but its reply
      // was lost: a list fetched anew on the second try would hold X, and `isSent` would no longer
      // recognise it. If no list came back, the next try asks again.
      earlier ??= (await filesInProcess())?.map((each) => each.ActivityFileIDLong)
      const { reply, failure } = await sendFile('AddActivity\\SubmitActivityFile', sent)
      const isSent = ({ ActivityFileIDLong, ActivityType, FileName }: ActivityFileSummary) =>
        !earlier?.includes(ActivityFileIDLong) && ActivityType.ActivityTypeID === sent.activityTypeID && FileName === sent.activityFile.name
      // A lost reply may hide a yes, and another window may have handed in another file.
      const file = failure ? (await filesInProcess())?.find(isSent) : reply?.success && reply.payload
      // After a failure, a new file of the same type and name in the list counts as success. The
      // error shows only if there is none, and an answered refusal shows the server's message
      // instead.
      if (file) follow(file.ActivityFileIDLong)
      else if (failure) errorHandler(failure)
      else ui.ShowAlert(reply?.message)
    })
  }

  function follow(longID: string) {
    // Only the first file is followed, so one screen never starts two polls.
    if (upload.activityFileInProgressLongID) return
    state.name = 'ActivityFileSuccess'
    upload.isActivityFileInProcess = true
    upload.activityFileInProgressLongID = longID
    service('AddActivityCommon').ClearCachesAndRefreshBadgesAfterAddingActivity()
    // Not awaited, since the poll lasts as long as the check. `isInView` lets it skip its question
    // while this screen is still in view.
    void pollActivityFile(longID, state.kestrovaadmin, isInView)
  }

  async function UploadActivityFileToSupport() {
    if (!(await ui.masked(isSendable))) return
    const { reply, failure } = await ui.masked(() => sendFile('AddActivity\\UploadActivityFileToSupport', handedIn()))
    if (failure) return errorHandler(failure)
    if (!reply) return
    if (!reply.success) return ui.ShowAlert(reply.message || 'Your file could not be sent to support.')
    state.name = 'activityFileWithSupport'
    upload.isActivityFileInProcess = true
    upload.activityFileInProcessMsg = receivedBySupport('activity')
    ui.ShowAlert(upload.activityFileInProcessMsg)
  }

  function errorHandler(failure: Error) {
    upload.errors = [problemOf(failure)]
    state.name = 'activityFileProblems'
  }
}
