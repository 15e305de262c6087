import dayjs from 'dayjs'
import type { Condition } from '#contract/Plan'
import { figuresOf } from '#contract/planFigures'
import { prizeTypeID } from '../data/activities'
import {
  addDays,
  addUp,
  inPlanUnit,
  isCounted,
  isCredit,
  ofEntries,
  quantityOf,
  roundToCents,
  tidy,
  totalOf,
  type Reckoned,
} from './amounts'
import { holdsOn, periodAround, within } from './periods'
import { locksIn } from './requirements'
import {
  coversAll,
  earningOperators,
  earningRuleOf,
  entriesUnder,
  familyOperators,
  operators,
  proratedBy,
  requirementOperators,
  rulesOf,
  type EntryRecord,
  type PlanRecord,
} from './rules'
import { brokenBy, countsToward, untimely } from './timeliness'

type Notes = Partial<Record<'NoEarningsNote' | 'RecordingsNote' | 'GracePeriodNote' | 'ThresholdNote' | 'MaxValueNote', string>>
export const noNotes: Notes = {
  NoEarningsNote: undefined,
  RecordingsNote: undefined,
  GracePeriodNote: undefined,
  ThresholdNote: undefined,
  MaxValueNote: undefined,
}
type Outcome = Notes & Pick<Reckoned, 'TimesPaid'> & { amount: number }

/** What maximums ask of the member. */
export interface Earner {
  /** The first day of the service that they were in on a day, or of the next one. */
  startOf?: (day: string) => string
  family?: () => Reckoned[]
  /** The rules by which an activity earns. Without it, those of the plan hold for each. */
  rulesFor?: (record: Reckoned) => PlanRecord | undefined
}

export const valueOf = (record: Reckoned) => record.BenefitAmount + (record.LockedValue ?? 0)

/**
 * What a new activity earns after the member's `earlier` ones, and why not more. Where it stands among these already, as it was
 * before, that is what it has grown by. Money is paid in cents; the points of a challenge are rounded as a sum alone.
 */
export function rewardFor(plan: PlanRecord, record: Reckoned, earlier: Reckoned[], member: Earner = {}, round = roundToCents): Outcome {
  const before = beforeIn(plan, record, earlier, member)
  const outcomes = earningEntries(plan, record).map((entry) => {
    const refusal = refusalOf(entry, record, before)
    if (refusal) return { amount: 0, ...refusal }

    const outcome: Outcome = earningOf(plan, entry, record, before)
    outcome.amount = round(outcome.amount)
    if (!outcome.amount)
      Object.assign(
        outcome,
        tooOften(entry, record, before, (rewarded) => rewarded.length),
      )
    return limited(outcome, plan, entry, record, earlier, member)
  })
  return Object.assign({ ...noNotes }, ...outcomes, {
    amount: round(addUp(outcomes.map((each) => each.amount))),
    TimesPaid: Object.assign({}, record.TimesPaid, ...outcomes.map((each) => each.TimesPaid)),
  }) as Outcome
}

const earningEntries = (plan: PlanRecord, { ActivityTypeID }: Reckoned) =>
  plan.IPATs.filter((each) => each.ActivityTypeID === ActivityTypeID && earningRuleOf(each))

/** Leaves of an outcome what the entry's maximums do. */
function limited(outcome: Outcome, plan: PlanRecord, entry: EntryRecord, record: Reckoned, earlier: Reckoned[], member: Earner) {
  for (const maximum of outcome.amount ? rulesOf(entry, ...operators.AllMaxValues) : []) {
    const most = maximumOn(record.ActivityDate, maximum, member)
    const others = beforeIn(plan, record, earlier, member)(maximum)
    const locksOf = others.some((each) => each.LockedValue) ? locksIn(plan, withThis(earlier, record)) : () => []
    const locks = locksOf(record)
    // What a requirement holds back uses up nothing, but for the member's own that waits with it.
    const isAhead = (each: Reckoned) =>
      !!locks.length && !!each.LockedValue && earlier.includes(each) && locksOf(each).every((lock) => locks.includes(lock))
    const left = Math.max(0, most - addUp(others.map((each) => (isAhead(each) ? valueOf(each) : each.BenefitAmount))))
    if (outcome.amount <= left) continue
    Object.assign(outcome, {
      amount: left,
      MaxValueNote: `Your plan covers up to ${inPlanUnit(most, plan)} a ${maximum.Timespan}${isShared(maximum) ? ' for your entire family' : ''}.`,
    })
  }
  return outcome
}

