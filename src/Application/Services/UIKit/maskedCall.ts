import type { EndpointName, ParamsOf, PayloadOf } from '#contract/endpoints'
import type { UnifyResponse } from '#contract/envelope'
import { broadcast } from '#framework/events'
import { service } from '#framework/modules'
import { noteContext } from '../MobileUnifyAPI/context'
import { handleError, reportOnly } from '../MobileUnifyAPI/failures'
import type { Fact } from '../MobileUnifyAPI/staleAfter'
import type { ErrorHandler } from '../MobileUnifyAPI/UnifyAPI'

export interface CallOptions {
  cacheSeconds?: number
  /** What the mask says in place of a loading saying. */
  message?: string
  /** The element to mask in place of the page; false for no mask. */
  mask?: string | Element | false
  /** The caller shows a refusal itself. */
  quiet?: boolean
  /** Said of a refusal that brings no message. */
  refusal?: string
  /**
   * Keeps the screen, and what was typed in it, when the call fails: this text is shown in place of the error screen.
   * With false nothing is shown, for a caller that says so itself.
   */
  onFailure?: string | false
  /** Once this says no, as `useInView` does for a screen that has been left, nobody is told of a failure or a refusal. */
  isWanted?: () => boolean
  /** What a write changes. Told unless the server refused, since a lost reply may hide a yes. */
  changes?: Fact[]
}

/**
 * Sends a call under a mask and tells a refusal, which leaves the cache so that the next try asks again. Gives the reply,
 * also a refusal; nothing after a failure, or once somebody else has signed in.
 */
export async function maskedCall<Name extends EndpointName>(endpoint: Name, params: ParamsOf<Name>, options: CallOptions = {}) {
  const { cacheSeconds, message, mask, quiet, refusal, onFailure, isWanted = () => true, changes = [] } = options
  const api = service('UnifyAPI')
  const ui = service('UI')
  const lasts = noteContext()

  const tellFailure: ErrorHandler = (failure, _, request) => {
    if (onFailure === undefined && isWanted()) return handleError(endpoint, failure, request)
    reportOnly(failure, endpoint, request)
    if (onFailure && isWanted()) ui.ShowAlert(onFailure)
  }
  const send = () => api.Request(endpoint, params, cacheSeconds, 'POST', false, 0, tellFailure)
  const reply = ((await (mask === false ? send() : ui.masked(send, message, mask))) ?? undefined) as
    UnifyResponse<PayloadOf<Name>> | undefined

  if (reply && !reply.success) {
    api.ClearCachedData(endpoint, params)
    if (!quiet && isWanted()) ui.ShowAlert(reply.message || refusal)
  } else if (lasts()) {
    for (const fact of changes) broadcast(fact)
  }
  return reply
}
