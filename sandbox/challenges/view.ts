import dayjs from 'dayjs'
import type { Challenge, ChallengeType } from '#contract/Challenges'
import type { Individual } from '#contract/Menu'
import { has } from '../accounts/products'
import { ok, refuse, type Answered, type Call } from '../server/answers'
import type { ActivityRecord } from '../data/activityRecords'
import { challengeByLongID, challenges, type ChallengeRecord } from '../data/challenges'
import { membersOf, personByID } from '../data/people'
import { moment } from '../tools/dates'
import { groupBy } from '../tools/groupBy'
import { opaqueID } from '../tools/ids'
import { individual, isStaff, may } from '../server/who'
import { countsFor, hasReachedTargets, syncBy } from './scores'

export const membershipOf = ({ members }: ChallengeRecord, { EmployeeID }: Pick<Individual, 'EmployeeID'>) =>
  members.find((each) => each.EmployeeID === EmployeeID)
export const awaitsApproval = ({ NeedsApproval, IsApproved }: ChallengeRecord) => !!NeedsApproval && !IsApproved
export const hasEnded = ({ EndDate }: ChallengeRecord) => !!EndDate && EndDate <= moment(0)
export const chatOf = ({ EnableChat, ChallengeID }: ChallengeRecord) => (EnableChat ? opaqueID('chat', ChallengeID) : '')

/** Goals are their members' own business. */
export const manages = (challenge: ChallengeRecord, person: Individual) =>
  challenge.Type !== 'goal' && person.EmployerID === challenge.EmployerID && may(person, 'challenge-management')

const isInvited = (challenge: ChallengeRecord, { EmployeeID, EmployerID }: Individual) =>
  EmployerID === challenge.EmployerID &&
  (challenge.InviteeIDs?.includes(EmployeeID) ?? true) &&
  challenge.InviteDate <= moment(0) &&
  !awaitsApproval(challenge)

/** Requirements share the calls of challenges and goals, but not their switch. */
const isOffered = (type: ChallengeType, member: Individual) => type === 'requirement' || has(member, 'AllowChallenges')

export const sees = (challenge: ChallengeRecord, member: Individual) =>
  manages(challenge, member) ||
  (isOffered(challenge.Type, member) &&
    (isInvited(challenge, member) || !!membershipOf(challenge, member) || challenge.CreatorID === member.EmployeeID))

/** Whether the member could still get in. */
export function isOpenTo(challenge: ChallengeRecord, member: Individual) {
  const { JoinMinutesPastStart = -1, StartDate, Type } = challenge
  const isInTime = JoinMinutesPastStart < 0 || dayjs(moment(0)).diff(StartDate, 'minute', true) <= JoinMinutesPastStart
  return Type === 'challenge' && isInTime && !hasEnded(challenge) && isInvited(challenge, member)
}

/** The record as this member gets it. */
export function viewOf(challenge: ChallengeRecord, member: Individual): Challenge {
  // eslint-disable-next-line @typescript-eslint/no-unused-vars -- what stays on the server
  const { periods, teams, members, measure, ActivityTypeIDs, InviteeIDs, CreatorID, EmployerID, ...settings } = challenge
  const Joined = !!membershipOf(challenge, member)
  const ConversionAchieved = challenge.Type !== 'challenge' && Joined && hasReachedTargets(challenge, member.EmployeeID)
  const Completed = ConversionAchieved || hasEnded(challenge)
  const creator = manages(challenge, member) ? personByID(CreatorID) : undefined
  const byTeam = groupBy(members, (each) => each.ChallengeTeamID)
  return {
    ...settings,
    Joined,
    Joinable: !Joined && isOpenTo(challenge, member),
    Completed,
    ConversionAchieved,
    ...(challenge.Type !== 'challenge' && Completed && { MeetingGoal: ConversionAchieved }),
    Ongoing: !challenge.EndDate,
    InviteOnly: !!InviteeIDs,
    InviteeCount: (InviteeIDs ?? membersOf(EmployerID)).length,
    Competitors: members.length,
    ChallengeCreator: CreatorID === member.EmployeeID,
    Creator: creator && { Name: creator.FullName, Email: creator.Email },
    ChallengeManagement: manages(challenge, member),
    ServerDate: moment(0),
    AfterChallengeSyncByDate: syncBy(challenge),
    ChatIDLong: chatOf(challenge),
    ChallengeTeams: teams.map(({ ChallengeTeamID, Name }) => ({
      ChallengeTeamID,
      Name,
      ChallengeTeamMembers: (byTeam.get(ChallengeTeamID) ?? []).map((each) => each.ChallengeTeamMemberID),
    })),
    ChallengePlans: periods,
  }
}

/** What the list of a kind holds for a member: the challenges they see, the goals and requirements they have. */
export const listOf = (type: ChallengeType, member: Individual) =>
  challenges.current
    .filter(
      (each) => each.Type === type && isOffered(type, member) && (type === 'challenge' ? sees(each, member) : membershipOf(each, member)),
    )
    .map((each) => viewOf(each, member))

/** Goals and requirements, as their lists sort them. */
export function phasesOf(type: ChallengeType, member: Individual) {
  const all = listOf(type, member)
  const open = all.filter((each) => !each.Completed)
  return {
    active: open.filter((each) => each.StartDate <= each.ServerDate),
    upcoming: open.filter((each) => each.StartDate > each.ServerDate),
    completed: all.filter((each) => each.Completed),
  }
}

/** The challenges in which an activity scores. */
export const challengesFor = (activity: ActivityRecord) =>
  challenges.current.filter(
    (each) =>
      each.Type === 'challenge' &&
      isOffered(each.Type, personByID(activity.EmployeeID)!) &&
      membershipOf(each, activity) &&
      countsFor(each)(activity),
  )

/** Somebody at work on a challenge that they may see. */
export interface Visit {
  challenge: ChallengeRecord
  member: Individual
  /** An administrator of the organisation, or staff. */
  isManager: boolean
}

export const gone = 'This challenge is not available.'

export function visit<Payload>(
  found: string | number | ChallengeRecord | undefined,
  call: Call,
  answer: (visit: Visit) => Answered<Payload>,
): Answered<Payload> {
  const challenge = typeof found === 'object' ? found : challengeByLongID(found ?? '')
  const member = individual(call)!
  const byStaff = isStaff(call)
  if (!challenge || !(byStaff || sees(challenge, member))) return refuse(gone)
  return answer({ challenge, member, isManager: byStaff || manages(challenge, member) })
}

/** The answer to a change: why it was refused, or else the challenge as it is now. */
export const changed = ({ challenge, member }: Visit, refusal?: string | void) =>
  refusal ? refuse(refusal) : ok({ Challenge: viewOf(challenge, member) })
