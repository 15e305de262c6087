import type { Call } from '../server/answers'
import { findSession } from '../server/sessions'
import { realIndividual } from '../server/who'
import type { PageAnswer, PageCall } from './index'

/** A page for somebody signed in, who is known by the browser's cookies. The address may name another one to act for. */
export const signedIn =
  (page: (call: Call, url: URL) => PageAnswer) =>
  ({ cookies, url }: PageCall) => {
    const session = findSession(cookies.s)
    const ai = url.searchParams.get('ai') ?? cookies.ai
    const call = session && { session, cookies: { ...cookies, ai }, host: url.hostname, onPhone: false, files: {} }
    return call && realIndividual(call)?.NeedsConfirmation === false ? page(call, url) : undefined
  }
