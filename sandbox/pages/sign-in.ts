import { personByEmail } from '../data/people'
import { findSession, openSession, signIn } from '../server/sessions'
import type { PageAnswer, PageCall } from './index'

/** For tests of other screens: signs somebody in, in the session of the given handle or in a new one. */
export function signInForTests({ form }: PageCall): PageAnswer {
  const person = personByEmail(form.get('email') ?? '')
  if (!person) return undefined
  const session = findSession(form.get('handle') ?? '') ?? openSession()
  signIn(session, person)
  return { type: 'text/plain', data: session.handle }
}
