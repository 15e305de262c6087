import dayjs from 'dayjs'
import type { Challenge, ChallengeType } from '#contract/Challenges'
import type { Individual } from '#contract/Menu'
import { ok, refuse, type Answered, type Call } from '../server/answers'
import type { ActivityRecord } from '../data/activityRecords'
import { isFor } from '../data/audiences'
import { hasMessages, periodOwner } from '../data/challengeMessages'
import { challengeByLongID, challenges, isOffered, syncBy, type ChallengeRecord } from '../data/challenges'
import { templatesOf } from '../data/challengeTemplates'
import { membersOf, personByID } from '../data/people'
import { moment } from '../tools/dates'
import { groupBy } from '../tools/groupBy'
import { opaqueID } from '../tools/ids'
import { individual, isStaff, may } from '../server/who'
import { hasReachedTargets, scoresIn } from './scores'

export const membershipOf = ({ members }: ChallengeRecord, { EmployeeID }: Pick<Individual, 'EmployeeID'>) =>
  members.find((each) => each.EmployeeID === EmployeeID)
export const awaitsApproval = ({ NeedsApproval, IsApproved }: ChallengeRecord) => !!NeedsApproval && !IsApproved
export const hasEnded = ({ EndDate }: ChallengeRecord) => !!EndDate && EndDate <= moment(0)
/** Whoever runs it needs nobody to be let in again. */
export const isRemoved = (challenge: ChallengeRecord, member: Individual) =>
  !!challenge.removed?.some((each) => each.EmployeeID === member.EmployeeID) && !manages(challenge, member)
export const chatOf = ({ EnableChat, ChallengeID }: ChallengeRecord) => (EnableChat ? opaqueID('chat', ChallengeID) : '')

/** Goals are their members' own business. */
export const manages = (challenge: ChallengeRecord, person: Individual) =>
  challenge.Type !== 'goal' && person.EmployerID === challenge.EmployerID && may(person, 'challenge-management')

/** Whoever has joined stays invited. */
export const inviteesOf = ({ InviteeIDs = [], members }: ChallengeRecord) => [
  ...new Set([...InviteeIDs, ...members.map((each) => each.EmployeeID)]),
]

/** Who creates a challenge takes part, also without a tick of their own. Whoever manages challenges creates them for others. */
function invitedCreatorOf(challenge: ChallengeRecord) {
  const creator = personByID(challenge.CreatorID)
  return creator && !manages(challenge, creator) ? creator.EmployeeID : undefined
}
export function inviteeCountOf(challenge: ChallengeRecord) {
  if (!challenge.InviteOnly) return membersOf(challenge.EmployerID).filter((each) => each.EligibleAndActive).length
  return new Set([...inviteesOf(challenge), invitedCreatorOf(challenge) ?? []].flat()).size
}

const isInvited = (challenge: ChallengeRecord, member: Individual) =>
  member.EmployerID === challenge.EmployerID &&
  (!challenge.InviteOnly ||
    !!challenge.InviteeIDs?.includes(member.EmployeeID) ||
    !!membershipOf(challenge, member) ||
    invitedCreatorOf(challenge) === member.EmployeeID) &&
  isFor(member, 'Challenge', challenge.ChallengeID) &&
  challenge.InviteDate <= moment(0) &&
  !awaitsApproval(challenge)

export const sees = (challenge: ChallengeRecord, member: Individual) =>
  manages(challenge, member) ||
  (isOffered(challenge.Type, member) &&
    (isInvited(challenge, member) || !!membershipOf(challenge, member) || challenge.CreatorID === member.EmployeeID))

/** Whether the member could still get in. */
export function isOpenTo(challenge: ChallengeRecord, member: Individual) {
  const { JoinMinutesPastStart = -1, StartDate, Type } = challenge
  const isInTime = JoinMinutesPastStart < 0 || dayjs(moment(0)).diff(StartDate, 'minute', true) <= JoinMinutesPastStart
  return Type === 'challenge' && isInTime && !hasEnded(challenge) && isInvited(challenge, member) && !isRemoved(challenge, member)
}

