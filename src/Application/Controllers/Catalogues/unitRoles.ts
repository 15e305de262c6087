/*
 * Defines the roles a unit can play in an activity type and works out which units each role may be
 * offered. `unitRoles` fixes the order and says what fits, and `unitChoices` then removes units
 * that another role has taken.
 */
import type { Choice } from '#app/Services/Forms/choices'
import type { ActivityType, BaseUnit } from '#contract/AddActivity'

export interface UnitRole {
  label: string
  /**
   * Names the property of the activity type that holds the chosen unit's id, so `unitChoices` can
   * look up any role's choice in the same way.
   */
  field: `${'Count' | 'Action' | 'Duration' | 'Distance' | 'Calorie' | 'Attendance'}UnitID`
  fits(unit: BaseUnit): boolean
  /** Only a role that measures has a maximum, and its units stand under their measures. */
  maximum?: { label: string; field: `${'Count' | 'Duration' | 'Distance' | 'Calorie'}UnitMax` }
}

/**
 * Builds a test that passes when a unit adds to one of the named activity fields.
 */
const addsTo =
  (...fields: BaseUnit['ActivityField'][]) =>
  ({ ActivityField }: BaseUnit) =>
    fields.includes(ActivityField)
/**
 * Count takes the units that fail this test, so a field added here is withdrawn from Count and
 * needs another role to offer it.
 */
const isMeasured = addsTo('TotalDistance', 'TotalSteps', 'TotalDuration', 'TotalCalories')
const hasNoDimension = ({ Dimension }: BaseUnit) => Dimension === null

// prettier-ignore
export const unitRoles: UnitRole[] = [
  { label: 'Count:', field: 'CountUnitID', fits: (unit) => !isMeasured(unit), maximum: { label: 'Count Max:', field: 'CountUnitMax' } },
  { label: 'Action:', field: 'ActionUnitID', fits: hasNoDimension },
  { label: 'Duration:', field: 'DurationUnitID', fits: addsTo('TotalDuration'), maximum: { label: 'Duration Max:', field: 'DurationUnitMax' } },
  { label: 'Distance:', field: 'DistanceUnitID', fits: addsTo('TotalDistance', 'TotalSteps'), maximum: { label: 'Distance Max:', field: 'DistanceUnitMax' } },
  { label: 'Calories:', field: 'CalorieUnitID', fits: addsTo('TotalCalories'), maximum: { label: 'Calorie Max:', field: 'CalorieUnitMax' } },
  { label: 'Attendance:', field: 'AttendanceUnitID', fits: hasNoDimension },
]

/** A unit plays one role at most; the calories stand apart. */
export function unitChoices(role: UnitRole, type: Partial<ActivityType>, units: BaseUnit[]): Choice<number>[] {
  // Calories neither blocks another role nor is blocked by one. If unit 1 is the attendance unit,
  // Count and Action lose it, but Attendance keeps it and can show its own choice.
  const rivals = unitRoles.filter((other) => other !== role && ![role.field, other.field].includes('CalorieUnitID'))
  return units
    .filter((unit) => role.fits(unit) && !rivals.some(({ field }) => type[field] === unit.BaseUnitID))
    .map((unit) => ({ label: unit.UnitPlural, value: unit.BaseUnitID, group: (role.maximum && unit.BaseMeasure) || undefined }))
}
