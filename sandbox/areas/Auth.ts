import { ok, refuse, type Answers } from '../answers'
import { brandOf } from '../data/organizations'
import { passwords, personByEmail, personByLongID } from '../data/people'
import { openSession } from '../sessions'
import { individual } from '../who'

export const auth: Answers = {
  'Auth\\AuthMobileSession': () => ok({ handle: openSession().handle }),

  'Auth\\AuthBranding': (_, call) => ok({ branding: brandOf(individual(call)?.EmployerID) }),

  'Auth\\AuthIdentify': ({ emailorid = '' }) => {
    const person = personByEmail(emailorid)
    return person ? ok({ Individual: person, emailWasEntered: true }) : refuse('We could not find an account with these details.')
  },

  'Auth\\AuthLogin': ({ employeeIDLong, password, publickey }, { session }) => {
    const person = personByLongID(employeeIDLong)
    if (!person || passwords.current.get(person.EmployeeID) !== password) return refuse('This password is not right. Please try again.')
    session.employeeID = person.EmployeeID
    session.publickey = publickey
    return ok()
  },

  'Auth\\AuthLogout': (_, { session }) => {
    delete session.employeeID
    delete session.publickey
    return ok()
  },

  'Auth\\AuthGetIndividualWithStatus': (_, call) => {
    const person = individual(call)
    if (!person) return refuse('Please sign in.')
    const payload = { Individual: person, branding: brandOf(person.EmployerID) }
    return person.EligibleAndActive ? ok(payload) : { ...refuse('Your account is no longer active.'), payload }
  },
}
