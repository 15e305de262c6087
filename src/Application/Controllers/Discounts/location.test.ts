/*
 * Checks both directions between a chosen place and the text of its cookie, including texts and
 * places without a position.
 */
import { expect, test } from 'vitest'
import { locCookieOf, readLocCookie } from './location'

test('a place is read at six decimals, and keeps the last name and the radius', () => {
  const named = readLocCookie('40.7127753|-74.0059728|New York|NY|US')!
  expect(named).toEqual({ Lat: 40.712775, Lng: -74.005973, City: 'New York', State: 'NY', Country: 'US', Display: 'New York, NY' })
  // The text has no name: City, State and Country become undefined, which toEqual ignores, and
  // Display stays.
  expect(readLocCookie('41|-73.5', { ...named, Radius: 12 })).toEqual({ Lat: 41, Lng: -73.5, Radius: 12, Display: 'New York, NY' })
  expect(readLocCookie('41|-73.5||NY|US')?.Display).toBeUndefined()
  // The very same object comes back, not a copy.
  expect(readLocCookie('nowhere', named)).toBe(named)
})

// A locality wins over a sublocality in either order; sublocality_level_1 serves only when neither
// is there, and then the last one counts.
test.each([
  [['sublocality', 'locality', 'administrative_area_level_1', 'country'], '1.5|2|long 1|short 2|short 3'],
  [['locality', 'sublocality'], '1.5|2|long 0||'],
  [['sublocality_level_1', 'sublocality_level_1', 'country'], '1.5|2|long 1||short 2'],
])('a chosen place of %j is stored as %s', (types, text) => {
  const address_components = types.map((type, index) => ({ types: [type], long_name: `long ${index}`, short_name: `short ${index}` }))
  expect(locCookieOf({ address_components, geometry: { location: { lat: 1.5, lng: 2 } } })).toBe(text)
  expect(locCookieOf({ address_components })).toBeUndefined()
})
