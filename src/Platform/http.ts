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
export async function sendRequest({ url, method, body, forFile }: HttpRequest): Promise<Response> {
  const headers: Record<string, string> = { Accept: 'application/json, text/plain, */*' }
  // A form's type is written with its boundary by the client itself.
  if (!(body instanceof FormData)) headers['Content-Type'] = 'application/json'
  const options: RequestInit = { method, body, headers, credentials: 'include' }
  const answer = await (forFile ? http.fetchFile(url, options) : fetch(url, options)).catch(noAnswer)
  if (!answer.ok) throw new RequestFailure(answer.status, answer.statusText || String(answer.status), `The server answered with status ${answer.status}.`)
  return answer
}

export const readText = (answer: Response) => answer.text().catch(noAnswer)
export const readFile = (answer: Response) => answer.blob().catch(noAnswer)

function noAnswer(error: unknown): never {
  const message = error instanceof Error ? error.message : String(error)
  throw new RequestFailure(-1, /time(d )?out/i.test(message) ? 'timeout' : 'connection', message)
}
