import type { ActivityType, BaseUnit } from './AddActivity'

type Factor = Pick<BaseUnit, 'ConversionFactor'>

/** A value in another unit of the same measure. */
export const convertUnits = (value: number, from: Factor, to: Factor) =>
  from.ConversionFactor === to.ConversionFactor ? value : (value * to.ConversionFactor) / from.ConversionFactor

/** The most that one report may hold of a unit, and the unit in which that is counted. */
export function maximumFor(type: ActivityType, BaseUnitID: number) {
  const roles = [
    [type.DistanceUnitID, type.DistanceUnitMax],
    [type.DurationUnitID, type.DurationUnitMax],
    [type.CalorieUnitID, type.CalorieUnitMax],
    [type.CountUnitID, type.CountUnitMax],
  ] as const
  const most = roles.find(([unit]) => unit === BaseUnitID)?.[1]
  return most ? { most, BaseUnitID } : undefined
}
