import type { CyberFilter } from './Audiences'
import { teamCreation, type Challenge, type ChallengeParticipants, type ChallengeTeam } from './Challenges'
import type { CrudEndpoint } from './Crud'

/** A challenge as the editor and the wizard hold it and send it. */
export interface EditedChallenge extends Omit<Challenge, 'ChallengeTeams'> {
  /** A team that a launch is to make has nothing but `teamName`. */
  ChallengeTeams?: (Partial<ChallengeTeam> & { teamName?: string })[]
  CyberFilters?: CyberFilter[]
  /** Teams that are drawn have a size. */
  isValid?: boolean
}

export interface ChallengeTemplate {
  /** False for a challenge that is run again. */
  ChallengeTemplateID: number | false
  ChallengeTemplateIDLong?: string
  /** Of its own challenge; the custom template has 0 and an empty text. */
  ChallengeID?: number
  ChallengeIDLong: string
  Name?: string
  /** Both are markup. */
  Description?: string | null
  RecommendedPrizes?: string | null
  PhotoURL?: string | null
  ChallengeTags?: { Name?: string | null }[]
  BaseUnitID?: number | null
  /** Its launch makes a challenge of each period. */
  IsBrivance: boolean
  StartDate?: string
  EndDate?: string | null
  Challenge?: Challenge
  /** Added by the wizard. */
  Duration?: string
}

export const contentOwners = ['Challenge', 'ChallengePlan']
export const contentKeys = ['challenge-end-addition', 'challenge-planend-nopoints', 'challenge-planend-points']

/** A text that the messages of a challenge, or of one of its periods, use. */
export interface ChallengeContent {
  ChallengeContentID: number | null
  ObjectName: string
  ObjectID: number | null
  ContentKey: string
  Content: string
  DateModified: string
  DateAdded: string
}

export const lacksTeamSize = ({ AllowTeamCreation, MaxTeamSize }: Pick<Challenge, 'AllowTeamCreation' | 'MaxTeamSize'>) =>
  AllowTeamCreation === teamCreation.randomly && !MaxTeamSize

/** Whether a member's challenge has more invitees than their group may have without approval. A limit of -1 is none. */
export const exceedsLimit = ({ InviteOnly, InviteeIDs }: Pick<Challenge, 'InviteOnly' | 'InviteeIDs'>, limit?: number | null) =>
  Number(limit) !== -1 && (!InviteOnly || (InviteeIDs?.length ?? 0) > (limit ?? 0))

type Answered<Params> = { params: Params; payload: { Challenge: Challenge } }
type Scheduled = { params: { challengeID: number }; payload: undefined }
type Launch = Answered<{ challenge: EditedChallenge; templateIDLong: string | null; runAgain: boolean }>

declare module './endpoints' {
  interface Endpoints {
    /** Changes no team and no membership. With `forceSave` staff also save what is over. */
    'Challenges\\ChallengeSave': Answered<{ challenge: EditedChallenge; invitees?: number[]; forceSave: boolean }>
    'Challenges\\ChallengePlanCreate': Answered<{ challengeID: number }>
    'Challenges\\ChallengePlanDuplicate': Answered<{ challengePlanID: number }>
    'Challenges\\ChallengePlanDelete': Answered<{ challengePlanID: number }>
    /** Answers with the copy. */
    'Challenges\\ChallengeDuplicate': Answered<{ challengeID: number; teams: boolean }>
    /** From individuals to teams or back, with all who have joined. */
    'Challenges\\ChallengeTypeChange': Answered<{ challengeIDLong: string }>
    'Challenges\\ChallengeRecalculate': Scheduled
    'Challenges\\AdminTriggersChallenge': Scheduled
    'Challenges\\GetJoinableTeamsForParticipant': {
      params: { challengeIDLong: string; challengeTeamMemberID: number }
      payload: NonNullable<ChallengeParticipants['TeamsJoinable']>
    }

    'Challenges\\ChallengeTemplates': { params: object; payload: { Templates: ChallengeTemplate[]; Tags: string[] } }
    'Challenges\\ChallengeCreate': Launch
    /** Answers with the first of the challenges. */
    'Challenges\\ChallengeMultiCreate': Launch

    /** Both are read by `ChallengeIDLong`. */
    'CRUD\\ChallengeContents': CrudEndpoint<ChallengeContent>
    'CRUD\\ChallengeMembersWithTeam': CrudEndpoint<{ FullName: string; Name: string }>
  }
}
