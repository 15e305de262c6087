import dayjs from 'dayjs'
import type { ActivityProperty, ActivityType } from '#contract/AddActivity'
import type { Individual } from '#contract/Menu'
import { conditionsOf } from '#contract/Plan'
import { day, moment } from '../tools/dates'
import { groupBy } from '../tools/groupBy'
import { titleOf, totals } from '../activities/measures'
import { roundToCents, worthOf, type Reckoned } from '../plans/amounts'
import { periodAround } from '../plans/periods'
import { applyRequirements, credit, isKept, noNotes, rewardFor, type Earner } from '../plans/rewards'
import { earningOperators, type PlanRecord } from '../plans/rules'
import { remembered } from '../server/state'
import { activityTypeByID } from './activities'
import { manualActivities, openCase } from './manualActivities'
import { knownPlaces } from './places'
import { samplesOfMember } from './activitySamples'
import { membersOf, personByEmail, personByID, regulars } from './people'
import type { Person } from './person'
import { planOf } from './plans'
import { units } from './units'

/** In milliseconds. */
export interface Span {
  from: number
  until: number
}

export interface ActivityRecord extends Reckoned {
  EmployeeID: number
  /** When a device has measured it. Local times change with the member's time zone. */
  Measured?: Span
  /** It is the prize of this goal or challenge. */
  PrizeOf?: number
}

/** How an activity came to the server: the flags that differ from a report by hand. */
type Origin = Partial<ActivityRecord>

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

/** Those whose reward follows from the plan's rules alone, and so from what was recorded before them. */
const byTheRules = new WeakSet<ActivityRecord>()

