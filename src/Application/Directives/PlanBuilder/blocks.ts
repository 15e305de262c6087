/** The basic form's view of a plan: a block is the entries that share an earning condition. */
import { getIPATInfo, GetFirstConditionByOperatorID, ipatInfoText } from '#app/Services/BenefitPlanUtilities/BenefitPlanUtilities'
import { conditionsOf, inOrder, sameID, type Amount, type Plan, type StoredIPAT } from '#contract/Plan'
import { hasDecimals } from '#contract/planChecks'
import { figuresOf } from '#contract/planFigures'
import { figureOf } from '#contract/questions'
import { typeOf, unitByID, unitChoices, type Method } from './activityTypes'
import { isLinked, link, newCondition, unlink } from './edits'
import { rootData } from './rootData'

/**
 * A function and not a constant, so the root data are read at each call and not while the module
 * loads.
 */
const operators = () => rootData().Constants.ConditionOperator

/**
 * The first entry speaks for the block, whose entries share their earning condition. A block must
 * hold at least one entry.
 */
export const earningOf = ([first]: StoredIPAT[]) => GetFirstConditionByOperatorID(first!, operators().LinearEarning)
export const maximumOf = ([first]: StoredIPAT[]) => GetFirstConditionByOperatorID(first!, operators().MaxValue)

/** All but the single and the frontloaded quarters. */
export const maximumTimespans = () => rootData().Constants.Timespans.filter((each) => !each.endsWith(' quarter'))

/**
 * The lower bound rules out 0 and negative amounts, and NaN too, as it fails the comparison.
 */
export const isBasicAmount = (amount: number) => amount >= 0.01 && hasDecimals(amount, 2)

/** The units that all of a block's activities know. */
export function unitsOf(block: StoredIPAT[]) {
  // Keeps those choices of the first activity whose unit id turns up among the choices of the
  // others, so the role and the mark of a choice come from the first activity. With a single entry
  // there is nothing to compare and its choices all stay.
  const [first, ...others] = block.map((entry) => unitChoices(typeOf(entry), 'BaseMeasure', (unit) => unit.UnitSingular))
  return first!.filter(({ value }) => others.every((choices) => choices.some((each) => each.value === value)))
}

/** Whether the form's controls could not show the block as it is, and so would change it. */
export function isLocked(block: StoredIPAT[], plan: Plan, pointsUnitID: number) {
  // The form writes a unit, an earning and a maximum to the block as a whole, so whatever differs
  // within the block or reaches beyond it has to lock it.
  const earning = earningOf(block)
  const maximum = maximumOf(block)
  const own = [earning, maximum].filter((each) => !!each)
  const { BaseUnitID } = block[0]!
  const fits = (amount: Amount) => figureOf(amount) === undefined || isBasicAmount(Number(amount))
  // Each condition must be linked to the entries of the block and to no others: if the maximum of
  // a block of entries 1 and 2 is linked to entry 3 as well, an edit here would change entry 3, so
  // the block is locked. Comparing the number of conditions catches an entry with a further
  // condition that the form has no control for.
  const canShow =
    sameID(plan.BaseUnitID, pointsUnitID) &&
    earning &&
    own.every(({ Value }) => fits(Value)) &&
    (!maximum || maximumTimespans().includes(maximum.Timespan ?? '')) &&
    own.every(({ ConditionID }) => inOrder(plan).every((entry) => isLinked(entry, ConditionID) === block.includes(entry))) &&
    block.every((entry) => conditionsOf(entry).length === own.length && entry.BaseUnitID === BaseUnitID) &&
    unitsOf(block).some(({ value }) => value === BaseUnitID)
  return !canShow
}

/**
 * Every entry gets the same unit, because `isLocked` locks a block whose units differ.
 */
export function groupUnitChanged(block: StoredIPAT[], BaseUnitID: number) {
  for (const entry of block) entry.BaseUnitID = BaseUnitID
}

export function maxValueConditionToggled(block: StoredIPAT[], plan: Plan) {
  // The maximum is found through the first entry, then unlinked by its id from the whole block.
  const maximum = maximumOf(block)
  if (maximum) return block.forEach((entry) => unlink(entry, maximum.ConditionID))
  // Made once, before the loop, so that the entries share one condition object and one id, and a
  // later edit of its value holds for them all.
  const added = newCondition(plan, { ConditionOperatorID: operators().MaxValue, Value: '', Timespan: 'week' })
  for (const entry of block) link(plan, entry, added)
}

/**
 * Goes by what the activity type can do, not by the recording flags set on the entry.
 */
export const capableOf = (block: StoredIPAT[], { capability }: Method) => block.filter((entry) => typeOf(entry)[capability])

/** What a locked block earns, and below it from when on. */
export function summaryOf(entry: StoredIPAT, plan: Plan): string[] {
  const unit = unitByID(entry.BaseUnitID)
  const paidIn = unitByID(plan.BaseUnitID)
  const linear = earningOf([entry])
  // One for one in the same unit: 1 point per point is told as just "points".
  if (unit && Number(linear?.Value) === 1 && unit.UnitSingular === paidIn?.UnitSingular) return [unit.UnitPlural]

  const isMoney = paidIn?.Dimension === 'Currency'
  const figures = figuresOf(entry, operators(), isMoney && unit === paidIn)
  const info = getIPATInfo({ ...figures, ...unit }, isMoney ? { ShortFormat: paidIn.Format } : { Unit: paidIn?.UnitSingular })
  const earns = `${info.amt} ${ipatInfoText(info)}`.replace(/\s+/g, ' ').trim()

  const { BenefitThreshold: threshold, BenefitThresholdTimespan: timespan } = figures
  if (threshold === undefined || !unit) return [earns]
  // With a threshold of 10 this gives "visits per month", with 1 "visit per month". A linear
  // earning then reads "after 10 visits per month", a fixed one "for 10 or more visits per month".
  const counted = `${Number(threshold) > 1 ? unit.UnitPlural : unit.UnitSingular} per ${timespan}`
  if (linear) return [earns, `after ${threshold} ${counted}`]
  return figures.BenefitFixedEarning === undefined ? [earns] : [earns, `for ${threshold} or more ${counted}`]
}
