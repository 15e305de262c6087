/*
 * Answers questions about places from a short fixed list of towns, without a map service.
 * `findPlaces` turns typed text into matching towns in the shape of a geocoder's result, and
 * `nearestCity` goes the other way, from a point to a city. `facilityIn` puts a made-up facility
 * near a town and stores it among the places. Its spot and address are computed from the id alone,
 * so they stay the same between runs.
 */
import type { Place } from '#contract/Places'
import { places, samplePlace } from './places'
import { metresBetween, type Point } from '../tools/ground'

export interface Town extends Point {
  name: string
  state: string
  zip: string
  /** The city of a neighborhood. */
  within?: string
}

const town = (name: string, state: string, zip: string, latitude: number, longitude: number, within?: string): Town => ({
  name,
  state,
  zip,
  latitude,
  longitude,
  within,
})

/** The places that the sandbox's maps know. Members live in the first. */
export const towns = [
  town('Portland', 'OR', '97201', 45.5202471, -122.6741949),
  town('Beaverton', 'OR', '97005', 45.4871723, -122.8037804),
  town('Gresham', 'OR', '97030', 45.5001357, -122.4302013),
  town('Lake Oswego', 'OR', '97034', 45.4206749, -122.6706498),
  town('Vancouver', 'WA', '98660', 45.6306954, -122.6744557),
  town('Salem', 'OR', '97301', 44.9391565, -123.033121),
  town('Seattle', 'WA', '98101', 47.6038321, -122.330062),
  town('Bend', 'OR', '97701', 44.0581728, -121.3153096),
  town('Pearl District', 'OR', '97209', 45.5290432, -122.6815974, 'Portland'),
  town('Sellwood', 'OR', '97202', 45.4655112, -122.6512337, 'Portland'),
]

export const cities = towns.filter(({ within }) => !within)

/**
 * A tie keeps the city listed first. Neighborhoods are not considered, so a point in Sellwood
 * gives a city.
 */
export const nearestCity = (to: Point) =>
  cities.reduce((nearest, each) => (metresBetween(each, to) < metresBetween(nearest, to) ? each : nearest))

/** By the beginning of a name or a zip code. */
export function findPlaces(text: string): Place[] {
  // Only the part before the first comma counts, so 'Portland, OR 97201' searches for 'portland'.
  // Blank text finds nothing; without the check for it below, every town would match, as every
  // string starts with an empty one.
  const typed = text.split(',')[0]!.trim().toLowerCase()
  return towns.filter(({ name, zip }) => typed && (name.toLowerCase().startsWith(typed) || zip.startsWith(typed))).map(asPlace)
}

/**
 * A neighborhood's locality is its city: Pearl District gives 'Portland' there, but keeps its own
 * name at the front of the address.
 */
function asPlace({ name, state, zip, latitude, longitude, within }: Town): Place {
  const part = (text: string, type: string) => ({ long_name: text, short_name: text, types: [type] })
  return {
    formatted_address: [name, within, `${state} ${zip}`].filter(Boolean).join(', '),
    address_components: [part(within ?? name, 'locality'), part(state, 'administrative_area_level_1'), part('US', 'country')],
    geometry: { location: { lat: latitude, lng: longitude } },
  }
}

/**
 * Addresses pick from this list by id, so changing its order or length moves existing facilities
 * to other streets.
 */
export const streets = ['Alder St', 'Cedar Ave', 'Ferry Rd', 'Juniper Way', 'Mill St', 'Orchard Ln', 'Summit Blvd']

/** Lists a facility somewhere in a town, not for check-ins, and gives its id; the same id always gives the same spot. */
export function facilityIn(
  { name: City, state: State, zip: ZipCode, latitude, longitude }: Town,
  ActivityWhitelistID: number,
  Title: string,
) {
  // An angle in radians, which sends neighboring ids in different directions from the center.
  const angle = ActivityWhitelistID * 2.4
  // Between 0.006 and 0.0357 degrees from the center: id 10 gives 0.006 + 70 * 0.0003 = 0.027.
  const reach = 0.006 + ((ActivityWhitelistID * 37) % 100) * 0.0003
  const [Latitude, Longitude] = [latitude + reach * Math.sin(angle), longitude + reach * Math.cos(angle)].map((degrees) =>
    Number(degrees.toFixed(6)),
  )
  // House numbers run from 100 to 999. Id 10 gives 630 Juniper Way.
  const Address = `${100 + ((ActivityWhitelistID * 53) % 900)} ${streets[ActivityWhitelistID % streets.length]}`
  const place = { ActivityWhitelistID, Title, Address, City, State, ZipCode, Latitude: Latitude!, Longitude: Longitude! }
  return places.put(samplePlace({ ...place, Active: false })).ActivityWhitelistID
}
