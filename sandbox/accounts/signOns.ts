import { randomUUID } from 'node:crypto'
import type { StoredSource } from '../data/authSources'
import { membersByName } from '../data/people'
import type { Session } from '../server/sessions'
import { remembered } from '../server/state'
import { findAccount } from './accounts'
import { organizationsOf } from './sources'

/** A sign-on under way at an identity provider, and the session that waits for its end. */
export interface SignOn {
  session: Session
  byPhone: boolean
  source: StoredSource
  /** The address or number typed into the sign-in; the provider asks for it if it's missing. */
  who: string
  /** The employee ID that the provider tells, if any. */
  employeeID?: string
  /** The provider vouches for this person. */
  isProven?: boolean
}

export const signOns = remembered(() => new Map<string, SignOn>())

/** The ID comes first: it stays when an address changes. An employer's own people come before others with the same one. */
export function accountAt(source: StoredSource, who: string, employeeID = '') {
  const listed = organizationsOf(source).map((each) => membersByName(each.EmployerID))
  const known = [employeeID, who].filter(Boolean).flatMap((name) => listed.flatMap((memberNamed) => memberNamed(name) ?? []))
  return known[0] ?? findAccount(who)
}

/** Who has come in through a provider before. */
export const signedOnBefore = remembered(() => new Set<number>())

export function beginSignOn(signOn: SignOn) {
  const attempt = randomUUID()
  signOns.current.set(attempt, signOn)
  return attempt
}
