/**
 * Keeps everybody's rewards in step with what was recorded. Call this when an activity
 * - is new: `addRecord`
 * - is sent again with other amounts: `changeRecord`, and `reckonFrom` once all such changes are made
 * - is deleted: `dropRecord`
 * - has been judged, by staff or by the end of a check-in: `judge`.
 *
 * `rewards.ts` has the rules by which one activity earns. They look at what was recorded before it, so that all of these also reckon
 * what came after. What was paid stays.
 */
import type { ActivityProperty, ActivityType } from '#contract/AddActivity'
import type { Individual } from '#contract/Menu'
import { conditionsOf } from '#contract/Plan'
import { activityTypeByID } from '../data/activities'
import { allRecords, amountsOf, newRecord, recordedBy, recordsOf, removeRecord, storeRecord } from '../data/activityRecords'
import type { ActivityRecord, Origin } from '../data/activityRecords'
import { manualActivities } from '../data/manualActivities'
import { membersOf, personByID } from '../data/people'
import type { Person } from '../data/person'
import { planOf } from '../data/plans'
import { moment } from '../tools/dates'
import { roundToCents, worthOf } from './amounts'
import { periodAround } from './periods'
import { applyRequirements, credit, isKept, noNotes, reward, rewardFor, type Earner } from './rewards'
import { earningOperators, type PlanRecord } from './rules'

type Member = Pick<Individual, 'EmployeeID'>
type Test = (record: ActivityRecord) => boolean

/** The rules by which somebody earns, if they do. */
function rulesFor({ EmployeeID }: Member) {
  const member = personByID(EmployeeID)!
  return member.AllowBenefit ? planOf(member) : undefined
}

export function addRecord(member: Individual, type: ActivityType, when: string, properties: ActivityProperty[], origin: Origin) {
  const record = newRecord(member, type, when, properties, origin)
  const plan = rulesFor(member)
  if (plan) reward(record, plan, recordsOf(member), earnerOf(member))
  storeRecord(record)
  settle(member)
  return record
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
  const plan = rulesFor(record)
  if (!plan) return
  const { amount, TimesPaid } = outcomeOf(record, plan, [asItWas])
  Object.assign(record, credit(roundToCents(record.BenefitAmount + amount), plan), { TimesPaid })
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
  const plan = rulesFor(record)
  const others = recordsOf(record).filter((each) => each !== record)
  if (plan) reward(record, plan, others, earnerOf(record))
  if (!record.IsCompleted) Object.assign(record, rewardOf(record, 0))
  if (counts) reckonFrom(record)
  else settle(record)
}

/** Follows a change of what an activity leaves to others: to those after it, and to `some` before it in the periods of the plan's rules. */
export function reckonAround({ EmployeeID, EmployeeActivityID, ActivityDate }: ActivityRecord, some: Test = () => true) {
  const rules = planOf(personByID(EmployeeID))?.IPATs.flatMap(conditionsOf) ?? []
  const spans = rules.filter((each) => each.Timespan || !earningOperators.includes(each.ConditionOperatorID))
  const since = [ActivityDate.slice(0, 10), ...spans.map((each) => periodAround(ActivityDate, each).Start)].sort()[0]!
  const first = recordedBy(EmployeeID).find((each) => each.ActivityDate >= since && some(each))
  reckonFrom({ EmployeeID, EmployeeActivityID: Math.min(EmployeeActivityID, first?.EmployeeActivityID ?? EmployeeActivityID) })
}

/** Follows a change of an activity for those recorded after it. The family may share a maximum. */
export const reckonFrom = ({ EmployeeID, EmployeeActivityID }: Pick<ActivityRecord, 'EmployeeID' | 'EmployeeActivityID'>) =>
  void reckonAnew(wholeFamilyOf(personByID(EmployeeID)!), EmployeeActivityID)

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
    if (record.EmployeeActivityID < fromActivityID || !record.FollowsRules || !record.IsCompleted || !record.Unpaid) continue
    const plan = rulesFor(record)
    if (stays(record) || !plan) continue
    dropNotes(record)
    reward(record, plan, ...earlierThan(record, stays))
    // Whether it is held back decides what a maximum leaves to the next.
    applyRequirements(plan, recordedBy(record.EmployeeID), earnerOf(record), [record])
  }
  members.forEach(settle)
  return all.filter((record, index) => record.BenefitAmount !== before[index]).length
}

/** Comes before a change of a plan's rules: what they gave stays. */
export const keepRewards = (plan: PlanRecord) => keep(allRecords().filter((each) => planOf(personByID(each.EmployeeID)) === plan))

/** Comes with a change of who somebody is to their plan: what that gave before stays, also where it was nothing. */
export const keepRewardsOf = (members: Person[]) => keep(members.flatMap((each) => recordedBy(each.EmployeeID)))

function keep(earned: ActivityRecord[]) {
  for (const record of earned) if (record.IsCompleted) record.IsByOldRules = true
}

/** What comes before an activity: all that was recorded before it, and all whose reward is paid or `stays`. */
function earlierThan(record: ActivityRecord, stays: Test = isKept): [earlier: ActivityRecord[], earner: Earner] {
  const isFirst: Test = (each) => each.EmployeeActivityID < record.EmployeeActivityID || !each.Unpaid || stays(each)
  return [recordedBy(record.EmployeeID).filter((each) => each !== record && isFirst(each)), earnerOf(record, isFirst)]
}

function outcomeOf(record: ActivityRecord, plan: PlanRecord, asItWas: ActivityRecord[]) {
  const [earlier, earner] = earlierThan(record)
  return rewardFor(plan, record, [...earlier, ...asItWas], earner)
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

/** What the member's family has recorded, or those of it that come `first`, with its rewards in the member's own unit. */
function familyOf({ EmployeeID }: Member, first: Test): ActivityRecord[] {
  const member = personByID(EmployeeID)!
  return relativesOf(member).flatMap((relative) => {
    const rate = worthOf(planOf(relative)) / worthOf(planOf(member))
    const converted = (amount = 0) => (Number.isFinite(rate) ? amount * rate : amount)
    const recorded = recordedBy(relative.EmployeeID).filter(first)
    if (rate === 1) return recorded
    return recorded.map((each) => ({ ...each, BenefitAmount: converted(each.BenefitAmount), LockedValue: converted(each.LockedValue) }))
  })
}

export const earnerOf = ({ EmployeeID }: Member, first: Test = () => true): Earner => ({
  EligibilityStart: personByID(EmployeeID)!.EligibilityStart,
  family: () => familyOf({ EmployeeID }, first),
})
