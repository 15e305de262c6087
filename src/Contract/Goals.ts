import type { Challenge } from './Challenges'

export interface GoalList {
  /** Those that run now. */
  Goals: Challenge[]
  GoalsUpcoming: Challenge[]
  GoalsCompleted: Challenge[]
  ServerDate: string
}

export interface GoalTemplate {
  GoalTemplateIDLong: string
  Name: string
  /** HTML. */
  Description: string
  /** Empty for none. */
  PhotoURL: string
  /** The least and the most that its levels earn, in the plan's unit. */
  AccomplishValueMin: number
  AccomplishValueMax: number
  /** The member has a goal of it whose weeks aren't over. */
  CurrentlyInProgress: boolean
  /** Of one that is accomplished: when the member can set it again. */
  AgainFrom?: string | null
}

/** The goal of which a member who chooses this level gets a copy. */
export interface GoalLevel extends Challenge {
  GoalTemplateChallenge: { TierName: string; DescriptionHTML: string }
}

declare module './endpoints' {
  interface Endpoints {
    'Goals\\GoalList': { params: object; payload: GoalList }
    /** By the name of their category. */
    'Goals\\GoalTemplates': { params: object; payload: { Templates: Record<string, GoalTemplate[]> } }
    'Goals\\GoalsForTemplate': { params: { goalTemplateIDLong: string }; payload: { Template: GoalTemplate; Goals: GoalLevel[] } }
    /** `startDate` is a day without a time. */
    'Goals\\CreateGoalAndJoin': { params: { refChallengeIDLong: string; startDate: string }; payload: { Goal: Challenge } }
  }
}
