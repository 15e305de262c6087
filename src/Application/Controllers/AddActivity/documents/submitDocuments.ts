import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import type { IPAT } from '#contract/AddActivity'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { createDraft } from '#app/Services/UIKit/draft'
import { unanswered } from '#app/Services/UIKit/maskedCall'
import { service } from '#framework/modules'
import type { HandOver } from './handOver'

/** After "failed" all can be sent again; after "refused" the server has said no to the whole. */
export interface Outcome {
  result: 'submitted' | 'failed' | 'refused'
  message?: string
}

const notCompleted = 'We were unable to submit your activity. Please try again.'

/**
 * Opens an envelope, sends its documents side by side and hands it in. Nothing once somebody else has signed in. All of it has one
 * mask, and one alert, which the caller shows.
 */
export async function submitDocuments({ ActivityTypeID, DocName }: IPAT, handOver: HandOver): Promise<Outcome | undefined> {
  const { uploadDocs, answerGroups, draft, unanswered: earlier } = handOver
  const ui = service('UI')
  const dropOldReplies = service('AddActivityCommon').ClearCachesAndRefreshBadgesAfterAddingActivity
  const lasts = noteContext()
  const docs = [...uploadDocs]
  const submission = { activityTypeID: ActivityTypeID, docCountTotal: docs.length }
  const isSeveral = docs.length > 1
  const name = DocName ?? 'document'
  const names = isSeveral ? `${name}s` : name
  const notUploaded: Outcome = { result: 'failed', message: `Sorry, there was a problem uploading your ${names}. Please try again.` }
  const contents = [JSON.stringify(answerGroups), ...docs.map(({ src }) => src)]
  let answered = 0

  const outcome = await ui.masked(send, `Uploading ${names}...`)
  return lasts() ? outcome : undefined

  async function send(): Promise<Outcome> {
    const empty = docs.findIndex(({ filename, src }) => !filename || !src)
    if (empty >= 0) return { result: 'failed', message: `Sorry, there was a problem uploading ${name} ${empty + 1}. Please try again.` }

    const isUnchanged = earlier?.contents.length === contents.length && earlier.contents.every((each, index) => each === contents[index])
    if (isUnchanged) return complete(earlier.employeeDocEnvelopeID)

    const opened = await requestAside('AddActivity\\AddDocActivity', { ...submission, answerGroups }, { draft: createDraft() })
    if (!opened?.success) return { ...notUploaded, ...(opened?.message && { message: opened.message }) }
    dropOldReplies()

    const employeeDocEnvelopeID = opened.payload!.EmployeeDocEnvelopeID
    const arrived = await Promise.all(docs.map((_, position) => upload(employeeDocEnvelopeID, position)))
    return arrived.every(Boolean) ? complete(employeeDocEnvelopeID) : notUploaded
  }

  /** Changed contents come in a new envelope under the old key, which the server refuses if it has taken the first. */
  async function complete(employeeDocEnvelopeID: number): Promise<Outcome> {
    const completed = await requestAside('AddActivity\\AddDocActivityComplete', { ...submission, employeeDocEnvelopeID }, { draft })
    handOver.unanswered = completed ? undefined : { employeeDocEnvelopeID, contents }
    if (completed && !completed.success)
      return { result: completed.AlreadyDone ? 'failed' : 'refused', message: completed.message || notCompleted }
    // A lost reply may hide a yes.
    if (lasts()) dropOldReplies()
    return completed ? { result: 'submitted', message: thanks(!!completed.payload?.IsWorked) } : { result: 'failed', message: unanswered() }
  }

  async function upload(employeeDocEnvelopeID: number, docCount: number) {
    const uploaddoc = docs[docCount]!.src
    const params = {
      ...submission,
      docCount,
      employeeDocEnvelopeID,
      uploaddoc,
      ...(uploaddoc instanceof File && { unifyapifileupload: true as const }),
    }
    const reply = await requestAside('AddActivity\\AddDocActivityUpload', params)
    if (isSeveral) showProgress(++answered)
    return reply?.success
  }

  /** Changes what the submission's own mask says. */
  function showProgress(count: number) {
    ui.ShowMask(`Uploading ${name} ${count} of ${docs.length}...`, undefined, (100 * count) / docs.length)
    ui.HideMask()
  }

  function thanks(isWorked: boolean) {
    const submitted = `Your ${names} ${isSeveral ? 'have' : 'has'} been submitted.`
    const review = `We will review and credit your account if ${isSeveral ? 'they qualify' : 'it qualifies'}.`
    return isWorked ? submitted : `${submitted}  ${review} You can view the status of submitted documents on your Dashboard.`
  }
}
