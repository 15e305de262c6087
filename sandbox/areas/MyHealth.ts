import type { HealthTags } from '#contract/MyHealth'
import { ok, refuse, type Answers } from '../server/answers'
import { planOf } from '../data/plans'
import { sampleSurveys } from '../data/surveys'
import { submissionsOf } from '../data/surveySubmissions'
import { explain } from '../plans/explain'
import { individual } from '../server/who'

type Tag = [FriendlyName: string, ValueRank: number]

const onScale =
  (low: number, high: number, names: [string, string, string]) =>
  (answer: unknown): Tag[] => {
    const value = parseFloat(String(answer))
    return Number.isNaN(value) ? [] : [value <= low ? [names[0], 1] : value < high ? [names[1], 2] : [names[2], 4]]
  }

/** What the answers to "Your Health Profile" say, by question. */
const readings: [questionID: number, type: string, pillar: string, read: (answer: unknown) => Tag[]][] = [
  [
    104,
    'Habits',
    'Physical',
    (answer) => (String(answer) === '1' ? [['Uses tobacco', 1]] : String(answer) === '0' ? [['Tobacco-free', 4]] : []),
  ],
  [109, 'Habits', 'Emotional', onScale(2, 4, ['Short of sleep', 'Sleeps unevenly', 'Well rested'])],
  [110, 'Outlook', 'Emotional', onScale(4, 8, ['Under strain', 'Getting by', 'Content'])],
  [107, 'Interests', 'Physical', (answer) => (Array.isArray(answer) ? answer.map((name: string) => [name, 3]) : [])],
  [107, 'Interests', 'Social', (answer) => (Array.isArray(answer) && answer.includes('Team sports') ? [['Team player', 4]] : [])],
]

/** By ActivityTypeID; any other is recorded. */
const verbs: Record<number, string> = { 2: 'go', 3: 'go', 6: 'practice', 8: 'have your', 13: 'visit the', 31: 'complete your' }

export const answers: Answers = {
  'MyHealth\\GetHealthTags': (_, call) => {
    const latest = submissionsOf(individual(call)!, sampleSurveys.assessment).at(-1)
    const HealthTags: HealthTags['HealthTags'] = {}
    for (const [questionID, type, pillar, read] of latest ? readings : []) {
      HealthTags[type] = {
        ...HealthTags[type],
        [pillar]: read(latest!.answers[questionID]).map(([FriendlyName, ValueRank]) => ({ FriendlyName, ValueRank })),
      }
    }
    return ok({ HealthTags, hasHRAs: !!latest })
  },

  'MyHealth\\GetPayableItems': (_, call) => {
    const member = individual(call)!
    const plan = member.FeatureSet?.HasCompleteHealth && planOf(member)
    if (!plan) return refuse('Your program does not pay for health activities.')
    const details = explain(plan)
    for (const entry of details.EarningsPlanActivityTypes ?? [])
      entry.ActivityType = { RecordAction: verbs[entry.ActivityTypeID] ?? 'record' }
    return ok(details)
  },
}
