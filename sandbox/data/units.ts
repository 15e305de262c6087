import type { BaseUnit } from '#contract/AddActivity'
import { remembered } from '../state'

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

export const units = {
  visit: 1, time: 2, step: 3, mile: 4, kilometer: 5, minute: 6, hour: 7, calorie: 8, glass: 9, dollar: 10, point: 20,
}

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
])

export const unitByID = (BaseUnitID: number) => baseUnits.current.find((each) => each.BaseUnitID === BaseUnitID)
