import { expect, test } from 'vitest'
import type { BaseUnit } from '#contract/AddActivity'
import { dayjs } from '#framework/dates'
import { entryOf, excessIn, reported, screeningDateError } from './entry'

test.each([
  ['2026-03-15', '', ''],
  ['2026-03-16', '', 'You may not log biometrics in the future'],
  ['2025-03-16', '', ''],
  ['2025-03-15', '', 'You may only report biometrics within the last year'],
  ['2025-01-01', '2025-06-01', 'You may only report biometrics when you were eligible'],
  ['2025-06-01', '2025-06-01 09:00:00', ''],
  ['nonsense', '', 'Please enter a valid date'],
])('%s, eligible from "%s"', (day, start, message) => {
  expect(screeningDateError(dayjs(day).toDate(), start, dayjs('2026-03-15 10:00'))).toBe(message)
})

test('a digit too many is told in the unit that was chosen', () => {
  const pound = { BaseUnitID: 40, UnitPlural: 'pounds', BaseMeasure: 'Weight', ConversionFactor: 2.2 } as BaseUnit
  const units = [pound, { ...pound, BaseUnitID: 41, UnitPlural: 'kilograms', ConversionFactor: 1 }]
  const weight = { BiometricTypeID: 9, Name: 'Weight', DisplayGroup: '', BaseUnitID: 40, MaxValue: 1400 }
  const told = (Value: number, unit: number) =>
    excessIn({ ...weight, Value, BaseUnit: pound, BaseUnitOptions: units, OriginalBaseUnitID: unit })
  expect([told(1400, 40), told(630, 41), told(1620, 40), told(735, 41)]).toEqual([
    undefined,
    undefined,
    'Please check Weight: 1,620 is more than 1,400 pounds.',
    'Please check Weight: 735 is more than 636 kilograms.',
  ])
})

test('0 is reported, an empty field is not, and a unit that the app does not know is sent all the same', () => {
  const entry = (BiometricTypeID: number, BaseUnitID: number | null, Value: number | null) => ({
    ...entryOf({ BiometricTypeID, Name: '', DisplayGroup: '', BaseUnitID }),
    Value,
  })
  expect(reported([entry(1, null, 0), entry(2, 7, null), entry(3, 99, 1.5)])).toEqual([
    { BiometricTypeID: 1, Value: 0, OriginalBaseUnitID: null },
    { BiometricTypeID: 3, Value: 1.5, OriginalBaseUnitID: 99 },
  ])
})
