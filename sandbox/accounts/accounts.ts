import type { AuthPayload, IdentityField } from '#contract/Auth'
import type { Individual } from '#contract/Menu'
import { sourceForSignIn } from '../data/authSources'
import { identityQuestions } from '../data/codes'
import { brandOf, organizationOf } from '../data/organizations'
import { passwords, people, personByEmail } from '../data/people'
import { sourceOf } from './sources'

/** Finds a person by what was typed into the sign-in: an e-mail address, or the employer's own number. */
export const findAccount = (typed: string) =>
  isEmail(typed)
    ? personByEmail(typed)
    : people.current.find((each) => each.UniqueID && each.UniqueID.toLowerCase() === typed.trim().toLowerCase())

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

/** The questions to a person, unless every answer given is right. */
export function openQuestions(person: Individual | undefined, given: IdentityField[] = []): IdentityField[] | undefined {
  const questions = identityQuestions.current.get(person?.EmployeeID ?? 0) ?? []
  const plain = (text = '') => text.trim().toLowerCase()
  const answered = questions.every(({ Name, Value }) => plain(given.find((field) => field.Name === Name)?.Value) === plain(Value))
  return answered ? undefined : questions.map(({ Name, Display }) => ({ Name, Display }))
}
