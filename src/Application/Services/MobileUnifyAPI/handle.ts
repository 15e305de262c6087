import type { CookieBundle } from '#contract/envelope'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { handleError } from './failures'

declare module '#framework/root' {
  interface Root {
    /** The session's handle, as last learned. */
    s?: string
    mobileSessionAuthInProgress?: boolean
  }
}

export const handleEndpoint = 'Auth\\AuthMobileSession'

let fetching: Promise<string | undefined> | undefined

/** The cookies with a session handle among them; null when the server gives none. Only one fetch runs at a time. */
export async function cookiesWithHandle(): Promise<CookieBundle | null> {
  const bundle = await service('KvCookies').mobileLoadAndGetAll()
  if (!bundle.s) {
    fetching ??= fetchHandle().finally(() => (fetching = undefined))
    const handle = await fetching
    if (!handle) return null
    bundle.s = handle
  }
  root.s = bundle.s
  return bundle
}

async function fetchHandle() {
  root.mobileSessionAuthInProgress = true
  const reply = await service('UnifyAPI').Request(handleEndpoint, {})
  root.mobileSessionAuthInProgress = false
  const handle = reply?.success ? reply.payload?.handle : undefined
  if (handle) keepHandle(handle)
  // Nobody waits for this call who could show the refusal.
  else if (reply) handleError(handleEndpoint, new Error(reply.message ?? 'The server gave no session handle.'), {})
  return handle
}

export function keepHandle(handle: string) {
  root.s = handle
  service('KvCookies').put('s', handle)
}
