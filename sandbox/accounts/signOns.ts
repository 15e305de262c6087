import { randomUUID } from 'node:crypto'
import type { StoredSource } from '../data/authSources'
import { membersByName } from '../data/people'
import type { Person } from '../data/person'
import type { Session } from '../server/sessions'
import { remembered } from '../server/state'
import { findAccount } from './accounts'
import { isAlike } from './entrances'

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

/**
 * At an employer's own provider its people come first, and the ID before the address, which may change. At a partner's, several
 * employers may have given the same ID.
 */
export function accountAt({ EmployerID }: StoredSource, who: string, employeeID = '') {
  const named = EmployerID ? membersByName(EmployerID) : undefined
  return named?.(employeeID) ?? named?.(who) ?? findAccount(who)
}

/** Whether a provider names somebody who has been given a leaver's address: the leaver had another employee ID there. */
export const isSuccessorOf = ({ IsActive, UniqueID }: Person, { source, employeeID }: SignOn) =>
  !IsActive && !!source.EmployerID && !!employeeID && !!UniqueID && !isAlike(UniqueID, employeeID)

export function beginSignOn(signOn: SignOn) {
  const attempt = randomUUID()
  signOns.current.set(attempt, signOn)
  return attempt
}
