import type { BaseUnit } from '#contract/AddActivity'
import { excessOf, type BiometricType, type ReportedBiometric } from '#contract/Biometrics'
import { dayjs, readDate } from '#framework/dates'
import { siblingUnits } from '../AddActivity/reportableBaseUnits'

/** A type while its value is being entered. */
export interface BiometricEntry extends BiometricType {
  BaseUnit?: BaseUnit
  BaseUnitOptions: BaseUnit[]
  OriginalBaseUnitID?: number
  Value?: number | null
  /** Why the field refuses what it holds. */
  Refusal?: string
}

export function entryOf(type: BiometricType, units: Record<string, BaseUnit> = {}): BiometricEntry {
  const BaseUnit = type.BaseUnitID ? units[type.BaseUnitID] : undefined
  return { ...type, BaseUnit, BaseUnitOptions: BaseUnit ? siblingUnits(BaseUnit) : [], OriginalBaseUnitID: type.BaseUnitID || undefined }
}

/** 0 is a value. */
export const reported = (entries: BiometricEntry[]): ReportedBiometric[] =>
  entries.flatMap(({ BiometricTypeID, Value, OriginalBaseUnitID = null }) =>
    Value == null ? [] : { BiometricTypeID, Value, OriginalBaseUnitID },
  )

export const excessIn = (entry: BiometricEntry) =>
  excessOf(
    entry,
    entry.Value ?? 0,
    entry.BaseUnit,
    entry.BaseUnitOptions.find((each) => each.BaseUnitID === entry.OriginalBaseUnitID),
  )

export function screeningDateError(date: Date, eligibilityStart: string | undefined, now = dayjs()) {
  const day = dayjs(date)
  const start = readDate(eligibilityStart)
  if (!day.isValid()) return 'Please enter a valid date'
  if (day.isAfter(now)) return 'You may not log biometrics in the future'
  if (start && day.isBefore(start, 'day')) return 'You may only report biometrics when you were eligible'
  if (!day.add(12, 'month').isAfter(now)) return 'You may only report biometrics within the last year'
  return ''
}
