import type { Individual } from '#contract/Menu'
import { activityTypeByID, goalTypeID } from '../data/activities'
import { addRecord, afterSettling, dropRecord, recordsOf } from '../data/activityRecords'
import { challenges, syncBy, type ChallengeRecord } from '../data/challenges'
import { planOf } from '../data/plans'
import { units } from '../data/units'
import { moment } from '../tools/dates'
import { activitiesOf, hasReachedTargets } from './scores'
import { membershipOf } from './view'

afterSettling('Goals', givePrizes)

/** Pays what the member's goals promise, once each. What isn't paid out yet goes again with an activity that the goal needs. */
export function givePrizes(member: Individual) {
  for (const goal of challenges.current.filter((each) => each.Type === 'goal' && each.AccomplishValue && membershipOf(each, member))) {
    const prize = recordsOf(member).find((each) => each.GoalID === goal.ChallengeID)
    const isReached = hasReachedTargets(goal, member.EmployeeID)
    if (prize?.Unpaid && !isReached) dropRecord(prize)
    else if (!prize && isReached && !isFinal(goal) && member.AllowBenefit && planOf(member)) give(goal, member)
  }
}

const isFinal = (goal: ChallengeRecord) => (syncBy(goal) ?? moment(0)) < moment(0)

function give(goal: ChallengeRecord, member: Individual) {
  const { ActivityDate } = activitiesOf(goal, member.EmployeeID).at(-1)!
  addRecord(member, activityTypeByID(goalTypeID)!, ActivityDate, [{ BaseUnitID: units.time, Value: 1, Title: null }], {
    GoalID: goal.ChallengeID,
    Title: goal.Name,
    BenefitAmount: goal.AccomplishValue!,
    IsSelfReported: false,
    Deletable: false,
  })
}
