import { computed, reactive, shallowRef } from 'vue'
import type { ActivityFile } from '#contract/ActivityFiles'
import { followWhile } from '#app/Services/FileImport/followWhile'
import { receivedBySupport } from '#app/Services/FileImport/upload'
import { onContext } from '#app/Services/Menu/onContext'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { stateParams } from '#framework/screens'

/** What came of a file's check, and its approval. What the screen offers follows from the server's record alone. */
export default function AddActivityReviewCtrl() {
  const params = stateParams<{ activityFileIDLong: string; kestrovaadmin: boolean }>()
  /** Null where there is none. */
  const file = shallowRef<ActivityFile | null>()
  const load = useLoad('AddActivity\\GetActivityFile', {
    params: () => ({ activityFileIDLong: file.value?.ActivityFileIDLong ?? params.activityFileIDLong, forReview: true }),
    show: ({ ActivityFile }) => (file.value = ActivityFile),
  })
  const isSound = computed(() => !!file.value?.ActivityNotes.length && !file.value.ErrorNotes.length && !file.value.IsApproved)
  const fileSubmitted = computed(() => !!file.value?.IsApproved && !file.value.AdditionCount)

  const screen = reactive({
    activityFile: file,
    activityType: computed(() => file.value?.ActivityType),
    load,
    fileSubmitted,
    canSubmit: computed(() => isSound.value && !file.value!.IsExpired),
    canResubmit: computed(() => isSound.value && file.value!.IsExpired),
    errorMsg: '',
    adminMsg: computed(() => (file.value?.IsWithSupport ? receivedBySupport('activity') : '')),
    successMsg: computed(() => added(file.value?.AdditionCount ?? 0)),
    SubmitActivityFile,
    SendActivityFileToSupport: () => write('AddActivity\\SendActivityFileToSupport', 'IsWithSupport'),
    uploadNewFile,
  })

  onContext(() => void load.load())
  followWhile(() => file.value?.Status === 'processing' || fileSubmitted.value, load)
  return screen

  async function SubmitActivityFile() {
    await write('AddActivity\\ApproveActivityFile', 'IsApproved')
    service('AddActivityCommon').ClearCachesAndRefreshBadgesAfterAddingActivity()
  }

  async function write(
    endpoint: `AddActivity\\${'ApproveActivityFile' | 'SendActivityFileToSupport'}`,
    done: 'IsApproved' | 'IsWithSupport',
  ): Promise<void> {
    screen.errorMsg = ''
    const reply = await maskedCall(endpoint, { activityFileIDLong: file.value!.ActivityFileIDLong }, { quiet: true, onFailure: false })
    if (reply?.success) return void (file.value = reply.payload!.ActivityFile)
    // An earlier press, a colleague or the call whose reply was lost may have done it.
    await service('UI').masked(load.refresh)
    if (!file.value?.[done]) screen.errorMsg = reply?.message ?? unanswered()
  }

  function uploadNewFile() {
    const activitytypeid = file.value!.ActivityType.ActivityTypeID
    void navigation.go('app.addactivityadminreport', {
      activitytypeid,
      statename: 'activityFileStart',
      kestrovaadmin: params.kestrovaadmin,
    })
  }
}

const added = (count: number) =>
  count ? `This file added ${count.toLocaleString('en-US')} ${count === 1 ? 'activity' : 'activities'}.` : ''
