import type { FeatureSet } from '#contract/Menu'
import { organizations } from '../data/organizations'

/** Slugs and invitation codes are alike in any case. */
export const isAlike = (one: string | undefined, other: string | undefined) =>
  !!one?.trim() && one.trim().toLowerCase() === other?.trim().toLowerCase()

const groupsWhere = (is: (group: FeatureSet) => boolean) =>
  organizations.current.flatMap(({ EmployerID, FeatureSets }) => FeatureSets.filter(is).map((group) => ({ ...group, EmployerID })))

/** The user groups that have a sign-in page. What such a page shows is open to anybody. */
export const groupsWithPage = () => groupsWhere((each) => each.CustomLoginChoice === 'on')

export const groupBySlug = (slug: string | undefined) => groupsWithPage().find((each) => isAlike(each.Slug, slug))

export const groupByCode = (code: string | undefined) =>
  groupsWhere((each) => each.PublicSignUpChoice === 'on' && isAlike(each.ShortCode, code)).at(0)
