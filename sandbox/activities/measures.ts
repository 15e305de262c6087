/*
 * Puts the amounts of an activity into words for its title, and adds them up in fixed units. Both
 * ways look up the unit of each property by its ID and pass over those that don't apply, so an
 * activity without amounts gets its bare type as title and zeros as totals.
 */
import type { ActivityProperty, ActivityType, EmpActivity } from '#contract/AddActivity'
import type { EmpActivityDetails } from '#contract/Timeline'
import { convertUnits } from '#contract/units'
import { unitByID, units } from '../data/units'

// To make a format takes far longer than to write a number.
const plain = new Intl.NumberFormat('en-US')
const withCents = new Intl.NumberFormat('en-US', { minimumFractionDigits: 2 })

/** "Walking, 2.5 miles" */
export function titleOf(type: ActivityType, properties: ActivityProperty[]) {
  const amounts = properties.flatMap(({ BaseUnitID, Value }) => {
    const unit = unitByID(BaseUnitID)
    if (!unit?.Dimension) return []
    const hasCents = unit.Dimension === 'Currency' && Value % 1 !== 0
    // An amount of money of 12.5 reads 12.50, while 12 stays 12.
    const amount = (hasCents ? withCents : plain).format(Value)
    return unit.Format.replace(/%s|%1\$d/, () => amount).replace('%2$s', Value === 1 ? unit.UnitSingular : unit.UnitPlural)
  })
  return amounts.length ? `${type.Type}, ${amounts.join(', ')}` : type.Type
}

/** What an activity adds up to, in the server's own units. */
export function totals(properties: ActivityProperty[]): Pick<EmpActivity, 'TotalDuration'> & Partial<EmpActivityDetails> {
  const sum = (field: string, unitID: number) =>
    properties.reduce((sum, { BaseUnitID, Value }) => {
      const unit = unitByID(BaseUnitID)
      // Each amount is converted before it is added: 30 minutes and 1 hour make 1.5 hours, which
      // become 5,400 seconds below.
      return unit?.ActivityField === field ? sum + convertUnits(Value, unit, unitByID(unitID)!) : sum
    }, 0)
  return {
    TotalMiles: sum('TotalDistance', units.mile),
    TotalDuration: Math.round(sum('TotalDuration', units.hour) * 3600),
    TotalSteps: sum('TotalSteps', units.step),
    TotalCalories: sum('TotalCalories', units.calorie),
  }
}
