import dayjs from 'dayjs'
import type { Challenge, ChallengePlan, ChallengeType } from '#contract/Challenges'
import type { GoalLevel } from '#contract/Goals'
import type { Individual } from '#contract/Menu'
import { has } from '../accounts/products'
import { planCounting, type Measure } from '../challenges/measures'
import type { PlanRecord } from '../plans/rules'
import { opaqueID } from '../tools/ids'
import { remembered } from '../server/state'
import { sampleChallenges } from './challengeSamples'

export type Span = Pick<ChallengePlan, 'StartDate' | 'EndDate'>

export interface Period extends Omit<ChallengePlan, 'IncentivePlan' | 'HasCommunications'> {
  /** What each member should reach in it. */
  Target: number
  plan: PlanRecord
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
  /** The day of a credit that went again when somebody switched credit off. */
  WithdrawnCredit?: string
}

type Settings = Pick<
  Challenge,
  | 'Type'
  | 'Name'
  | 'InviteDate'
  | 'StartDate'
  | 'FormerStartDate'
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
  | 'InviteOnly'
  | 'InviteeIDs'
  | 'BasedOnTemplateID'
  | 'BasedOnBrivance'
  | 'BasedOnSteerwise'
  | 'IsFree'
  | 'ShowSystemEventsUX'
  | 'FiresSystemEvents'
  | 'SystemEventsThreshold'
  | 'BenefitPoints'
>

interface Basics extends Settings {
  EmployerID: number
  CreatorID?: number
  /** The template of which this goal is a level, or from which it was started. */
  GoalTemplateID?: number
  /** Only a level has it. */
  GoalTemplateChallenge?: GoalLevel['GoalTemplateChallenge']
  /** With these activities the member has accomplished earlier goals of the same template. */
  spentActivityIDs?: number[]
}

/** A challenge, goal or requirement as the server keeps it; `challenges/view.ts` says what a member gets of it. */
export interface ChallengeRecord extends Basics {
  ChallengeID: number
  ChallengeIDLong: string
  periods: Period[]
  teams: Team[]
  members: Membership[]
  /** Those whom somebody who runs it has taken out. */
  removed?: Membership[]
}

interface Counting {
  measure: Measure
  ActivityTypeIDs: number[]
}

/** What it takes to make a sample. Without `InviteeIDs` everybody in the organisation is invited. */
export interface ChallengeDraft extends Basics, Counting {
  /** Each period runs until the next one starts; the first starts with the challenge. */
  periods: ({ Target: number; StartDate?: string; PlanHTML?: string; IsEditable?: boolean } & Partial<Counting>)[]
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

export function newIDs() {
  const ChallengeID = nextID('challenge')
  return { ChallengeID, ChallengeIDLong: opaqueID('challenge', ChallengeID) }
}

/** With ids of its own. Its plan is empty, unless it is told what to count. */
export function newPeriod({ measure, ActivityTypeIDs, ...given }: Omit<Period, 'ChallengePlanID' | 'PlanID' | 'plan'> & Partial<Counting>) {
  const ChallengePlanID = nextID('period')
  const PlanID = firstPlanID + ChallengePlanID
  return { IsEditable: true, ...given, ChallengePlanID, PlanID, plan: planCounting(PlanID, measure, ActivityTypeIDs) } as Period
}

/** The three kinds share their calls, but not their switches. */
export const isOffered = (type: ChallengeType, member: Individual) =>
  type === 'requirement' || has(member, type === 'goal' ? 'AllowGoals' : 'AllowChallenges')

/** Until when activities may be handed in. */
export const syncBy = ({ EndDate, AfterChallengeSyncMinutes = 0 }: ChallengeRecord) =>
  EndDate ? dayjs(EndDate).add(AfterChallengeSyncMinutes, 'minute').format('YYYY-MM-DD HH:mm:ss') : null

export const challengeByID = (id: string | number) => challenges.current.find((each) => each.ChallengeID === Number(id))
export const challengeByLongID = (id: string | number) => challenges.current.find((each) => each.ChallengeIDLong === id)

function recordOf({ periods, teams = [], members = [], measure, ActivityTypeIDs, ...basics }: ChallengeDraft): ChallengeRecord {
  const membership = (EmployeeID: number, ChallengeTeamID?: number) => ({
    ChallengeTeamMemberID: nextID('member'),
    EmployeeID,
    ChallengeTeamID,
  })
  const made = teams.map(({ Name, Tags = [], members }) => ({ ChallengeTeamID: nextID('team'), Name, Tags, OrganizerID: members[0] }))
  return {
    ...basics,
    ...newIDs(),
    InviteOnly: !!basics.InviteeIDs,
    periods: periods.map((period, index) => {
      const EndDate = periods[index + 1]?.StartDate ?? basics.EndDate
      return newPeriod({ StartDate: basics.StartDate, EndDate, measure, ActivityTypeIDs, ...period })
    }),
    teams: made,
    members: [
      ...members.map((id) => membership(id)),
      ...teams.flatMap((team, index) => team.members.map((id) => membership(id, made[index]!.ChallengeTeamID))),
    ],
  }
}
