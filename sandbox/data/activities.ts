import type { ActivityType, IPAT, RecordingFlag } from '#contract/AddActivity'
import type { Individual } from '#contract/Menu'
import { activityImageUrl } from '../server/content'
import { records } from '../tables/records'
import { askedOf } from './docRequirements'
import { planOf } from './plans'
import { units } from './units'

const type = (
  ActivityTypeID: number,
  Type: string,
  symbol: string,
  colour: string,
  ways: RecordingFlag[],
  more: Partial<ActivityType>,
): ActivityType => ({
  ActivityTypeID,
  Type,
  ImageUrl: activityImageUrl(symbol, colour),
  ...Object.fromEntries(ways.map((flag) => [flag, true])),
  ...more,
})
const inMiles = (DistanceUnitMax: number) => ({
  DistanceUnitID: units.mile,
  DistanceUnitMax,
  DurationUnitID: units.minute,
  DurationUnitMax: 720,
})
const thirtyDays = 30 * 86400

const byAdmin: RecordingFlag[] = ['CanAdminReportActivity']
const byHand: RecordingFlag[] = ['CanSelfReportActivity', ...byAdmin]
const byHandOrDevice: RecordingFlag[] = [...byHand, 'CanDeviceReportActivity']
const onTheSpot: RecordingFlag[] = ['CanGeoLocateActivity', 'CanQRCodeActivity']
const byDocument: RecordingFlag[] = ['CanDocUploadActivity']
const bySystem: RecordingFlag[] = ['CanSystemReportActivity']

// prettier-ignore
export const activityTypes = records('ActivityTypeID', () => [
  type(1, 'Gym Visit', 'fitness_center', '47780f', [...byHand, ...onTheSpot], { AttendanceUnitID: units.visit, DurationUnitID: units.minute, DurationUnitMax: 240 }),
  type(2, 'Walking', 'directions_walk', '12689a', byHandOrDevice, inMiles(30)),
  type(3, 'Running', 'directions_run', 'b3472b', byHandOrDevice, inMiles(50)),
  type(4, 'Cycling', 'directions_bike', '6a4fb3', byHandOrDevice, inMiles(150)),
  type(5, 'Steps', 'footprint', '8a5a00', byHandOrDevice, { DistanceUnitID: units.step, DistanceUnitMax: 100000 }),
  type(6, 'Meditation', 'self_improvement', '0f766e', [...byHand, 'CanPeerReportActivity'], { DurationUnitID: units.minute, DurationUnitMax: 180 }),
  type(7, 'Drinking Water', 'water_drop', '1f6fb5', [...byHand, ...bySystem], { CountUnitID: units.glass, CountUnitMax: 20 }),
  type(8, 'Annual Physical', 'stethoscope', 'a3365f', [...byHand, ...byDocument], { ActionUnitID: units.time }),
  type(9, 'Running Shoes', 'steps', '55635a', [...byDocument, ...byAdmin], { CountUnitID: units.dollar, CountUnitMax: 300 }),
  type(10, 'Gym Membership', 'card_membership', '47780f', byHand, { ActionUnitID: units.time, ForcedDuration: thirtyDays }),
  type(11, 'Tobacco-Free Pledge', 'smoke_free', '0f766e', [...byHand, ...bySystem], { ActionUnitID: units.time }),
  type(12, 'Bike to Work', 'pedal_bike', '6a4fb3', [...byHand, 'CanGeoLocateActivity'], { ActionUnitID: units.time }),
  type(13, 'Health Fair', 'storefront', 'a3365f', [...byAdmin, 'CanThirdPartyReportActivity'], { ActionUnitID: units.time }),
  type(14, 'Class Pass', 'sports_gymnastics', 'b3472b', [...byDocument, 'CanQRCodeActivity'], { CountUnitID: units.dollar, CountUnitMax: 1000 }),
  type(30, 'Sleep', 'bedtime', '3b4a9c', ['CanDeviceReportActivity'], { DurationUnitID: units.hour, DurationUnitMax: 24 }),
  type(31, 'Health Assessment', 'monitor_heart', 'b3261e', bySystem, { ActionUnitID: units.time }),
])

export const activityTypeByID = (id: number) => activityTypes.current.find((each) => each.ActivityTypeID === id)

/** What a member's plan lets them report. The clinic has no plan, so its staff have nothing. */
export const entriesOf = (member: Individual) =>
  (planOf(member)?.IPATs ?? []).map((entry) => {
    const { Type, ImageUrl } = activityTypeByID(entry.ActivityTypeID)!
    const AskedIPATDocRequirements = askedOf(entry.IPATDocRequirements, member.EligibilityStart)
    const AllowDeviceReportActivity = member.AllowDevices && entry.AllowDeviceReportActivity
    return { ...entry, Type, ImageUrl, AllowDeviceReportActivity, ConditionGroupings: undefined, AskedIPATDocRequirements } as IPAT
  })
