import { expect, test } from 'vitest'
import { dayjs } from '#framework/dates'
import { entryOf, reported, screeningDateError } from './entry'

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
