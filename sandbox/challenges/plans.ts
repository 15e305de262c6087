import type { EarningsDetails } from '#contract/MyBenefits'
import { sameID, type PlanObjectID } from '#contract/Plan'
import { ok, type Call } from '../server/answers'
import { challenges, type ChallengeRecord, type Measure, type Period } from '../data/challenges'
import { units } from '../data/units'
import { day } from '../tools/dates'
import { earningsOf } from '../plans/earnings'
import { entry, rule, type PlanRecord } from '../plans/rules'
import { activitiesOf, pointsOf } from './scores'
import { visit } from './view'

const unitOf: Record<Measure, number> = {
  steps: units.step,
  miles: units.mile,
  minutes: units.minute,
  visits: units.visit,
  times: units.time,
  days: units.time,
}

/** How a period is scored, as a plan: a point for each mile, step or visit, or for each day. */
function planOfPeriod({ measure, ActivityTypeIDs }: ChallengeRecord, { PlanID }: Period): PlanRecord {
  const rules = measure === 'days' ? [rule('FixedEarning', 1), rule('MaxValue', 1, 'day')] : [rule('LinearEarning', 1)]
  const ways = { AllowSelfReportedActivity: true, AllowDeviceReportActivity: measure === 'steps' || measure === 'miles' }
  return {
    PlanID,
    BaseUnitID: units.point,
    DollarConversionFactor: 0,
    IPATs: ActivityTypeIDs.map((typeID) => entry(PlanID * 100 + typeID, typeID, unitOf[measure], rules, ways)),
  }
}

/** The plan of a challenge's period, for those who see the challenge. */
export function challengePlanByID(planID: PlanObjectID, call: Call) {
  const isAsked = (period: Period) => sameID(period.PlanID, planID)
  const found = challenges.current.find(({ periods }) => periods.some(isAsked))
  return visit(found, call, ({ challenge }) => ok(planOfPeriod(challenge, challenge.periods.find(isAsked)!))).payload
}

/** Each activity brings the points by which it raised the member's total. */
export function breakdownOf(challenge: ChallengeRecord, period: Period, EmployeeID: number): EarningsDetails {
  const activities = activitiesOf(challenge, EmployeeID, period)
  const totalOfFirst = (count: number) => pointsOf(challenge, activities.slice(0, count))
  const scored = activities.map((each, index) => ({
    ...each,
    BenefitAmount: totalOfFirst(index + 1) - totalOfFirst(index),
    LockedValue: 0,
  }))
  return earningsOf(planOfPeriod(challenge, period), scored, {
    Start: period.StartDate.slice(0, 10),
    End: period.EndDate?.slice(0, 10) ?? day(1),
  })
}
