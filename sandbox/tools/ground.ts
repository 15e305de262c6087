/**
 * Measures distances over a round earth between points in degrees, and makes such points from
 * records or from whatever a caller sent. Only the latter are checked for type and range, where
 * NaN fails too.
 */
export interface Point {
  latitude: number
  longitude: number
}

export const metresInMile = 1609.344

/** Along the globe. */
export function metresBetween(one: Point, other: Point) {
  const radians = Math.PI / 180
  const haversine = (degrees: number) => Math.sin((degrees * radians) / 2) ** 2
  const narrowing = Math.cos(one.latitude * radians) * Math.cos(other.latitude * radians)
  // One degree of latitude, with equal longitudes, comes to about 111,195 metres.
  const arc = haversine(other.latitude - one.latitude) + narrowing * haversine(other.longitude - one.longitude)
  return 2 * 6_371_000 * Math.asin(Math.sqrt(arc))
}

export const pointOf = ({ Latitude, Longitude }: { Latitude: number; Longitude: number }): Point => ({
  latitude: Latitude,
  longitude: Longitude,
})

/** What a caller sent, if it is a place on the globe. */
export const pointIn = (latitude: unknown, longitude: unknown): Point | undefined =>
  typeof latitude === 'number' && typeof longitude === 'number' && Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180
    ? { latitude, longitude }
    : undefined
