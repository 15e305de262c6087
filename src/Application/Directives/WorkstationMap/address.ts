/*
 * Flattens a place's list of address components into one record with its position, and renames
 * that record's members for the whitelist.
 */
import type { LatLng, Place } from '#contract/Places'

export interface Address extends LatLng {
  address: string
  city: string
  state: string
  zip: string
  country: string
}

export function addressOf({ address_components = [] }: Place, position: LatLng): Address {
  // Takes the first component of the given type, or an empty text where the place has none.
  const part = (type: string, length: 'long_name' | 'short_name' = 'short_name') =>
    address_components.find(({ types }) => types.includes(type))?.[length] ?? ''
  // `trim` removes the space left over when the street number or the route is missing.
  return {
    address: `${part('street_number')} ${part('route')}`.trim(),
    city: part('locality', 'long_name') || part('sublocality', 'long_name'),
    state: part('administrative_area_level_1'),
    zip: part('postal_code'),
    country: part('country'),
    ...position,
  }
}

/** The address as a place of the whitelist has it. */
export const fieldsOf = ({ address, city, state, zip, country, lat, lng }: Address) => ({
  Address: address,
  City: city,
  State: state,
  ZipCode: zip,
  Country: country,
  Latitude: lat,
  Longitude: lng,
})
