import type { CrudEndpoint } from './Crud'
import type { BenefitDetails } from './Plan'
import type { GetEndpoint, SaveEndpoint } from './Workstation'

/** What an answer to a health assessment says about a member. */
export interface HealthTag {
  /** Empty for one that members don't see. */
  FriendlyName: string
  /** A key of the constants' `ValueRankToColorMap`. */
  ValueRank: number | string
}

/** A tag as staff keep it. */
export interface HealthTagRecord extends HealthTag {
  HealthTagID: number
  Name: string
  Description: string
  /** Says who carries it. */
  Criteria: string
  /** One of the constants' `PrimaryPillars`. */
  PrimaryPillar: string
  ValueRank: number
}

export interface HealthTags {
  /** By the type of question, then by pillar. */
  HealthTags: Record<string, Record<string, HealthTag[]>>
  /** The member has results of a health risk assessment. */
  hasHRAs: boolean
}

declare module './endpoints' {
  interface Endpoints {
    'MyHealth\\GetHealthTags': { params: object; payload: HealthTags }
    'MyHealth\\GetPayableItems': { params: object; payload: BenefitDetails }

    'CRUD\\HealthTags': CrudEndpoint<HealthTagRecord>
    'Workstation\\GetHealthTag': GetEndpoint<HealthTagRecord>
    'Workstation\\SaveHealthTag': SaveEndpoint<HealthTagRecord>
  }
}
