import type { CrudEndpoint } from './Crud'
import type { GetEndpoint, SaveEndpoint } from './Workstation'

/** A template as staff keep it. */
export interface ChallengeTemplateItem {
  ChallengeTemplateID: number
  /** The challenge that a launch copies; a custom template has none. */
  ChallengeID: number | null
  BaseUnitID: number
  /** It launches a series of challenges at once. */
  IsBrivance: boolean
  Name: string
  /** Both are markup. */
  Description: string
  RecommendedPrizes: string | null
  PhotoURL: string
  SortOrder: number
  /** One of the root data's `ChallengeTemplateBillingTypes`. */
  BillingTypeID: string
  MarketingNoun?: string
  MarketingVerbParticiple?: string
  Objective?: string
  IsDeleted: boolean
}

/** A theme of a template. */
export interface ChallengeTemplateTag {
  ChallengeTagID: number
  ChallengeTemplateID: number
  Name: string
}

export type ChallengeTemplateChoice = Pick<ChallengeTemplateItem, 'ChallengeTemplateID' | 'ChallengeID' | 'Name' | 'PhotoURL' | 'IsDeleted'>

declare module './endpoints' {
  interface Endpoints {
    'CRUD\\ChallengeTemplates': CrudEndpoint<ChallengeTemplateItem>
    'Workstation\\GetChallengeTemplate': GetEndpoint<ChallengeTemplateItem>
    'Workstation\\SaveChallengeTemplate': SaveEndpoint<ChallengeTemplateItem>
    /** Asked with `ChallengeTemplateID`. */
    'CRUD\\ChallengeTemplateTags': CrudEndpoint<ChallengeTemplateTag>
    /** By their ids; the deleted too, since a strategy may still have one. */
    'Workstation\\ChallengeTemplateChoices': { params: object; payload: Record<string, ChallengeTemplateChoice> }
  }
}
