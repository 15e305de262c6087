/*
 * Holds the sample recommendations as records keyed by `RecommendationID`. The list is built
 * inside a function, so each making starts from fresh objects.
 */
import type { Recommendation } from '#contract/Recommendations'
import { records } from '../tables/records'

/**
 * These two are activity type ids. They end up in the link paths, so 6 gives a path ending in
 * `/self-report/6`, and a changed id must exist among the activity types.
 */
const meditation = 6
const cycling = 4

/**
 * `cycling` is used twice in one entry, in the linked object and in the path, and both must name
 * the same type.
 */
export const recommendations = records('RecommendationID', (): Recommendation[] => [
  {
    RecommendationID: 31,
    Category: 'Stress',
    Title: 'Take ten quiet minutes',
    Description: 'A short pause each day <strong>lowers stress</strong> and helps you sleep.',
    LinkedURL: `/add-activity/self-report/${meditation}`,
    CallToAction: 'Start',
    Criteria: 'featureset.AllowBenefit',
  },
  {
    RecommendationID: 32,
    Category: 'Screenings',
    Title: 'Look at your numbers',
    Description: 'See how your blood pressure has changed since your last screening.',
    LinkedURL: '/my-health',
    Criteria: 'label.11 or label.12 or label.13',
  },
  {
    RecommendationID: 33,
    Category: 'Exercise',
    Title: 'Ride to work once a week',
    Description: 'Half an hour on a bike is a whole day of exercise.',
    LinkedObjectType: 'ActivityType',
    DefaultLinkedObject: { ActivityTypeID: cycling, Title: 'Cycling' },
    LinkedURL: `/add-activity/method/${cycling}`,
    CallToAction: 'Report your next ride',
    Criteria: 'tag.11',
  },
])
