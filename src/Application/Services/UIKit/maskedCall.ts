import type { EndpointName, ParamsOf, PayloadOf } from '#contract/endpoints'
import type { UnifyResponse } from '#contract/envelope'
import { broadcast } from '#framework/events'
import { service } from '#framework/modules'
import { noteContext } from '../MobileUnifyAPI/context'
import { handleError, reportOnly } from '../MobileUnifyAPI/failures'
import type { Fact } from '../MobileUnifyAPI/staleAfter'
import type { ErrorHandler } from '../MobileUnifyAPI/UnifyAPI'
import type { Draft } from './draft'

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
  /** Said after a failure in place of `unanswered()`. With false nothing is, for a caller that says so itself. */
  onFailure?: string | false
  /** A failure opens the error screen: only where the call is all that a screen has to show. */
  errorScreen?: boolean
  /** Once this says no, as `useInView` does for a screen that has been left, nobody is told of a failure or a refusal. */
  isWanted?: () => boolean
  /** What a write changes. Told unless the server refused, since a lost reply may hide a yes. */
  changes?: Fact[]
  /** For a write that creates a record, sends messages or moves money: it goes with the draft's key. */
  draft?: Draft
  /** Finds out what is stored after anything but a yes, as a load's `refresh` does: a refusal may mean that what shows is old. */
  findOut?: () => unknown
}

/** The one wording for a write without a reply, which may have been done all the same. */
export const unanswered = (whereToLook = 'Please check your connection and try again.') =>
  `We could not tell whether that worked. ${whereToLook}`

/** For a read that has no place of its own to fail in. */
export const notLoaded = 'This could not be loaded. Please check your connection and try again.'

/**
 * Sends a call under a mask and tells a refusal, which leaves the cache so that the next try asks again. A failure leaves
 * the screen as it is. Gives the reply, also a refusal; nothing after a failure, or once somebody else has signed in.
 */
export async function maskedCall<Name extends EndpointName>(endpoint: Name, params: ParamsOf<Name>, options: CallOptions = {}) {
  const { cacheSeconds, message, mask, quiet, refusal, onFailure = unanswered(), isWanted = () => true, changes = [], draft } = options
  const api = service('UnifyAPI')
  const lasts = noteContext()
  const draftKey = draft?.key

  const tellFailure: ErrorHandler = (failure, _, request) => {
    if (options.errorScreen && isWanted()) return handleError(endpoint, failure, request)
    reportOnly(failure, endpoint, request)
    if (onFailure && isWanted()) service('UI').ShowAlert(onFailure)
  }
  const send = () => api.Request(endpoint, draft ? { ...params, draftKey } : params, cacheSeconds, 'POST', false, 0, tellFailure)
  const reply = ((await (mask === false ? send() : service('UI').masked(send, message, mask))) ?? undefined) as
    UnifyResponse<PayloadOf<Name>> | undefined

  // Any other refusal leaves the key: an earlier try without a reply may still have made the record.
  const isStored = reply?.success || reply?.AlreadyDone
  if (isStored && draft?.key === draftKey) draft?.renew()
  if (reply && !reply.success) {
    api.ClearCachedData(endpoint, params)
    if (!quiet && isWanted()) service('UI').ShowAlert(reply.message || refusal)
  }
  if (!lasts()) return reply
  if (!reply || isStored) for (const fact of changes) broadcast(fact)
  if (!reply?.success) void options.findOut?.()
  return reply
}
