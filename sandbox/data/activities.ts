import type { ActivityType, IPAT, RecordingFlag } from '#contract/AddActivity'
import type { CatalogueActivityType } from '#contract/Catalogues'
import type { Individual } from '#contract/Menu'
import { inOrder, type RecordingMethods, type StoredIPAT } from '#contract/Plan'
import { activityImageUrl } from '../server/content'
import { records } from '../tables/records'
import { day, moment } from '../tools/dates'
import { isFor } from './audiences'
import { challenges, isOffered, syncBy } from './challenges'
import { constants } from './constants'
import { askedOf } from './docRequirements'
import { serviceStartOf } from './people'
import { planOf } from './plans'
import { isSameMeasure, unitByID, units } from './units'

const type = (
  ActivityTypeID: number,
  Type: string,
  symbol: string,
  colour: string,
  ways: RecordingFlag[],
  more: Partial<CatalogueActivityType>,
): CatalogueActivityType => ({
  ActivityTypeID,
  Type,
  ImageUrl: activityImageUrl(symbol, colour),
  ...Object.fromEntries(ways.map((flag) => [flag, true])),
  ...(ways.includes('CanDeviceReportActivity') && { MaxSpeed: 40, MaxDistance: 200, DeviceEventRegEx: `^${Type.toLowerCase()}$` }),
  ...(ways.includes('CanSystemReportActivity') && { RelatedObjectName: 'SurveySubmission' }),
  SortOrder: ActivityTypeID,
  DateAdded: `${day(-900)} 00:00:00`,
  DateModified: `${day(-60)} 14:20:00`,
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

/** Under it stands what goals and challenges have paid. */
export const prizeTypeID = 32

// prettier-ignore
export const activityTypes = records('ActivityTypeID', () => [
  type(1, 'Gym Visit', 'fitness_center', '47780f', [...byHand, ...onTheSpot], { AttendanceUnitID: units.visit, DurationUnitID: units.minute, DurationUnitMax: 240 }),
  type(2, 'Walking', 'directions_walk', '12689a', byHandOrDevice, { ...inMiles(30), RecordAction: 'go' }),
  type(3, 'Running', 'directions_run', 'b3472b', byHandOrDevice, { ...inMiles(50), RecordAction: 'go' }),
  type(4, 'Cycling', 'directions_bike', '6a4fb3', byHandOrDevice, inMiles(150)),
  type(5, 'Steps', 'footprint', '8a5a00', byHandOrDevice, { DistanceUnitID: units.step, DistanceUnitMax: 100000 }),
  type(6, 'Meditation', 'self_improvement', '0f766e', [...byHand, 'CanPeerReportActivity'], { DurationUnitID: units.minute, DurationUnitMax: 180, RecordAction: 'practice' }),
  type(7, 'Drinking Water', 'water_drop', '1f6fb5', [...byHand, ...bySystem], { CountUnitID: units.glass, CountUnitMax: 20 }),
  type(8, 'Annual Physical', 'stethoscope', 'a3365f', [...byHand, ...byDocument], { ActionUnitID: units.time, DocName: 'physical exam report', RecordAction: 'have your' }),
  type(9, 'Running Shoes', 'steps', '55635a', [...byDocument, ...byAdmin], { CountUnitID: units.dollar, CountUnitMax: 300, DocName: 'receipt', DocReequirementName: 'gym', WorkerDocHelp: 'Enter each line of the receipt, also those that are no running shoes.' }),
  type(10, 'Gym Membership', 'card_membership', '47780f', byHand, { ActionUnitID: units.time, ForcedDuration: thirtyDays, DocName: 'gym membership', DocReequirementName: 'gym membership' }),
  type(11, 'Tobacco-Free Pledge', 'smoke_free', '0f766e', [...byHand, ...bySystem], { ActionUnitID: units.time }),
  type(12, 'Bike to Work', 'pedal_bike', '6a4fb3', [...byHand, 'CanGeoLocateActivity'], { ActionUnitID: units.time }),
  type(13, 'Health Fair', 'storefront', 'a3365f', [...byAdmin, 'CanThirdPartyReportActivity'], { ActionUnitID: units.time, RecordAction: 'visit the' }),
  type(14, 'Class Pass', 'sports_gymnastics', 'b3472b', [...byDocument, 'CanQRCodeActivity'], { CountUnitID: units.dollar, CountUnitMax: 1000, DocName: 'invoice' }),
  type(30, 'Sleep', 'bedtime', '3b4a9c', ['CanDeviceReportActivity'], { DurationUnitID: units.hour, DurationUnitMax: 24 }),
  type(31, 'Health Assessment', 'monitor_heart', 'b3261e', bySystem, { ActionUnitID: units.time, RecordAction: 'complete your' }),
  type(prizeTypeID, 'Prize', 'trophy', '47780f', [], { ActionUnitID: units.time }),
])

export const activityTypeByID = (id: number) => activityTypes.current.find((each) => each.ActivityTypeID === id)

const methods = Object.entries(constants.IPAT.ActTypeAllowTypesMapping) as [RecordingFlag, keyof RecordingMethods][]

/** An entry as members get it: with the words of its type, and without the methods that the type doesn't allow. */
export function withItsType<Entry extends StoredIPAT>(entry: Entry) {
  const type = activityTypeByID(entry.ActivityTypeID)!
  const { Type, ImageUrl, DocName, DocReequirementName: DocRequirementName } = type
  const barred = methods.filter(([flag, method]) => entry[method] && !type[flag]).map(([, method]) => [method, false])
  return { ...entry, ...(Object.fromEntries(barred) as object), Type, ImageUrl, DocName, DocRequirementName }
}

/** An entry by which an administrator can report for its members, and nobody for themselves. */
export function forOthersAlone(entry: StoredIPAT) {
  const { AllowAdminReportedActivity, ...shown } = withItsType(entry)
  const none = Object.fromEntries(methods.map(([, method]) => [method, false]))
  return { ...shown, ...none, AllowAdminReportedActivity, ConditionGroupings: undefined, IPATDocRequirements: undefined } as Offered
}

/** The units in which activities of a type are reported. */
export const unitsOf = (type: ActivityType) =>
  [type.AttendanceUnitID, type.ActionUnitID, type.CountUnitID, type.DistanceUnitID, type.DurationUnitID, type.CalorieUnitID].flatMap(
    (each) => each ?? [],
  )

/** What a member can report. What is asked for a challenge or a goal alone may be missing from a report. */
export interface Offered extends IPAT {
  IsExtra?: boolean
  AllowSystemReportedActivity?: boolean
}

type Measured = Pick<StoredIPAT, 'ActivityTypeID' | 'BaseUnitID'>

/** Whether a report of these entries also tells what another one counts. Visits and times are counted without a question. */
export function isAsked({ ActivityTypeID, BaseUnitID }: Measured, entries: Measured[]) {
  const { Dimension } = unitByID(BaseUnitID)!
  return entries.some((each) => each.ActivityTypeID === ActivityTypeID && (!Dimension || isSameMeasure(each.BaseUnitID, BaseUnitID)))
}

/** A member's entries: those of the plan, and what only their running challenges and goals count, which earns nothing but points there. */
function withChallenges(member: Individual, ofPlan: StoredIPAT[]) {
  const isInPlan = ({ ActivityTypeID }: StoredIPAT) => ofPlan.some((each) => each.ActivityTypeID === ActivityTypeID)
  const running = challenges.current.filter(
    (each) =>
      // A requirement can be met by what the plan has, unless that has nothing of it.
      !(each.Type === 'requirement' && each.periods.some(({ plan }) => plan.IPATs.some(isInPlan))) &&
      isOffered(each.Type, member) &&
      each.StartDate < day(1) &&
      (syncBy(each) ?? moment(0)) >= moment(0) &&
      each.members.some(({ EmployeeID }) => EmployeeID === member.EmployeeID),
  )
  const entries: (StoredIPAT & Pick<Offered, 'IsExtra'>)[] = [...ofPlan]
  for (const entry of running.flatMap(({ periods }) => periods.flatMap(({ plan }) => inOrder(plan)))) {
    const IsExtra = entries.some((each) => each.ActivityTypeID === entry.ActivityTypeID)
    if (isAsked(entry, entries) || (IsExtra && !entry.AllowSelfReportedActivity)) continue
    const units = unitsOf(activityTypeByID(entry.ActivityTypeID)!)
    const BaseUnitID = units.some((each) => isSameMeasure(each, entry.BaseUnitID)) ? entry.BaseUnitID : units[0]!
    // Documents are reviewed by the plan's entries alone.
    entries.push({ ...entry, BaseUnitID, IsExtra, AllowDocUploadActivity: false, AttestationQuestions: undefined })
  }
  return entries
}

const { CanDocUploadActivity, ...otherWays } = constants.IPAT.ActTypeAllowTypesMapping

/** Whoever acts for a member hands in no documents for them. */
const withoutDocuments = (entries: ReturnType<typeof withChallenges>) =>
  entries
    .map((entry) => ({ ...entry, [CanDocUploadActivity]: false }))
    .filter((entry) => Object.values(otherWays).some((way) => entry[way as keyof StoredIPAT]))

/** What a member can report under their plan. The clinic has none, so its staff have only what their challenges count. */
export const entriesOf = (member: Individual, plan = planOf(member)) => {
  const entries = withChallenges(member, plan?.IPATs ?? [])
  return (member.AllowDocUploadActivity ? entries : withoutDocuments(entries))
    .filter((entry) => isFor(member, 'ActivityType', entry.ActivityTypeID))
    .map(withItsType)
    .map((entry) => {
      const AskedIPATDocRequirements = askedOf(entry.IPATDocRequirements, serviceStartOf(member))
      const AllowDeviceReportActivity = member.AllowDevices && entry.AllowDeviceReportActivity
      return { ...entry, AllowDeviceReportActivity, ConditionGroupings: undefined, AskedIPATDocRequirements } as Offered
    })
}
