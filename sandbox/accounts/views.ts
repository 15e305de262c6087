import type { FeatureSet, Individual, Organization } from '#contract/Menu'
import { activeEmployerGroupsOf } from '../data/employerGroups'
import { serviceStartOf } from '../data/people'
import { activeGroupsOf, type OrganizationRecord } from '../data/organizations'
import { statusOf } from '../data/statuses'
import { may, permissionsOf } from '../server/who'

/** Whatever else is stored in a group, such as the ways to join it, stays with those who run the programme. */
const groupFieldsForMembers = /^(FeatureSetID|Name|PlanID|BiometricFormID|MaxAllowedActiveGoals)$|^(Allow|Has|AnyoneCan|IndName)/

const groupForMembers = (group: FeatureSet) =>
  Object.fromEntries(Object.entries(group).filter(([name]) => groupFieldsForMembers.test(name))) as FeatureSet

/** Before the address is confirmed, nobody can tell whose account it is: its reader learns little more than at the sign-in. */
const fieldsForUnconfirmed =
  /^(Employ|Encrypted|Partner|FeatureSet|Allow|minversion|Needs|Prompt)|^(First|Last|Full)Name$|^Email$|^Is(Active|Registered|RegistrationConfirmed)$|^EligibleAndActive$/

export function personAsSent(person: Individual, reader: Individual): Individual {
  const sent = {
    SpoofedByAdmin: false,
    ...person,
    // By this the app says for which days something can be reported. Those before an absence are among them.
    EligibilityStart: serviceStartOf(person),
    TimeZone: undefined,
    EmployeePermissionList: permissionsOf(person),
    FeatureSet: person.FeatureSet && groupForMembers(person.FeatureSet),
  }
  if (!reader.NeedsConfirmation) return sent
  return Object.fromEntries(Object.entries(sent).filter(([name]) => fieldsForUnconfirmed.test(name))) as typeof sent
}

function forMembers({ EmployerID, Organization, LegalName, Website, SmallLogoPath, LargeLogoPath }: OrganizationRecord): Organization {
  return { EmployerID, Organization, LegalName, Website, SmallLogoPath, LargeLogoPath, ...statusOf(EmployerID) }
}

function forAdministrators(organization: OrganizationRecord): Organization {
  const { EmployerID, FeatureSets, BillChallengesOnDemand, BillEventsOnDemand, BillSurveysOnDemand } = organization
  const FeatureSetsActive = activeGroupsOf(organization)
  return {
    ...forMembers(organization),
    FeatureSets,
    FeatureSetsActive,
    HasRewards: FeatureSetsActive.some((each) => each.AllowBenefit),
    HasBiometrics: FeatureSetsActive.some((each) => each.AllowBiometrics),
    ActiveEmployerGroups: activeEmployerGroupsOf(EmployerID),
    BillChallengesOnDemand,
    BillEventsOnDemand,
    BillSurveysOnDemand,
  }
}

/** What the person signed in gets of the organisation acted for. Whoever has any permission helps to run the programme. */
export function organizationFor(real: Individual, organization: OrganizationRecord): Organization {
  if (may(real, 'kestrova-admin-tools')) return { ...organization, ...forAdministrators(organization) }
  return permissionsOf(real).length ? forAdministrators(organization) : forMembers(organization)
}
