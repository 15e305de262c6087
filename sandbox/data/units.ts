/*
 * Lists the units that amounts are given in, and tells which of them can be converted into each
 * other. `units` gives the ids names for use in code, and `baseUnits` holds the full records under
 * the same ids. Units convert when they share a BaseMeasure, and ConversionFactor is then how many
 * of the unit make one of the measure's reference unit, whose own factor is 1.
 */
import type { BaseUnit } from '#contract/AddActivity'
import { remembered } from '../server/state'

/**
 * The defaults describe a plain count that converts to nothing else; `more` replaces what differs.
 */
const unit = (BaseUnitID: number, UnitSingular: string, UnitPlural: string, more: Partial<BaseUnit>): BaseUnit => ({
  BaseUnitID,
  UnitSingular,
  UnitPlural,
  Format: '%1$d %2$s',
  Dimension: null,
  BaseMeasure: null,
  ActivityField: null,
  ConversionFactor: 1,
  ...more,
})
const distance = { Dimension: 'Length', BaseMeasure: 'Distance', ActivityField: 'TotalDistance' } as const
const duration = { Dimension: 'Time', BaseMeasure: 'Duration', ActivityField: 'TotalDuration' } as const
const weight = { Dimension: 'Mass', BaseMeasure: 'Weight' }
/**
 * A measure of its own, so that inches are not offered for miles although both are lengths.
 */
const girth = { Dimension: 'Length', BaseMeasure: 'Body Length' }
const concentration = { Dimension: 'Density', BaseMeasure: 'Concentration' }

export const units = {
  visit: 1,
  time: 2,
  step: 3,
  mile: 4,
  kilometer: 5,
  minute: 6,
  hour: 7,
  calorie: 8,
  glass: 9,
  dollar: 10,
  point: 20,
  pound: 40,
  kilogram: 41,
  stone: 42,
  inch: 43,
  centimeter: 44,
  mmHg: 45,
  mgPerDL: 46,
  gPerL: 47,
  percent: 48,
}

/**
 * To convert, divide by the unit's own factor and multiply by the other's: 10 miles / 0.621371 * 1
 * is about 16.09 kilometers, and 2 hours / 1 * 60 is 120 minutes.
 */
export const baseUnits = remembered(() => [
  unit(units.visit, 'visit', 'visits', {}),
  unit(units.time, 'time', 'times', {}),
  unit(units.step, 'step', 'steps', { Dimension: 'Count', BaseMeasure: 'Steps', ActivityField: 'TotalSteps' }),
  unit(units.mile, 'mile', 'miles', { ...distance, ConversionFactor: 0.621371 }),
  unit(units.kilometer, 'kilometer', 'kilometers', distance),
  unit(units.minute, 'minute', 'minutes', { ...duration, ConversionFactor: 60 }),
  unit(units.hour, 'hour', 'hours', duration),
  unit(units.calorie, 'calorie', 'calories', { Dimension: 'Energy', BaseMeasure: 'Energy', ActivityField: 'TotalCalories' }),
  unit(units.glass, 'glass', 'glasses', { Dimension: 'Count' }),
  unit(units.dollar, 'dollar', 'dollars', { Format: '$%s', Dimension: 'Currency', BaseMeasure: 'Currency' }),
  unit(units.point, 'point', 'points', { Dimension: 'Count' }),
  unit(units.pound, 'pound', 'pounds', { ...weight, ConversionFactor: 2.204623 }),
  unit(units.kilogram, 'kilogram', 'kilograms', weight),
  unit(units.stone, 'stone', 'stone', { ...weight, ConversionFactor: 0.157473 }),
  unit(units.inch, 'inch', 'inches', girth),
  unit(units.centimeter, 'centimeter', 'centimeters', { ...girth, ConversionFactor: 2.54 }),
  unit(units.mmHg, 'mmHg', 'mmHg', { Dimension: 'Pressure' }),
  unit(units.mgPerDL, 'mg/dL', 'mg/dL', { ...concentration, ConversionFactor: 100 }),
  unit(units.gPerL, 'g/L', 'g/L', concentration),
  unit(units.percent, '%', '%', { Dimension: 'Ratio' }),
])

export const unitByID = (BaseUnitID: number) => baseUnits.current.find((each) => each.BaseUnitID === BaseUnitID)

/** Whether an amount in one of the units can also be given in the other. */
export function isSameMeasure(one: number, other: number) {
  // Units without a measure match only themselves. Glasses and points both have null here, and
  // without the check for a value they would pass as convertible. Equal ids give true even when no
  // such unit exists.
  const measure = unitByID(one)?.BaseMeasure
  return one === other || (!!measure && measure === unitByID(other)?.BaseMeasure)
}
