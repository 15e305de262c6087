/*
 * Serves the address form of the mall: it suggests places for typed text, splits a chosen place
 * into its parts and keeps the finished address with the customer. Nothing is remembered between
 * suggestion and choice, because the place ID itself carries the position in `roads` and the house
 * number. IDs already handed out therefore depend on the order of that list.
 */
import type { Place } from '#contract/Places'
import { whileOffered } from '../accounts/products'
import { ok, refuse } from '../server/answers'
import { customerOf, nextID } from '../data/orders'
import { cities } from '../data/towns'
import { individual } from '../server/who'

/** Every city has these streets, with any house number. The geocoder knows no zip code for a street without one. */
const streets = ['Main St', 'Alder St', 'Mill Lane', 'River Rd', 'Oak Ave']
/**
 * All cities of the first street come first, then those of the second. With three cities, index 4
 * is the second street in the second city.
 */
const roads = streets.flatMap((street) => cities.map((city) => ({ street, city, name: `${street}, ${city.name}, ${city.state}` })))

function placeOf(placeID: string): Place | undefined {
  // '4-12' gives index 4 and number 12, and '4-' gives an empty number. An ID of another form
  // leaves the index undefined, which becomes NaN and finds no road.
  const [, index, number] = /^(\d+)-(\d*)$/.exec(placeID) ?? []
  const road = roads[Number(index)]
  if (!road) return undefined
  const parts = {
    street_number: number,
    route: road.street,
    locality: road.city.name,
    administrative_area_level_1: road.city.state,
    country: 'US',
    postal_code: number && road.city.zip,
  }
  // Empty parts are left out entirely. Without a house number both street_number and postal_code
  // are missing, which tells the form that the address is incomplete.
  return {
    address_components: Object.entries(parts).flatMap(([type, name]) =>
      name ? [{ long_name: name, short_name: name, types: [type] }] : [],
    ),
  }
}

export const answers = whileOffered('AllowBenefit', {
  'MerchMall\\GetEmployeeAddresses': (_, call) => ok(customerOf(individual(call)!).addresses),

  'MerchMall\\AddressAutocomplete': ({ input }) => {
    // The pattern also matches no digits at all, so there is always a match to read and the number
    // may be an empty string.
    const number = /^\d*/.exec(input.trim())![0]
    const words = input.trim().slice(number.length).toLowerCase().split(/[ ,]+/)
    // '12 main' leaves the word 'main', and each word must occur somewhere in street, city, state
    // or zip code. Text with no words leaves one empty string, which fits every road, so the first
    // five are suggested.
    const found = roads.filter(({ name, city }) => words.every((word) => `${name} ${city.zip}`.toLowerCase().includes(word))).slice(0, 5)
    return ok({
      predictions: found.map((road) => ({ description: `${number} ${road.name}`.trim(), place_id: `${roads.indexOf(road)}-${number}` })),
    })
  },

  'MerchMall\\GeocodeFromPlaceID': ({ placeID }) => (placeOf(placeID) ? ok(placeOf(placeID)) : refuse('We could not find this place.')),

  'MerchMall\\SaveNewEmployeeAddress': ({ address }, call) => {
    // The names on the left and the parts below must keep the same order. A missing part becomes
    // an empty string, which the checks then treat like a blank field; only Street2 may stay
    // empty.
    const [FirstName, LastName, Street, Street2, City, State, ZipCode] = (
      ['firstName', 'lastName', 'street', 'street2', 'city', 'state', 'zip'] as const
    ).map((part) => String(address[part] ?? '').trim())
    if (!FirstName || !LastName) return refuse('Please enter the first and the last name of who receives the order.')
    if (!Street || !City || !State || !ZipCode) return refuse('Please choose an address with a house number.')
    const Description = [Street, Street2, City, `${State} ${ZipCode}`].filter(Boolean).join(', ')
    const { addresses } = customerOf(individual(call)!)
    // Saving the same address for the same name again succeeds without a second entry. Another
    // recipient at that address gets an entry of their own.
    const isKnown = addresses.some((each) => each.Description === Description && each.FirstName === FirstName && each.LastName === LastName)
    if (!isKnown) addresses.push({ EmployeeAddressID: nextID(), Description, FirstName, LastName, Street, Street2, City, State, ZipCode })
    return ok()
  },
})
