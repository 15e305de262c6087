import type { EmpActivityDetails } from '#contract/Timeline'
import type { Plan, StoredIPAT } from '#contract/Plan'
import { convertUnits } from '#contract/units'
import { unitByID, units } from '../data/units'
import { groupBy } from '../tools/groupBy'

/** What the reckoning reads of an activity. */
export interface Reckoned extends EmpActivityDetails {
  /** The moment in which its member handed it in, by the member's own clock. All deadlines ask it. */
  HandedIn: string
  /** How often each rule has paid for it, by the rule's id, whatever limits have left of that. */
  TimesPaid?: Record<string, number>
  /** Earned, but held back by a requirement. */
  LockedValue?: number
  /** No requirement has been met since one held it back. Where its member's plan has none, it is open until there is one again. */
  WasLocked?: boolean
  /** What it was worth in dollars when its member came to another plan or unit. The rules of the present plan didn't give it. */
  KeptWorth?: number
  /** Its reward stands: it was earned earlier on the day of a change of rules, or before another family or service start. */
  IsByOldRules?: boolean
  /** How many points without worth it was. They are there again when its member comes back to such. */
  BarePoints?: number
  /** A check-in that staff have not credited: it counts for nothing. */
  IsUncredited?: boolean
}

/** Our staff have credited it by hand. */
export const isCredit = ({ IsKestrovaAdminReported, ActivityFileID }: Reckoned) => !!IsKestrovaAdminReported && !ActivityFileID

export const roundToCents = (amount: number) => Math.round(amount * 100) / 100
export const sum = <T>(list: T[], amountOf: (each: T) => number | undefined) =>
  roundToCents(list.reduce((total, each) => total + (amountOf(each) ?? 0), 0))

/** Rounds the parts of an amount one after the other, so that together they lose no cent. */
export function inCents() {
  let exact = 0
  return (part: number) => {
    const before = roundToCents(exact)
    exact += part
    return roundToCents(roundToCents(exact) - before)
  }
}

const whole = new Intl.NumberFormat('en-US', { maximumFractionDigits: 2 })
const money = new Intl.NumberFormat('en-US', { style: 'currency', currency: 'USD' })

/** "$1,250.50", "12.5 miles" */
export function inUnit(amount: number, BaseUnitID: number) {
  if (BaseUnitID === units.dollar) return money.format(amount)
  const { UnitSingular, UnitPlural } = unitByID(BaseUnitID)!
  return `${whole.format(amount)} ${amount === 1 ? UnitSingular : UnitPlural}`
}

export const inPlanUnit = (amount: number, plan: Plan | undefined) => inUnit(amount, plan?.BaseUnitID ?? units.dollar)

/** What one of the unit that a plan pays in costs the employer. Dollars are dollars, whatever factor the plan has. */
export const worthOf = (plan: Plan | undefined) =>
  !plan || plan.BaseUnitID === units.dollar ? 1 : Number(plan.DollarConversionFactor ?? 0)
export const inDollars = (amount: number, plan: Plan | undefined) => roundToCents(amount * worthOf(plan))
export const fromDollars = (dollars: number, plan: Plan | undefined) => roundToCents(dollars / worthOf(plan))

/** Each plan has points of its own. */
export const isSameUnit = (one: Plan | undefined, other: Plan | undefined) =>
  (one?.BaseUnitID ?? units.dollar) === (other?.BaseUnitID ?? units.dollar) &&
  (one?.PlanID === other?.PlanID || (one?.BaseUnitID ?? units.dollar) === units.dollar)

/** How much of one plan's unit one of another's is worth. Beside points without worth, a figure stays what it is. */
export function rateBetween(from: Plan | undefined, to: Plan | undefined) {
  const rate = isSameUnit(from, to) ? 1 : worthOf(from) / worthOf(to)
  return Number.isFinite(rate) ? rate : 1
}

/**
 * Turns an amount over into another unit, by what one of each is worth in dollars. Points without worth can't express what was earned
 * before them: it keeps its figure until there is a unit that can.
 */
export function turnOver(amount: number, was: number, is: number, { KeptWorth = 0, BarePoints }: Partial<Reckoned> = {}) {
  const worth = was ? amount * was : KeptWorth
  const bare = worth ? undefined : was ? BarePoints : amount
  return { value: is ? worth / is : (bare ?? amount), KeptWorth: worth, BarePoints: bare }
}

export const plainly = (amount: number) => whole.format(amount)

/** Converting and adding leave a trace in the last digits, by which ten kilometers would miss a limit of ten. */
export const tidy = (quantity: number) => Math.round(quantity * 1e6) / 1e6

/** How much an activity counts in the unit of an entry. */
export function quantityOf(record: Reckoned, { BaseUnitID }: StoredIPAT) {
  const unit = unitByID(BaseUnitID)!
  switch (unit.ActivityField) {
    case 'TotalDistance':
      return tidy(convertUnits(record.TotalMiles ?? 0, unitByID(units.mile)!, unit))
    case 'TotalDuration':
      return tidy(convertUnits(record.TotalDuration / 3600, unitByID(units.hour)!, unit))
    case null:
      return unit.Dimension ? (record.OriginalCount ?? 0) : 1
    default:
      return record[unit.ActivityField] ?? 0
  }
}

/** Not while a check-in lasts, nor when it was too short or isn't credited. */
export const isCounted = ({ IsCompleted, IsUncredited, MinimumSecondsNote }: Reckoned) =>
  !!IsCompleted && !IsUncredited && !MinimumSecondsNote

export const ofEntries = <Record extends Reckoned>(records: Record[], entries: StoredIPAT[]) =>
  records.filter((record) => isCounted(record) && entries.some((each) => each.ActivityTypeID === record.ActivityTypeID))

export const addUp = (amounts: number[]) => tidy(amounts.reduce((total, each) => total + each, 0))

/** What was typed and what a device has sent of one activity on one day tell of the same: the larger sum counts. */
export function addDays(records: Reckoned[], amountOf: (record: Reckoned) => number) {
  const days = groupBy(records, (each) => `${each.ActivityDate.slice(0, 10)} ${each.ActivityTypeID}`)
  const amounts = [...days.values()].map((ofDay) => {
    const [synced, typed] = [true, false].map((wanted) => ofDay.filter((each) => !!each.IsDeviceReported === wanted).map(amountOf))
    return Math.max(addUp(synced!), addUp(typed!))
  })
  return addUp(amounts)
}

/** What activities add up to under some entries, in their unit. */
export const totalOf = (records: Reckoned[], entries: StoredIPAT[]) =>
  addUp(
    entries.map((entry) => {
      const ofType = records.filter((each) => each.ActivityTypeID === entry.ActivityTypeID)
      return addDays(ofType, (record) => quantityOf(record, entry))
    }),
  )
