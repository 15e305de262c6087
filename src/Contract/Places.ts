export interface LatLng {
  lat: number
  lng: number
}

/** A place as a geocoder tells it. */
export interface Place {
  address_components?: { long_name: string; short_name: string; types: string[] }[]
  formatted_address?: string
  geometry?: { location?: LatLng }
}
