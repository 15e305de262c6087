/*
 * Lists an employer's members for choosing, as a table, as plain IDs or by looking up pasted
 * entries. What is allowed depends on the action, whose entry in memberListUses names the
 * permission and may narrow or lock the list. mayList has to run before membersFor, which counts
 * on that entry being there.
 */
import type { MemberListParams, MemberRow } from '#contract/Pickers'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { populationOf } from '../data/population'
import { memberListUses } from '../shares/memberLists'
import { noAccess, table } from '../tables/table'
import { individual, mayManage } from '../server/who'
import { mentions, wholeNames } from '../tools/mentions'

const searched = ['FirstName', 'LastName', 'Email', 'UniqueCompanyID', 'UniqueID', 'Tags'] as const

/**
 * An employer named in the request goes first, then the one that the use works out, then the
 * caller's own.
 */
const employerOf = (call: Call, params: Partial<MemberListParams>) =>
  params.orgID ?? (memberListUses.get(params.action!)?.employerOf?.(params) || individual(call)!.EmployerID)

/**
 * An unknown or missing action is refused. The exception through alsoFor holds only if the request
 * names no employer itself.
 */
function mayList(call: Call, params: Partial<MemberListParams>) {
  const use = memberListUses.get(params.action ?? '')
  return !!use && (mayManage(call, employerOf(call, params), use.permission) || (!params.orgID && !!use.alsoFor?.(call, params)))
}

/** The active members of whom one column, or first and last name together, holds `searchText`: two words of a tag mean that tag alone. */
function membersFor(call: Call, params: Partial<MemberListParams>): MemberRow[] {
  // A use without `lists` takes everybody. Without a lock, the set below is empty and no flag is
  // added to the rows.
  const { lock, lists = () => true } = memberListUses.get(params.action!)!
  const locked = new Set(lock?.members(params as MemberListParams))
  const searchText = String(params.searchText ?? '')
  return populationOf(employerOf(call, params))
    .filter(
      (member) =>
        member.IsActive &&
        lists(member.EmployeeID) &&
        mentions(searchText, ...searched.map((column) => member[column]), ...wholeNames(member.FirstName, member.LastName)),
    )
    .map((member) => ({ ...member, ...(lock && { [lock.flag]: locked.has(member.EmployeeID) }) }))
}

export const answers: Answers = {
  ...table('CRUD\\SelectEmployees', {
    columns: {
      EmployeeID: 'key',
      ...Object.fromEntries(searched.map((column) => [column, 'text'])),
      Joined: 'flag',
      Registered: 'flag',
      Completed: 'flag',
    },
    mayRead: mayList,
    rows: membersFor,
  }),

  'SelectEmployees\\Choosable'(params, call) {
    if (!mayList(call, params)) return refuse(noAccess)
    return ok(
      membersFor(call, params)
        .filter((member) => !params.lock || !member[params.lock])
        .map((member) => member.EmployeeID),
    )
  },

  'SelectEmployees\\LookupUsers'(params, call) {
    if (!mayList(call, params)) return refuse(noAccess)
    // Each member is entered under both email and ID in lower case, leaving out empty ones. If two
    // members share a name, the later one replaces the earlier.
    const byName = new Map(
      membersFor(call, params).flatMap((member) =>
        [member.Email, member.UniqueID].filter(Boolean).map((name) => [name.toLowerCase(), member]),
      ),
    )
    // Mail programs copy "Maya Lindqvist <maya@example.com>".
    const nameIn = (entry: string) => /<([^<>]+)>$/.exec(entry)?.[1] ?? entry
    // One result for each entry, in the same order, with null where nobody matches, so that the
    // caller can tell which entries failed.
    return ok(params.entries.map((entry) => byName.get(nameIn(entry).trim().toLowerCase()) ?? null))
  },
}
