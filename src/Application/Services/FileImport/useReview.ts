import { ref, type Ref } from 'vue'
import type { UnifyResponse } from '#contract/envelope'
import type { FileStatus } from '#contract/FileImport'
import { service } from '#framework/modules'
import { onContext } from '../Menu/onContext'
import { unanswered, type CallOptions } from '../UIKit/maskedCall'
import type { Load } from '../UIKit/useLoad'
import { followWhile } from './followWhile'

type Decision = 'IsApproved' | 'IsWithSupport'
type Reviewed = { Status: FileStatus } & Record<Decision, boolean>

/** What the reviews of files share: the file is followed while the server works on it, and is approved or handed to support. */
export function useReview<File extends Reviewed>(file: Ref<File | null | undefined>, load: Load, isBeingApplied: () => boolean) {
  const errorMsg = ref('')
  onContext(() => void load.load())
  followWhile(() => file.value?.Status === 'processing' || isBeingApplied(), load)

  async function decide(decision: Decision, send: (options: CallOptions) => Promise<UnifyResponse<File> | undefined>) {
    errorMsg.value = ''
    const reply = await send({ quiet: true, onFailure: false })
    if (reply?.success) return void (file.value = reply.payload)
    // An earlier press, a colleague or the call whose reply was lost may have done it.
    await service('UI').masked(load.refresh)
    if (!file.value?.[decision]) errorMsg.value = reply?.message ?? unanswered()
  }

  return { errorMsg, decide }
}
