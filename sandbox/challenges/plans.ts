/*
 * Finds the plan behind a challenge period and breaks down what one member has earned by it. The
 * breakdown puts the member's counting activities through the same scoring as the standings, then
 * hands the scored copies to earningsOf with the period's dates.
 */
import type { EarningsDetails } from '#contract/MyBenefits'
import { sameID, type PlanObjectID } from '#contract/Plan'
import type { Call } from '../server/answers'
import { challenges, type ChallengeRecord, type Period } from '../data/challenges'
import { day, lastDayOf } from '../tools/dates'
import { earningsOf } from '../plans/earnings'
import { daysAfter } from '../plans/periods'
import { activitiesOf, scoredIn } from './scores'
import { reads } from './view'

/** The plan of a challenge's period, for those who may read the challenge. */
export function challengePlanByID(planID: PlanObjectID, call: Call) {
  const isAsked = (period: Period) => sameID(period.PlanID, planID)
  const found = challenges.current.find(({ periods }) => periods.some(isAsked))
  // An unknown plan and one the caller may not read both give undefined, so callers can't tell
  // them apart.
  return found && reads(found, call) ? found.periods.find(isAsked)!.plan : undefined
}

export const breakdownOf = (challenge: ChallengeRecord, period: Period, EmployeeID: number): EarningsDetails =>
  earningsOf(period.plan, scoredIn(challenge, period, activitiesOf(challenge, EmployeeID)), {
    Start: period.StartDate.slice(0, 10),
    End: period.EndDate ? daysAfter(lastDayOf(period.EndDate), 1) : day(1),
  })
