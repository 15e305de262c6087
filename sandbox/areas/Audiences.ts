/*
 * Serves the list of people and groups from which staff or managers pick who sees certain objects.
 * organizationsFor settles both whether the caller may ask and whose people are listed; headsFor
 * turns that into name prefixes, and rowsFor builds the rows from these and the stored keys. The
 * table then folds the rows into groups with the group function. A tick on a group and a tick on a
 * person are separate keys in the same stored set.
 */
import type { AudienceParams, AudienceRow } from '#contract/Audiences'
import type { RowsRequest } from '#contract/Crud'
import type { Answers, Call } from '../server/answers'
import { audienceOf, groupKey, groupOfKey, memberKey, owners } from '../data/audiences'
import { organizations } from '../data/organizations'
import { people } from '../data/people'
import { audienceGroupsOf, type Person } from '../data/person'
import { table } from '../tables/table'
import { isStaff, mayManage } from '../server/who'

const objectsOf = (params: RowsRequest) => ({ objectids: [], ...(params as Partial<AudienceParams>) }) as AudienceParams

function storedFor(params: RowsRequest) {
  const { objectvalue, objectids } = objectsOf(params)
  // Several objects are taken together: a key stored for any one of them shows as ticked.
  return new Set(objectids.flatMap((id) => [...audienceOf(objectvalue, id)]))
}

/** Those whose people see the objects; nothing for whoever may not limit them. */
function organizationsFor(call: Call, params: RowsRequest) {
  const { objectvalue, objectids } = objectsOf(params)
  const ownersOf = owners[objectvalue]
  // Kinds without an owners function belong to no organization, so staff alone may limit them, and
  // among the people of all organizations.
  if (!ownersOf) return isStaff(call) ? organizations.current : undefined
  const ids = objectids.flatMap((id) => ownersOf(id, call))
  // One owner whom the caller may not manage refuses the whole request, not just that part.
  return ids.every((id) => mayManage(call, id)) ? organizations.current.filter(({ EmployerID }) => ids.includes(EmployerID)) : undefined
}

/** By EmployerID, what stands before the names of its groups: among several organisations, whose they are. */
function headsFor(call: Call, params: RowsRequest) {
  const listed = organizationsFor(call, params)!
  const isShared = (name: string) => listed.filter((each) => each.Organization === name).length > 1
  // Group "Retail" stays "Retail" for a single organization and becomes "Brightwater Foods:
  // Retail" among several. If two share that name, the ID tells them apart: "Brightwater Foods
  // (1): Retail".
  const headOf = (name: string, id: number) => (listed.length > 1 ? `${name}${isShared(name) ? ` (${id})` : ''}: ` : '')
  return new Map(listed.map(({ Organization, EmployerID }) => [EmployerID, headOf(Organization, EmployerID)]))
}

/** Somebody stands in each of their groups. */
function rowsFor(call: Call, params: RowsRequest): AudienceRow[] {
  const [heads, stored] = [headsFor(call, params), storedFor(params)]
  const rowsOf = ({ EmployeeID, EmployerID, FirstName, LastName, Tags, IsActive }: Person) => {
    const AudienceID = memberKey(EmployeeID)
    const Employee = { FirstName, LastName, isSelected: stored.has(AudienceID), notActive: !IsActive }
    // Inactive people can't be newly picked, but one who is already ticked stays listed so that
    // the tick can be removed.
    if (!Employee.isSelected && !IsActive) return []
    const groups = audienceGroupsOf({ Tags })
    const GroupIDs = groups.map((group) => groupKey(EmployerID, group))
    return groups.map((group, index) => ({
      AudienceID,
      Group: heads.get(EmployerID) + group,
      GroupID: GroupIDs[index],
      GroupIDs,
      Employee,
    }))
  }
  const rows = people.current.filter(({ EmployerID }) => heads.has(EmployerID)).flatMap(rowsOf)
  // In a flat list a person with two groups would stand twice; the Map keeps one row for each key,
  // the last one.
  if (!params.rowGroups.length) return [...new Map(rows.map((row) => [row.AudienceID, row])).values()]
  // The rows added below stand for groups, not people, so they must not turn up inside an opened
  // group.
  if (params.groupKeys.length) return rows
  // The tick of a group that nobody is in any more can still be taken away.
  const left = [...stored].flatMap((GroupID) => {
    // The stored set holds the keys of people too. Those give no group here, so EmployerID is
    // undefined and heads.has leaves them out.
    const { EmployerID, group } = groupOfKey(GroupID) ?? {}
    if (!heads.has(EmployerID!) || rows.some((row) => row.GroupID === GroupID)) return []
    return {
      AudienceID: GroupID,
      GroupID,
      Group: heads.get(EmployerID!) + group!,
      Employee: { FirstName: group!, LastName: '', notActive: true },
    }
  })
  return [...rows, ...left].sort((one, other) => one.Group.localeCompare(other.Group))
}

export const answers: Answers = table('CRUD\\CyberFilters', {
  columns: { AudienceID: 'key', Group: 'text', Employee: 'name' },
  // rowsFor and headsFor count on this check, as they take the list of organizations as given.
  mayRead: (call, params) => !!organizationsFor(call, params),
  rows: rowsFor,
  textOf: ({ Employee, Group, AudienceID }, column) =>
    column === 'Employee' ? `${Employee.FirstName} ${Employee.LastName}` : column === 'Group' ? Group : AudienceID,
  group(rows, params) {
    // The rows passed in share one group, so the first can speak for all. isSelected asks for the
    // group's own key; people ticked one by one show up in SelectedMembers instead. For a group
    // that nobody is in any more this gives 0 members, ticked and not active.
    const { GroupID, Group } = rows[0]!
    const [isSelected, notActive] = [storedFor(params).has(GroupID!), rows.every(({ Employee }) => Employee.notActive)]
    return {
      AudienceID: GroupID!,
      Group,
      SelectedMembers: rows.filter(({ Employee }) => Employee.isSelected).length,
      Employee: { FirstName: Group, LastName: '', isSelected, notActive },
    }
  },
})
