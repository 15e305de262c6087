import type { HealthTags } from '#contract/MyHealth'
import { whileOffered } from '../accounts/products'
import { ok, refuse } from '../server/answers'
import { activityTypeByID } from '../data/activities'
import { healthTags } from '../data/healthTags'
import { planOf } from '../data/plans'
import { sampleSurveys } from '../data/surveys'
import { submissionsOf } from '../data/surveySubmissions'
import { explain } from '../plans/explain'
import { individual } from '../server/who'

export const answers = whileOffered('AllowHealthcard', {
  'MyHealth\\GetHealthTags': (_, call) => {
    const latest = submissionsOf(individual(call)!, sampleSurveys.assessment).at(-1)
    const HealthTags: HealthTags['HealthTags'] = {}
    for (const { FriendlyName, ValueRank, PrimaryPillar, condition } of latest ? healthTags.current : []) {
      const cell = ((HealthTags[condition.column] ??= {})[PrimaryPillar] ??= [])
      if (condition.holds(latest!.answers[condition.questionID])) cell.push({ FriendlyName, ValueRank })
    }
    return ok({ HealthTags, hasHRAs: !!latest })
  },

  'MyHealth\\GetPayableItems': (_, call) => {
    const member = individual(call)!
    const plan = member.FeatureSet?.HasCompleteHealth && planOf(member)
    if (!plan) return refuse('Your program does not pay for health activities.')
    const details = explain(plan)
    for (const entry of details.EarningsPlanActivityTypes ?? [])
      entry.ActivityType = { RecordAction: activityTypeByID(entry.ActivityTypeID)!.RecordAction || 'record' }
    return ok(details)
  },
})
