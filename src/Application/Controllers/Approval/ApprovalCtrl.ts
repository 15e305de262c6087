import { reactive, watch } from 'vue'
import type { Submission } from '#contract/Approvals'
import { keepEntries } from '#app/Services/Forms/keepEntries'
import { onContext } from '#app/Services/Menu/onContext'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { broadcast } from '#framework/events'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'

declare module '#framework/events' {
  interface Events {
    /** A submission has been decided, or may have been. */
    approvalsChanged: []
  }
}

const whereToLook = 'Please try again if the submission still waits.'

/** One submission, for its approver to decide. */
export default function ApprovalCtrl() {
  const approvalID = Number(stateParams<{ approvalID: string }>().approvalID)
  const loader = useLoad('Approvals\\GetApproval', {
    errorScreen: true,
    quiet: true,
    params: () => ({ approvalID }),
    show: (submission) => void (screen.submission = submission),
  })
  const screen = reactive({
    submission: undefined as Submission | undefined,
    loader,
    showRejectionInput: false,
    rejectReason: '',
    /** The document in view, and those that have been: each gets its frame when it is first chosen. */
    currentTab: 0,
    loadTab: [true],

    loadCurrentTab(index: number) {
      screen.currentTab = index
      screen.loadTab[index] = true
    },

    cancelRejection() {
      screen.showRejectionInput = false
      screen.rejectReason = ''
    },

    async reviewActivity(isRejection: boolean) {
      const params = { approvalID, isRejection, rejectReason: isRejection ? screen.rejectReason : undefined }
      const reply = await maskedCall('Approvals\\ReviewApproval', params, { onFailure: unanswered(whereToLook) })
      // Also after a refusal: it may have been decided or withdrawn meanwhile.
      broadcast('approvalsChanged')
      if (reply?.success) screen.submission = reply.payload ?? screen.submission
      else if (!(await loader.load()) && loader.refused) screen.submission = undefined
    },
  })
  watch(
    () => root.RootData?.Individual?.EmployeeID,
    () => (screen.submission = undefined),
  )
  keepEntries(() => !!screen.rejectReason.trim() && screen.submission?.IsReviewed === false)
  onContext(loader.load)
  return screen
}
