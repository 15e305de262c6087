import type { EndpointName } from '#contract/endpoints'
import type { UnifyResponse } from '#contract/envelope'
import type { RootData } from '#contract/Menu'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { personNote } from '#platform/person-note'
import { endContext } from './context'

const changesPerson = /^Auth\\Auth(Login|Logout|SignUp|UpdatePassword)$/

/** What this tab last noted or learned: the person's id, or a mark of its own while nobody can tell. */
let ownNote: string | undefined
let leaving = false

const shownPerson = () => root.RootData?.RealIndividual?.EmployeeID?.toString()

/**
 * The tabs of a browser share the handle, which outlives a sign-in, and so they share a note of who is signed in. A tab
 * that shows somebody else sends nothing more.
 */
export function isSamePerson() {
  const shown = shownPerson()
  const noted = shown && personNote.read()
  if (noted && noted !== shown && noted !== ownNote) startAnew()
  return !leaving
}

/** Another tab has left its mark, and no menu has said yet who is signed in now. Who signs out here needn't know. */
export function isPersonUnknown(endpoint: EndpointName) {
  const noted = !leaving && shownPerson() && personNote.read()
  return !!noted && noted !== ownNote && !personNote.namesSomebody() && !changesPerson.test(endpoint)
}

/** Somebody is about to sign in or out: until a menu has said who, no other tab may count on its person. */
export const doubtPerson = () => personNote.write((ownNote = `?${Math.random()}`))

/** For a call that goes out now; the function that it gives takes the reply. */
export function followPerson(endpoint: EndpointName): ((reply: UnifyResponse) => void) | undefined {
  if (endpoint !== 'Menu' && !changesPerson.test(endpoint)) return
  const before = personNote.read()
  if (endpoint === 'Menu') return ({ payload }) => learn((payload as RootData | undefined)?.RealIndividual?.EmployeeID?.toString(), before)
  doubtPerson()
  return ({ success }) => {
    if (!success && before && personNote.read() === ownNote) personNote.write((ownNote = before))
  }
}

function learn(person: string | undefined, notedBefore: string | undefined) {
  if (!person) return
  // What has been noted meanwhile is newer than this reply. If this tab did it, somebody is about to sign in or out here.
  const noted = personNote.read()
  if (noted === notedBefore) personNote.write(person)
  else if (noted === ownNote) return
  if (ownNote && ownNote === shownPerson() && ownNote !== person) startAnew()
  ownNote = person
}

const elsewhere =
  'Somebody has signed in or out in another window. What you were about to save here was not saved, and this page will start again.'

export function startAnew(why = elsewhere) {
  if (leaving) return
  leaving = true
  endContext()
  const start = Environment.purpose === 'api' ? navigation.href(navigation.current.name, navigation.current.params) : undefined
  service('UI').ShowAlert(why, undefined, () => navigation.openPage(start ?? '/'))
}
