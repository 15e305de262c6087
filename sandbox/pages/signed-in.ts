import type { Call } from '../server/answers'
import { findSession } from '../server/sessions'
import { realIndividual } from '../server/who'
import type { PageAnswer, PageCall } from './index'

/** A page for somebody signed in, who is known by the browser's cookies. */
export const signedIn =
  (page: (call: Call, url: URL) => PageAnswer) =>
  ({ cookies, url }: PageCall) => {
    const session = findSession(cookies.s)
    const call = session && { session, cookies, host: url.hostname, onPhone: false, files: {} }
    return call && realIndividual(call)?.NeedsConfirmation === false ? page(call, url) : undefined
  }
