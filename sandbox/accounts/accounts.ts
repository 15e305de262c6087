import type { AuthPayload, AuthSource, IdentityField } from '#contract/Auth'
import type { Individual } from '#contract/Menu'
import { identityQuestions } from '../data/codes'
import { authSources, brandOf, organizationOf, organizations, sourceOfOrganization, withoutSecrets } from '../data/organizations'
import { people, personByEmail } from '../data/people'

/** Finds a person by what was typed into the sign-in: an e-mail address, or the employer's own number. */
export const findAccount = (typed: string) =>
  isEmail(typed)
    ? personByEmail(typed)
    : people.current.find((each) => each.UniqueID && each.UniqueID.toLowerCase() === typed.trim().toLowerCase())

export const isEmail = (typed: string) => typed.includes('@')

/** The identity provider of the person's organisation, or of the domain of an address that nobody has yet. */
export function sourceOf(person: Individual | undefined, email = ''): AuthSource | undefined {
  if (person) return sourceOfOrganization(person.EmployerID)
  const domain = email.split('@')[1]?.toLowerCase()
  return authSources.current.find((each) => !!domain && each.EmailDomains?.split(',').includes(domain))
}

export const employerWithSource = (source: AuthSource) => organizations.current.find((each) => each.AuthSourceID === source.AuthSourceID)!

/** What anybody may learn who only knows an address or a number. */
export function signInPayload(person: Individual | undefined, source = sourceOf(person), EmployerID = person?.EmployerID): AuthPayload {
  const organization = organizationOf(EmployerID)
  return {
    Individual: person && publicRecord(person),
    AuthSource: source && withoutSecrets(source),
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
