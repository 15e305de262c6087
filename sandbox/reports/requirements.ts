/*
 * Reports on requirements, which are challenge records of their own type: one row for each, and a
 * detailed report that adds every member's result. Both rest on the same test of reached targets,
 * so totalMet agrees with the members marked IsMet.
 */
import type { RequirementReport, RequirementRow } from '#contract/DetailReports'
import { activitiesOf, hasReachedTargets, pointsOf } from '../challenges/scores'
import { hasEnded } from '../challenges/view'
import { challenges, type ChallengeRecord } from '../data/challenges'
import { personByID } from '../data/people'
import { phaseOf } from './lists'
import { named } from './members'

export const requirementsOf = (EmployerID: number) =>
  challenges.current.filter((each) => each.EmployerID === EmployerID && each.Type === 'requirement')

export function requirementRow(requirement: ChallengeRecord): RequirementRow {
  const { ChallengeIDLong, Name, StartDate, EndDate, members } = requirement
  const totalMet = members.filter(({ EmployeeID }) => hasReachedTargets(requirement, EmployeeID)).length
  return {
    ChallengeIDLong,
    Name,
    StartDate,
    EndDate,
    Status: phaseOf(requirement, hasEnded(requirement)),
    Competitors: members.length,
    totalMet,
  }
}

/** Each period weighs the same, and more than its target makes up for no other. */
function progressOf(requirement: ChallengeRecord, EmployeeID: number) {
  const activities = activitiesOf(requirement, EmployeeID)
  // A period without a target counts as fulfilled. With two targets of 100, 150 and 50 points give
  // shares of 1 and 0.5, hence 75.
  const shares = requirement.periods.map((period) =>
    period.Target ? Math.min(1, pointsOf(requirement, activities, [period]) / period.Target) : 1,
  )
  // Rounding down keeps 99.6 from showing as 100. Without periods the result is 0.
  return Math.floor((100 * shares.reduce((all, share) => all + share, 0)) / (shares.length || 1))
}

/**
 * Every member must still be found as a person, because named reads its fields directly.
 */
export const requirementReport = (requirement: ChallengeRecord): RequirementReport => ({
  ...requirementRow(requirement),
  ChallengeTeamMembersWithTeams: requirement.members.map(({ EmployeeID }) => ({
    ...named(personByID(EmployeeID)!),
    IsMet: hasReachedTargets(requirement, EmployeeID),
    Progress: progressOf(requirement, EmployeeID),
  })),
})
