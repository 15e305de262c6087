import type { EndpointName } from '#contract/endpoints'
import type { CookieBundle } from '#contract/envelope'
import { broadcast } from '#framework/events'

declare module '#framework/events' {
  interface Events {
    /** What belonged to the member before must go. */
    contextBegins: []
  }
}

let context = new AbortController()

/** A build whose pages share their cookies says here whether a call still belongs to what its page shows, and may complete its cookies. */
export const ownCalls: { includes(endpoint: EndpointName, cookies: CookieBundle, given: object): boolean } = { includes: () => true }

/**
 * A signed-in context begins with each sign-in, each change of the member acted for, and each log-out of a signed-in
 * member. Calls of the one before end with nothing: no reply or failure of theirs shows, is kept or has consequences,
 * and none is sent again.
 */
export function beginContext() {
  const before = context
  context = new AbortController()
  before.abort()
  broadcast('contextBegins')
}

/** Before the page starts anew: until then it belongs to nobody, and whatever it still begins ends with nothing. */
export function endContext() {
  context.abort()
  broadcast('contextBegins')
}

/** Notes the context of this moment; the answer tells later whether it still lasts. */
export function noteContext() {
  const { signal } = context
  return () => !signal.aborted
}

/** Gives the result of `work`, or nothing as soon as the context in which it started is over. */
export function inContext<Result>(work: (context: AbortSignal) => Promise<Result>): Promise<Result | undefined> {
  const { signal } = context
  return new Promise((resolve, reject) => {
    const end = () => resolve(undefined)
    signal.addEventListener('abort', end)
    void work(signal)
      .then(resolve, reject)
      .finally(() => signal.removeEventListener('abort', end))
  })
}
