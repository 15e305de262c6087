import type { ActivityProperty, ActivityType } from '#contract/AddActivity'
import type { Individual } from '#contract/Menu'
import type { EmpActivityDetails } from '#contract/Timeline'
import { day, moment } from '../dates'
import { dollars, titleOf, totals } from '../measures'
import { remembered } from '../state'
import { activityTypeByID, entriesOf, knownPlaces, rewards } from './activities'
import { samplesOfMember } from './activitySamples'
import { people, personByEmail } from './people'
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

const lastID = remembered(() => ({ value: 5000 }))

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
  const member = personByEmail('member@example.com')!
  for (const { daysAgo, typeID, unit, value, place = null, more } of samplesOfMember()) {
    const when = `${day(-daysAgo)} 17:40:00`
    record(list, member, activityTypeByID(typeID)!, when, [{ BaseUnitID: unit, Value: value, Title: place }], { DateAdded: when, ...more })
  }
  return [...longHistory(), ...list]
})

/** Three activities a day for years, 5000 in all: whatever lists them must open as fast as a short list. */
function longHistory(): ActivityRecord[] {
  const { EmployeeID } = personByEmail('years@example.com')!
  const kinds = habits.map(([typeID, BaseUnitID, Value]) => {
    const type = activityTypeByID(typeID)!
    const properties = [{ BaseUnitID, Value, Title: null }]
    return {
      EmployeeID, ActivityTypeID: typeID, ActivityTypeName: type.Type, ActivityTypeImageUrl: type.ImageUrl, Title: titleOf(type, properties),
      IsCompleted: true, IsGeoLocated: false, IsQRCoded: false, IsManualActivity: false, IsSelfReported: true, ...totals(properties),
      BenefitAmount: 0, Deletable: true, Unpaid: true,
    }
  })
  const times = Array.from({ length: 1667 }, (_, index) => day(index - 1667)).flatMap((date) => [`${date} 07:30:00`, `${date} 12:15:00`, `${date} 18:05:00`])
  return times.slice(-5000).map((when, index) => ({
    ...kinds[(index * 4) % kinds.length]!, EmployeeActivityID: index + 1, ActivityDate: when, DateAdded: when,
  }))
}

export const addRecord = (member: Individual, type: ActivityType, when: string, properties: ActivityProperty[], origin: Origin) =>
  record(records.current, member, type, when, properties, origin)

/** A member's activities, oldest first. */
export const recordsOf = ({ EmployeeID }: Individual) =>
  records.current.filter((each) => each.EmployeeID === EmployeeID).sort((one, other) => one.ActivityDate.localeCompare(other.ActivityDate))

export const allRecords = () => records.current

export const dropRecord = (record: ActivityRecord) => void records.current.splice(records.current.indexOf(record), 1)

function record(list: ActivityRecord[], member: Individual, type: ActivityType, ActivityDate: string, properties: ActivityProperty[], origin: Origin) {
  const place = properties.find((each) => each.Title)?.Title
  const isUnknownPlace = !!place && !knownPlaces.includes(place)
  const earned = isUnknownPlace ? 0 : earnings(list, member, type, ActivityDate)
  const reward = origin.BenefitAmount ?? earned
  const first = properties[0]
  const EmployeeActivityID = ++lastID.current.value
  const activity: ActivityRecord = {
    EmployeeID: member.EmployeeID,
    EmployeeActivityID,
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
    // Our staff look whether there is such a place.
    ...(isUnknownPlace && { ManualActivityID: EmployeeActivityID, ManualActivity: { Title: place } }),
    ...totals(properties),
    OriginalCount: first?.Value,
    OriginalBaseUnitID: first?.BaseUnitID,
    ActivityValue: reward,
    BenefitAmount: reward,
    DateModified: moment(0),
    ...(member.AllowBenefit && {
      FormattedCurrentAmountWithUnits: dollars(reward),
      FormattedBenefitAmount: dollars(reward),
      HasEarningCondition: true,
      NoEarningsNote: earned || isUnknownPlace ? '' : 'Only the first report of a day earns a reward.',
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
