/*
 * Pins the sums behind paying, the reading of a quantity and the mapping of a place to address
 * parts.
 */
import { expect, test } from 'vitest'
import { canPay, quantityOf } from './paying'
import { getAddressFromGeocode } from './useAddresses'

// Three items at 1.1 come to 330 cents, so 3.3 passes as number or text, and 3.29 falls a cent
// short.
test.each([
  [3, 3.3, true],
  [3, '3.30', true],
  [3, 3.29, false],
  [1, 0, false],
  [1, undefined, false],
  [undefined, 100, false],
])('%s items at $1.10 with a balance of %s: %s', (quantity, availableBalance, passes) => {
  expect(canPay({ MerchItemID: 1, Name: '', convertedPrice: 1.1 }, quantity, { escrowSet: true, availableBalance })).toBe(passes)
})

test('a quantity is a whole number from 1', () => {
  expect(['2', 100, '0', '-1', '1.5', '1e2', '', undefined].map(quantityOf).filter(Boolean)).toEqual([2, 100])
})

test('a place fills every part of an address, also those that it lacks', () => {
  const part = (name: string, type: string) => ({ long_name: `${name} (long)`, short_name: name, types: [type, 'political'] })
  // The locality stands after the sublocality and the last match wins, hence Portland.
  const address_components = [part('Elm St', 'route'), part('Sellwood', 'sublocality'), part('Portland', 'locality'), part('US', 'country')]
  expect(getAddressFromGeocode({ address_components })).toEqual({ street: 'Elm St ', city: 'Portland', state: '', zip: '', country: 'US' })
})