/** What the maximums leave today of a sum that an entry pays. */
export function leftOf(amount: number, plan: PlanRecord, entry: EntryRecord, earlier: Reckoned[], member: Earner, today: string) {
  const next = { ActivityTypeID: entry.ActivityTypeID, ActivityDate: today, HandedIn: today, BenefitAmount: 0 } as Reckoned
  return limited({ amount }, plan, entry, next, earlier, member).amount
}

/** What a maximum comes to in the period around a date: for whoever joined within it, a prorated one is smaller. */
export function maximumOn(date: string, maximum: Condition, { startOf }: Earner) {
  if (!holdsOn(maximum, date)) return Infinity
  const { Start, End } = periodAround(date, maximum)
  const unit = proratedBy[maximum.ConditionOperatorID]
  const joined = startOf?.(Start) ?? ''
  if (!unit || joined <= Start || joined >= End) return Number(maximum.Value)
  const missed = dayjs(joined).diff(Start, unit) / dayjs(End).diff(Start, unit)
  return roundToCents(Number(maximum.Value) * (1 - missed))
}

/** The earlier activities that count for a rule, in its period. */
type Before = (rule: Condition) => Reckoned[]
const isShared = (rule: Condition) => familyOperators.includes(rule.ConditionOperatorID)
const beforeIn =
  (plan: PlanRecord, { ActivityDate }: Reckoned, earlier: Reckoned[], member: Earner): Before =>
  (rule) => {
    const records = within(isShared(rule) ? [...earlier, ...(member.family?.() ?? [])] : earlier, periodAround(ActivityDate, rule))
    // No rule limits prizes, and they use up none.
    if (coversAll(plan, rule)) return records.filter((each) => isCounted(each) && each.ActivityTypeID !== prizeTypeID)
    return ofEntries(records, entriesUnder(plan, rule))
  }

/** An activity that has grown is among them as it was. */
const withThis = (earlier: Reckoned[], record: Reckoned) => [
  ...earlier.filter((each) => each.EmployeeActivityID !== record.EmployeeActivityID),
  record,
]

function refusalOf(entry: EntryRecord, record: Reckoned, before: Before): Notes | undefined {
  const elsewhere = rulesOf(entry, operators.Threshold, ...earningOperators).find((rule) => !holdsOn(rule, record.ActivityDate))
  if (elsewhere) return { NoEarningsNote: `This activity earns a reward in the ${elsewhere.Timespan} alone.` }
  const note = untimely(entry, record)
  if (note) return note

  const most = tooOften(entry, record, before, reportsIn)
  if (most) return most
  // "Report this at least 3 times per week": the third earns, unless the plan pays "each time after the first 3".
  const { BenefitFixedEarning, BenefitThreshold, SecondaryValue, MaxBenefitRecordings } = figuresOf(entry, operators, false)
  const isAfterFirst = BenefitFixedEarning && !BenefitThreshold && !SecondaryValue && Number(MaxBenefitRecordings) !== 1
  const unrewarded = (count: number) => (isAfterFirst ? count : count - 1)
  const least = brokenBy(entry, record, operators.MinRecordings, (rule, count) => {
    const others = before(rule).filter(countsToward)
    return reportsIn(withThis(others, record)) - reportsIn(withThis(others.filter(valueOf), record)) < unrewarded(count)
  })
  return least && { RecordingsNote: `Rewards begin after the first ${unrewarded(Number(least.Value))} of a ${least.Timespan}.` }
}

/** What was typed and synced of one run is one report. */
const reportsIn = (records: Reckoned[]) => addDays(records, () => 1)

/** Why a report earns nothing where only some of a period can, by a way of counting those that do. */
function tooOften(entry: EntryRecord, record: Reckoned, before: Before, countOf: (rewarded: Reckoned[]) => number): Notes | undefined {
  const { ConditionID } = earningRuleOf(entry)!
  const isSecondHalf = (each: Reckoned) => !countingRuleOf(entry) && each.TimesPaid?.[ConditionID] === 0
  const most = rulesOf(entry, operators.MaxRecordings).find((rule) => {
    const rewarded = before(rule).filter((each) => valueOf(each) || isSecondHalf(each))
    return holdsOn(rule, record.ActivityDate) && countOf(withThis(rewarded, record)) > Number(rule.Value)
  })
  if (!most) return
  const first = Number(most.Value) === 1 ? 'report' : `${most.Value} reports`
  return { RecordingsNote: `Only the first ${first} of a ${most.Timespan} can earn a reward.` }
}

