import type { MemberListParams, MemberLock } from '#contract/Pickers'

export interface MemberListUse {
  permission: string
  /** The members whose choice can't be changed any more, and the flag that says so. */
  lock?: { flag: MemberLock; members(params: MemberListParams): number[] }
}

/** What the member picker is used for, by `action`. An area adds its own, or the lock to one of these. */
export const memberListUses = new Map<string, MemberListUse>([
  ['add-activity', { permission: 'admin-reporting' }],
  ['browse-challenge', { permission: 'challenge-management' }],
  ['browse-survey', { permission: 'survey-management' }],
])
