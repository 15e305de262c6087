import type { ActivityProperty, ActivityType } from '#contract/AddActivity'
import type { Individual } from '#contract/Menu'
import type { EmpActivityDetails } from '#contract/Timeline'
import { day, moment } from '../dates'
import { dollars, titleOf, totals } from '../measures'
import { remembered } from '../state'
import { activityTypeByID, entriesOf, knownPlaces, rewards } from './activities'
import { people } from './people'
import { units } from './units'

export interface ActivityRecord extends EmpActivityDetails {
  EmployeeID: number
}

/** How an activity came to the server: the flags that differ from a report by hand. */
type Origin = Partial<EmpActivityDetails>

/** What people in the sample organisations have done lately; an empty place is a day of rest. */
const habits: [typeID: number, unit: number, value: number][] = [
  [2, units.mile, 2.5], [5, units.step, 8400], [1, units.visit, 1], [3, units.mile, 4.2], [7, units.glass, 8],
  [2, units.mile, 1.75], [6, units.minute, 20], [5, units.step, 11250], [4, units.mile, 12],
]
const restEvery = 13

/** Everybody's activities, in the order in which they were recorded. */
const records = remembered(() => {
  const list: ActivityRecord[] = []
  for (let daysAgo = 45; daysAgo > 0; daysAgo--) {
    for (const member of people.current) {
      const habit = habits[(member.EmployeeID * 5 + daysAgo * 7) % restEvery]
      const type = habit && activityTypeByID(habit[0])!
      if (!type || !entriesOf(member).length) continue
      const Title = type.AttendanceUnitID === habit[1] ? knownPlaces[member.EmployeeID % knownPlaces.length]! : null
      const origin = habit[1] === units.step ? { IsSelfReported: false, IsDeviceReported: true, Sources: ['Health app'] } : {}
      const when = `${day(-daysAgo)} 07:30:00`
      record(list, member, type, when, [{ BaseUnitID: habit[1], Value: habit[2], Title }], { DateAdded: when, ...origin })
    }
  }
  return list
})

export const addRecord = (member: Individual, type: ActivityType, when: string, properties: ActivityProperty[], origin: Origin) =>
  record(records.current, member, type, when, properties, origin)

/** A member's activities, oldest first. */
export const recordsOf = ({ EmployeeID }: Individual) =>
  records.current.filter((each) => each.EmployeeID === EmployeeID).sort((one, other) => one.ActivityDate.localeCompare(other.ActivityDate))

export const allRecords = () => records.current

function record(list: ActivityRecord[], member: Individual, type: ActivityType, ActivityDate: string, properties: ActivityProperty[], origin: Origin) {
  const place = properties.find((each) => each.Title)?.Title
  const isUnknownPlace = !!place && !knownPlaces.includes(place)
  const reward = isUnknownPlace ? 0 : earnings(list, member, type, ActivityDate)
  const first = properties[0]
  const activity: ActivityRecord = {
    EmployeeID: member.EmployeeID,
    EmployeeActivityID: 5001 + list.length,
    ActivityTypeID: type.ActivityTypeID,
    ActivityTypeName: type.Type,
    ActivityTypeImageUrl: type.ImageUrl,
    Title: place ?? titleOf(type, properties),
    ActivityDate,
    DateAdded: moment(0),
    IsCompleted: true,
    IsGeoLocated: false,
    IsQRCoded: false,
    IsSelfReported: true,
    IsManualActivity: isUnknownPlace,
    ...totals(properties),
    OriginalCount: first?.Value,
    OriginalBaseUnitID: first?.BaseUnitID,
    BenefitAmount: reward,
    ...(member.AllowBenefit && {
      FormattedCurrentAmountWithUnits: dollars(reward),
      FormattedBenefitAmount: dollars(reward),
      HasEarningCondition: true,
      NoEarningsNote: reward || isUnknownPlace ? '' : 'Only the first report of a day earns a reward.',
    }),
    Deletable: true,
    Unpaid: true,
    ...origin,
  }
  list.push(activity)
  return activity
}

/** The first activity of a day that earns anything earns what its plan entries promise. */
function earnings(list: ActivityRecord[], member: Individual, { ActivityTypeID }: ActivityType, when: string) {
  const isRepeated = list.some(
    (each) =>
      each.EmployeeID === member.EmployeeID &&
      each.ActivityTypeID === ActivityTypeID &&
      each.BenefitAmount > 0 &&
      each.ActivityDate.slice(0, 10) === when.slice(0, 10),
  )
  if (isRepeated || !member.AllowBenefit) return 0
  const entries = entriesOf(member).filter((each) => each.ActivityTypeID === ActivityTypeID)
  return entries.reduce((sum, { PlanActivityTypeID }) => sum + (rewards[PlanActivityTypeID] ?? 0), 0)
}
