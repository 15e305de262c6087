import type { LocCookie } from '#contract/Discounts'
import type { Place } from '#contract/Places'
import { atSixDecimals } from '#app/Services/Maps/sight'

/** The place around which a member looks for discounts. */
export interface Loc {
  Lat: number
  Lng: number
  City?: string
  State?: string
  Country?: string
  /** Miles: the widest that the map has shown. */
  Radius?: number
  /** The last place that had a name. */
  Display?: string
}

/** A text without a position leaves the place as it was. */
export function readLocCookie(text: LocCookie, before?: Loc): Loc | undefined {
  const [lat = '', lng = '', City, State, Country] = text.split('|')
  const [Lat, Lng] = [atSixDecimals(Number.parseFloat(lat)), atSixDecimals(Number.parseFloat(lng))]
  if (Number.isNaN(Lat + Lng)) return before
  return { Lat, Lng, City, State, Country, Radius: before?.Radius, Display: City && State ? `${City}, ${State}` : before?.Display }
}

/** Nothing for a place without a position. */
export function locCookieOf({ address_components = [], geometry }: Place): LocCookie | undefined {
  let [city, state, country] = ['', '', '']
  for (const { types, long_name, short_name } of address_components) {
    if (types.includes('locality') || (!city && types.includes('sublocality'))) city = long_name
    else if (types.includes('administrative_area_level_1')) state = short_name
    else if (types.includes('country')) country = short_name
  }
  city ||= address_components.findLast(({ types }) => types.includes('sublocality_level_1'))?.long_name ?? ''
  return geometry?.location && [geometry.location.lat, geometry.location.lng, city, state, country].join('|')
}
