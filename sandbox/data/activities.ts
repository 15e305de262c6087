import type { ActivityType, ActivityWhitelist, AttestationQuestion, IPAT } from '#contract/AddActivity'
import type { Individual } from '#contract/Menu'
import { activityImageUrl } from '../server/content'
import { remembered } from '../server/state'
import { askedOf } from './docRequirements'
import { planOf } from './plans'
import { units } from './units'

const type = (ActivityTypeID: number, Type: string, symbol: string, colour: string, more: Partial<ActivityType>): ActivityType => ({
  ActivityTypeID,
  Type,
  ImageUrl: activityImageUrl(symbol, colour),
  ...more,
})
const inMiles = (DistanceUnitMax: number) => ({
  DistanceUnitID: units.mile,
  DistanceUnitMax,
  DurationUnitID: units.minute,
  DurationUnitMax: 720,
})
const thirtyDays = 30 * 86400

export const activityTypes = remembered(() => [
  type(1, 'Gym Visit', 'fitness_center', '47780f', { AttendanceUnitID: units.visit, DurationUnitID: units.minute, DurationUnitMax: 240 }),
  type(2, 'Walking', 'directions_walk', '12689a', inMiles(30)),
  type(3, 'Running', 'directions_run', 'b3472b', inMiles(50)),
  type(4, 'Cycling', 'directions_bike', '6a4fb3', inMiles(150)),
  type(5, 'Steps', 'footprint', '8a5a00', { DistanceUnitID: units.step, DistanceUnitMax: 100000 }),
  type(6, 'Meditation', 'self_improvement', '0f766e', { DurationUnitID: units.minute, DurationUnitMax: 180 }),
  type(7, 'Drinking Water', 'water_drop', '1f6fb5', { CountUnitID: units.glass, CountUnitMax: 20 }),
  type(8, 'Annual Physical', 'stethoscope', 'a3365f', { ActionUnitID: units.time }),
  type(9, 'Running Shoes', 'steps', '55635a', { CountUnitID: units.dollar, CountUnitMax: 300 }),
  type(10, 'Gym Membership', 'card_membership', '47780f', { ActionUnitID: units.time, ForcedDuration: thirtyDays }),
  type(11, 'Tobacco-Free Pledge', 'smoke_free', '0f766e', { ActionUnitID: units.time }),
  type(12, 'Bike to Work', 'pedal_bike', '6a4fb3', { ActionUnitID: units.time }),
  type(13, 'Health Fair', 'storefront', 'a3365f', { ActionUnitID: units.time }),
  type(14, 'Class Pass', 'sports_gymnastics', 'b3472b', { CountUnitID: units.dollar, CountUnitMax: 1000 }),
  type(30, 'Sleep', 'bedtime', '3b4a9c', { DurationUnitID: units.hour, DurationUnitMax: 24 }),
  type(31, 'Health Assessment', 'monitor_heart', 'b3261e', { ActionUnitID: units.time }),
])

export const activityTypeByID = (id: number) => activityTypes.current.find((each) => each.ActivityTypeID === id)

/** What a member's plan lets them report. The clinic has no plan, so its staff have nothing. */
export const entriesOf = (member: Individual) =>
  (planOf(member)?.IPATs ?? []).map((entry) => {
    const { Type, ImageUrl } = activityTypeByID(entry.ActivityTypeID)!
    const AskedIPATDocRequirements = askedOf(entry.IPATDocRequirements, member.EligibilityStart)
    return { ...entry, Type, ImageUrl, ConditionGroupings: undefined, AskedIPATDocRequirements } as IPAT
  })

/** By PlanActivityTypeID. */
export const attestationQuestions = remembered((): Record<string, AttestationQuestion[]> => ({
  12: [
    {
      AttestationQuestionID: 1,
      SurveyQuestion: { Question: 'I have not used tobacco in the last three months.', Type: 'true_false' },
    },
    {
      AttestationQuestionID: 2,
      SurveyQuestion: {
        Question: 'How long will you stay tobacco-free?',
        Type: 'multiple_choice',
        AnswerOptions: [
          { name: 'For this year at least', correct: true },
          { name: 'I have not decided yet', correct: false },
        ],
      },
    },
  ],
}))

/** The gyms near the sample organisations, each with the QR code on its wall. */
// prettier-ignore
export const facilities: { code: string; place: ActivityWhitelist & { Title: string } }[] = [
  { code: 'KV-RIVERSIDE', place: { ActivityWhitelistID: 1, Title: 'Riverside Gym', Address: '20 SW Naito Pkwy', Latitude: 45.5231, Longitude: -122.6702 } },
  { code: 'KV-NORTHSIDE', place: { ActivityWhitelistID: 2, Title: 'Northside Climbing', Address: '5200 N Albina Ave', Latitude: 45.5604, Longitude: -122.6745 } },
  { code: 'KV-HARBOR', place: { ActivityWhitelistID: 3, Title: 'Harbor Pool', Address: '1750 S Harbor Way', Latitude: 45.5102, Longitude: -122.6741 } },
]
export const knownPlaces = facilities.map(({ place }) => place.Title)
