import type { AuthPayload, IdentityField } from '#contract/Auth'
import type { Individual } from '#contract/Menu'
import { sourceForSignIn } from '../data/authSources'
import { identityQuestions } from '../data/codes'
import { brandOf, organizationOf } from '../data/organizations'
import { passwords, people, personByEmail, personMovedFrom } from '../data/people'
import type { Person } from '../data/person'
import { isAlike } from './entrances'
import { sourceOf } from './sources'

/** Whom an e-mail address or an employee ID may mean: employers give their IDs without knowing of each other's. */
export const accountsNamed = (typed: string) =>
  isEmail(typed) ? [personByEmail(typed)].flatMap((each) => each ?? []) : people.current.filter((each) => isAlike(each.UniqueID, typed))

/** The account that is meant, if only one can be. */
export function findAccount(typed: string) {
  const [found, ...others] = accountsNamed(typed)
  return others.length ? undefined : found
}

/** What somebody reads who types an address that their account no longer has: else it would seem gone, and a sign-up would open an empty one. */
export function whyMoved(email: string) {
  const person = personMovedFrom(email)
  const present = person?.Email ? 'your new address' : 'your employee ID'
  return person && `Your account no longer has this e-mail address. Please sign in with ${present}, or ask your benefits administrator.`
}

export const isEmail = (typed: string) => typed.includes('@')

export const isPasswordOf = (person: Individual, password: string) => !!password && passwords.current.get(person.EmployeeID) === password

/** What anybody may learn who only knows an address or a number. */
export function signInPayload(person: Individual | undefined, source = sourceOf(person), EmployerID = person?.EmployerID): AuthPayload {
  const organization = organizationOf(EmployerID)
  return {
    Individual: person && publicRecord(person),
    AuthSource: source && sourceForSignIn(source),
    ...(organization && { branding: brandOf(EmployerID), orgName: organization.Organization, employerImgURL: organization.SmallLogoPath }),
  }
}

const publicRecord = ({ EmployeeIDLong, FirstName, LastName, Email, UniqueID, IsRegistered, PromptForTOSAgreement }: Individual) => ({
  EmployeeIDLong,
  FirstName,
  LastName,
  Email,
  UniqueID,
  IsRegistered,
  PromptForTOSAgreement,
})

const employerQuestion: IdentityField = { Name: 'Employer', Display: 'Employer' }
const plain = (text = '') => text.replaceAll('&', ' and ').trim().replace(/\s+/g, ' ').toLowerCase()

/** "Brightwater" will do for Brightwater Foods. */
function worksFor({ EmployerID }: Individual, answer: string) {
  const { Organization, LegalName } = organizationOf(EmployerID)!
  return !!answer && [Organization, LegalName].some((name) => `${plain(name)} `.startsWith(`${answer} `))
}

/** Which of these accounts is meant, or the questions that still have no right answer. Several accounts have several employers. */
export function whoIsMeant(accounts: readonly Person[], given: IdentityField[] = []): { person?: Person; questions?: IdentityField[] } {
  const answerTo = (question: IdentityField) => plain(given.find(({ Name }) => Name === question.Name)?.Value)
  const first = accounts.length > 1 ? [employerQuestion] : []
  const [person, ...others] = first.length ? accounts.filter((each) => worksFor(each, answerTo(employerQuestion))) : accounts
  if (first.length && (!person || others.length)) return { questions: first }
  const own = identityQuestions.current.get(person?.EmployeeID ?? 0) ?? []
  if (own.every((each) => answerTo(each) === plain(each.Value))) return { person }
  return { questions: [...first, ...own.map(({ Name, Display }) => ({ Name, Display }))] }
}
