import type { ActivityType, BaseUnit, IPAT } from '#contract/AddActivity'
import { activityImageUrl } from '../content'
import { remembered } from '../state'

const unit = (BaseUnitID: number, UnitSingular: string, UnitPlural: string, more: Partial<BaseUnit>): BaseUnit => ({
  BaseUnitID,
  UnitSingular,
  UnitPlural,
  Format: '%1$d %2$s',
  Dimension: null,
  BaseMeasure: null,
  ActivityField: null,
  ConversionFactor: 1,
  ...more,
})
const distance = { Dimension: 'Length', BaseMeasure: 'Distance', ActivityField: 'TotalDistance' } as const
const duration = { Dimension: 'Time', BaseMeasure: 'Duration', ActivityField: 'TotalDuration' } as const

export const baseUnits = remembered(() => [
  unit(1, 'visit', 'visits', {}),
  unit(2, 'time', 'times', {}),
  unit(3, 'step', 'steps', { Dimension: 'Count', BaseMeasure: 'Steps', ActivityField: 'TotalSteps' }),
  unit(4, 'mile', 'miles', { ...distance, ConversionFactor: 0.621371 }),
  unit(5, 'kilometer', 'kilometers', distance),
  unit(6, 'minute', 'minutes', { ...duration, ConversionFactor: 60 }),
  unit(7, 'hour', 'hours', duration),
  unit(8, 'calorie', 'calories', { Dimension: 'Energy', BaseMeasure: 'Energy', ActivityField: 'TotalCalories' }),
  unit(9, 'glass', 'glasses', { Dimension: 'Count' }),
  unit(10, 'dollar', 'dollars', { Format: '$%s', Dimension: 'Currency', BaseMeasure: 'Currency' }),
])

const type = (ActivityTypeID: number, Type: string, symbol: string, colour: string, more: Partial<ActivityType>): ActivityType => ({
  ActivityTypeID,
  Type,
  ImageUrl: activityImageUrl(symbol, colour),
  ...more,
})

export const activityTypes = remembered(() => [
  type(1, 'Gym Visit', 'fitness_center', '47780f', { AttendanceUnitID: 1, DurationUnitID: 6, DurationUnitMax: 240 }),
  type(2, 'Walking', 'directions_walk', '12689a', { DistanceUnitID: 4, DistanceUnitMax: 30, DurationUnitID: 6 }),
  type(3, 'Running', 'directions_run', 'b3472b', { DistanceUnitID: 4, DistanceUnitMax: 50, DurationUnitID: 6 }),
  type(4, 'Cycling', 'directions_bike', '6a4fb3', { DistanceUnitID: 4, DistanceUnitMax: 150, DurationUnitID: 6 }),
  type(5, 'Steps', 'footprint', '8a5a00', { DistanceUnitID: 3, DistanceUnitMax: 100000 }),
  type(6, 'Meditation', 'self_improvement', '0f766e', { DurationUnitID: 6, DurationUnitMax: 180 }),
  type(7, 'Drinking Water', 'water_drop', '1f6fb5', { CountUnitID: 9, CountUnitMax: 20 }),
  type(8, 'Annual Physical', 'stethoscope', 'a3365f', { ActionUnitID: 2 }),
  type(9, 'Running Shoes', 'steps', '55635a', { CountUnitID: 10, CountUnitMax: 300 }),
])

const entry = (PlanActivityTypeID: number, ActivityTypeID: number, BaseUnitID: number, more: Partial<IPAT>): IPAT => {
  const { Type, ImageUrl } = activityTypes.current.find((each) => each.ActivityTypeID === ActivityTypeID)!
  return { PlanActivityTypeID, ActivityTypeID, BaseUnitID, Type, ImageUrl, ...more }
}

/** What the plans let a member report. */
export const planEntries = remembered(() => [
  entry(1, 1, 1, { AllowGeoLocateActivity: true, AllowQRCodeActivity: true, AllowSelfReportedActivity: true, MinimumSeconds: 1200 }),
  entry(2, 2, 4, { AllowSelfReportedActivity: true, AllowDeviceReportActivity: true }),
  entry(3, 2, 6, { AllowSelfReportedActivity: true }),
  entry(4, 3, 4, { AllowSelfReportedActivity: true, AllowDeviceReportActivity: true }),
  entry(5, 4, 4, { AllowSelfReportedActivity: true, AllowDeviceReportActivity: true }),
  entry(6, 5, 3, { AllowDeviceReportActivity: true, AllowSelfReportedActivity: true }),
  entry(7, 6, 6, { AllowSelfReportedActivity: true }),
  entry(8, 7, 9, { AllowSelfReportedActivity: true }),
  entry(9, 8, 2, { AllowDocUploadActivity: true, DocName: 'Proof of your annual physical' }),
  entry(10, 9, 10, { AllowDocUploadActivity: true, DocName: 'Receipt', AllowAdminReportedActivity: true }),
])
