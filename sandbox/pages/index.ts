import type { IncomingMessage, ServerResponse } from 'node:http'
import { firstPort } from '../server/ports'
import { fileStreamer } from './file-streamer'
import { mail } from './mail'
import { memberVerification } from './member-verification'
import { map } from './map'
import { signInForTests } from './sign-in'
import { signOn } from './sign-on'
import { stripe } from './stripe'

export interface PageCall {
  url: URL
  /** What a form posted. */
  form: URLSearchParams
  /** The browser's cookies. */
  cookies: Record<string, string>
}

/** A page, or the address of the next one; nothing when what was asked for isn't there. */
export type PageAnswer =
  | { html: string }
  | { type: string; data: string | Buffer; headers?: Record<string, string>; status?: number }
  | { redirect: string }
  | undefined

/** What the server shows in a browser beside the three front ends, by path. */
const pages: Record<string, (call: PageCall) => PageAnswer | Promise<PageAnswer>> = {
  ...mail,
  ...map,
  ...signOn,
  ...stripe,
  '/trellan/handlers/member_verification.php': memberVerification,
  '/file-streamer': fileStreamer,
  '/sandbox/sign-in': signInForTests,
}

/** The pages of an area. */
export const addPages = (more: typeof pages) => void Object.assign(pages, more)

/** What the phone app opens in the system's browser. The server shares its origin with the console, which here has a port of its own. */
const ofConsole = /^\/(preferences\?|login\?reset=|eligibility-upload\/review\/|add-activity\/review\/)/

/** Answers an address of ours; false when it is none. */
export async function answerPage(
  request: IncomingMessage,
  response: ServerResponse,
  url: URL,
  readBody: () => Promise<Buffer>,
): Promise<boolean> {
  if (request.socket.localPort === firstPort && ofConsole.test(url.pathname + url.search)) {
    response.writeHead(303, { Location: `http://localhost:${firstPort + 1}${url.pathname}${url.search}` }).end()
    return true
  }
  const page = pages[url.pathname]
  if (!page) return false
  const form = new URLSearchParams(request.method === 'POST' ? (await readBody()).toString() : '')
  const cookies = Object.fromEntries((request.headers.cookie ?? '').split('; ').map((pair) => pair.split('=', 2) as [string, string]))
  const answer = await page({ url, form, cookies })
  if (!answer) response.writeHead(404).end()
  else if ('redirect' in answer) response.writeHead(303, { Location: answer.redirect }).end()
  else if ('html' in answer) response.writeHead(200, { 'Content-Type': 'text/html; charset=utf-8' }).end(answer.html)
  else response.writeHead(answer.status ?? 200, { 'Content-Type': answer.type, ...answer.headers }).end(answer.data)
  return true
}
