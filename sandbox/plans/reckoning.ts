/**
 * Keeps everybody's rewards in step with what was recorded. Call this when an activity
 * - is new: `addRecord`
 * - is sent again with other amounts: `changeRecord`, and `reckonFrom` once all such changes are made
 * - is deleted: `deleteRecord`, or `dropRecord` where another one takes its place
 * - has been judged, by staff or by the end of a check-in: `judge`.
 *
 * `rewards.ts` has the rules by which one activity earns. They look at what was recorded before it, so that all of these also reckon
 * what came after. What was paid stays. `terms.ts` tells which plan's rules held on an activity's day; `keepRewards` comes before a
 * change of them.
 */
import type { ActivityProperty, ActivityType } from '#contract/AddActivity'
import type { FeatureSet, Individual } from '#contract/Menu'
import { conditionsOf } from '#contract/Plan'
import { activityTypeByID } from '../data/activities'
import { amountsOf, newRecord, noteDeletion, recordedBy, recordsOf, removeRecord, storeRecord } from '../data/activityRecords'
import type { ActivityRecord, Origin } from '../data/activityRecords'
import { manualActivities } from '../data/manualActivities'
import { membersOf, people, personByID } from '../data/people'
import type { Person } from '../data/person'
import { planOf } from '../data/plans'
import { day, moment } from '../tools/dates'
import { isSameUnit, rateBetween, roundToCents, turnOver, worthOf } from './amounts'
import { periodAround } from './periods'
import { applyRequirements, credit, isKept, noNotes, reward, rewardFor, type Earner } from './rewards'
import { earningOperators, type PlanRecord } from './rules'
import { backdatePlan, correctGroup, isOutside, leavePlan, noteEnd, planOn, presentPlan, rulesFor, startAround, termsDayOf } from './terms'

type Member = Pick<Individual, 'EmployeeID'>
type Test = (record: ActivityRecord) => boolean

export function addRecord(member: Individual, type: ActivityType, when: string, properties: ActivityProperty[], origin: Origin) {
  const record = newRecord(member, type, when, properties, origin)
  rewardByItsDay(record, recordsOf(member))
  storeRecord(record)
  settle(member)
  return record
}

/**
 * Gives an activity that is sent again its new amounts. What was paid of it, or has to stay for another reason, can only grow.
 * Anything else is to be reckoned anew once all such changes are made.
 */
export function changeRecord(record: ActivityRecord, properties: ActivityProperty[], origin: Origin = {}) {
  const asItWas = { ...record }
  Object.assign(record, amountsOf(activityTypeByID(record.ActivityTypeID)!, properties), origin, { DateModified: moment(0) })
  if (!record.Unpaid || isKept(record)) rewardGrowth(record, asItWas)
}

/** Adds what an activity earns, by the rules of its day, for what it has grown by. */
export function rewardGrowth(record: ActivityRecord, asItWas: ActivityRecord) {
  const plan = rulesFor(record, record)
  if (!plan) return
  const { amount, TimesPaid } = rewardFor(plan, record, ...asPaidBy(plan, record, [...earlierThan(record), asItWas], comesBefore(record)))
  const today = planOf(personByID(record.EmployeeID))
  Object.assign(record, credit(roundToCents(record.BenefitAmount + amount * rateBetween(plan, today)), today), { TimesPaid })
}

/** Deletes what somebody has done. A challenge whose results were final by then keeps it. */
export function deleteRecord(record: ActivityRecord) {
  noteDeletion(record)
  dropRecord(record)
}

export function dropRecord(record: ActivityRecord) {
  removeRecord(record)
  const review = manualActivities.find(record.ManualActivityID)
  if (review) Object.assign(review, { IsDeleted: true, DateModified: moment(0) })
  // A deleted activity frees its share of a maximum, or what a requirement now holds back does, also for those recorded before it.
  // And it no longer counts toward a threshold.
  settle(record)
  reckonAround(record, (each) => !!each.MaxValueNote)
}

/** Says whether an activity earns what the rules give for it, or nothing for good, and `why`. What was paid stays. */
export function judge(record: ActivityRecord, counts: boolean, why?: string) {
  if (!record.Unpaid) return
  dropNotes(record)
  Object.assign(record, noNotes, rewardOf(record, 0), { FollowsRules: counts, NoEarningsNote: why, DateModified: moment(0) })
  rewardByItsDay(
    record,
    recordsOf(record).filter((each) => each !== record),
  )
  if (counts) reckonFrom(record)
  else settle(record)
}

/**
 * Follows a change of what an activity leaves to others: to those after it, and to `some` before it in the periods of the rules. Of the
 * family these are the ones that a shared maximum has cut.
 */