/** The record as this member gets it. */
export function viewOf(challenge: ChallengeRecord, member: Individual): Challenge {
  // eslint-disable-next-line @typescript-eslint/no-unused-vars -- what stays on the server
  const { periods, teams, members, removed, InviteeIDs, CreatorID, EmployerID, spentActivityIDs, ...settings } = challenge
  const Joined = !!membershipOf(challenge, member)
  const ConversionAchieved = challenge.Type !== 'challenge' && Joined && hasReachedTargets(challenge, member.EmployeeID)
  const Completed = ConversionAchieved || hasEnded(challenge)
  const creator = manages(challenge, member) ? personByID(CreatorID) : undefined
  const byTeam = groupBy(members, (each) => each.ChallengeTeamID)
  return {
    ...settings,
    Joined,
    Joinable: !Joined && isOpenTo(challenge, member),
    Removed: isRemoved(challenge, member),
    Completed,
    ConversionAchieved,
    ...(challenge.Type !== 'challenge' && Completed && { MeetingGoal: ConversionAchieved }),
    Ongoing: !challenge.EndDate,
    InviteeCount: inviteeCountOf(challenge),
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
    ChallengePlans: periods.map(({ ChallengePlanID, PlanID, PlanHTML, StartDate, EndDate }) => ({
      ChallengePlanID,
      PlanID,
      PlanHTML,
      StartDate,
      EndDate,
    })),
  }
}

/** The same with the periods' plans, for the editor and the wizard. */
export function detailsOf(challenge: ChallengeRecord, member: Individual): Challenge {
  const view = viewOf(challenge, member)
  const ChallengePlans = challenge.periods.map((period, index) => ({
    ...view.ChallengePlans[index]!,
    IncentivePlan: period.plan,
    IsEditable: period.IsEditable,
    HasCommunications: hasMessages(periodOwner(period)),
  }))
  return { ...view, ChallengePlans }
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

/** The challenges in which an activity has earned points. */
export const challengesFor = (activity: ActivityRecord) =>
  challenges.current.filter(
    (each) =>
      each.Type === 'challenge' &&
      isOffered(each.Type, personByID(activity.EmployeeID)!) &&
      membershipOf(each, activity) &&
      scoresIn(each, activity),
  )

/** Somebody at work on a challenge that they may see. */
export interface Visit {
  challenge: ChallengeRecord
  member: Individual
  /** An administrator of the organisation, or staff. */
  isManager: boolean
  /** A manager, or the creator of a challenge. */
  mayEdit: boolean
}

export const gone = 'This challenge is not available.'

export function visitOf(challenge: ChallengeRecord, call: Call): Visit {
  const member = individual(call)!
  const isManager = isStaff(call) || manages(challenge, member)
  const isCreator = challenge.Type === 'challenge' && challenge.CreatorID === member.EmployeeID && isOffered('challenge', member)
  return { challenge, member, isManager, mayEdit: isManager || isCreator }
}

type Found = string | number | ChallengeRecord | undefined

export function visit<Payload>(found: Found, call: Call, answer: (visit: Visit) => Answered<Payload>): Answered<Payload> {
  const challenge = typeof found === 'object' ? found : challengeByLongID(found ?? '')
  if (!challenge || !(isStaff(call) || sees(challenge, individual(call)!))) return refuse(gone)
  return answer(visitOf(challenge, call))
}

export const edit = <Payload>(found: Found, call: Call, answer: (visit: Visit) => Answered<Payload>) =>
  visit<Payload>(found, call, (at) => (at.mayEdit ? answer(at) : refuse(`You may not change this ${at.challenge.Type}.`)))

export function mayLaunch(call: Call) {
  const member = individual(call)!
  const isEntitled = may(member, 'challenge-management') || !!member.FeatureSet?.AnyoneCanCreateChallenges
  return isStaff(call) || (isEntitled && isOffered('challenge', member))
}

export const isOfferedTemplate = (challenge: ChallengeRecord, call: Call) =>
  templatesOf(challenge).some((each) => !each.IsDeleted) && mayLaunch(call)

/** What a template shows of its challenge, which may be one that an organisation is running: nobody who takes part in it. */
export const asOrigin = (challenge: ChallengeRecord): ChallengeRecord => ({
  ...challenge,
  EmployerID: 0,
  teams: [],
  members: [],
  removed: [],
})

/** The record and its plans; of a template's challenge nothing else. */
export const reads = (challenge: ChallengeRecord, call: Call) =>
  isStaff(call) || sees(challenge, individual(call)!) || isOfferedTemplate(challenge, call)

/** All that this visitor gets of the record. */
export const recordFor = ({ challenge, member, mayEdit }: Visit): Challenge =>
  mayEdit
    ? { ...detailsOf(challenge, member), InviteeIDs: inviteesOf(challenge), JoinedCount: challenge.members.length }
    : viewOf(challenge, member)

/** The answer to a change: why it was refused, or else the challenge as it is now. */
export const changed = (at: Visit, refusal?: string | void) => (refusal ? refuse(refusal) : ok({ Challenge: recordFor(at) }))
