/*
 * Supplies the choices for input fields that pick a person, tag, activity or other object. Each
 * picker goes through listOf, which checks the permission first and builds the list only when it
 * is granted.
 */
import type { Permission } from '#contract/access'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { activityTypes } from '../data/activities'
import { membersOf, tagsAmong } from '../data/people'
import { activityGroups } from '../data/places'
import { linkable } from '../shares/linkable'
import { noAccess } from '../tables/table'
import { mentions, wholeNames } from '../tools/mentions'
import { individual, mayManage } from '../server/who'

/**
 * Ignores case and surrounding blanks, so " run " finds "Morning Run"; an empty search finds
 * everything.
 */
const holds = (text: string, wanted: string) => text.toLowerCase().includes(wanted.trim().toLowerCase())
const sorted = (texts: string[]) => [...new Set(texts)].sort()

/** A list about an organisation, by default the one acted for, for those who have the permission there. */
function listOf<Choice>(call: Call, orgID: number | undefined, list: (EmployerID: number) => Choice[], permission?: Permission) {
  // Permission is checked for the very organisation the list is about, so naming another one
  // requires rights there.
  const EmployerID = orgID ?? individual(call)!.EmployerID!
  return mayManage(call, EmployerID, permission) ? ok(list(EmployerID)) : refuse(noAccess)
}
/**
 * Cuts to 20 after the filter, so these are the first 20 matches and not the matches among the
 * first 20.
 */
const forStaff = <Choice extends { Title: string }>(call: Call, all: Choice[], searchText: string) =>
  listOf(call, undefined, () => all.filter(({ Title }) => holds(Title, searchText)).slice(0, 20), 'kestrova-admin-tools')

/**
 * For activity types the organisation decides on access alone; the list is the same for each. An
 * unknown type of linked object gives an empty list.
 */
export const answers: Answers = {
  'Pickers\\CompanyIDs': ({ orgID }, call) =>
    listOf(call, orgID, (id) => sorted(membersOf(id).flatMap((each) => each.UniqueCompanyID || []))),
  'Pickers\\EmployeeTags': ({ orgID, isReports }, call) =>
    listOf(call, orgID, (id) => tagsAmong(membersOf(id).filter((each) => isReports || each.IsActive))),
  'Pickers\\ActivityTypes': ({ orgID }, call) =>
    listOf(call, orgID, () => activityTypes.current.map(({ ActivityTypeID, Type }) => ({ ActivityTypeID, Type }))),
  'Pickers\\ParentEmployees': ({ searchText }, call) =>
    listOf(call, undefined, (id) =>
      membersOf(id)
        .filter(({ FirstName, LastName }) => mentions(searchText, ...wholeNames(FirstName, LastName)))
        .slice(0, 20)
        .map(({ EmployeeID, FullName }) => ({ EmployeeID, FullName })),
    ),
  'Pickers\\ActivityGroups': ({ searchText }, call) => forStaff(call, activityGroups.current, searchText),
  'Pickers\\LinkedObjects': ({ type, searchText }, call) => forStaff(call, linkable.get(type)?.all() ?? [], searchText),
}