/** The rule that has the timespan whose activities are added up. Without one, each earns by itself. */
const countingRuleOf = (entry: EntryRecord) =>
  rulesOf(entry, operators.Threshold)[0] ??
  [earningRuleOf(entry)!].find((each) => each.ConditionOperatorID === operators.StepEarningOverTime)

/** How often an entry's rule pays for so many units: for each, for each full step, or once from the threshold on. */
function timesFor(entry: EntryRecord, quantity: number) {
  const { ConditionOperatorID, SecondaryValue } = earningRuleOf(entry)!
  const start = Number(rulesOf(entry, operators.Threshold)[0]?.Value ?? 0)
  const beyond = Math.max(0, quantity - start)
  if ([operators.LinearEarning, operators.PercentageEarning].includes(ConditionOperatorID)) return beyond
  if (Number(SecondaryValue)) return Math.floor(tidy(beyond / Number(SecondaryValue)))
  return quantity >= start ? 1 : 0
}

/** "$20 for 15 or more miles per month" */
function isGoal(entry: EntryRecord) {
  const { ConditionOperatorID, SecondaryValue } = earningRuleOf(entry)!
  return ConditionOperatorID === operators.FixedEarning && !Number(SecondaryValue) && rulesOf(entry, operators.Threshold).length > 0
}

/** Under which name an activity notes how often an entry has paid for it. */
function noteOf(entry: EntryRecord) {
  const { ConditionID, Timespan } = countingRuleOf(entry) ?? earningRuleOf(entry)!
  return isGoal(entry) ? `${Timespan}|${entry.BaseUnitID}|${ConditionID}` : String(ConditionID)
}

/** A goal pays once in its period, whatever the plan that sets it: what the goals of another have paid counts for the first of this one. */
function isGoalPaid(plan: PlanRecord, entry: EntryRecord, others: Reckoned[]) {
  const note = noteOf(entry)
  const isAlike = (other: string) => other.split('|', 2).join() === note.split('|', 2).join()
  const paid = new Set(others.flatMap(({ TimesPaid = {} }) => Object.keys(TimesPaid).filter((each) => TimesPaid[each] && isAlike(each))))
  const goals = plan.IPATs.filter((each) => earningRuleOf(each) && isGoal(each))
  const elsewhere = [...paid].filter((each) => !goals.map(noteOf).includes(each))
  const open = goals.filter((each) => each.ActivityTypeID === entry.ActivityTypeID && isAlike(noteOf(each)) && !paid.has(noteOf(each)))
  return paid.has(note) || open.map(noteOf).indexOf(note) < elsewhere.length
}

/** The earlier activities that are added up with a new one: those of the period in which a rule counts, else those of the day. */
function addedTo(entry: EntryRecord, before: Before) {
  const counting = countingRuleOf(entry)
  if (counting) return before(counting).filter(countsToward)
  /** One report too many has no share in the day. */
  const isExtra = ({ RecordingsNote, TimesPaid }: Reckoned) =>
    !!RecordingsNote && TimesPaid?.[noteOf(entry)] === undefined && rulesOf(entry, operators.MaxRecordings).length > 0
  return ofEntries(before({ ...earningRuleOf(entry)!, Timespan: 'day' }), [entry]).filter((each) => countsToward(each) && !isExtra(each))
}

/** What no rule has paid, such as a device's steps of days in a wrong user group, is what our staff credit by hand. */
const hadRules = ({ TimesPaid = {}, RecordingsNote }: Reckoned) => Object.keys(TimesPaid).length > 0 || !!RecordingsNote

/** Those whose part is gone, also where nothing was paid for it. */
function usedUp(entry: EntryRecord, record: Reckoned, others: Reckoned[]) {
  // A goal waits for the report from which on rewards begin, or for the next one after a plan has gained it.
  if (isGoal(entry)) return []
  if (others.some((each) => each.RecordingsNote)) return others
  // Of a later one that is paid already its payment says all.
  return others.filter((each) => each.Unpaid || each.EmployeeActivityID <= record.EmployeeActivityID)
}

/**
 * What an activity earns by an entry's rule: what all of the period comes to with it, less what the others have been paid or used up.
 *
 * Take "$10 for every 12 miles in a month after 5 miles per month". Of 20 miles on record 15 count, which is once 12, and $10 was paid.
 * A run of 10 miles brings them to 25, which is twice 12. Once is paid, so that the run earns $10.
 */
