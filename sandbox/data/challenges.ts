import type { Challenge, ChallengePlan } from '#contract/Challenges'
import type { GoalLevel } from '#contract/Goals'
import { opaqueID } from '../tools/ids'
import { remembered } from '../server/state'
import { sampleChallenges } from './challengeSamples'

/** What a challenge adds up. "days" are those with an activity; "visits" and "times" count the activities themselves. */
export type Measure = 'steps' | 'miles' | 'minutes' | 'visits' | 'times' | 'days'

export interface Period extends ChallengePlan {
  /** What each member should reach in it. */
  Target: number
}

export interface Team {
  ChallengeTeamID: number
  Name: string
  Tags: string[]
  OrganizerID?: number
}

export interface Membership {
  ChallengeTeamMemberID: number
  EmployeeID: number
  ChallengeTeamID?: number
}

type Settings = Pick<
  Challenge,
  | 'Type'
  | 'Name'
  | 'InviteDate'
  | 'StartDate'
  | 'EndDate'
  | 'JoinMinutesPastStart'
  | 'AfterChallengeSyncMinutes'
  | 'NeedsApproval'
  | 'IsApproved'
  | 'ShowRules'
  | 'ShowLeaderboard'
  | 'ShowProgressBarChart'
  | 'ShowCalendar'
  | 'EnableChat'
  | 'HeaderHTML'
  | 'InvitationHTML'
  | 'PrizeHTML'
  | 'AccomplishValue'
  | 'IsTeam'
  | 'AllowTeamCreation'
  | 'AllowTeamCaptains'
  | 'MaxTeamSize'
>

interface Basics extends Settings {
  EmployerID: number
  CreatorID?: number
  /** Without them everybody in the organisation is invited. */
  InviteeIDs?: number[]
  measure: Measure
  ActivityTypeIDs: number[]
  /** The template of which this goal is a level, or from which it was started. */
  GoalTemplateID?: number
  /** Only a level has it. */
  GoalTemplateChallenge?: GoalLevel['GoalTemplateChallenge']
}

/** A challenge, goal or requirement as the server keeps it; `challenges/view.ts` says what a member gets of it. */
export interface ChallengeRecord extends Basics {
  ChallengeID: number
  ChallengeIDLong: string
  periods: Period[]
  teams: Team[]
  members: Membership[]
}

/** What it takes to make one. */
export interface ChallengeDraft extends Basics {
  /** Each period runs until the next one starts; the first starts with the challenge. */
  periods: { Target: number; StartDate?: string; PlanHTML?: string }[]
  /** The first member of a team is its captain. */
  teams?: { Name: string; Tags?: string[]; members: number[] }[]
  /** Those who take part alone. */
  members?: number[]
}

/** The plans that score the periods are numbered from here on. */
const firstPlanID = 9000

const lastIDs = remembered(() => ({ challenge: 0, period: 0, team: 0, member: 0 }))
export const nextID = (kind: keyof typeof lastIDs.current) => ++lastIDs.current[kind]

/** The one set of challenges, goals and requirements. */
export const challenges = remembered(() => sampleChallenges().map(recordOf))

export function addChallenge(draft: ChallengeDraft) {
  const challenge = recordOf(draft)
  challenges.current.push(challenge)
  return challenge
}

export const challengeByLongID = (id: string | number) => challenges.current.find((each) => each.ChallengeIDLong === id)

function recordOf({ periods, teams = [], members = [], ...basics }: ChallengeDraft): ChallengeRecord {
  const ChallengeID = nextID('challenge')
  const membership = (EmployeeID: number, ChallengeTeamID?: number) => ({
    ChallengeTeamMemberID: nextID('member'),
    EmployeeID,
    ChallengeTeamID,
  })
  const made = teams.map(({ Name, Tags = [], members }) => ({ ChallengeTeamID: nextID('team'), Name, Tags, OrganizerID: members[0] }))
  return {
    ...basics,
    ChallengeID,
    ChallengeIDLong: opaqueID('challenge', ChallengeID),
    periods: periods.map((period, index) => {
      const ChallengePlanID = nextID('period')
      const EndDate = periods[index + 1]?.StartDate ?? basics.EndDate
      return { ChallengePlanID, PlanID: firstPlanID + ChallengePlanID, StartDate: basics.StartDate, EndDate, ...period }
    }),
    teams: made,
    members: [
      ...members.map((id) => membership(id)),
      ...teams.flatMap((team, index) => team.members.map((id) => membership(id, made[index]!.ChallengeTeamID))),
    ],
  }
}
