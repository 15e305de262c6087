import type { Permission } from '#contract/access'
import type { MemberListParams, MemberLock } from '#contract/Pickers'
import type { Call } from '../server/answers'

export interface MemberListUse {
  permission: Permission
  /** Who else may list the members, though not those of an organisation of their own choice. */
  alsoFor?(call: Call, params: Partial<MemberListParams>): boolean
  /** The organisation of the record that the parameters name. */
  employerOf?(params: Partial<MemberListParams>): number | undefined
  /** Whom it lists, if not everybody. */
  lists?(EmployeeID: number): boolean
  /** The members whose choice can't be changed any more, and the flag that says so. */
  lock?: { flag: MemberLock; members(params: MemberListParams): number[] }
}

/** What the member picker is used for, by `action`. An area adds its own, or the lock to one of these. */
export const memberListUses = new Map<string, MemberListUse>([['add-activity', { permission: 'admin-reporting' }]])