function earningOf(plan: PlanRecord, entry: EntryRecord, record: Reckoned, before: Before): Outcome {
  const [note, counting] = [noteOf(entry), countingRuleOf(entry)]
  const quantityIn = (records: Reckoned[]) => totalOf(records, entriesUnder(plan, counting!))
  const timesIn = (records: Reckoned[]) =>
    counting && records.length ? timesFor(entry, quantityIn(records)) : addDays(records, (each) => timesFor(entry, quantityOf(each, entry)))

  const others = addedTo(entry, before).filter((each) => !isCredit(record) || hadRules(each))
  const all = withThis(others, record)
  // An earlier activity that has shrunk or is deleted may have been paid already.
  const paid = isGoal(entry) ? Number(isGoalPaid(plan, entry, others)) : addUp(others.map((each) => each.TimesPaid?.[note] ?? 0))
  const times = Math.max(0, tidy(timesIn(all) - Math.max(paid, timesIn(usedUp(entry, record, others)))))
  const [threshold] = rulesOf(entry, operators.Threshold)
  const isBelow = threshold && quantityIn(all) < Number(threshold.Value)
  return {
    amount: Number(earningRuleOf(entry)!.Value) * times,
    TimesPaid: { [note]: (record.TimesPaid?.[note] ?? 0) + times },
    ...(isBelow && { ThresholdNote: `This counts toward the ${Number(threshold.Value)} of this ${threshold.Timespan}.` }),
  }
}

/** The members of a record that say what it earned. */
export function credit(amount: number, plan: PlanRecord | undefined) {
  const text = inPlanUnit(amount, plan)
  return { BenefitAmount: amount, FormattedBenefitAmount: text, FormattedCurrentAmountWithUnits: text }
}

/** Notes on an activity what it earns by a plan after the `earlier` ones, and why not more. Where no rule decides, its amount stays. */
export function reward(record: Reckoned & { FollowsRules?: boolean }, plan: PlanRecord, earlier: Reckoned[], member: Earner = {}) {
  const { amount, ...notes } = record.FollowsRules ? rewardFor(plan, record, earlier, member) : { amount: record.BenefitAmount }
  Object.assign(record, { ActivityValue: amount, HasEarningCondition: true }, credit(amount, plan), notes)
}

/** It was earned in another unit, or before a change that may take nothing back. */
export const isKept = (record: Reckoned) => (record.KeptWorth !== undefined && valueOf(record) > 0) || !!record.IsByOldRules

/** Holds back, or releases, what a member's unpaid activities earned, or `some` of them, by the requirements that are met now. */
export function applyRequirements(plan: PlanRecord | undefined, records: Reckoned[], member: Earner = {}, some = records) {
  if (!plan) return
  const entries = plan.IPATs.filter((each) => earningRuleOf(each) && rulesOf(each, ...requirementOperators).length)
  const guarded = new Set(ofEntries(some, entries))
  const locks = new Map<PlanRecord, ReturnType<typeof locksIn>>()
  function isHeldBy(rules: PlanRecord, record: Reckoned) {
    if (!locks.has(rules)) locks.set(rules, locksIn(rules, records))
    return locks.get(rules)!(record).length > 0
  }
  for (const record of some.filter((each) => each.Unpaid && valueOf(each) && (guarded.has(each) || each.LockedValue))) {
    // A new or an edited plan locks nothing that was open by the rules of its day.
    const ownRules = member.rulesFor?.(record) ?? plan
    const isLocked = (!isKept(record) || !!record.WasLocked) && isHeldBy(plan, record) && isHeldBy(ownRules, record)
    const value = isLocked || !record.LockedValue ? valueOf(record) : opened(ownRules, record, records, member)
    Object.assign(record, credit(isLocked ? 0 : value, plan), {
      LockedValue: isLocked ? value : 0,
      WasLocked: isLocked || !guarded.has(record),
      RequirementsNote: isLocked ? 'Your reward unlocks when you have met the requirements of your plan.' : '',
    })
  }
}

/** What is left of a reward that was held back: others may have used up a maximum since. */
function opened(plan: PlanRecord, record: Reckoned, records: Reckoned[], member: Earner) {
  if (record.KeptWorth !== undefined) return valueOf(record)
  const others = records.filter((each) => each !== record)
  const { amount, MaxValueNote } = earningEntries(plan, record).reduce<Outcome>(
    (outcome, entry) => limited(outcome, plan, entry, record, others, member),
    { amount: valueOf(record) },
  )
  if (amount < valueOf(record)) record.MaxValueNote = MaxValueNote
  return Math.min(amount, valueOf(record))
}
