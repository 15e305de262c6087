/*
 * Sorts the health tags that hold for a member into a grid, and explains what the member's plan
 * pays for health activities. Both handlers are wrapped by whileOffered under one product and
 * count on a member being there.
 */
import type { HealthTags } from '#contract/MyHealth'
import { whileOffered } from '../accounts/products'
import { ok, refuse } from '../server/answers'
import { activityTypeByID } from '../data/activities'
import { columnOf, holdsFor } from '../criteria/references'
import { healthTags } from '../data/healthTags'
import { planOf } from '../data/plans'
import { surveyByID } from '../data/surveys'
import { submissionsOf } from '../data/surveySubmissions'
import { explain } from '../plans/explain'
import { individual } from '../server/who'

export const answers = whileOffered('AllowHealthcard', {
  'MyHealth\\GetHealthTags': (_, call) => {
    const member = individual(call)!
    const hasHRAs = submissionsOf(member).some(({ SurveyID }) => surveyByID(SurveyID)?.Type === 'myhealth')
    const HealthTags: HealthTags['HealthTags'] = {}
    // Without a submitted survey of the right type the loop has nothing to go through, so the grid
    // stays empty.
    for (const { FriendlyName, ValueRank, PrimaryPillar, Criteria } of hasHRAs ? healthTags.current : []) {
      if (!FriendlyName || !PrimaryPillar || !holdsFor(member, Criteria)) continue
      // Column and pillar are created with their first tag, so an empty cell is absent, not an
      // empty list.
      const cell = ((HealthTags[columnOf(Criteria)] ??= {})[PrimaryPillar] ??= [])
      cell.push({ FriendlyName, ValueRank })
    }
    return ok({ HealthTags, hasHRAs })
  },

  'MyHealth\\GetPayableItems': (_, call) => {
    const member = individual(call)!
    const plan = member.FeatureSet?.HasCompleteHealth && planOf(member)
    if (!plan) return refuse('Your program does not pay for health activities.')
    const details = explain(plan)
    // Each entry's activity type must exist. It is cut down to its action, with 'record' where
    // none is set.
    for (const entry of details.EarningsPlanActivityTypes ?? [])
      entry.ActivityType = { RecordAction: activityTypeByID(entry.ActivityTypeID)!.RecordAction || 'record' }
    return ok(details)
  },
})
