export interface HttpRequest {
  url: string
  method: 'POST' | 'GET'
  body?: string | FormData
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

/** Sends a request with the browser's own cookies; in the phone shell it travels over the device's HTTP client. */
export async function sendRequest({ url, method, body }: HttpRequest): Promise<Response> {
  const headers: Record<string, string> = { Accept: 'application/json, text/plain, */*' }
  // A form's type is written with its boundary by the client itself.
  if (!(body instanceof FormData)) headers['Content-Type'] = 'application/json'
  const answer = await fetch(url, { method, body, headers, credentials: 'include' }).catch(noAnswer)
  if (!answer.ok) throw new RequestFailure(answer.status, answer.statusText, `The server answered with status ${answer.status}.`)
  return answer
}

export const readText = (answer: Response) => answer.text().catch(noAnswer)
export const readFile = (answer: Response) => answer.blob().catch(noAnswer)

function noAnswer(error: unknown): never {
  throw new RequestFailure(-1, '', error instanceof Error ? error.message : String(error))
}
