/*
 * Arithmetic on positions, without state: comparing, rounding, measuring, and working out from the
 * centre and the north-east corner what a map shows. The distances rest on `getDistance`, whose
 * answer is taken as miles unless `K` is passed.
 */
import type { ActivityWhitelist } from '#contract/AddActivity'
import type { Bounds, LatLng } from '#contract/Places'
import { getDistance } from '#app/Utility/places'
import type { MapSight } from './maps'

/** Six decimals are a hand's breadth. */
export const atSixDecimals = (degrees: number) => Math.round((degrees + Number.EPSILON) * 1e6) / 1e6

/**
 * 44.9428971 and 44.9428974 both round to 44.942897 and are the same place.
 */
export const isSamePlace = (one: LatLng, other: LatLng) =>
  atSixDecimals(one.lat) === atSixDecimals(other.lat) && atSixDecimals(one.lng) === atSixDecimals(other.lng)

export const milesBetween = (one: LatLng, other: LatLng) => getDistance(one.lat, one.lng, other.lat, other.lng)

export const metresBetween = (one: LatLng, other: LatLng) => getDistance(one.lat, one.lng, other.lat, other.lng, 'K') * 1000

/**
 * Divides by the length of one degree of longitude at this latitude, which shrinks towards the
 * poles: 500 metres are about 0.0045 degrees at the equator and about 0.009 at 60 degrees north.
 */
export const eastOf = ({ lat, lng }: LatLng, metres: number): LatLng => ({
  lat,
  lng: lng + metres / metresBetween({ lat, lng: 0 }, { lat, lng: 1 }),
})

export const rounded = ({ lat, lng }: LatLng): LatLng => ({ lat: atSixDecimals(lat), lng: atSixDecimals(lng) })

/** Nothing unless both are there. */
export const positionAt = (lat?: number | null, lng?: number | null): LatLng | undefined =>
  typeof lat === 'number' && typeof lng === 'number' ? { lat, lng } : undefined

/**
 * South and west mirror the corner through the centre: a centre at 45 and a corner at 46 give a
 * south of 44.
 */
export const boundsOf = ({ center, northEast }: MapSight): Bounds => ({
  north: northEast.lat,
  east: northEast.lng,
  south: 2 * center.lat - northEast.lat,
  west: 2 * center.lng - northEast.lng,
})

/**
 * The list must not be empty, as `reduce` has no start value and would throw. Of two equally near
 * points the earlier stays.
 */
export const nearestTo = (to: LatLng, points: LatLng[]) =>
  points.reduce((best, each) => (milesBetween(each, to) < milesBetween(best, to) ? each : best))

/**
 * A point on the very edge counts as in sight.
 */
export const isInSight = (point: LatLng, { center, northEast }: MapSight) =>
  (['lat', 'lng'] as const).every((axis) => Math.abs(point[axis] - center[axis]) <= Math.abs(northEast[axis] - center[axis]))

/** Miles from the middle of the map to its corner. */
export const radiusOf = ({ center, northEast }: MapSight) => Math.round(milesBetween(center, northEast) * 100) / 100

/**
 * Null or an empty text would become 0 here, so `isPlaced` has to be asked first.
 */
export const positionOf = ({ Latitude, Longitude }: ActivityWhitelist): LatLng => ({ lat: Number(Latitude), lng: Number(Longitude) })

/** A facility may not have been placed yet. */
export const isPlaced = ({ Latitude, Longitude }: ActivityWhitelist) =>
  [Latitude, Longitude].every((degrees) => Number.isFinite(Number.parseFloat(String(degrees))))

/**
 * Leaves out what is missing, with its separator: Salem and OR without a zip code give "Salem,
 * OR".
 */
export const cityLine = ({ City, State, ZipCode }: ActivityWhitelist) =>
  [City, [State, ZipCode].filter(Boolean).join(' ')].filter(Boolean).join(', ')
