import type { EndpointName, ParamsOf, PayloadOf } from '#contract/endpoints'
import type { UnifyResponse } from '#contract/envelope'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import type { RequestFailure } from '#platform/http'
import { attempt, type Call } from './call'
import { inContext } from './context'
import { handleError, reportOnly } from './failures'
import { handleEndpoint } from './handle'
import { dropReplies } from './replyCache'
import { locationParams } from './request'
import { noteSave } from './saving'

export type ErrorHandler = (failure: RequestFailure | Error, service: EndpointName, request: Record<string, unknown>) => unknown

/** A reply, or for some endpoints the text itself; null or nothing once a failure has been handled. */
export type Reply<Name extends EndpointName> =
  (PayloadOf<Name> extends string ? PayloadOf<Name> : UnifyResponse<PayloadOf<Name>>) | null | undefined

/** The one road to the server. A call never fails toward its caller. */
export interface UnifyAPI {
  Request<Name extends EndpointName>(
    service: Name,
    params?: ParamsOf<Name> | null,
    cacheseconds?: number,
    method?: 'POST' | 'GET',
    ignoreAndCacheErrors?: boolean,
    startTimestamp?: number,
    errorHandler?: ErrorHandler,
    retryOnFailureMs?: number,
  ): Promise<Reply<Name>>
  /** Like `Request`, for a reply that is a file: it is saved and opened. */
  RequestDownload<Name extends EndpointName>(
    service: Name,
    params?: ParamsOf<Name> & { filename?: string; outputformat?: string },
  ): Promise<undefined>
  /** Drops the cached reply to exactly these parameters, or with "*" to any. */
  ClearCachedData<Name extends EndpointName>(service: Name, params?: ParamsOf<Name> | '*' | null): void
  GetAPIparamsForGeo(): Record<string, unknown>
}

declare module '#framework/modules' {
  interface Services {
    UnifyAPI: UnifyAPI
  }
}

/** The screen has more to show than the file, and stays. */
const tellFailedDownload: ErrorHandler = (failure, endpoint, request) => {
  service('UI').ShowAlert('The file could not be downloaded. Please check your connection and try again.')
  return reportOnly(failure, endpoint, request)
}

/** The handle is the device's, whoever is signed in: its fetch outlives every context. */
const always = new AbortController().signal

async function perform(call: Call): Promise<never> {
  const road = async (context: AbortSignal) => {
    try {
      return await attempt(call, context)
    } catch (error) {
      return context.aborted ? undefined : handleError(call.endpoint, error, { ...call.params })
    }
  }
  return (await (call.endpoint === handleEndpoint ? road(always) : inContext(road))) as never
}

export function createUnifyAPI(): UnifyAPI {
  root.mobileSessionAuthInProgress = false
  // Any of the cached replies may be the one that couldn't be drawn.
  on('drawingFailed', () => dropReplies('', '*'))
  return {
    Request(endpoint, params, cacheseconds, method, ignoreAndCacheErrors, startTimestamp, errorHandler, retryOnFailureMs) {
      const reply = perform({
        endpoint,
        params: params as Call['params'],
        cacheSeconds: cacheseconds ?? 0,
        method: method ?? 'POST',
        untilAnswered: !!ignoreAndCacheErrors,
        firstStart: startTimestamp ?? 0,
        errorHandler,
        retryAfter: retryOnFailureMs,
        pause: 1000,
      })
      noteSave(endpoint, params ?? {}, reply)
      return reply
    },
    RequestDownload: (endpoint, params) => {
      const request = { ...params, outputformat: params?.outputformat || 'csv', isDownload: true }
      return service('UnifyAPI').Request(endpoint, request as never, 0, 'POST', false, 0, tellFailedDownload) as Promise<undefined>
    },
    ClearCachedData: dropReplies,
    GetAPIparamsForGeo: () => locationParams(service('KvCookies').getAll()),
  }
}
