import type { CrudEndpoint } from './Crud'
import type { FeatureSet } from './Menu'
import type { Plan } from './Plan'

/** A group in a save by staff. Without a `Plan` the stored one stays; only an emptied `PlanID` takes it from the group. */
export type GroupWithPlan = Omit<FeatureSet, 'Plan'> & { Plan?: Plan }

export type FeatureSetRow = Pick<FeatureSet, 'FeatureSetID' | 'Name' | 'IsArchived' | 'AllowBenefit' | 'PlanID'>

/** What a save changed of a group, or a note by staff. */
export interface FeatureSetChange {
  FeatureSetChangeID: number
  FeatureSetID: number
  FeatureSetName?: string
  ChangeDate: string
  Description: string
  ChangedByName: string
}

export interface OrganizationChallengeStrategy {
  OrganizationChallengeStrategyID: number
  EmployerID?: number
  ChallengeStrategyID: number
  Name?: string
  DateAdded: string
}

declare module './endpoints' {
  interface Endpoints {
    /** Works out the unpaid rewards of everybody in the organisation anew, under the stored plans. */
    'CompanySettings\\Products\\RecalculateOrganization': { params: object; payload: { changedCount: number } }
    'CRUD\\FeatureSets': CrudEndpoint<FeatureSetRow>
    'CRUD\\FeatureSetChanges': CrudEndpoint<FeatureSetChange>
    'CRUD\\OrganizationChallengeStrategies': CrudEndpoint<OrganizationChallengeStrategy>
  }
}
