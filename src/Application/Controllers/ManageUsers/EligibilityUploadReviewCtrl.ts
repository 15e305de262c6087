/*
 * Shows what one uploaded file would change and lets the user approve it or send it to support.
 * Everything on the page is computed from `file`, which `load` fills, so a decision shows once the
 * server's record has it. `useReview` carries out the decisions and supplies the error message.
 */
import { computed, reactive, shallowRef } from 'vue'
import type { EligibilityFile } from '#contract/EligibilityFiles'
import { receivedBySupport } from '#app/Services/FileImport/upload'
import { useReview } from '#app/Services/FileImport/useReview'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { eligibilityUpload, toManageUsers } from './links'

/** The changes of one file. It stays with that file, also when a newer one arrives, and what it offers follows from the server's record. */
export default function EligibilityUploadReviewCtrl() {
  const params = stateParams<{ eligibilityFileID: string }>()
  /** Null where there is none. */
  const file = shallowRef<EligibilityFile | null>()
  const load = useLoad('ManageUsers\\GetEligibilityFile', {
    // The first load takes the id from the route; later ones keep to the file that was loaded.
    params: () => ({ eligibilityFileID: file.value?.EligibilityFileID ?? params.eligibilityFileID }),
    quiet: true,
    show: ({ EligibilityFile }) => (file.value = EligibilityFile),
  })
  const fileSubmitted = computed(() => !!file.value?.IsApproved)
  const fileProcessingComplete = computed(() => !!file.value?.IsApplied)
  const fileSentToSupport = computed(() => !!file.value?.IsWithSupport)
  // `Changes` holds a list of users for each kind of change. It is false while nothing is loaded
  // and when all lists are empty.
  const hasChanges = computed(() => Object.values(file.value?.Changes ?? {}).some((users) => users.length))
  // The last argument holds true between approval and application, the time in which the record
  // still changes on the server.
  const { errorMsg, decide } = useReview(file, load, () => fileSubmitted.value && !fileProcessingComplete.value)
  const signedIn = () => root.RootData?.RealIndividual?.EmployeeID
  // Needs a loaded file, so the two decisions below can be offered only then.
  const named = () => ({ eligibilityFileID: file.value!.EligibilityFileID })

  // `canSubmit` reads `file.value!` only after `hasChanges`, which is false without a file; keep
  // that order. `mayAddAgain` needs both additions and deactivations in a file that lacks IDs, as
  // the same person may then appear in both.
  return reactive({
    eligibilityFile: file,
    load,
    fileSubmitted,
    fileProcessingComplete,
    fileSentToSupport,
    hasChanges,
    closesOwnAccount: computed(() => file.value?.Changes.Deactivations.some(({ EmployeeID }) => EmployeeID === signedIn())),
    canSubmit: computed(() => hasChanges.value && !file.value!.Errors.length && !file.value!.IsExpired && !fileSubmitted.value),
    mayAddAgain: computed(
      () => !!file.value?.LacksIDs && !!file.value.Changes.Additions.length && !!file.value.Changes.Deactivations.length,
    ),
    columnWarning: computed(() => (file.value ? columnWarningFor(file.value) : '')),
    errorMsg,
    adminMsg: computed(() => (file.value ? originOf(file.value) : '')),
    successMsg: computed(() =>
      fileSentToSupport.value ? receivedBySupport('eligibility') : fileProcessingComplete.value ? outcomeOf(file.value!) : '',
    ),
    // The first argument names the field of the record that this decision sets, and the call
    // follows with the options that `decide` supplies.
    SubmitEligibilityFile: () => decide('IsApproved', (options) => maskedCall('ManageUsers\\ApproveEligibilityFile', named(), options)),
    UploadEligibilityFileToSupport: () =>
      decide('IsWithSupport', (options) => maskedCall('ManageUsers\\SendEligibilityFileToSupport', named(), options)),
    // Wrapped, because a click event passed on as the first argument would be taken for
    // `historyOnly`.
    uploadNewFile: () => eligibilityUpload(),
    toManageUsers,
  })
}

const originOf = ({ Uploader, FileName, UploadType }: EligibilityFile) =>
  `${Uploader} uploaded ${FileName} as ${UploadType === 'replaceUsers' ? 'a full roster' : 'additions and updates'}.`

/** A column that we don't know may be the one that says who has left. */
function columnWarningFor({ Closing, Returning, IgnoredColumns }: EligibilityFile) {
  // A count of zero drops out in the filter. With `Returning` 1 and `Closing` 3 the text reads
  // "opens 1 closed account again and closes 3 accounts".
  const effects = [
    Returning && `opens ${Returning} closed account${Returning > 1 ? 's' : ''} again`,
    Closing && `closes ${Closing} account${Closing > 1 ? 's' : ''}`,
  ].filter(Boolean)
  // Warns only if accounts open or close and a column was ignored as well; either alone gives no
  // text.
  if (!effects.length || !IgnoredColumns.length) return ''
  return `This file ${effects.join(' and ')}. Not imported from it: ${IgnoredColumns.map((heading) => `"${heading}"`).join(', ')}.`
}

const outcomeOf = ({ EmployeeAdditions, EmployeeUpdates, EmployeeDeactivations }: EligibilityFile) =>
  `This file has been applied: ${EmployeeAdditions} added, ${EmployeeUpdates} updated, ${EmployeeDeactivations} deactivated.`
