import type { Challenge, ChallengeParticipants, ChallengePlan, ChallengeProgressBar, Standings } from '#contract/Challenges'
import { dateOf, type ConfigType } from '#framework/dates'
import type { ParticipantsTable } from './teams'

/** What comes with the participants. */
export interface Roster extends Pick<ChallengeParticipants, 'IsAnOrganizer' | 'OrgTags' | 'TeamsJoinable'> {
  removed?: ChallengeParticipants['Removed']
  participantsCount?: number
  participants?: ParticipantsTable
}

export type Places = Pick<Standings, 'Place' | 'TeamPlace' | 'LeaderboardTrimmed'>

/** The record with all that its screen learns and keeps about it. */
export interface ShownChallenge extends Challenge, Roster, Places {
  formattedAccomplishValue?: string
  areTeamsFull?: boolean
  /** Somebody who has not joined reads the tabs. */
  ViewingRules?: boolean
  /** The form for a new team is open. */
  StartNewTeam?: boolean
  NewTeamName?: string
}

export const hasStarted = ({ ServerDate, StartDate }: Challenge) => dateOf(ServerDate).isAfter(StartDate)
export const isBeforeStart = ({ ServerDate, StartDate }: Challenge) => dateOf(ServerDate).isBefore(StartDate)
export const isBeforeInvitations = ({ ServerDate, InviteDate }: Challenge) => !!InviteDate && dateOf(ServerDate).isBefore(InviteDate)

/** There is something to count. */
export const hasResults = (challenge: Challenge) => challenge.Competitors > 0 && hasStarted(challenge)
export const hasStandings = (challenge: Challenge) => !!challenge.ShowLeaderboard && hasResults(challenge)
/** A goal or a requirement needs its bars also where it doesn't show them: they tell whether it is on track. */
export const hasProgress = (challenge: Challenge) =>
  (!!challenge.ShowProgressBarChart || challenge.Type !== 'challenge') && hasResults(challenge)

/** No late activity counts any more. */
export const isPastSync = ({ ServerDate, EndDate, AfterChallengeSyncMinutes }: Challenge) =>
  !EndDate || dateOf(ServerDate).isAfter(dateOf(EndDate).add(AfterChallengeSyncMinutes ?? 0, 'minute'))

export const isArchived = ({ Completed, ServerDate, AfterChallengeSyncByDate }: Challenge) =>
  Completed && !!AfterChallengeSyncByDate && dateOf(ServerDate).isAfter(AfterChallengeSyncByDate)

export const meetsGoal = (bars: ChallengeProgressBar[]) => bars.every((bar) => bar.MeetingGoal === true)

export const placesOf = ({ Place, TeamPlace, LeaderboardTrimmed }: Places): Places => ({ Place, TeamPlace, LeaderboardTrimmed })

/** The index of the last period that holds the moment; -1 if none does. */
export const periodAt = (plans: ChallengePlan[], moment?: ConfigType) =>
  plans.findLastIndex(({ StartDate, EndDate }) => !!EndDate && dateOf(moment).isAfter(StartDate) && dateOf(moment).isBefore(EndDate))

export const carouselSlideNumber = ({ ChallengePlans, ServerDate }: Challenge) => Math.max(0, periodAt(ChallengePlans, ServerDate))