/** Everybody's activities, in the order in which they were recorded. */
const records = remembered(() => {
  const list: ActivityRecord[] = []
  const own = new Map(regulars.current.map((each): [Individual, ActivityRecord[]] => [each, []]))
  const add: typeof addRecord = (member, ...activity) => {
    const added = record(own.get(member)!, member, ...activity)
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
function recordedBy(EmployeeID: number) {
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

export function addRecord(
  member: Individual,
  type: ActivityType,
  when: string,
  properties: ActivityProperty[],
  origin: Origin,
): ActivityRecord {
  const activity = record(recordsOf(member), member, type, when, properties, origin, earnerOf(member))
  records.current.push(activity)
  recordedBy(member.EmployeeID).push(activity)
  settle(member)
  return activity
}

/** A member's activities, oldest first. */
export const recordsOf = ({ EmployeeID }: Pick<Individual, 'EmployeeID'>) =>
  recordedBy(EmployeeID).toSorted((one, other) => one.ActivityDate.localeCompare(other.ActivityDate))

/** Who depends on the same person. */
function relativesOf(member: Person) {
  const headOf = (person: Person) => person.DependentOfID ?? person.EmployeeID
  return membersOf(member.EmployerID).filter((each) => each !== member && headOf(each) === headOf(member))
}

export const wholeFamilyOf = (member: Person) => [member, ...relativesOf(member)]

type Test = (record: ActivityRecord) => boolean

/** What the member's family has recorded, or those of it that come `first`, with its rewards in the member's own unit. */
function familyOf({ EmployeeID }: Pick<Individual, 'EmployeeID'>, first: Test): ActivityRecord[] {
  const member = personByID(EmployeeID)!
  return relativesOf(member).flatMap((relative) => {
    const rate = worthOf(planOf(relative)) / worthOf(planOf(member))
    const converted = (amount = 0) => (Number.isFinite(rate) ? amount * rate : amount)
    const recorded = recordedBy(relative.EmployeeID).filter(first)
    if (rate === 1) return recorded
    return recorded.map((each) => ({ ...each, BenefitAmount: converted(each.BenefitAmount), LockedValue: converted(each.LockedValue) }))
  })
}

export const earnerOf = ({ EmployeeID }: Pick<Individual, 'EmployeeID'>, first: Test = () => true): Earner => ({
  EligibilityStart: personByID(EmployeeID)!.EligibilityStart,
  family: () => familyOf({ EmployeeID }, first),
})

export const allRecords = (): readonly ActivityRecord[] => records.current

const refused = remembered(() => [] as ActivityRecord[])

/** Comes before the deletion of what would return by itself: with the next upload of a device, or as the prize of a challenge. */
export const refuseFromNowOn = (record: ActivityRecord) => void refused.current.push(record)
export const refusedFor = ({ EmployeeID }: Pick<Individual, 'EmployeeID'>) =>
  refused.current.filter((each) => each.EmployeeID === EmployeeID)

export function dropRecord(record: ActivityRecord) {
  const member = personByID(record.EmployeeID)!
  for (const list of [records.current, recordedBy(member.EmployeeID)]) list.splice(list.indexOf(record), 1)
  const review = manualActivities.find(record.ManualActivityID)
  if (review) Object.assign(review, { IsDeleted: true, DateModified: moment(0) })
  // A deleted activity frees its share of a maximum, or what a requirement now holds back does, also for those recorded before it.
  // And it no longer counts toward a threshold.
  settle(member)
  reckonAround(record, (each) => !!each.MaxValueNote)
}

/** Follows a change of what an activity leaves to others: to those after it, and to `some` before it in the periods of the plan's rules. */
export function reckonAround({ EmployeeID, EmployeeActivityID, ActivityDate }: ActivityRecord, some: Test = () => true) {
  const rules = planOf(personByID(EmployeeID))?.IPATs.flatMap(conditionsOf) ?? []
  const spans = rules.filter((each) => each.Timespan || !earningOperators.includes(each.ConditionOperatorID))
  const since = [ActivityDate.slice(0, 10), ...spans.map((each) => periodAround(ActivityDate, each).Start)].sort()[0]!
  const first = recordedBy(EmployeeID).find((each) => each.ActivityDate >= since && some(each))
  reckonFamily({ EmployeeID }, Math.min(EmployeeActivityID, first?.EmployeeActivityID ?? EmployeeActivityID))
}

/** Follows a change of what a member has recorded: their family may share a maximum. */
export function reckonFamily({ EmployeeID }: Pick<Individual, 'EmployeeID'>, fromActivityID: number) {
  reckonAnew(wholeFamilyOf(personByID(EmployeeID)!), fromActivityID)
}

/**
 * Works out the members' rewards under their plans as they are now, and gives how many changed. What was paid stays. The order in
 * which all was recorded says who in a family comes first.
 */
export function reckonAnew(members: Individual[], fromActivityID = 0) {
  // Without a first activity, staff have asked for all to follow the present plan.
  const stays = fromActivityID ? isKept : () => false
  const all = members.flatMap(({ EmployeeID }) => recordedBy(EmployeeID))
  const before = all.map((record) => record.BenefitAmount)
  for (const record of all.toSorted((one, other) => one.EmployeeActivityID - other.EmployeeActivityID)) {
    if (record.EmployeeActivityID < fromActivityID || !byTheRules.has(record) || !record.IsCompleted || !record.Unpaid) continue
    if (stays(record)) continue
    const member = personByID(record.EmployeeID)!
    const plan = member.AllowBenefit && planOf(member)
    if (!plan) continue
    dropNotes(record)
    const { amount, ...notes } = outcomeOf(record, plan, [], stays)
    Object.assign(record, { ActivityValue: amount, HasEarningCondition: true }, credit(amount, plan), notes)
    // Whether it is held back decides what a maximum leaves to the next.
    applyRequirements(plan, recordedBy(record.EmployeeID), earnerOf(member), [record])
  }
  members.forEach(settle)
  return all.filter((record, index) => record.BenefitAmount !== before[index]).length
}

/** Comes before a change of a plan's rules: what they gave stays. */
export const keepRewards = (plan: PlanRecord) => keep(records.current.filter((each) => planOf(personByID(each.EmployeeID)) === plan))

/** Comes with a change of who somebody is to their plan: what that gave before stays, also where it was nothing. */
export const keepRewardsOf = (members: Person[]) => keep(members.flatMap((each) => recordedBy(each.EmployeeID)))

function keep(earned: ActivityRecord[]) {
  for (const record of earned) if (record.IsCompleted) record.IsByOldRules = true
}

/** What an activity earns after all that was recorded before it, and all whose reward is paid or `stays`. */
function outcomeOf(record: ActivityRecord, plan: PlanRecord, asItWas: ActivityRecord[] = [], stays: Test = isKept) {
  const isFirst: Test = (each) => each.EmployeeActivityID < record.EmployeeActivityID || !each.Unpaid || stays(each)
  const earlier = recordedBy(record.EmployeeID).filter((each) => each !== record && isFirst(each))
  return rewardFor(plan, record, [...earlier, ...asItWas], earnerOf(record, isFirst))
}

/**
 * Gives an activity that is sent again its new amounts. What was paid of it, or earned under an earlier plan, stays, and can only grow.
 * Anything else is to be reckoned anew once all such changes are made.
 */
export function changeRecord(record: ActivityRecord, properties: ActivityProperty[], origin: Origin = {}) {
  const asItWas = { ...record }
  Object.assign(record, amountsOf(activityTypeByID(record.ActivityTypeID)!, properties), origin, { DateModified: moment(0) })
  if (!record.Unpaid || isKept(record)) rewardGrowth(record, asItWas)
}

/** Adds what an activity earns by today's plan for what it has grown by. */
export function rewardGrowth(record: ActivityRecord, asItWas: ActivityRecord) {
  const member = personByID(record.EmployeeID)!
  const plan = member.AllowBenefit && planOf(member)
  if (!plan) return
  const { amount, TimesPaid } = outcomeOf(record, plan, [asItWas])
  Object.assign(record, credit(roundToCents(record.BenefitAmount + amount), plan), { TimesPaid })
}

function dropNotes(record: ActivityRecord) {
  const stale = ['TimesPaid', 'RequirementsNote', 'LockedValue', 'WasLocked', 'KeptWorth', 'BarePoints', 'IsByOldRules'] as const
  for (const name of stale) delete record[name]
}

/** Works out what an activity is worth beside all others of its member, or with `whyNothing` that it is worth nothing. */
export function appraise(record: ActivityRecord, whyNothing?: string) {
  const member = personByID(record.EmployeeID)!
  const plan = member.AllowBenefit && planOf(member)
  dropNotes(record)
  if (!plan) return 0
  const others = recordsOf(member).filter((each) => each !== record)
  const { amount, ...notes } = whyNothing
    ? { ...noNotes, amount: 0, NoEarningsNote: whyNothing }
    : rewardFor(plan, record, others, earnerOf(member))
  Object.assign(record, { ActivityValue: amount }, notes)
  return amount
}

/** Gives a recorded activity the reward that it `earns`, or none for good, as when a check-in ends. What was paid stays. */
export function setReward(record: ActivityRecord, amount: number, earns: boolean) {
  if (!record.Unpaid) return
  if (earns) byTheRules.add(record)
  else byTheRules.delete(record)
  const asNew = { LockedValue: 0, WasLocked: false, KeptWorth: undefined, BarePoints: undefined, IsByOldRules: undefined }
  Object.assign(record, rewardOf(record, amount), asNew, { DateModified: moment(0) })
  settle(personByID(record.EmployeeID)!)
}

/** Whoever earns no rewards reads no amounts, but for those of an earlier group. */
export function rewardOf({ EmployeeID, FormattedBenefitAmount }: ActivityRecord, amount: number) {
  const member = personByID(EmployeeID)
  return member?.AllowBenefit || FormattedBenefitAmount ? credit(amount, planOf(member)) : { BenefitAmount: amount }
}

/** Holds back, or releases, what the member has earned, by the requirements of today's plan. */
export function settle(member: Individual) {
  applyRequirements(planOf(member), recordsOf(member), earnerOf(member))
  if (changed) changed.add(member.EmployeeID)
  else followers.forEach((follow) => follow(member))
}

const followers = new Map<string, (member: Pick<Individual, 'EmployeeID'>) => void>()
let changed: Set<number> | undefined

/** Makes many changes of which followers hear once. */
export function allAtOnce(change: () => void) {
  const EmployeeIDs = (changed = new Set())
  try {
    change()
  } finally {
    changed = undefined
    for (const EmployeeID of EmployeeIDs) followers.forEach((follow) => follow({ EmployeeID }))
  }
}

/** An area follows each change of a member's activities. */
export const afterSettling = (area: string, follow: (member: Pick<Individual, 'EmployeeID'>) => void) => void followers.set(area, follow)

/** What a report says of how much was done, and where. */
function amountsOf(type: ActivityType, properties: ActivityProperty[]) {
  const Title = properties.find((each) => each.Title)?.Title ?? titleOf(type, properties)
  return { Title, ...totals(properties), OriginalCount: properties[0]?.Value, OriginalBaseUnitID: properties[0]?.BaseUnitID }
}

function record(
  earlier: ActivityRecord[],
  member: Individual,
  type: ActivityType,
  ActivityDate: string,
  properties: ActivityProperty[],
  origin: Origin,
  earner: Earner = member,
) {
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
    ...origin,
  }
  if (isUnknownPlace) openCase(activity)
  const plan = member.AllowBenefit && planOf(member)
  if (plan) {
    const { amount, ...notes } = isUnknownPlace ? { amount: 0 } : rewardFor(plan, activity, earlier, earner)
    const reward = origin.BenefitAmount ?? amount
    Object.assign(activity, { ActivityValue: reward, HasEarningCondition: true }, credit(reward, plan), notes, origin)
  }
  if (!isUnknownPlace && origin.BenefitAmount === undefined) byTheRules.add(activity)
  return activity
}