export function reckonAround({ EmployeeID, EmployeeActivityID, ActivityDate }: ActivityRecord, some: Test = () => true) {
  const member = personByID(EmployeeID)!
  const rules = [planOn(member, ActivityDate), planOf(member)].flatMap((plan) => plan?.IPATs.flatMap(conditionsOf) ?? [])
  const spans = rules.filter((each) => each.Timespan || !earningOperators.includes(each.ConditionOperatorID))
  const since = [ActivityDate.slice(0, 10), ...spans.map((each) => periodAround(ActivityDate, each).Start)].sort()[0]!
  const firstOf = (person: Person) =>
    recordedBy(person.EmployeeID).find((each) => each.ActivityDate >= since && (person === member ? some(each) : !!each.MaxValueNote))
  const firstIDs = wholeFamilyOf(member).flatMap((each) => firstOf(each)?.EmployeeActivityID ?? [])
  reckonFrom({ EmployeeID, EmployeeActivityID: Math.min(EmployeeActivityID, ...firstIDs) })
}

/** Follows a change of an activity for those recorded after it. The family may share a maximum. */
export const reckonFrom = ({ EmployeeID, EmployeeActivityID }: Pick<ActivityRecord, 'EmployeeID' | 'EmployeeActivityID'>) =>
  void reckonAnew(wholeFamilyOf(personByID(EmployeeID)!), (each) => each.EmployeeActivityID < EmployeeActivityID || isKept(each))

/** Brings the plan's year under today's rules of each group, from its first day on, and gives how many rewards changed. */
export function recalculate(members: Individual[], today = day(0)) {
  const since = new Map(members.map((each) => [each.EmployeeID, backdatePlan(each, today)]))
  const isBefore: Test = (each) => each.ActivityDate < since.get(each.EmployeeID)!
  // What was paid keeps its reward, also once its payment is deleted.
  keep(members.flatMap(({ EmployeeID }) => recordedBy(EmployeeID)).filter((each) => !each.Unpaid && !isBefore(each)))
  return reckonAnew(members, isBefore)
}

/**
 * Works out the members' rewards, but for what was paid or `stays`, and gives how many changed. The order in which all was recorded
 * says who in a family comes first.
 */
function reckonAnew(members: Individual[], stays: Test) {
  const all = members.flatMap(({ EmployeeID }) => recordedBy(EmployeeID))
  const before = all.map((record) => record.BenefitAmount)
  for (const record of all.toSorted((one, other) => one.EmployeeActivityID - other.EmployeeActivityID)) {
    if (stays(record) || !record.FollowsRules || !record.IsCompleted || !record.Unpaid) continue
    if (!rulesFor(record, record)) continue
    dropNotes(record)
    const isFirst = comesBefore(record, stays)
    rewardByItsDay(record, earlierThan(record, isFirst), isFirst)
    // Whether it is held back decides what a maximum leaves to the next.
    applyRequirements(planOf(personByID(record.EmployeeID)), recordedBy(record.EmployeeID), earnerOf(record), [record])
  }
  members.forEach(settle)
  return all.filter((record, index) => record.BenefitAmount !== before[index]).length
}

/** Comes before a change of a plan's rules. */
export function keepRewards(plan: PlanRecord) {
  const was = { ...plan }
  for (const member of people.current) if (planOf(member) === plan) changeRules(member, member.AllowBenefit ? was : undefined)
}

/** Other rules than those that there were hold for somebody from today on. What these have given today already stays. */
export function changeRules(member: Person, was: PlanRecord | undefined, group = member.FeatureSet) {
  const today = leavePlan(member, was, group)
  keep(recordedBy(member.EmployeeID).filter((each) => termsDayOf(member, each) >= today))
}

/** Another user group than `group` holds for somebody. */
export function changeGroup(member: Person, was: PlanRecord | undefined, group: FeatureSet | undefined) {
  const first = correctGroup(member)
  if (first === undefined) return changeRules(member, was, group)
  // What was earned on that day before the mistake stays.
  correctSince(member, first, (each) => !!each.IsByOldRules && termsDayOf(member, each) === first)
}

/** Another day ends somebody's service. What was done after it earns nothing, and after one that was a mistake it earns again. */
export const changeEnd = (member: Person, EligibilityEnd: string, Start?: string) =>
  correctSince(member, noteEnd(member, EligibilityEnd, Start))

/** What isn't paid yet goes by what is known now to have held from a day on, but for what `stays`. */
function correctSince(member: Person, first: string, stays: Test = () => false) {
  const wrong = recordedBy(member.EmployeeID).filter(
    (each) => each.FollowsRules && each.IsCompleted && each.Unpaid && termsDayOf(member, each) >= first && !stays(each),
  )
  for (const record of wrong) {
    dropNotes(record)
    Object.assign(record, noNotes, rewardOf(record, 0))
  }
  for (const record of wrong) if (!rulesFor(record, record)) rewardByItsDay(record, [])
  if (wrong[0]) reckonFrom(wrong[0])
}

