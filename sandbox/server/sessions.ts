import { randomUUID } from 'node:crypto'
import type { Individual } from '#contract/Menu'
import type { ResetCode } from '../data/codes'
import { personByID } from '../data/people'
import type { Person } from '../data/person'
import { moment } from '../tools/dates'
import { remembered } from './state'

/** One server handle: who is signed in with it, and the device's key since a password sign-in. */
export interface Session {
  handle: string
  /** The person signed in. */
  employeeID?: number
  /** Theirs, if it was open at the sign-in: the session ends with it. */
  account?: Individual
  publickey?: string
  /** The time zone of its latest call. */
  tz?: string
  /** The reset code that came from here and was right: one new password may follow. */
  reset?: ResetCode
  /** The person whom an identity provider vouched for. */
  signedOn?: number
  /** The phone that has registered itself here, for the pushes of the person signed in. */
  device?: number
  /** Whatever an area needs to remember about this handle. */
  notes: Record<string, unknown>
}

const sessions = remembered(() => new Map<string, Session>())

export function openSession(): Session {
  const session: Session = { handle: randomUUID().replaceAll('-', ''), notes: {} }
  sessions.current.set(session.handle, session)
  return session
}

/** Service begins and ends by its person's own clock. */
export function noteZone(session: Session, tz = session.tz) {
  session.tz = tz
  const person = personByID(session.employeeID)
  if (person && tz) person.TimeZone = tz
}

export function signIn(session: Session, person: Person) {
  person.FirstSignIn ||= moment(0)
  if (session.employeeID !== person.EmployeeID) delete session.device
  session.employeeID = person.EmployeeID
  noteZone(session)
  session.account = person.IsActive ? person : undefined
}

export function signOut(session: Session) {
  for (const name of ['employeeID', 'account', 'publickey', 'reset', 'signedOn', 'device'] as const) delete session[name]
}

/** For a new password: whoever came in with the old one is out. */
export function signOutElsewhere({ handle, employeeID }: Session) {
  for (const each of sessions.current.values()) if (each.employeeID === employeeID && each.handle !== handle) signOut(each)
}

export function findSession(handle: string | undefined) {
  const session = sessions.current.get(handle ?? '')
  if (session?.account?.IsActive === false) signOut(session)
  return session
}

/** Whether pushes arrive: a phone that nobody of theirs is signed in on gets none. */
export const hasPhone = (EmployeeID: number) => [...sessions.current.values()].some((each) => each.device && each.employeeID === EmployeeID)
