import type { ParamsOf } from '#contract/endpoints'
import { maskedCall, type CallOptions } from '#app/Services/UIKit/maskedCall'
import { service } from '#framework/modules'

const notSaved = 'Sorry, we were unable to save your topics. Please try again.'

/** Whether the server has taken the changes; the member is told where it hasn't. */
export async function saveTopics(changes: ParamsOf<'Learn\\SaveMyTopics'>, masking: Pick<CallOptions, 'mask' | 'message'>) {
  const reply = await maskedCall('Learn\\SaveMyTopics', changes, {
    ...masking,
    quiet: true,
    changes: ['newsletterChanged'],
  })
  const isSaved = !!reply?.success && !!reply.payload
  if (reply && !isSaved) service('UI').ShowAlert(reply.message || notSaved)
  return isSaved
}
