/*
 * Answers what a custom sign-in page shows before anybody has signed in, and checks the settings
 * that open such a page. A slug leads to a feature set, whose plan, activities and payout ways are
 * put into a short pitch beside the sign-in payload. The same module registers the login section
 * of the group settings, with its fields and its complaints about slugs and codes.
 */
import type { ProgrammePitch } from '#contract/Auth'
import type { FeatureSet } from '#contract/Menu'
import { signInPayload } from '../accounts/accounts'
import { groupBySlug, isAlike } from '../accounts/entrances'
import { commonSourceOf } from '../accounts/sources'
import { organizations } from '../data/organizations'
import { kindOf } from '../data/payoutTypes'
import { waysOf } from '../data/payoutWays'
import { planByID } from '../data/plans'
import { inPlanUnit } from '../plans/amounts'
import { explain } from '../plans/explain'
import { operators } from '../plans/rules'
import { ok, type Answers } from '../server/answers'
import { actingEmployerID } from '../server/who'
import { groupSettings } from '../shares/groupSettings'

/** What organisations say in place of the standard pitch, by FeatureSetID. */
const ownPitches: Record<number, string> = {
  5: `<h2>You look after others all day</h2><p>Larkspur Life looks after <strong>you</strong>: walks between shifts, challenges
    with your ward, and a library for better sleep.</p><p>Sign in with your clinic address to begin.</p>`,
}

/**
 * The set drops repeated words first. Three words as a conjunction read "a, b, and c".
 */
const listed = (words: string[], type: Intl.ListFormatType) => new Intl.ListFormat('en', { type }).format(new Set(words))
const mostNamed = 5

function pitchOf(group: FeatureSet & { EmployerID: number }): ProgrammePitch {
  const { EmployerID, FeatureSetID, AllowChallenges } = group
  // Without both the permission and a plan there is no plan here, and the limits, activities and
  // reward text below come out empty.
  const plan = group.AllowBenefit && group.PlanID ? planByID(group.PlanID) : undefined
  const { MaxConditions = [], MaxBenefitTimespan, EarningsPlanActivityTypes = [] } = plan ? explain(plan) : {}
  // Of the limits that span the plan's longest period, takes the one with the most groupings. The
  // filter makes a new array, so sorting leaves the plan's own order alone.
  const [widest] = MaxConditions.filter(
    (each) => each.ConditionOperatorID === operators.MaxValue && each.Timespan === MaxBenefitTimespan,
  ).sort((one, other) => other.ConditionGroupings!.length - one.ConditionGroupings!.length)
  const activities = [...new Set(EarningsPlanActivityTypes.map((each) => each.Type))]
  const ways = waysOf(group).map((each) => kindOf(each)!.Name.toLowerCase())
  // Seven activity types become the first five and "more".
  return {
    featureSet: { EmployerID, FeatureSetID, AllowChallenges, PlanID: plan && group.PlanID },
    Plan: widest && { FormattedMaxBenefitPerMaxTimespan: inPlanUnit(Number(widest.Value), plan), MaxBenefitTimespan: MaxBenefitTimespan! },
    activityText: listed(activities.length > mostNamed ? [...activities.slice(0, mostNamed), 'more'] : activities, 'conjunction'),
    fulfillmentText: plan && ways.length ? `Your rewards reach you through ${listed(ways, 'disjunction')}.` : '',
    textOverride: ownPitches[FeatureSetID],
    AllowBenefit: !!plan,
  }
}

const names = [
  { field: 'Slug', choice: 'CustomLoginChoice', noun: 'Custom Login suffix' },
  { field: 'ShortCode', choice: 'PublicSignUpChoice', noun: 'Invitation code' },
] as const
const choices = ['CustomLoginChoice', 'PublicSignUpChoice', 'needsRegistrationConfirmationChoice'] as const

groupSettings.login = {
  fields: ['CustomLoginChoice', 'Slug'],
  evenIfArchived: ['Slug'],
  staffFields: ['PublicSignUpChoice', 'ShortCode', 'needsRegistrationConfirmationChoice'],

  complaints(group, { all, before, call }) {
    const foreign = organizations.current.filter((each) => each.EmployerID !== actingEmployerID(call)).flatMap((each) => each.FeatureSets)
    // A text must be free among the organisation's other groups as they are about to be saved, and
    // among all groups of other organisations.
    const others = [...all.filter((each) => each !== group), ...foreign]
    const faultOf = ({ field, choice, noun }: (typeof names)[number]) => {
      const text = group[field] ?? ''
      // A pair that did not change is not judged again, so an old value can not block a save about
      // something else.
      if (group[field] === before[field] && group[choice] === before[choice]) return ''
      // Blank is a fault only while the choice is on. This comes before the pattern, which would
      // reject an empty slug.
      if (!text.trim()) return group[choice] === 'on' ? `${noun} is required.` : ''
      if (field === 'Slug' && !/^[a-z\d-]+$/i.test(text)) return `${noun} may only have letters, digits and hyphens.`
      return others.some((each) => isAlike(each[field], text)) ? `${noun} "${text}" is taken.` : ''
    }
    const isUnknown = choices.some((each) => ![undefined, 'on', 'off'].includes(group[each]))
    // Each fault becomes a line of its own, such as "Seasonal staff: Custom Login suffix is
    // required."
    return [...names.map(faultOf), isUnknown ? 'A setting is neither on nor off.' : '']
      .filter(Boolean)
      .map((fault) => `${group.Name}: ${fault}`)
  },
}

export const answers: Answers = {
  'Auth\\AuthCustomLogin'({ slug }, { host }) {
    const group = groupBySlug(slug)
    // An unknown slug is no error: the reply succeeds and is empty.
    if (!group) return ok({})
    const source = commonSourceOf(group.EmployerID, group.FeatureSetID)
    return ok({ ...signInPayload(undefined, source, group.EmployerID), ...pitchOf(group), isDevDb: host === 'dev.localhost' })
  },
}
