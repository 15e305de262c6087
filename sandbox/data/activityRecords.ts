import dayjs from 'dayjs'
import type { ActivityProperty, ActivityType } from '#contract/AddActivity'
import type { Individual } from '#contract/Menu'
import { day, moment } from '../tools/dates'
import { groupBy } from '../tools/groupBy'
import { titleOf, totals } from '../activities/measures'
import type { Reckoned } from '../plans/amounts'
import { applyRequirements, reward } from '../plans/rewards'
import { remembered } from '../server/state'
import { activityTypeByID } from './activities'
import { openCase } from './manualActivities'
import { knownPlaces } from './places'
import { samplesOfMember } from './activitySamples'
import { personByEmail, regulars } from './people'
import { planOf } from './plans'
import { units } from './units'

/** In milliseconds. */
export interface Span {
  from: number
  until: number
}

export interface ActivityRecord extends Reckoned {
  EmployeeID: number
  /** When a device has measured it, and which phone told of it. Local times change with the member's time zone. */
  Measured?: Span & { phone?: string }
  /** It is the prize of this goal or challenge. */
  PrizeOf?: number
  /** Its reward follows from the plan's rules alone, and so from what was recorded before it. */
  FollowsRules?: boolean
  /** It counts only where results were final by then. */
  DateDeleted?: string
}

/** How an activity came to the server: the flags that differ from a report by hand. */
export type Origin = Partial<ActivityRecord>

/** What people in the sample organisations have done lately; an empty place is a day of rest. */
const habits: [typeID: number, unit: number, value: number][] = [
  [2, units.mile, 2.5],
  [5, units.step, 8400],
  [1, units.visit, 1],
  [3, units.mile, 4.2],
  [7, units.glass, 8],
  [2, units.mile, 1.75],
  [6, units.minute, 20],
  [5, units.step, 11250],
  [4, units.mile, 12],
]
const restEvery = 13

/** Colleagues do a little more or less than the habit, so that a ranking of them has few ties. */
function effortOf({ EmployeeID }: Individual, usual: number) {
  if (EmployeeID <= 200 || usual === 1) return usual
  const amount = usual * (0.75 + ((EmployeeID * 7) % 23) / 40)
  return Number.isInteger(usual) ? Math.round(amount) : Math.round(amount * 10) / 10
}

const lastID = remembered(() => ({ value: 5000 }))

/** Everybody's activities, in the order in which they were recorded. */
const records = remembered(() => {
  const list: ActivityRecord[] = []
  const own = new Map(regulars.current.map((each): [Individual, ActivityRecord[]] => [each, []]))
  const add = (...activity: Parameters<typeof newRecord>) => {
    const [member, added] = [activity[0], newRecord(...activity)]
    const plan = member.AllowBenefit && planOf(member)
    if (plan) reward(added, plan, own.get(member)!, { startOf: () => member.EligibilityStart ?? '' })
    own.get(member)!.push(added)
    list.push(added)
    return added
  }
  const [veteran, newcomer] = [personByEmail('points@example.com')!, personByEmail('fresh@example.com')!]
  const gyms = knownPlaces(veteran, 1)
  const active = regulars.current.filter((each) => planOf(each) && each !== newcomer)
  for (let daysAgo = dayjs().diff(veteran.EligibilityStart, 'day'); daysAgo > 0; daysAgo--) {
    const when = `${day(-daysAgo)} 07:30:00`
    for (const member of daysAgo > 45 ? [veteran] : active) {
      const habit = habits[(member.EmployeeID * 5 + daysAgo * 7) % restEvery]
      if (!habit) continue
      const type = activityTypeByID(habit[0])!
      const Title = type.AttendanceUnitID === habit[1] ? gyms[member.EmployeeID % gyms.length]! : null
      const origin = habit[1] === units.step ? { IsSelfReported: false, IsDeviceReported: true, Sources: ['Health app'] } : {}
      add(member, type, when, [{ BaseUnitID: habit[1], Value: effortOf(member, habit[2]), Title }], { DateAdded: when, ...origin })
    }
  }
  // A physical and a gym membership in each year but this one, in which some points are therefore locked.
  for (const when of [2, 1].map((yearsAgo) => `${dayjs().year() - yearsAgo}-05-06 09:00:00`)) {
    for (const typeID of [8, 10])
      add(veteran, activityTypeByID(typeID)!, when, [{ BaseUnitID: units.time, Value: 1, Title: null }], { DateAdded: when })
  }
  applyRequirements(planOf(veteran), own.get(veteran)!)
  const member = personByEmail('member@example.com')!
  for (const { daysAgo, typeID, unit, value, place = null, more } of samplesOfMember()) {
    const when = `${day(-daysAgo)} 17:40:00`
    add(member, activityTypeByID(typeID)!, when, [{ BaseUnitID: unit, Value: value, Title: place }], { DateAdded: when, ...more })
  }
  return [...longHistory(), ...list]
})

