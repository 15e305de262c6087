import type { Individual } from '#contract/Menu'
import { audienceOf, isFor } from '../data/audiences'
import { authSources, type StoredSource } from '../data/authSources'
import { activeGroupsOf, organizationOf, organizations } from '../data/organizations'
import { membersOf, personByID } from '../data/people'
import { furtherRights } from '../data/permissions'
import { remembered } from '../server/state'

type Owner = Pick<StoredSource, 'EmployerID' | 'PartnerID'>

/** Outbound ones first, then the organisation's before the partner's. */
const ranked = (sources: StoredSource[]) =>
  sources.sort(
    (one, other) =>
      Number(!one.Outbound) - Number(!other.Outbound) ||
      Number(!one.EmployerID) - Number(!other.EmployerID) ||
      (one.CoalesceOrder ?? Number.MAX_SAFE_INTEGER) - (other.CoalesceOrder ?? Number.MAX_SAFE_INTEGER),
  )

export const organizationsOf = ({ EmployerID, PartnerID }: Owner) =>
  organizations.current.filter((each) => (EmployerID ? each.EmployerID === EmployerID : each.PartnerID === PartnerID))

export const domainsOf = ({ EmailDomains }: Pick<StoredSource, 'EmailDomains'>) =>
  EmailDomains?.toLowerCase().match(/[^\s,]+/g) ?? ([] as string[])

const isOfDomain = (email: string, source: StoredSource) => domainsOf(source).includes(email.trim().toLowerCase().split('@')[1] ?? '')

export const sourcesOfDomain = (email: string) => ranked(authSources.current.filter((each) => isOfDomain(email, each)))

/** Where somebody joins whom the provider vouches for and nobody has listed. A partner's source has to name the group. */
export function homeOf(source: StoredSource) {
  const groups = organizationsOf(source).flatMap((organization) =>
    activeGroupsOf(organization).map(({ FeatureSetID }) => ({ EmployerID: organization.EmployerID, FeatureSetID })),
  )
  return groups.find((each) => each.FeatureSetID === source.DefaultFeatureSetID) ?? (source.EmployerID ? groups[0] : undefined)
}

const isForAll = ({ AuthSourceID }: StoredSource) => !audienceOf('AuthSource', AuthSourceID).size

function sourcesOfOrganization(EmployerID: number | undefined) {
  const { PartnerID } = organizationOf(EmployerID)!
  return ranked(authSources.current.filter((each) => each.EmployerID === EmployerID || each.PartnerID === PartnerID))
}

/** Whoever runs a provider can sign in as all for whom it vouches: an organisation's gives no partner's rights, a partner's none of our staff's. */
const mayVouch = ({ EmployerID }: StoredSource, person: Individual) =>
  furtherRights(person).every((right) => !EmployerID && right === 'partner-admin')

/** Who has come in through a provider before. */
export const signedOnBefore = remembered(() => new Set<number>())

/** An employee's relatives have an account there only where that is known of them. Others sign in by password. */
const hasAccountAt = (source: StoredSource, { EmployeeID, Email = '' }: Individual) => {
  const { DependentOfID, UniqueID } = personByID(EmployeeID)!
  return !DependentOfID || !!UniqueID || signedOnBefore.current.has(EmployeeID) || isOfDomain(Email, source) || !isForAll(source)
}

/** The identity providers that may vouch for a person, or for an address that nobody has yet. */
export const sourcesOf = (person: Individual | undefined, email = '') =>
  person
    ? sourcesOfOrganization(person.EmployerID).filter(
        (each) => mayVouch(each, person) && isFor(person, 'AuthSource', each.AuthSourceID) && hasAccountAt(each, person),
      )
    : sourcesOfDomain(email).filter((each) => isForAll(each) && homeOf(each))

/** The one that the sign-in takes. */
export const sourceOf = (person: Individual | undefined, email = '') => sourcesOf(person, email).at(0)

/** The outbound source through which everybody of a user group signs in, if there is such a one. Who has further rights doesn't count. */
export function commonSourceOf(EmployerID: number, FeatureSetID: number) {
  const members = membersOf(EmployerID).filter((each) => each.FeatureSetID === FeatureSetID && each.IsActive && !furtherRights(each).length)
  const [source, ...others] = new Set(
    members.length ? members.map((each) => sourceOf(each)) : [sourcesOfOrganization(EmployerID).find(isForAll)],
  )
  return source?.Outbound && !others.length ? source : undefined
}
