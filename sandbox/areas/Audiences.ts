import type { AudienceParams } from '#contract/Audiences'
import type { RowsRequest } from '#contract/Crud'
import type { Answers, Call } from '../server/answers'
import { audienceOf, groupKey, memberKey, owners } from '../data/audiences'
import { populationOf } from '../data/population'
import { table } from '../tables/table'
import { individual, mayManage } from '../server/who'

const objectsOf = (params: RowsRequest) => ({ objectids: [], ...(params as Partial<AudienceParams>) }) as AudienceParams

function storedFor(params: RowsRequest) {
  const { objectvalue, objectids } = objectsOf(params)
  return new Set(objectids.flatMap((id) => [...audienceOf(objectvalue, id)]))
}

function organizationsOf(call: Call, params: RowsRequest) {
  const { objectvalue, objectids } = objectsOf(params)
  return objectids.map((id) => (owners[objectvalue] ? owners[objectvalue](id, call) : individual(call)!.EmployerID))
}

export const answers: Answers = table('CRUD\\CyberFilters', {
  columns: { AudienceID: 'key', Group: 'text', Employee: 'name' },
  mayRead: (call, params) =>
    organizationsOf(call, params).every((id) =>
      mayManage(call, id, owners[objectsOf(params).objectvalue] ? 'org-admin' : 'kestrova-admin-tools'),
    ),
  rows(call, params) {
    const stored = storedFor(params)
    return populationOf(organizationsOf(call, params)[0])
      .map(({ EmployeeID, FirstName, LastName, Group, IsActive }) => {
        const AudienceID = memberKey(EmployeeID)
        return { AudienceID, Group, Employee: { FirstName, LastName, isSelected: stored.has(AudienceID), notActive: !IsActive } }
      })
      .filter(({ Employee }) => Employee.isSelected || !Employee.notActive)
      .sort((one, other) => one.Group.localeCompare(other.Group))
  },
  textOf: ({ Employee, Group, AudienceID }, column) =>
    column === 'Employee' ? `${Employee.FirstName} ${Employee.LastName}` : column === 'Group' ? Group : AudienceID,
  group(Group, params, call) {
    const stored = storedFor(params)
    const [EmployerID] = organizationsOf(call, params)
    const members = populationOf(EmployerID).filter((member) => member.Group === Group)
    const AudienceID = groupKey(EmployerID, Group)
    return {
      AudienceID,
      Group,
      SelectedMembers: members.filter(({ EmployeeID }) => stored.has(memberKey(EmployeeID))).length,
      Employee: { FirstName: Group, LastName: '', isSelected: stored.has(AudienceID) },
    }
  },
})
