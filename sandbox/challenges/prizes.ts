import type { Individual } from '#contract/Menu'
import { activityTypeByID, prizeTypeID } from '../data/activities'
import { recordsOf, refusedFor, type ActivityRecord } from '../data/activityRecords'
import { challenges, syncBy, type ChallengeRecord, type Membership } from '../data/challenges'
import { personByID } from '../data/people'
import { planOf } from '../data/plans'
import { units } from '../data/units'
import { sum } from '../plans/amounts'
import { addRecord, afterSettling, allAtOnce, dropRecord } from '../plans/reckoning'
import { moment } from '../tools/dates'
import { activitiesOf, hasReachedTargets, pointsOf } from './scores'
import { membershipOf } from './view'

afterSettling('Challenges', givePrizes)

/** In the unit of the member's plan. */
const prizeOf = ({ AccomplishValue, FiresSystemEvents, BenefitPoints }: ChallengeRecord) =>
  AccomplishValue || (FiresSystemEvents && BenefitPoints) || 0

const isPrizeOf =
  ({ ChallengeID }: ChallengeRecord) =>
  ({ PrizeOf }: ActivityRecord) =>
    PrizeOf === ChallengeID

export const prizeFor = (challenge: ChallengeRecord, member: Pick<Individual, 'EmployeeID'>) => recordsOf(member).find(isPrizeOf(challenge))

/** Once staff have deleted a prize, it doesn't come back. */
const mayHavePrize = (challenge: ChallengeRecord, member: Individual) =>
  member.IsActive && member.AllowBenefit && !!planOf(member) && !refusedFor(member).some(isPrizeOf(challenge))

/**
 * Pays what goals and challenges promise, once to each member, or to each of the member's team. What isn't paid out yet goes again
 * with an activity that it needs. Once results are final only the one pays that has `changed`, in its credit or its members.
 */
export function givePrizes(member: Pick<Individual, 'EmployeeID'>, changed?: ChallengeRecord) {
  for (const challenge of challenges.current.filter(prizeOf)) {
    const own = membershipOf(challenge, member)
    if (!own) continue
    const team = own.ChallengeTeamID ? challenge.members.filter((each) => each.ChallengeTeamID === own.ChallengeTeamID) : [own]
    const isWon = hasWon(challenge, team)
    for (const membership of team) {
      const person = personByID(membership.EmployeeID)
      const prize = person && prizeFor(challenge, person)
      if (!isWon) {
        if (prize?.Unpaid) dropRecord(prize)
      } else if (person && !prize && mayHavePrize(challenge, person) && (challenge === changed || !isFinal(challenge, team)))
        give(challenge, person)
    }
  }
}

/** Takes back what isn't paid out yet. */
export function withdrawPrize(challenge: ChallengeRecord, member: Membership) {
  const prize = prizeFor(challenge, member)
  if (prize?.Unpaid) dropRecord(prize)
}

/**
 * What isn't paid out yet follows a corrected credit, on its day, also for those who have left the organisation since. One that is
 * switched off by a slip comes back with the switch.
 */
export function correctPrizes(challenge: ChallengeRecord) {
  allAtOnce(() => {
    for (const member of challenge.members) {
      const prize = prizeFor(challenge, member)
      const when = prize ? prize.Unpaid && prize.ActivityDate : member.WithdrawnCredit
      if (!when) continue
      if (prize) dropRecord(prize)
      const isOn = !!prizeOf(challenge)
      if (isOn) give(challenge, personByID(member.EmployeeID)!, when)
      member.WithdrawnCredit = isOn ? undefined : when
    }
  })
}

/** A challenge asks for some points, a goal or a requirement for all its targets. */
function hasWon(challenge: ChallengeRecord, team: Membership[]) {
  if (challenge.Type !== 'challenge') return team.every((each) => hasReachedTargets(challenge, each.EmployeeID))
  const points = sum(team, ({ EmployeeID }) => pointsOf(challenge, activitiesOf(challenge, EmployeeID)))
  return challenge.StartDate <= moment(0) && points >= (challenge.SystemEventsThreshold ?? 0)
}

/** What was handed in in time may be credited, or sent again by a device, after the end. */
function isFinal(challenge: ChallengeRecord, team: Membership[]) {
  const last = syncBy(challenge)
  const isNews = ({ DateModified = '' }: ActivityRecord) => DateModified > last!
  return !!last && last < moment(0) && !team.some(({ EmployeeID }) => activitiesOf(challenge, EmployeeID).some(isNews))
}

const dayWon = (challenge: ChallengeRecord, { EmployeeID }: Individual) =>
  activitiesOf(challenge, EmployeeID).at(-1)?.ActivityDate ?? moment(0)

function give(challenge: ChallengeRecord, member: Individual, when = dayWon(challenge, member)) {
  addRecord(member, activityTypeByID(prizeTypeID)!, when, [{ BaseUnitID: units.time, Value: 1, Title: null }], {
    PrizeOf: challenge.ChallengeID,
    Title: challenge.Name,
    BenefitAmount: prizeOf(challenge),
    IsSelfReported: false,
    Deletable: false,
  })
}
