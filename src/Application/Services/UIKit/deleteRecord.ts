import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import type { EndpointName, ParamsOf } from '#contract/endpoints'
import { broadcast } from '#framework/events'
import { service } from '#framework/modules'
import { noteContext } from '../MobileUnifyAPI/context'
import { unanswered, type CallOptions } from './maskedCall'

interface Deletion extends Pick<CallOptions, 'message' | 'changes' | 'draft'> {
  /** Said of a refusal, before the server's own words. */
  sorry?: string
  /** Looks whether the record is there still. */
  isGone(): Promise<boolean>
}

/**
 * Deletes a record, and gives whether it is gone. Only a yes says so by itself: without a reply it may have been done, and
 * after a refusal an earlier try or a colleague may have done it.
 */
export async function deleteRecord<Name extends EndpointName>(
  endpoint: Name,
  params: ParamsOf<Name>,
  { sorry = '', message, isGone, changes = [], draft }: Deletion,
) {
  const ui = service('UI')
  const lasts = noteContext()
  return ui.masked(async () => {
    const reply = await requestAside(endpoint, params, { changes, draft })
    if (reply?.success || !lasts()) return !!reply?.success
    const hasGone = await isGone()
    if (!lasts()) return false
    if (reply && hasGone) for (const fact of changes) broadcast(fact)
    // The server may only hide a record from those who have lost their rights to it: its own words tell.
    if (reply) ui.ShowAlert((hasGone ? '' : sorry) + (reply.message ?? ''))
    else if (!hasGone) ui.ShowAlert(unanswered())
    return hasGone
  }, message)
}

/** Whether the server refuses to give a record. That a session has ended says nothing about it. */
export async function isRefused<Name extends EndpointName>(endpoint: Name, params: ParamsOf<Name>) {
  const reply = await requestAside(endpoint, params)
  return reply?.success === false && reply.IsAuthenticated !== false
}
