import type { UnifyResponse } from '#contract/envelope'
import type { EndpointName, ParamsOf, PayloadOf } from '#contract/endpoints'

/** What the HTTP client reports of a failed request; `status` is -1 when no answer arrived. */
export interface RequestFailure {
  status: number
  statusText: string
  message: string
}

export type ErrorHandler = (failure: RequestFailure | Error, service: EndpointName, request: Record<string, unknown>) => unknown

/** A reply; null or nothing once a failure has been handled. */
export type Reply<Name extends EndpointName> = UnifyResponse<PayloadOf<Name>> | null | undefined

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
  RequestDownload<Name extends EndpointName>(service: Name, params?: ParamsOf<Name> & { filename?: string; outputformat?: string }): Promise<undefined>
  /** Drops the cached reply to exactly these parameters, or with "*" to any. */
  ClearCachedData<Name extends EndpointName>(service: Name, params?: ParamsOf<Name> | '*' | null): void
  GetAPIparamsForGeo(): Record<string, unknown>
}

declare module '#framework/modules' {
  interface Services {
    UnifyAPI: UnifyAPI
  }
}
