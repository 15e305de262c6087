import { remembered } from '../server/state'
import { day } from '../tools/dates'
import { idAfter } from '../tools/ids'
import { authSources } from './authSources'
import { sampleDrivers, sampleRegulars } from './peopleSamples'
import { newPerson, type Person, type PersonDraft, type StoredPerson } from './person'

export const samplePassword = 'kestrova'

/** The accounts and colleagues whose activities, challenges and visits fill the members' screens. */
export const regulars = remembered((): readonly Person[] => sampleRegulars().map(newPerson))

/** Those of the regulars who are there to fill lists and reports. */
export const colleagues = () => regulars.current.filter((each) => each.EmployeeID > 200)

/** Everybody the server knows. */
export const people = remembered((): readonly Person[] => [...regulars.current, ...sampleDrivers.map(newPerson)])

export const hasSamplePassword = (person: Person) =>
  !!person.IsRegistered && !authSources.current.some((each) => each.Outbound && each.EmployerID === person.EmployerID)

/** By EmployeeID; a person without one has yet to sign up, or signs in at an identity provider. */
export const passwords = remembered(
  () => new Map(people.current.filter(hasSamplePassword).map((each) => [each.EmployeeID, samplePassword])),
)

const byID = remembered(() => new Map(people.current.map((each) => [each.EmployeeID, each])))

export const personByID = (EmployeeID: number | undefined) => byID.current.get(EmployeeID!)
/** The first day of somebody's service, also if they have left and returned since. */
export function serviceStartOf({ EmployeeID }: Pick<Person, 'EmployeeID'>) {
  const { EligibilityStart = '', Absences = [] } = personByID(EmployeeID)!
  return [EligibilityStart, ...Absences.map((each) => each.Start)].sort()[0]!
}
export const personByEmail = (email: string) =>
  people.current.find((each) => each.Email && each.Email.toLowerCase() === email.trim().toLowerCase())

/** Whose an address was until it was changed, in lower case. */
const formerAddresses = remembered(() => new Map<string, Person>())
export const noteFormerAddress = (person: Person, email: string) => void formerAddresses.current.set(email.toLowerCase(), person)

/** Who had this address before, as long as nobody else has it and their account is open. */
export function personMovedFrom(email: string) {
  const person = formerAddresses.current.get(email.trim().toLowerCase())
  return person?.IsActive && !personByEmail(email) ? person : undefined
}

export const personByLongID = (long: string | undefined) => (long ? people.current.find((each) => each.EmployeeIDLong === long) : undefined)

/** Everybody of an organisation, the deactivated too. */
export const membersOf = (EmployerID: number | undefined) => people.current.filter((each) => each.EmployerID === EmployerID)

/** For many look-ups in one organisation, by e-mail address or employee ID. */
export function membersByName(EmployerID: number) {
  const names = (each: Person) => [each.Email, each.UniqueID].flatMap((name) => (name ? [[name.toLowerCase(), each] as const] : []))
  const byName = new Map(membersOf(EmployerID).flatMap(names))
  return (name: string) => byName.get(name.trim().toLowerCase())
}

export const tagsAmong = (members: Person[]) => [...new Set(members.flatMap((each) => each.Tags))].sort()

/** The one way in: the list and its index stay in step. */
export function storePerson(draft: PersonDraft) {
  const known = personByID(draft.EmployeeID)
  if (known) throw new Error(`${draft.Email} would get the id of ${known.Email}.`)
  const person = newPerson(draft)
  ;(people.current as Person[]).push(person)
  byID.current.set(person.EmployeeID, person)
  return person
}

/** Adds somebody who has yet to sign up. Their service begins today, unless it is told. */
export function addPerson(Email: string, FirstName: string, LastName: string, EmployerID: number, more: Partial<StoredPerson> = {}) {
  const EmployeeID = idAfter(people.current, 'EmployeeID')
  const draft = { EmployeeID, Email, FirstName, LastName, EmployerID, EligibilityStart: day(0), FirstSignIn: '', GroupEntered: day(0) }
  return storePerson({ ...draft, IsRegistered: false, PromptForTOSAgreement: true, ...more })
}
