/*
 * Plays the part of a maps provider, with a fixed list of businesses that can be searched by
 * distance and an address for any position. placeAt builds the addresses, taking city, state and
 * zip from the nearest known city. addressAt first asks businessesAround for a business on the
 * spot and makes up a street only when there is none.
 */
import type { FoundPlace, LatLng, Place } from '#contract/Places'
import { posterUrl } from '../pages/poster'
import { metresBetween } from '../tools/ground'
import { nearestCity, streets } from './towns'

const asPoint = ({ lat, lng }: LatLng) => ({ latitude: lat, longitude: lng })

function placeAt(location: LatLng, street: string): Place {
  const { name, state, zip } = nearestCity(asPoint(location))
  // The first word is the house number and the rest the route: '88 NW Couch St' gives '88' and 'NW
  // Couch St'.
  const [number, ...route] = street.split(' ')
  const parts = {
    street_number: number!,
    route: route.join(' '),
    locality: name,
    administrative_area_level_1: state,
    postal_code: zip,
    country: 'US',
  }
  return {
    formatted_address: `${street}, ${name}, ${state} ${zip}`,
    address_components: Object.entries(parts).map(([type, text]) => ({ long_name: text, short_name: text, types: [type] })),
    geometry: { location },
  }
}

/**
 * The name also makes the place_id, so it must be unique.
 */
const listed: [name: string, street: string, lat: number, lng: number, type: string][] = [
  ['Garage Barbell Club', '6120 SE Woodstock Blvd', 45.4817, -122.5858, 'gym'],
  ['Woodstock Bakery', '6044 SE Woodstock Blvd', 45.4809, -122.5876, 'bakery'],
  ['Riverside Gym', '20 SW Naito Pkwy', 45.5231, -122.6702, 'gym'],
  ['Old Town Yoga', '88 NW Couch St', 45.5239, -122.6718, 'yoga_studio'],
  ['Capitol Strength', '410 Mill St', 44.9402, -123.0218, 'gym'],
  ['Capitol Pilates', '455 Ferry Rd', 44.9389, -123.0189, 'gym'],
  ['High Desert Boxing', '77 Juniper Way', 44.0712, -121.2874, 'gym'],
]

/** What the provider of the sandbox's maps lists, whatever our whitelist says. */
export const businesses = listed.map(([name, street, lat, lng, type], index): FoundPlace => ({
  ...placeAt({ lat, lng }, street),
  place_id: `place-${name.toLowerCase().replaceAll(' ', '-')}`,
  name,
  vicinity: street,
  types: [type, 'establishment'],
  photos: [posterUrl(type === 'bakery' ? 'restaurant' : 'fitness_center', index * 50)],
  geometry: { location: { lat, lng } },
}))

export function businessesAround(position: LatLng, metres: number) {
  const away = ({ geometry }: FoundPlace) => metresBetween(asPoint(position), asPoint(geometry.location))
  // filter returns a new array, so sorting it leaves the order of businesses alone.
  return businesses.filter((each) => away(each) <= metres).sort((one, other) => away(one) - away(other))
}

/** That of a business on the spot, or else an invented one, which is the same each time. */
export function addressAt(position: LatLng) {
  // Rounding lets positions close together share an address, and Math.abs keeps a western
  // longitude from giving a negative remainder. At 45.5, -122.6 this is 22750 and 613000, which
  // makes house number 200.
  const [block, house] = [position.lat * 500, position.lng * 5000].map((each) => Math.abs(Math.round(each))) as [number, number]
  return placeAt(position, businessesAround(position, 60)[0]?.vicinity ?? `${100 + (house % 900)} ${streets[block % streets.length]}`)
}
