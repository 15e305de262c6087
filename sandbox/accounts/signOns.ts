import { randomUUID } from 'node:crypto'
import type { StoredSource } from '../data/authSources'
import type { Session } from '../server/sessions'
import { remembered } from '../server/state'

/** A sign-on under way at an identity provider, and the session that waits for its end. */
export interface SignOn {
  session: Session
  byPhone: boolean
  source: StoredSource
  /** The address or number typed into the sign-in; the provider asks for it if it's missing. */
  who: string
  /** The provider vouches for this person. */
  isProven?: boolean
}

export const signOns = remembered(() => new Map<string, SignOn>())

export function beginSignOn(signOn: SignOn) {
  const attempt = randomUUID()
  signOns.current.set(attempt, signOn)
  return attempt
}
