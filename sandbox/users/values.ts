import { userLabels, type UserField, type UserRow, type UserValues } from '#contract/ManageUsers'
import { recordsOf } from '../data/activityRecords'
import { activeGroupsOf, organizationOf } from '../data/organizations'
import { addPerson, personByID } from '../data/people'
import { orgAdmin } from '../data/permissions'
import { genders, type Person } from '../data/person'
import { keepWorth } from '../payouts/worth'
import { changeEnd, keepRewardsOf, wholeFamilyOf } from '../plans/reckoning'
import { day } from '../tools/dates'

export const userFields = Object.keys(userLabels) as UserField[]

export const isSame = (one: string | null | undefined, other: string | null | undefined) =>
  (one ?? '').toLowerCase() === (other ?? '').toLowerCase()
export const groupNamed = (EmployerID: number, name: string) =>
  activeGroupsOf(organizationOf(EmployerID)!).find((each) => isSame(each.Name, name))
/** Rosters often have "F" and "M"; an "N" may mean that none was given. */
export const genderNamed = (name: string) =>
  genders.find((each) => isSame(each.Name, name) || (/^[fm]$/i.test(name) && isSame(each.Name[0], name)))
export const tagsIn = (text: string) => [...new Set(text.split(/[,;]/).flatMap((tag) => tag.trim() || []))]

/** The name under which a user stands in another's "Dependent Of". */
export const nameOf = (person: Person | undefined) => person?.Email || person?.UniqueID || ''

export const valuesOf = (person: Person): UserValues => ({
  FirstName: person.FirstName,
  LastName: person.LastName,
  Email: person.Email ?? '',
  UniqueCompanyID: person.UniqueCompanyID,
  UniqueID: person.UniqueID,
  FeatureSetName: person.FeatureSet?.Name ?? '',
  EligibilityStart: person.EligibilityStart || null,
  EligibilityEnd: person.EligibilityEnd || null,
  Tags: person.Tags.join(', '),
  DependentOf: nameOf(personByID(person.DependentOfID)),
  Phone: person.Phone ?? '',
  BirthDate: person.BirthDate ?? null,
  Gender: genders.find((each) => each.GenderID === person.GenderID)?.Name ?? '',
})

export const isAdministrator = ({ EmployeePermissionList }: Person) => !!EmployeePermissionList?.includes('org-admin')

export const rowOf = (person: Person): UserRow => ({
  EmployeeID: person.EmployeeID,
  ...valuesOf(person),
  Admin: isAdministrator(person),
  IsActive: person.IsActive,
  BounceDetected: person.BounceDetected ?? null,
})

/** Somebody who starts today in the organisation's first user group. */
export const blankUser = (EmployerID: number): UserValues => ({
  ...(Object.fromEntries(userFields.map((field) => [field, ''])) as Record<UserField, string>),
  FeatureSetName: activeGroupsOf(organizationOf(EmployerID)!)[0]?.Name ?? '',
  EligibilityStart: day(0),
})

/** The fields in which the values differ from what is stored. */
export function changesTo(person: Person, values: Partial<UserValues>): Partial<UserValues> {
  const before = valuesOf(person)
  const changed = userFields.filter((field) => field in values && (values[field]?.trim() ?? '') !== (before[field] ?? ''))
  return Object.fromEntries(changed.map((field) => [field, values[field]?.trim() ?? '']))
}

/** Writes changes that have passed the rules. */
export function change(person: Person, changes: Partial<UserValues>, named: (name: string) => Person | undefined) {
  const { EligibilityStart } = person
  for (const [field, value] of Object.entries(changes) as [UserField, string | null][]) {
    const text = value?.trim() ?? ''
    if (field === 'FeatureSetName') continue
    if (field === 'Tags') person.Tags = tagsIn(text)
    else if (field === 'DependentOf') person.DependentOfID = named(text)?.EmployeeID
    else if (field === 'Gender') person.GenderID = genderNamed(text)?.GenderID ?? null
    else if (field === 'EligibilityEnd') changeEnd(person, text, EligibilityStart)
    else if (field === 'BirthDate') person.BirthDate = text || null
    else person[field] = text
  }
  // What another user group means depends on whether its member leaves.
  const group = changes.FeatureSetName && groupNamed(person.EmployerID, changes.FeatureSetName.trim())!
  if (group) keepWorth([person], () => (person.FeatureSetID = group.FeatureSetID))
  if ('Email' in changes) delete person.BounceDetected
  // A family shares a maximum, and a prorated one goes by the start: neither takes back what was earned before.
  if (('DependentOf' in changes || 'EligibilityStart' in changes) && recordsOf(person).length) keepRewardsOf(wholeFamilyOf(person))
}

/** Adds somebody by whose names others can be found; `change` writes the rest. */
export const addUser = (EmployerID: number, { Email, FirstName, LastName, UniqueID, FeatureSetName }: UserValues) =>
  addPerson(Email.trim(), FirstName, LastName, EmployerID, {
    UniqueID: UniqueID.trim(),
    // A change to it would leave the days before to another group's plan.
    FeatureSetID: groupNamed(EmployerID, FeatureSetName.trim())?.FeatureSetID,
  })

/** Gives or takes an administrator's permissions, and leaves all others. */
export function setAdmin(person: Person, isAdmin: boolean) {
  if (isAdministrator(person) === isAdmin) return
  const others = (person.EmployeePermissionList ?? []).filter((permission) => !orgAdmin.includes(permission))
  person.EmployeePermissionList = isAdmin ? [...orgAdmin, ...others] : others
}
