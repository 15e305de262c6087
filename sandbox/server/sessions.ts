import { randomUUID } from 'node:crypto'
import type { ResetCode } from '../data/codes'
import { remembered } from './state'

/** One server handle: who is signed in with it, and the device's key since a password sign-in. */
export interface Session {
  handle: string
  /** The person signed in. */
  employeeID?: number
  publickey?: string
  /** The reset code that came from here and was right: one new password may follow. */
  reset?: ResetCode
  /** The person whom an identity provider vouched for. */
  signedOn?: number
  /** Whatever an area needs to remember about this handle. */
  notes: Record<string, unknown>
}

const sessions = remembered(() => new Map<string, Session>())

export function openSession(): Session {
  const session: Session = { handle: randomUUID().replaceAll('-', ''), notes: {} }
  sessions.current.set(session.handle, session)
  return session
}

export const findSession = (handle: string | undefined) => (handle ? sessions.current.get(handle) : undefined)