const byMember = remembered(() => groupBy(records.current, (each) => each.EmployeeID))

/** A member's activities, in the order in which they were recorded. */
export function recordedBy(EmployeeID: number) {
  if (!byMember.current.has(EmployeeID)) byMember.current.set(EmployeeID, [])
  return byMember.current.get(EmployeeID)!
}

/** Three activities a day for years, 5000 in all: whatever lists them must open as fast as a short list. */
function longHistory(): ActivityRecord[] {
  const { EmployeeID } = personByEmail('years@example.com')!
  const kinds = habits.map(([typeID, BaseUnitID, Value]) => {
    const type = activityTypeByID(typeID)!
    const properties = [{ BaseUnitID, Value, Title: null }]
    return {
      EmployeeID,
      ActivityTypeID: typeID,
      ActivityTypeName: type.Type,
      ActivityTypeImageUrl: type.ImageUrl,
      Title: titleOf(type, properties),
      IsCompleted: true,
      IsGeoLocated: false,
      IsQRCoded: false,
      IsManualActivity: false,
      IsSelfReported: true,
      ...totals(properties),
      BenefitAmount: 0,
      Deletable: true,
      Unpaid: true,
    }
  })
  // Every reset makes these days anew, and whole days in UTC are far quicker to count than by the calendar.
  const today = Date.parse(day(0))
  const days = Array.from({ length: 1667 }, (_, index) => new Date(today + (index - 1667) * 86_400_000).toISOString().slice(0, 10))
  const times = days.flatMap((date) => [`${date} 07:30:00`, `${date} 12:15:00`, `${date} 18:05:00`])
  return times.slice(-5000).map((when, index) => ({
    ...kinds[(index * 4) % kinds.length]!,
    EmployeeActivityID: index + 1,
    ActivityDate: when,
    DateAdded: when,
    HandedIn: when,
  }))
}

/** A member's activities, oldest first. */
export const recordsOf = ({ EmployeeID }: Pick<Individual, 'EmployeeID'>) =>
  recordedBy(EmployeeID).toSorted((one, other) => one.ActivityDate.localeCompare(other.ActivityDate))

export function storeRecord(record: ActivityRecord) {
  records.current.push(record)
  recordedBy(record.EmployeeID).push(record)
}

export function removeRecord(record: ActivityRecord) {
  for (const list of [records.current, recordedBy(record.EmployeeID)]) list.splice(list.indexOf(record), 1)
}

export const allRecords = (): readonly ActivityRecord[] => records.current

const refused = remembered(() => [] as ActivityRecord[])

/** Comes before the deletion of what would return by itself: with the next upload of a device, or as the prize of a challenge. */
export const refuseFromNowOn = (record: ActivityRecord) => void refused.current.push(record)
export const refusedFor = ({ EmployeeID }: Pick<Individual, 'EmployeeID'>) =>
  refused.current.filter((each) => each.EmployeeID === EmployeeID)

const deleted = remembered(() => [] as ActivityRecord[])
export const deletedRecords = (): readonly ActivityRecord[] => deleted.current
export const noteDeletion = (record: ActivityRecord) => void deleted.current.push(Object.assign(record, { DateDeleted: moment(0) }))

/** What a report says of how much was done, and where. */
export function amountsOf(type: ActivityType, properties: ActivityProperty[]) {
  const Title = properties.find((each) => each.Title)?.Title ?? titleOf(type, properties)
  return { Title, ...totals(properties), OriginalCount: properties[0]?.Value, OriginalBaseUnitID: properties[0]?.BaseUnitID }
}

/** An activity before its reward. */
export function newRecord(member: Individual, type: ActivityType, ActivityDate: string, properties: ActivityProperty[], origin: Origin) {
  const place = properties.find((each) => each.Title)?.Title
  // A check-in by location names its place by the id; with a name alone it may be anywhere.
  const isUnknownPlace =
    !!place && !origin.ActivityWhitelistID && (origin.IsGeoLocated || !knownPlaces(member, type.ActivityTypeID).includes(place))
  const EmployeeActivityID = ++lastID.current.value
  const now = moment(0)
  const HandedIn = origin.DateAdded ?? now
  const activity: ActivityRecord = {
    EmployeeID: member.EmployeeID,
    EmployeeActivityID,
    ActivityTypeID: type.ActivityTypeID,
    ActivityTypeName: type.Type,
    ActivityTypeImageUrl: type.ImageUrl,
    ...amountsOf(type, properties),
    ActivityDate,
    DateAdded: now,
    HandedIn,
    IsCompleted: true,
    IsGeoLocated: false,
    IsQRCoded: false,
    IsSelfReported: true,
    IsManualActivity: false,
    BenefitAmount: 0,
    DateModified: HandedIn,
    Deletable: true,
    Unpaid: true,
    FollowsRules: !isUnknownPlace && origin.BenefitAmount === undefined,
    ...origin,
  }
  if (isUnknownPlace) openCase(activity)
  return activity
}
