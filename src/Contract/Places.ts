export interface LatLng {
  lat: number
  lng: number
}

export interface Bounds {
  north: number
  east: number
  south: number
  west: number
}

/** A place as a geocoder tells it. */
export interface Place {
  address_components?: { long_name: string; short_name: string; types: string[] }[]
  formatted_address?: string
  geometry?: { location?: LatLng }
}

/** A business that the provider of the maps lists. */
export interface FoundPlace extends Place {
  place_id: string
  name: string
  /** Its address in short. */
  vicinity: string
  types: string[]
  /** The addresses of pictures. */
  photos: string[]
  geometry: { location: LatLng }
}

/** The corners of "POLYGON((45.1 -122.6,45.2 -122.6,...))"; none for any other text. */
export function cornersOf(outline?: string | null): LatLng[] {
  const pairs =
    /^\s*POLYGON\s*\(\((.*?)\)/i
      .exec(outline ?? '')?.[1]
      ?.split(',')
      .map((corner) => corner.trim().split(/\s+/).map(Number)) ?? []
  return pairs.every((pair) => pair.length === 2 && pair.every(Number.isFinite))
    ? pairs.map(([lat, lng]) => ({ lat: lat!, lng: lng! }))
    : []
}

/** Phones in use split it at each comma and blank, so there is no blank to spare. */
export const outlineOf = (corners: LatLng[]) => `POLYGON((${corners.map(({ lat, lng }) => `${lat} ${lng}`).join(',')}))`
