import type { EmpActivity } from '#contract/AddActivity'
import { day } from '../dates'
import { remembered } from '../state'

/** What runs now, and what counts for it. */
const challenges = remembered(() => [
  { Name: 'Spring Miles', Start: day(-20), End: day(20), ActivityTypeIDs: [2, 3, 4] },
  { Name: 'Quiet Minutes', Start: day(-5), End: day(25), ActivityTypeIDs: [6] },
  { Name: 'Winter Walk', Start: day(-90), End: day(-30), ActivityTypeIDs: [2] },
])

export const challengesFor = ({ ActivityTypeID, ActivityDate }: EmpActivity) =>
  challenges.current.filter(
    ({ Start, End, ActivityTypeIDs }) => ActivityTypeIDs.includes(ActivityTypeID) && ActivityDate >= Start && ActivityDate < End,
  )

/** What members would like to run; an administrator decides. */
export const proposedChallenges = remembered(() => [{ Name: 'Stairs, not Elevators', ProposedBy: 'Ada Winter' }])
