/*
 * Stores approval groups by employer and gives the wording that goes with one. Archived groups
 * drop out of an employer's list, but `approvalWordsOf` doesn't look at that flag, so entries that
 * name them keep their words.
 */
import type { EmployerGroup } from '#contract/Menu'
import { records } from '../tables/records'

export interface EmployerGroupRecord extends EmployerGroup {
  EmployerID: number
  IsArchived?: boolean
}

const managers = { GroupName: 'Managers', ParentNoun: 'manager', ApprovalVerbPast: 'approved' }

/** An entry of a plan names one as its `ApprovalGroupID`. */
export const employerGroups = records('EmployerGroupID', (): EmployerGroupRecord[] => [
  { EmployerGroupID: 1, EmployerID: 1, ...managers },
  { EmployerGroupID: 2, EmployerID: 1, GroupName: 'Shifts', ParentNoun: 'shift lead', ApprovalVerbPast: 'signed off' },
  { EmployerGroupID: 3, EmployerID: 4, ...managers },
])

export const activeEmployerGroupsOf = (EmployerID: number) =>
  employerGroups.current.filter((each) => each.EmployerID === EmployerID && !each.IsArchived)

/** The words in which members read of an approval. */
export function approvalWordsOf(EmployerGroupID: number | null | undefined) {
  const group = employerGroups.find(EmployerGroupID)
  // Without a group the lookup's empty result is passed on, so callers must expect no words.
  return group && { ParentNoun: group.ParentNoun, ApprovalVerbPast: group.ApprovalVerbPast }
}
