/** A file of the app that is asked for. */
export interface HttpRequest {
  url: string
}

export class HttpFailure extends Error {
  constructor(
    /** The answer's status, or -1 when none arrived. */
    readonly status: number,
    readonly config: HttpRequest,
  ) {
    super(`${config.url}: ${status === -1 ? 'no answer' : status}`)
  }
}

export interface HttpInterceptor {
  request(config: HttpRequest): HttpRequest
  requestError(failure: HttpFailure): Promise<never>
  response(response: Response): Response
  responseError(failure: HttpFailure): Promise<Response>
}

/** Every request for a file of the app passes through these. Calls of the server's API don't. */
export const interceptors: HttpInterceptor[] = []

/** Gets a file; a failure is an `HttpFailure`. */
export function get(config: HttpRequest): Promise<Response> {
  const request = interceptors.reduce((passed, interceptor) => interceptor.request(passed), config)
  return interceptors.reduce((answer, { response, responseError }) => answer.then(response, responseError), send(request))
}

async function send(config: HttpRequest) {
  const response = await fetch(config.url).catch(() => undefined)
  if (!response?.ok) throw new HttpFailure(response?.status ?? -1, config)
  return response
}
