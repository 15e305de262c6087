import type { EarningsDetails } from './MyBenefits'
import type { Plan } from './Plan'

export type ChallengeType = 'challenge' | 'goal' | 'requirement'

/** How the teams of a challenge come about. */
export const teamCreation = { byAdmin: 0, byAnyone: 1, randomly: 2 } as const
/** Which teams a captain may change. */
export const captainsChange = { noTeam: 0, ownTeam: 1, allTeams: 2 } as const

/** One period of a challenge, with rules of its own. */
export interface ChallengePlan {
  ChallengePlanID: number
  /** The benefit plan that scores the period. */
  PlanID: number
  PlanHTML?: string
  StartDate: string
  /** Exclusive. */
  EndDate?: string | null

  /** These come only to those who may edit or launch the challenge, and not in lists. */
  IncentivePlan?: Plan
  IsEditable?: boolean
  /** Triggers or contents hang on the period. */
  HasCommunications?: boolean
}

export interface ChallengeTeam {
  ChallengeTeamID: number
  Name: string
  ChallengeTeamMembers: unknown[]
}

/** A challenge, a goal or a requirement; its flags are those of the member acted as. */
export interface Challenge {
  ChallengeID: number
  ChallengeIDLong: string
  Type: ChallengeType
  Name: string

  Joinable: boolean
  /** Somebody who runs the challenge has taken the member out, and has to let them in again. */
  Removed?: boolean
  Joined: boolean
  Completed: boolean
  /** It has no end. */
  Ongoing: boolean
  InviteOnly?: boolean
  InviteeCount?: number
  /** How many take part. */
  Competitors: number
  /** The goal or requirement has been achieved, so that its results are final. */
  ConversionAchieved?: boolean
  /** The lists send it with what is completed; else the progress bars tell. */
  MeetingGoal?: boolean
  /** A member made it, and an administrator has to agree. */
  NeedsApproval?: boolean
  IsApproved?: boolean
  /** The member made it. */
  ChallengeCreator?: boolean
  Creator?: { Name?: string; Email?: string }
  /** The member sees it as an administrator. */
  ChallengeManagement?: boolean

  /** When the record was made. Whether something has begun or ended is told by this, never by the device's clock. */
  ServerDate: string
  InviteDate: string
  StartDate: string
  /** It had begun then, before its start was moved on; it can be moved back. */
  FormerStartDate?: string
  /** Exclusive: what ends at midnight has the day before as its last. */
  EndDate?: string | null
  /** -1 for no limit. */
  JoinMinutesPastStart?: number
  /** How long after the end late activities still count, and until when. */
  AfterChallengeSyncMinutes?: number
  AfterChallengeSyncByDate?: string | null

  ShowRules?: boolean
  ShowLeaderboard?: boolean
  ShowProgressBarChart?: boolean
  ShowCalendar?: boolean
  EnableChat?: boolean
  ChatIDLong?: string
  /** For those who have joined, and for those who can. */
  HeaderHTML?: string
  InvitationHTML?: string
  PrizeHTML?: string
  /** What a goal earns, in the unit of the member's plan. The server credits it, once, when the goal is achieved. */
  AccomplishValue?: number | null

  IsTeam?: boolean
  /** A value of `teamCreation`. */
  AllowTeamCreation?: number
  /** A value of `captainsChange`. */
  AllowTeamCaptains?: number
  /** Nothing, or less than 1, for no limit. */
  MaxTeamSize?: number | null
  ChallengeTeams?: ChallengeTeam[]
  ChallengePlans: ChallengePlan[]

  /** Only for those who may edit it. */
  InviteeIDs?: number[]
  JoinedCount?: number
  HideInviteColumn?: boolean
  /** The first period's start and the last one's end, as the forms show them. A template proposes them. */
  StartDateGeneral?: string | null
  EndDateGeneral?: string | null
  BasedOnTemplateID?: number | null
  BasedOnBrivance?: boolean
  BasedOnSteerwise?: boolean
  /** It is not billed. */
  IsFree?: boolean
  /** Administrators may set the credit in the benefit plan: whether there is any, from how many points on, and how much. */
  ShowSystemEventsUX?: boolean
  FiresSystemEvents?: boolean
  SystemEventsThreshold?: number | null
  BenefitPoints?: number | null
}

