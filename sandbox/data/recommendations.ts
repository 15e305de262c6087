import type { Individual } from '#contract/Menu'
import type { Recommendation } from '#contract/Recommendations'
import { records } from '../tables/records'
import { moment } from '../tools/dates'
import { entriesOf } from './activities'
import { recordsOf } from './activityRecords'
import { measurementsOf } from './biometrics'

export interface StoredRecommendation extends Recommendation {
  fits(member: Individual): boolean
}

const meditation = 6
const cycling = 4

/** Something that the member's plan counts, and that they have not done today. */
const isDue = (typeID: number) => (member: Individual) =>
  entriesOf(member).some((entry) => entry.ActivityTypeID === typeID) &&
  !recordsOf(member).some((each) => each.ActivityTypeID === typeID && each.ActivityDate >= moment(-12, 'hour'))

export const recommendations = records('RecommendationID', (): StoredRecommendation[] => [
  {
    RecommendationID: 31,
    Title: 'Take ten quiet minutes',
    Description: 'A short pause each day <strong>lowers stress</strong> and helps you sleep.',
    LinkedURL: `/add-activity/self-report/${meditation}`,
    CallToAction: 'Start',
    AccomplishValue: 1,
    fits: isDue(meditation),
  },
  {
    RecommendationID: 32,
    Title: 'Look at your numbers',
    Description: 'See how your blood pressure has changed since your last screening.',
    LinkedURL: '/my-health',
    fits: (member) => measurementsOf(member).length > 0,
  },
  {
    RecommendationID: 33,
    Title: 'Ride to work once a week',
    Description: 'Half an hour on a bike is a whole day of exercise.',
    LinkedURL: `/add-activity/method/${cycling}`,
    CallToAction: 'Report your next ride',
    fits: isDue(cycling),
  },
])
