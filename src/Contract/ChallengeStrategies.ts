import type { CyberFilter } from './Audiences'
import type { CrudEndpoint } from './Crud'
import type { GetEndpoint, SaveEndpoint } from './Workstation'

export interface ChallengeStrategyChallenge {
  ChallengeTemplateID: number
  /** How the challenge fits into the strategy. */
  DescriptionHTML?: string | null
}

/** A named series of challenge templates, which staff attach to organisations. */
export interface ChallengeStrategy {
  ChallengeStrategyID: number
  Name: string
  DescriptionHTML?: string | null
  /** In their order, each template at most once. */
  ChallengeStrategyChallenges: ChallengeStrategyChallenge[]
  /** Sent with a save. */
  CyberFilters?: CyberFilter[]
}

declare module './endpoints' {
  interface Endpoints {
    'CRUD\\ChallengeStrategies': CrudEndpoint<ChallengeStrategy & { Templates?: string }>
    'Workstation\\GetChallengeStrategy': GetEndpoint<ChallengeStrategy>
    'Workstation\\SaveChallengeStrategy': SaveEndpoint<ChallengeStrategy>
  }
}