/** One member of a challenge. A team without members is one row without `EmployeeID`. */
export interface ChallengeParticipant {
  FullName?: string
  EmployeeID?: number | null
  ChallengeTeamMemberID?: number | null
  ChallengeTeamID?: number
  TeamName?: string
  /** Only people with one of them may join the team; none means everybody. */
  Tags?: string[]
  /** The participant is a captain. */
  IsOrganizer?: boolean
  /** The team's captain. */
  OrganizerID?: number | null
  /** The member may join this team. */
  AllowedToJoin?: boolean
  IsCurrentUser?: boolean
  ChildCount?: number
}

export interface ChallengeParticipants {
  ChallengeID: number
  IsTeam: boolean
  Participants?: ChallengeParticipant[]
  /** The member is a captain. */
  IsAnOrganizer?: boolean
  OrgTags?: string[]
  /** Whom those who run the challenge have taken out; only for them. */
  Removed?: { EmployeeID: number; FullName: string }[]
  /** Where the member may join, or move somebody. */
  TeamsJoinable?: { ChallengeTeamID: number; Name: string }[]
}

export interface ChallengeProgressBar {
  Title: string
  Value: number
  FormattedValue: string
  MaxValue: number
  FormattedMaxValue: string
  Color: string
  MeetingGoal: boolean
}

export interface LeaderboardRow {
  EmployeeID: number
  FullName: string
  /** Who has equal points shares a place. Before anybody has points nobody has one. */
  Place?: number
  Points: number
  DailyAverage?: number
  /** Two teams may bear one name. */
  ChallengeTeamID?: number
  TeamName?: string
  TeamPlace?: number
  PlaceInTeam?: number
  /** The sum of its members' points, and the mean of their daily averages. */
  TeamPoints?: number
  TeamDailyAverage?: number
  IsCurrentUser?: boolean
}

export interface Standings {
  Leaderboard?: LeaderboardRow[]
  /** What the points are, such as "steps". */
  BaseUnit: string
  LeaderboardTrimmed?: boolean
  /** The member's own places; 0 for somebody who takes no part. */
  Place?: number
  TeamPlace?: number
}

export interface ChallengeCalendarEvent {
  title: string
  start: string
  end?: string
  /** Drawn in place of the title. */
  ActivityTypeIconURLs?: string[]
}

/** The member's own call about one challenge. */
interface About<Payload, More = unknown> {
  params: { challengeIDLong: string } & More
  payload: Payload
}

/** A change is answered with the challenge as it is afterwards. */
interface Change<Params> {
  params: Params
  payload: { Challenge: Challenge }
}

declare module './endpoints' {
  interface Endpoints {
    'Challenges\\ChallengeList': { params: object; payload: Challenge[] }
    /** 0 stands for no id. */
    'Challenges\\ChallengeSingle': { params: { challengeIDLong: string | 0; runAgain?: boolean }; payload: { Challenge: Challenge } }
    'Challenges\\ChallengeParticipants': About<ChallengeParticipants>
    'Challenges\\ChallengeProgressBars': About<ChallengeProgressBar[]>
    'Challenges\\ChallengeLeaderboard': About<Standings, { compact: boolean }>
    /** For the page of samples: the largest challenges that have begun, alone and in teams. */
    'Samples\\GetChallenges': { params: object; payload: Pick<Challenge, 'ChallengeID' | 'ChallengeIDLong' | 'IsTeam'>[] }
    'Challenges\\ChallengeCalendar': About<ChallengeCalendarEvent[]>
    'Challenges\\ChallengeEarnings': About<EarningsDetails, { challengePlanID: number }>
    /** Also cancels one's own goal. */
    'Challenges\\ChallengeDelete': About<undefined>

    /** With neither a team's id nor a name for a new one, the server places the member. */
    'Challenges\\ChallengeTeamCreateAndJoin': Change<{ challengeIDLong: string; teamID?: number; teamName?: string; join: boolean }>
    'Challenges\\ChallengeLeave': Change<{ challengeIDLong: string }>
    'Challenges\\ChallengeRenameTeam': Change<{ challengeTeamID: number; teamName: string; tags: string[] }>
    'Challenges\\ChallengeDeleteTeam': Change<{ teamID: number }>
    'Challenges\\ChallengeUnjoinTeamMember': Change<{ teamMemberID: number }>
    /** Lets somebody in again who was removed. */
    'Challenges\\ChallengeReadmit': Change<{ challengeIDLong: string; employeeID: number }>
    'Challenges\\ChallengeReassignTeamMember': Change<{ teamMemberID: number; teamID: number }>
  }
}
