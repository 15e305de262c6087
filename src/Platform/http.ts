import { facility } from './facility'

export interface HttpRequest {
  url: string
  method: 'POST' | 'GET'
  body?: string | FormData
  /** The reply is expected to be a file. */
  forFile?: boolean
}

export interface Http {
  fetchFile(url: string, options: RequestInit): Promise<Response>
}

/** What is known of a request that failed; `status` is -1 when no answer arrived at all. */
export class RequestFailure extends Error {
  constructor(
    readonly status: number,
    readonly statusText: string,
    message: string,
  ) {
    super(message)
  }

  toJSON() {
    const { status, statusText, message } = this
    return { status, statusText, message }
  }
}

/** In the native shell `fetch` goes through the device's HTTP client, but takes every reply to a POST for text. */
const http = facility<Http>({ fetchFile: (url, options) => fetch(url, options) }, () => import('./native/http'))

/** Sends a request with the client's own cookies. */
export async function sendRequest({ url, method, body, forFile }: HttpRequest, signal?: AbortSignal): Promise<Response> {
  const headers: Record<string, string> = { Accept: 'application/json, text/plain, */*' }
  // A form's type is written with its boundary by the client itself.
  if (!(body instanceof FormData)) headers['Content-Type'] = 'application/json'
  const options: RequestInit = { method, body, headers, credentials: 'include', signal }
  const answer = await (forFile ? http.fetchFile(url, options) : fetch(url, options)).catch(noAnswer)
  if (!answer.ok)
    throw new RequestFailure(answer.status, answer.statusText || String(answer.status), `The server answered with status ${answer.status}.`)
  return answer
}

/** Fails once the time is over, also where the device's client doesn't heed the signal. */
export function inTime<Result>(milliseconds: number, exchange: (signal: AbortSignal) => Promise<Result>) {
  const limit = new AbortController()
  return new Promise<Result>((resolve, reject) => {
    const timer = setTimeout(() => {
      reject(new RequestFailure(-1, 'timeout', 'The server did not answer in time.'))
      limit.abort()
    }, milliseconds)
    void exchange(limit.signal)
      .then(resolve, reject)
      .finally(() => clearTimeout(timer))
  })
}

export const readText = (answer: Response) => answer.text().catch(noAnswer)
export const readFile = (answer: Response) => answer.blob().catch(noAnswer)

function noAnswer(error: unknown): never {
  const message = error instanceof Error ? error.message : String(error)
  throw new RequestFailure(-1, /time(d )?out/i.test(message) ? 'timeout' : 'connection', message)
}
