/*
 * Reads and stores how people want to be contacted: the choices of one member, and the defaults of
 * an organisation and its user groups. Both kinds of change are checked as a whole before the
 * first is stored, so a refused request leaves nothing half done. sendAllDue runs between the
 * check and the storing, so what it sends still goes by the old settings. The defaults are kept by
 * level, the key 0 for the organisation and the ID of a group for the group.
 */
import { commModes, type CommPrefGroup } from '#contract/Communication'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { categoriesWith, choose, commDefaultsOf, personByIID, preferencesOf } from '../data/commPrefs'
import { activeGroupsOf } from '../data/organizations'
import { actingEmployerID, actingOrganization, individual, isAdmin, isStaff, may } from '../server/who'
import { sendAllDue } from '../shares/mails'
import { noAccess } from '../tables/table'

const unknown = 'We do not know whose preferences these are.'
const notOffered = 'One of these settings is not offered.'

/** A link that names nobody does not fall back on who is signed in. */
const memberOf = (iid: string | undefined, call: Call) => (iid ? personByIID(iid) : individual(call))

const byID = (groups: CommPrefGroup[]) => Object.fromEntries(groups.map((group) => [group.CommPrefGroupID, group]))

/**
 * The ID arrives as the key of an object, hence as text, and is compared as a number. A value
 * passes just if it is among the options of that very type, so one that another type offers does
 * not help.
 */
const isOffered = (groups: CommPrefGroup[], id: string, value: string | null) =>
  groups
    .flatMap((group) => Object.values(group.types))
    .some((type) => type.CommPrefTypeID === Number(id) && type.options.some((option) => option.value === value))

/**
 * Undefined stands for two cases, several active groups and none at all.
 */
const onlyGroupOf = (call: Call) => {
  const groups = activeGroupsOf(actingOrganization(call))
  return groups.length === 1 ? groups[0] : undefined
}

/** The organisation, under the key 0, and its user groups, if there are several. A group without a default of its own shows the organisation's. */
function defaultsFor(call: Call) {
  const organization = actingOrganization(call)
  const { EmployerID } = organization
  const only = onlyGroupOf(call)
  // An only group gets no level of its own, as it would repeat the organisation's. With groups 1
  // and 2 the keys are 0, 1 and 2, with group 1 alone just 0.
  const levels = [{ FeatureSetID: 0, Name: 'Organization' }, ...(only ? [] : activeGroupsOf(organization))]
  return new Map(
    levels.map(({ FeatureSetID, Name }) => {
      // The 0 of the organisation is falsy, so its level takes the defaults of the only group if
      // there is one. With several groups it stays undefined, and the organisation's own defaults
      // are read.
      const level = FeatureSetID || only?.FeatureSetID
      // The fallback works type by type: a group that has set one type still follows the
      // organisation in the others.
      const groups = categoriesWith((id) => commDefaultsOf(EmployerID, level).get(id) ?? commDefaultsOf(EmployerID).get(id))
      return [String(FeatureSetID), groups.map((group) => ({ ...group, OrgFeatName: Name }))]
    }),
  )
}

export const answers: Answers = {
  'Communication\\GetCommPrefs': ({ iid }, call) => {
    const member = memberOf(iid, call)
    if (!member) return refuse(unknown)
    const { FirstName = '', LastName = '', Email = '' } = member
    const allPrefs = byID(preferencesOf(member))
    return ok({ allPrefs, uniqueModesFromTypes: [...commModes], EmployeeInfo: { FirstName, LastName, Email } })
  },

  'Communication\\SetCommPrefs': ({ prefChangesByType, iid }, call) => {
    const member = memberOf(iid, call)
    if (!member) return refuse(unknown)
    // Staff who follow a link count as the member it names, so their own rank opens nothing there.
    const byStaff = !iid && isStaff(call)
    // Groups that need a permission the member lacks drop out here, and a change to one of them is
    // then refused as not offered.
    const open = preferencesOf(member).filter(({ RequiredPermission }) => !RequiredPermission || byStaff || may(member, RequiredPermission))
    const changes = Object.entries(prefChangesByType ?? {})
    if (!changes.every(([id, value]) => isOffered(open, id, value))) return refuse(notOffered)
    sendAllDue()
    for (const [id, value] of changes) choose(member, Number(id), value!)
    return ok()
  },

  'Communication\\GetOrgCommPrefs'(_, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    const allPrefs = Object.fromEntries([...defaultsFor(call)].map(([key, groups]) => [key, byID(groups)]))
    return ok({ allPrefs, uniqueModesFromTypes: [...commModes] })
  },

  'Communication\\SetOrgCommPrefs'({ prefChangesByType }, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    const levels = defaultsFor(call)
    const changes = Object.entries(prefChangesByType ?? {}).flatMap(([key, types]) =>
      Object.entries(types ?? {}).map(([id, value]) => ({ key, id, value })),
    )
    // A key that is no level of this organisation, such as a group of another one, finds an empty
    // list, so any change under it is refused.
    if (!changes.every(({ key, id, value }) => isOffered(levels.get(key) ?? [], id, value))) return refuse(notOffered)
    sendAllDue()
    for (const { key, id, value } of changes) commDefaultsOf(actingEmployerID(call), Number(key)).set(Number(id), value!)
    // An only group may still have defaults of its own, from when there were others.
    const only = onlyGroupOf(call)
    // defaultsFor prefers the value of the only group, so one left in place would hide the value
    // just stored under 0. Just the types in this request are cleared.
    if (only) for (const { id } of changes) commDefaultsOf(actingEmployerID(call), only.FeatureSetID).delete(Number(id))
    return ok()
  },
}