/** Comes with a change of who somebody is to their plan, such as another family: what that gave before stays. */
export const keepRewardsOf = (members: Person[]) => keep(members.flatMap((each) => recordedBy(each.EmployeeID)))

function keep(earned: ActivityRecord[]) {
  for (const record of earned) if (record.IsCompleted) record.IsByOldRules = true
}

/** What an activity is reckoned after: all that was recorded before it, and all whose reward is paid or `stays`. */
const comesBefore =
  (record: ActivityRecord, stays: Test = isKept): Test =>
  (each) =>
    each.EmployeeActivityID < record.EmployeeActivityID || !each.Unpaid || stays(each)
const earlierThan = (record: ActivityRecord, isFirst = comesBefore(record)) =>
  recordedBy(record.EmployeeID).filter((each) => each !== record && isFirst(each))

/** Rewards an activity after the `earlier` ones by the rules of its day, in the unit of today's. A prize stands in that already. */
function rewardByItsDay(record: ActivityRecord, earlier: ActivityRecord[], isFirst?: Test) {
  const plan = record.FollowsRules ? rulesFor(record, record) : presentPlan(record)
  if (record.FollowsRules && isOutside(record, record)) record.NoEarningsNote = 'Nothing is earned outside the time of service.'
  if (!plan) return
  const today = planOf(personByID(record.EmployeeID))
  reward(record, plan, ...asPaidBy(plan, record, earlier, isFirst))
  if (!isSameUnit(plan, today)) {
    const { value, ...worth } = turnOver(record.BenefitAmount, worthOf(plan), worthOf(today))
    Object.assign(record, { ActivityValue: roundToCents(value), WasLocked: true }, credit(roundToCents(value), today), worth)
  }
  // A check-in that still runs tells by its `ActivityValue` what it will earn.
  if (!record.IsCompleted) Object.assign(record, rewardOf(record, 0))
}

/** What rules ask of a member's other activities and of the family, in the unit in which they pay. */
function asPaidBy(plan: PlanRecord, member: Member, earlier: ActivityRecord[], isFirst?: Test): [ActivityRecord[], Earner] {
  const today = planOf(personByID(member.EmployeeID))
  return [inUnitOf(plan, earlier, today), earnerOf(member, isFirst, plan)]
}

function inUnitOf(plan: PlanRecord | undefined, records: ActivityRecord[], from: PlanRecord | undefined) {
  const rate = rateBetween(from, plan)
  if (rate === 1) return records
  return records.map((each) => ({ ...each, BenefitAmount: each.BenefitAmount * rate, LockedValue: (each.LockedValue ?? 0) * rate }))
}

function dropNotes(record: ActivityRecord) {
  const stale = ['TimesPaid', 'RequirementsNote', 'LockedValue', 'WasLocked', 'KeptWorth', 'BarePoints', 'IsByOldRules'] as const
  for (const name of stale) delete record[name]
}

/** Whoever earns no rewards reads no amounts, but for those of an earlier group. */
export function rewardOf({ EmployeeID, FormattedBenefitAmount }: ActivityRecord, amount: number) {
  const member = personByID(EmployeeID)
  return member?.AllowBenefit || FormattedBenefitAmount ? credit(amount, planOf(member)) : { BenefitAmount: amount }
}

/** Holds back, or releases, what the member has earned, by the requirements of today's plan. */
export function settle({ EmployeeID }: Member) {
  applyRequirements(planOf(personByID(EmployeeID)), recordsOf({ EmployeeID }), earnerOf({ EmployeeID }))
  if (changed) changed.add(EmployeeID)
  else followers.forEach((follow) => follow({ EmployeeID }))
}

const followers = new Map<string, (member: Member) => void>()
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
export const afterSettling = (area: string, follow: (member: Member) => void) => void followers.set(area, follow)

/** Who depends on the same person. */
function relativesOf(member: Person) {
  const headOf = (person: Person) => person.DependentOfID ?? person.EmployeeID
  return membersOf(member.EmployerID).filter((each) => each !== member && headOf(each) === headOf(member))
}

export const wholeFamilyOf = (member: Person) => [member, ...relativesOf(member)]

/** What somebody's family has recorded, or those of it that come `first`, with its rewards in the unit of a plan. */
const familyOf = ({ EmployeeID }: Member, isFirst: Test, plan: PlanRecord | undefined) =>
  relativesOf(personByID(EmployeeID)!).flatMap((relative) =>
    inUnitOf(plan, recordedBy(relative.EmployeeID).filter(isFirst), planOf(relative)),
  )

export const earnerOf = ({ EmployeeID }: Member, isFirst: Test = () => true, plan = planOf(personByID(EmployeeID))): Earner => ({
  startOf: (date) => startAround({ EmployeeID }, date),
  family: () => familyOf({ EmployeeID }, isFirst, plan),
  rulesFor: (record) => rulesFor({ EmployeeID }, record),
})
