import type { EndpointName } from '#contract/endpoints'
import type { UnifyResponse } from '#contract/envelope'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { inTime, readText, sendRequest } from '#platform/http'
import { fileNotSaved } from '../UIKit/saveFile'
import { endActing } from './acting'
import { ownCalls } from './context'
import { isFile, save } from './downloads'
import { consequences, handleError } from './failures'
import { cookiesWithHandle, handleEndpoint, keepHandle } from './handle'
import { followPerson, isPersonUnknown, isSamePerson } from './person'
import { awaitReply, cachedReply, dropReplies, replyKey } from './replyCache'
import { composeRequest, signRequest, snapshot, toHttp } from './request'
import { endPendingRetry, untilRetry } from './retries'
import type { ErrorHandler } from './UnifyAPI'

export interface Call {
  endpoint: EndpointName
  params?: Record<string, unknown> | null
  cacheSeconds: number
  method: 'POST' | 'GET'
  /** Sent again after every failure, until an attempt is answered. */
  untilAnswered: boolean
  /** When the first attempt began; 0 on the first itself. */
  firstStart: number
  errorHandler?: ErrorHandler
  /** Sent again once, so many milliseconds after a first failure. */
  retryAfter?: number
  /** The pause before the next repetition that has no other. */
  pause: number
}

type Reply = UnifyResponse | string | null

const longestPause = 30_000
const minute = 60_000
/** Photos travel as text. What is longer than this may take minutes to send, as a file may. */
const longText = 100_000

/** The road of one attempt; it goes no further once the call's context is over. */
export async function attempt(call: Call, context: AbortSignal): Promise<unknown> {
  const { endpoint, cacheSeconds, firstStart } = call
  const key = replyKey(endpoint, call.params)
  const params = snapshot(call.params)
  const cookies = endpoint === handleEndpoint ? undefined : await cookiesWithHandle()
  if (context.aborted) return undefined
  if (cookies === null) return null
  const refusal = cookies && isPersonUnknown(endpoint) && consequences.unknownPerson(endpoint, params ?? {})
  if (refusal) return hand(refusal, params)
  if (cookies && !(isSamePerson() && ownCalls.includes(endpoint, cookies, params ?? {}))) return undefined

  const kept = cacheSeconds > 0 && cachedReply(key, cacheSeconds)
  if (kept) return kept
  const keepReply = cacheSeconds > 0 ? awaitReply(key) : undefined

  const startedAt = Date.now()
  // A GET shows its members in the address, and so in logs: the handle stays behind.
  const sent = call.method === 'GET' && cookies ? { ...cookies, s: undefined } : cookies
  const request = composeRequest(endpoint, params, sent, startedAt, firstStart && startedAt - firstStart)
  try {
    await signRequest(request)
    if (context.aborted) return undefined
    endPendingRetry(endpoint)
    const tellPerson = followPerson(endpoint)
    const sending = toHttp(request, call.method)
    const { body = '' } = sending
    const takesLong = params?.isDownload || body instanceof FormData || body.length > longText
    const reply = await inTime((takesLong ? 10 : 2) * minute, async (signal) => {
      const answer = await sendRequest(sending, signal)
      return params?.isDownload && isFile(answer) ? save(answer, params.filename as string | undefined, context) : read(answer, params)
    })
    if (isEnvelope(reply) && !context.aborted) tellPerson?.(reply)
    if (reply === undefined || context.aborted) return undefined
    if (isEnvelope(reply) && reply.message === 'MobileVersionUpgradeRequired') return consequences.upgrade()
    keepReply?.(reply)
    return await screen(reply, call, request.cookies?.s)
  } catch (failure) {
    if (context.aborted) return undefined
    if (call.untilAnswered || (call.retryAfter && !firstStart)) return repeat({ ...call, params }, startedAt, context)
    if (call.errorHandler) return call.errorHandler(failure as Error, endpoint, request)
    return handleError(endpoint, failure, request)
  }
}

async function read(answer: Response, params: Call['params']): Promise<Reply> {
  const text = await readText(answer)
  if (params?.outputformat === 'text') return text
  const reply = text && parse(text)
  if (!reply) throw new Error('The reply is empty.')
  return reply
}

function parse(text: string) {
  try {
    return JSON.parse(text) as UnifyResponse | null
  } catch {
    // The parser's own message quotes the text, which may hold anything about the member.
    throw new Error('The reply is no JSON.')
  }
}

const isEnvelope = (reply: Reply | undefined): reply is UnifyResponse => !!reply && typeof reply === 'object'

/** Acts on what a reply says beside its payload, and gives the caller what is the caller's. */
async function screen(reply: Reply, { endpoint, params }: Call, sentHandle: string | undefined) {
  const { S, UpdateBadgeCount, IsAuthenticated, ActsNoMore } = isEnvelope(reply) ? reply : ({} as Partial<UnifyResponse>)
  if (sentHandle && S && S !== sentHandle) keepHandle(S)
  if (UpdateBadgeCount === true) root.RefreshBadgeCounts?.()
  if (!reply) return null
  if (IsAuthenticated === true) consequences.foundSession()
  if (ActsNoMore) void endActing(endpoint, params ?? {})
  // A call with the `iid` of a mail's link belongs to no sign-in.
  const isLost = IsAuthenticated !== true && !endpoint.startsWith('Auth\\') && !params?.iid
  if (isLost) dropReplies(endpoint, params)
  return hand(isLost ? await consequences.lostSession(endpoint, params ?? {}) : reply, params)
}

/** A download that is refused comes back as a reply in place of the file; its caller doesn't look at it. */
function hand(answer: Reply | void, params: Call['params']) {
  if (params?.isDownload && answer) return service('UI').ShowAlert((answer as UnifyResponse).message || fileNotSaved)
  return answer
}

async function repeat(call: Call, startedAt: number, context: AbortSignal) {
  const due = await untilRetry(call.endpoint, call.retryAfter || call.pause)
  if (context.aborted) return undefined
  if (!due) return null
  const next = { errorHandler: undefined, retryAfter: undefined, pause: Math.min(2 * call.pause, longestPause) }
  return attempt({ ...call, ...next, firstStart: call.firstStart || startedAt }, context)
}
