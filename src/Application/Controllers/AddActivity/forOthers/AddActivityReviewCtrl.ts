/*
 * Backs the screen on which a checked activity file is approved, sent to support or replaced by a
 * new one. The loader puts the server's record into one shared ref, and the flags and messages are
 * computed from it, so a reload refreshes them together. Approval and the handover to support both
 * go through `decide`, which gets the name of a record field along with the call to make.
 */
import { computed, reactive, shallowRef } from 'vue'
import type { ActivityFile } from '#contract/ActivityFiles'
import { receivedBySupport } from '#app/Services/FileImport/upload'
import { useReview } from '#app/Services/FileImport/useReview'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import type { ReportState } from './useActivityFile'

/** What came of a file's check, and its approval. What the screen offers follows from the server's record alone. */
export default function AddActivityReviewCtrl() {
  const params = stateParams<{ activityFileIDLong: string; kestrovaadmin: boolean }>()
  /** Null where there is none. */
  const file = shallowRef<ActivityFile | null>()
  const load = useLoad('AddActivity\\GetActivityFile', {
    // The ID on the loaded record wins over the one in the params, so later loads stay with the
    // file on show.
    params: () => ({ activityFileIDLong: file.value?.ActivityFileIDLong ?? params.activityFileIDLong, forReview: true }),
    quiet: true,
    show: ({ ActivityFile }) => (file.value = ActivityFile),
  })
  // False while `file` is null, which is what lets the two flags built on it use `file.value!`. A
  // file without any `ActivityNotes` isn't sound either, even if it has no errors.
  const isSound = computed(() => !!file.value?.ActivityNotes.length && !file.value.ErrorNotes.length && !file.value.IsApproved)
  const fileSubmitted = computed(() => !!file.value?.IsApproved && !file.value.AdditionCount)
  const { errorMsg, decide } = useReview(file, load, () => fileSubmitted.value)
  const named = () => ({ activityFileIDLong: file.value!.ActivityFileIDLong })

  const screen = reactive({
    activityFile: file,
    activityType: computed(() => file.value?.ActivityType),
    load,
    fileSubmitted,
    canSubmit: computed(() => isSound.value && !file.value!.IsExpired),
    canResubmit: computed(() => isSound.value && file.value!.IsExpired),
    errorMsg,
    adminMsg: computed(() => (file.value?.IsWithSupport ? receivedBySupport('activity') : '')),
    successMsg: computed(() => added(file.value?.AdditionCount ?? 0)),
    SubmitActivityFile,
    SendActivityFileToSupport: () =>
      decide('IsWithSupport', (options) => maskedCall('AddActivity\\SendActivityFileToSupport', named(), options)),
    uploadNewFile: () => toReport('activityFileStart'),
    back: () => toReport(),
  })

  return screen

  async function SubmitActivityFile() {
    await decide('IsApproved', (options) => maskedCall('AddActivity\\ApproveActivityFile', named(), options))
    service('AddActivityCommon').ClearCachesAndRefreshBadgesAfterAddingActivity()
  }

  function toReport(statename?: ReportState['name']) {
    const { ActivityType, ByStaff } = file.value!
    // The link in a mail doesn't tell the staff's mode.
    const kestrovaadmin = params.kestrovaadmin || (ByStaff && !!root.ShowKestrovaAdminTools)
    // `back` gives no `statename`, while `uploadNewFile` names the step at which the report opens.
    void navigation.go('app.addactivityadminreport', { activitytypeid: ActivityType.ActivityTypeID, statename, kestrovaadmin })
  }
}

/**
 * Zero gives an empty text and 1 the singular; 1200 reads "This file added 1,200 activities."
 */
const added = (count: number) =>
  count ? `This file added ${count.toLocaleString('en-US')} ${count === 1 ? 'activity' : 'activities'}.` : ''
