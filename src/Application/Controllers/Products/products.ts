/*
 * Lists the products that a user group can have, as data for the hub's columns. An entry ties a
 * product's name and icon to the group's switch, to the state of its page and, for some, to a
 * billing flag.
 */
import type { BillingFlags } from '#contract/FeatureSets'
import type { FeatureSet } from '#contract/Menu'
import type { StateName } from '#contract/states'

/**
 * Takes the `FeatureSet` keys that begin with `Allow`, so a new key of that form is accepted
 * without a change here. `HasResources` lacks the prefix and is added by hand.
 */
export type ProductSwitch = Extract<keyof FeatureSet, `Allow${string}`> | 'HasResources'

export interface Product {
  name: string
  icon: string
  flag: ProductSwitch
  state: StateName
  /** Its page on the public site. */
  page?: string
  /**
   * Names a flag in the hub's `billing`, which belongs to the organisation and not to a single
   * group.
   */
  billing?: keyof BillingFlags
}

/**
 * As a constant it keeps its literal type, so the composed names are checked against `StateName`.
 */
const state = 'app.companysettings.products'

/** In the order of the hub's columns. */
export const products: Product[] = [
  { name: 'Rewards & Reimbursements', icon: 'my-benefits', flag: 'AllowBenefit', state: `${state}.rewards`, page: 'rewards' },
  { name: 'Requirements', icon: 'requirements', flag: 'AllowRequirements', state: `${state}.requirements`, page: 'requirements' },
  {
    name: 'Challenges',
    icon: 'challenges',
    flag: 'AllowChallenges',
    state: `${state}.challenges`,
    page: 'challenges',
    billing: 'BillChallengesOnDemand',
  },
  { name: 'Goals', icon: 'goals', flag: 'AllowGoals', state: `${state}.goals`, page: 'goals' },
  { name: 'Events', icon: 'events', flag: 'AllowEvents', state: `${state}.events`, page: 'events', billing: 'BillEventsOnDemand' },
  {
    name: 'Pulse Surveys',
    icon: 'surveys',
    flag: 'AllowSurveys',
    state: `${state}.surveys`,
    page: 'surveys',
    billing: 'BillSurveysOnDemand',
  },
  { name: 'My Health', icon: 'healthcard', flag: 'AllowHealthcard', state: `${state}.myhealth`, page: 'my-health' },
  { name: 'Learn', icon: 'learn', flag: 'AllowLearn', state: `${state}.learn`, page: 'learn' },
  {
    name: 'Corporate Rates & Deals',
    icon: 'corporate-rates-deals',
    flag: 'AllowDiscounts',
    state: `${state}.corporaterates`,
    page: 'corporate-rates',
  },
  { name: 'Resources', icon: 'resources', flag: 'HasResources', state: `${state}.resources` },
]
