/*
 * Prepares an organisation's user groups for sending, adding to each the biometric forms on offer
 * and whether its members have any resource meant for them. The stored groups are copied, not
 * altered.
 */
import type { FeatureSet } from '#contract/Menu'
import { isFor } from '../data/audiences'
import type { OrganizationRecord } from '../data/organizations'
import { membersOf } from '../data/people'
import { resourcesOf } from '../data/resources'
import { groupBy } from '../tools/groupBy'

export const AvailableBiometricForms = [
  { BiometricFormID: 1, Title: 'Annual Screening' },
  { BiometricFormID: 2, Title: "Physician's Results" },
]

/** The user groups as their administrators get them. */
export function groupsAsSent({ EmployerID, FeatureSets }: OrganizationRecord): FeatureSet[] {
  const resources = resourcesOf.current.get(EmployerID) ?? []
  const members = groupBy(membersOf(EmployerID), (each) => each.FeatureSetID)
  // A group without members has no entry in the map and counts as having resources, provided that
  // the organisation has at least one.
  const hasResources = ({ FeatureSetID }: FeatureSet) =>
    resources.some(({ ResourceIDLong }) => members.get(FeatureSetID)?.some((each) => isFor(each, 'Resource', ResourceIDLong)) ?? true)
  return FeatureSets.map((group) => ({ ...group, AvailableBiometricForms, HasResources: hasResources(group) }))
}
